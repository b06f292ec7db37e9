namespace Hubbub.Game.Units;

// What it has in its hands.
public abstract partial class MovableUnit
{
    private readonly UnitWeapon _weaponHand = new(new TItem { dataID = ItemIDs.HAND }),
        _teeth = new(new TItem { dataID = ItemIDs.TEETH });
    private UnitWeapon? _weapon;

    /// <summary>Its bare hands when it holds nothing. Whoever is hungry has no use for anything but his teeth.</summary>
    public UnitWeapon mainWeapon => isZombie ? _teeth : _weapon ?? _weaponHand;

    /// <summary>What it can throw as a grenade, if that is what it holds.</summary>
    public TItem? GetGrenadeWeapon(bool checkCount) =>
        mainWeapon.resItem.ContainsTag(Tag.GRENADE) && (!checkCount || mainWeapon.titem.count != 0) ? mainWeapon.titem : null;

    private void TakeWeapon(TItem? titem)
    {
        if (titem is not { dataID: > 0 })
            _weapon = null;
        else if (_weapon?.titem is not { } held || held.id != titem.id || held.dataID != titem.dataID)
            _weapon = new UnitWeapon(titem);
    }
}
