using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the button of the weapon shows: how long it needs until the next blow.</summary>
public sealed class DpadItemSlot : Component
{
    public Sweep imgCooltime = null!;

    /// <summary>Shows in PvE while the unit attacks by itself.</summary>
    public GameObject objAutoAttack = null!;

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        imgCooltime.Amount = unit.GetItemCooling();
        objAutoAttack.SetActive(Room.Get()?.isPVEMode == true && AutoAttackButton.OnAutoAttack);
    }
}
