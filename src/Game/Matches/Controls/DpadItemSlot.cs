using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the button of the weapon shows: the weapon, and how long it needs until the next blow.</summary>
public sealed class DpadItemSlot : EventBehaviour
{
    private static readonly Color Impossible = new(1, 0, 0, 1);

    public Image imgAttack = null!;
    public Sweep imgCooltime = null!;

    /// <summary>Of weapons that run out.</summary>
    public Text txtWeaponCount = null!;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        imgAttack.Sprite = (unit.mainWeapon ?? unit.weaponHand).resItem?.sprite.Get();
        imgAttack.Color = unit.HasBuffByTag(Tag.CANNOT_ATTACK) ? Impossible : Color.White;
    }

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        imgCooltime.Amount = unit.GetItemCooling();
        var left = unit.mainWeapon?.leftAmmoText ?? "";
        if (txtWeaponCount.Text != left)
            txtWeaponCount.Text = left;
    }
}
