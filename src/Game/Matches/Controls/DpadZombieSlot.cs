using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// What the button of the transformation shows: how much anger has gathered. It shines when that is enough, and fills up again while the
/// player is a zombie.
/// </summary>
public sealed class DpadZombieSlot : EventBehaviour
{
    private const float ChargeSeconds = 0.5f,
        Dull = 0.4f;

    public Sweep imgCooltime = null!;
    public Icon icon = null!;

    /// <summary>Around the button while it can be pressed.</summary>
    public GameObject objFull = null!;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.CLEAR_STAGE)
            Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayerUnit.Get() is not { } unit || unit.GetZombieUntilCooling() != null)
            return;
        var missing = unit.GetZombieGaugeCooling();
        imgCooltime.KillTweens();
        if (missing < imgCooltime.Amount)
            imgCooltime.TweenAmount(missing, ChargeSeconds);
        else
            imgCooltime.Amount = missing;
        icon.Alpha = missing > 0 ? Dull : 1;
        objFull.SetActive(missing <= 0);
    }

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get()?.GetZombieUntilCooling() is not { } left)
            return;
        objFull.SetActive(false);
        imgCooltime.Amount = 1 - left;
    }
}
