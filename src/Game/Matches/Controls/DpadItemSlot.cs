using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the button of the weapon shows: how long it needs until the next blow.</summary>
public sealed class DpadItemSlot : Component
{
    public Sweep imgCooltime = null!;

    protected override void OnUpdate() => imgCooltime.Amount = MyPlayerUnit.Get()?.GetItemCooling() ?? 0;
}
