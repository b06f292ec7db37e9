namespace Hubbub.Game.Units;

// Its weapons, and the attach points that show what it holds and wears.
public abstract partial class MovableUnit
{
    private const int WeaponSlots = 6;

    private readonly UnitWeapon?[] _weapons = new UnitWeapon?[WeaponSlots];
    private readonly ItemSticker?[] _itemStickers = new ItemSticker?[(int)EquipType.Count];
    private readonly TItem?[] _equipItems = new TItem?[(int)EquipType.Count];

    public UnitWeapon weaponHand { get; private set; } = null!;

    /// <summary>The weapon that the record's clothes name.</summary>
    public UnitWeapon? mainWeapon => tunit.clothes?.weapon is { } item ? GetWeaponByID(item.id) : null;

    /// <summary>The first is the main weapon, or the bare hand.</summary>
    public IReadOnlyList<UnitWeapon?> weapons => _weapons;

    /// <summary>By <see cref="EquipType"/>.</summary>
    public IReadOnlyList<ItemSticker?> itemStickers => _itemStickers;

    /// <summary>By <see cref="EquipType"/>.</summary>
    public IReadOnlyList<TItem?> equipItems => _equipItems;

    /// <summary>The first-person model of what it holds.</summary>
    public FPSItemEquipment? fpsItem => _itemStickers[(int)EquipType.FPSItemView]?.fpsEquipment;

    /// <summary>A delayed attack is on its way, or has come.</summary>
    public virtual void SetAutoAttack(bool value) { }

    /// <summary>The held item has begun to reload.</summary>
    public virtual void HandleItemReloading(FPSItemEquipment fpsItem) { }

    public UnitWeapon? GetWeaponByID(long id)
    {
        foreach (var weapon in _weapons)
            if (weapon?.titem?.id == id)
                return weapon;
        return null;
    }

    /// <param name="checkCount">Only one that is loaded.</param>
    public TItem? GetGrenadeWeapon(bool checkCount)
    {
        foreach (var weapon in _weapons)
            if (weapon?.resItem?.ContainsTag(Tag.GRENADE) == true && (!checkCount || weapon.count != 0))
                return weapon.titem;
        return null;
    }

    /// <summary>Shows an item at an attach point. The first-person slot falls back to the bare hand.</summary>
    public void UpdateItemSlot(TItem? titem, EquipType equipType, bool forced)
    {
        var sticker = _itemStickers[(int)equipType].OrNull();
        var whenEmpty = equipType == EquipType.FPSItemView ? weaponHand : null;
        if (HasState(UnitState.AIM_GRENADE) && equipType is EquipType.FPSItemView or EquipType.Weapon1)
        {
            titem = GetGrenadeWeapon(checkCount: false);
            if (titem == null)
                return;
        }

        var shown = _equipItems[(int)equipType];
        if (!forced && shown?.id == titem?.id && shown?.dataID == titem?.dataID)
        {
            if (titem == null && whenEmpty != null)
                sticker?.Equip(whenEmpty);
            return;
        }
        _equipItems[(int)equipType] = titem;
        sticker?.Unequip();
        sticker?.Equip(titem == null ? whenEmpty : WeaponOf(titem));
    }

    /// <summary>Brings the first-person item and the accessories up to date with a record.</summary>
    public void UpdateAllSlots(TUnit? oldTUnit, TUnit tunit, bool forced)
    {
        if (unitSkin.OrNull() is not { } skin)
            return;
        var full = forced || oldTUnit == null;
        var old = oldTUnit?.clothes;
        var clothes = tunit.clothes;
        UpdateItemSlot(clothes?.weapon, EquipType.FPSItemView, full);

        if (!resUnit.ContainsTag(Tag.HIDE_HAT))
            Update(skin.hatTarget, ResourceItem.Type.HAT, old?.hat, clothes?.hat);
        if (!resUnit.ContainsTag(Tag.HIDE_FACE))
            Update(skin.faceTarget, ResourceItem.Type.FACE, old?.face, clothes?.face);
        if (!resUnit.ContainsTag(Tag.HIDE_BACK))
            Update(skin.backTarget, ResourceItem.Type.BACK, old?.back, clothes?.back);
        if (!resUnit.ContainsTag(Tag.HIDE_TRAIL))
            Update(skin.trailTarget, ResourceItem.Type.TRAIL, old?.trail, clothes?.trail);
        Update(skin.hatTarget, ResourceItem.Type.BADGE_HAT, old?.badgeHat, clothes?.badgeHat);
        Update(skin.backTarget, ResourceItem.Type.BADGE_BACK, old?.badgeBack, clothes?.badgeBack);

        void Update(AccessoryTarget? target, ResourceItem.Type type, TItem? before, TItem? item)
        {
            if (full || before?.dataID != item?.dataID)
                UpdateAccessorySlot(target, type, item);
        }
    }

    public void UpdateAccessorySlot(AccessoryTarget? target, ResourceItem.Type type, TItem? accessory)
    {
        if (unitSkin is not { } skin)
            return;
        skin.SetAccessory(target, type, accessory);
        if (target == skin.hatTarget)
            starter.MakeRoomForHat(skin.RoomForHat);
    }

    public AccessoryTarget? GetBadgeAccessoryTarget(TItem? item) =>
        item?.GetData()?.type is { } type and (ResourceItem.Type.BADGE_HAT or ResourceItem.Type.BADGE_BACK)
            ? unitSkin?.TargetOf(type)
            : null;

    private UnitWeapon WeaponOf(TItem titem) => titem.dataID < 1 ? weaponHand : GetWeaponByID(titem.id) ?? new UnitWeapon(this, titem);

    private void CreateHand()
    {
        _weapons[0] = weaponHand = new UnitWeapon(this, new TItem { dataID = ItemIDs.HAND });
        starter.itemFPSItemView.Initialize(this);
    }

    /// <summary>Finds the attach points of a new model.</summary>
    private void CollectItemStickers()
    {
        Array.Clear(_itemStickers);
        Array.Clear(_equipItems); // the new model holds nothing yet, whatever the old one showed
        foreach (var sticker in unitSkin?.GameObject.GetComponentsInChildren<ItemSticker>(includeInactive: true) ?? [])
        {
            if (sticker.equipType is <= EquipType.None or >= EquipType.Count)
                continue;
            sticker.Initialize(this);
            _itemStickers[(int)sticker.equipType] = sticker;
        }
        _itemStickers[(int)EquipType.FPSItemView] = starter.itemFPSItemView;
    }

    /// <summary>
    /// To be called before the slots are updated, so that they and <see cref="mainWeapon"/> share one weapon and its ammunition.
    /// </summary>
    private void TakeMainWeapon()
    {
        if (tunit.clothes?.weapon is not { } item)
            _weapons[0] = weaponHand;
        else if ((_weapons[0]?.titem?.id ?? -1) != item.id)
            _weapons[0] = item.dataID >= 1 ? new UnitWeapon(this, item) : null;
    }

    private void UpdateWeaponSlots()
    {
        if (tunit.clothes is not { } clothes)
            return;
        UpdateItemSlot(clothes.weapon, EquipType.Weapon1, forced: false);
        UpdateItemSlot(clothes.weapon, EquipType.FPSItemView, forced: false);
    }

    /// <summary>Lets the model in its hand fire, as others see it.</summary>
    private void ShootWeapon() => _itemStickers[(int)EquipType.Weapon1]?.equipment?.Action();
}
