using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the button of the weapon shows: how long it needs until the next blow.</summary>
public sealed class DpadItemSlot : EventBehaviour
{
    public Sweep imgCooltime = null!;

    /// <summary>Shows in PvE while the unit attacks by itself.</summary>
    public GameObject objAutoAttack = null!;

    private bool _isCooling;

    public override void HandleEvent(GameEvent e) => _isCooling |= e.type == GameEventType.MY_ITEM_COOLTIME_STARTED;

    protected override void OnStart()
    {
        base.OnStart();
        imgCooltime.Amount = 0;
        objAutoAttack.SetActive(false);
    }

    // Late, so that a blow shows in the frame in which it is struck.
    protected override void OnLateUpdate()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        objAutoAttack.SetActive(Room.Get()?.isPVEMode == true && AutoAttackButton.OnAutoAttack);
        if (!_isCooling)
            return;
        imgCooltime.Amount = unit.GetItemCooling();
        _isCooling = imgCooltime.Amount > 0;
    }
}
