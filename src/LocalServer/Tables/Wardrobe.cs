using network;

namespace Hubbub.LocalServer.Tables;

/// <summary>What a player has on. The record shows it in more than one place, as it is in the bag.</summary>
internal static class Wardrobe
{
    public static bool CanWear(TItem item) => KindOf(item) is >= ItemKind.AVATAR and <= ItemKind.WEAPON;

    /// <summary>Without these nobody could be seen or throw anything: they are only replaced.</summary>
    public static bool CanTakeOff(TItem item) => KindOf(item) is >= ItemKind.ARMOR and <= ItemKind.TITLE;

    /// <summary>Things on head, face and back can also be worn over others, for their looks alone.</summary>
    public static bool CanCover(TItem item) => KindOf(item) is >= ItemKind.HAT and <= ItemKind.BACK;

    public static bool IsWorn(Player player, TItem item) => Worn(player.Data, KindOf(item))?.id == item.id || IsCover(player, item);

    /// <summary>In place of what was there.</summary>
    public static void PutOn(Player player, TItem item)
    {
        Set(player.Data, KindOf(item), item);
        if (KindOf(item) != ItemKind.AVATAR)
            return;
        var clothes = player.Data.clothes!;
        clothes.badgeWeapon = player.Find(item.badge_weapon);
        clothes.badgeHat = player.Find(item.badge_hat);
        clothes.badgeBack = player.Find(item.badge_back);
    }

    public static void TakeOff(Player player, TItem item) => Set(player.Data, KindOf(item), null);

    /// <summary>
    /// Gives back what was borrowed for a time that is over. Where there has to be something, the player wears something owned, and who has
    /// sold or used all that gets what everybody began with.
    /// </summary>
    public static void GiveBack(Player player, double now)
    {
        foreach (var item in player.Bag.FindAll(item => !item.IsAliveAt(now) && CanWear(item) && IsWorn(player, item)))
        {
            if (IsCover(player, item))
                Cover(player, item, null);
            else if (CanTakeOff(item))
                TakeOff(player, item);
            else
                PutOn(
                    player,
                    player.Bag.Find(own => KindOf(own) == KindOf(item) && own is { count: > 0, untilAt: 0 })
                        ?? player.Give(Array.Find(StarterKit.Outfit, first => Item.Find(first)!.Kind == KindOf(item)), 1)
                );
            player.Changed();
            player.ShowToEdgeAgain();
        }
    }

    /// <summary>Wears it over what is there; none uncovers that again.</summary>
    public static void Cover(Player player, TItem place, TItem? item)
    {
        var clothes = player.Data.clothes!;
        switch (KindOf(place))
        {
            case ItemKind.HAT:
                clothes.hatSkin = item;
                break;
            case ItemKind.FACE:
                clothes.faceSkin = item;
                break;
            case ItemKind.BACK:
                clothes.backSkin = item;
                break;
        }
    }

    /// <summary>An item has new values; true when it is worn, so that others see them, too.</summary>
    public static bool Follow(Player player, TItem item)
    {
        if (!IsWorn(player, item))
            return false;
        if (IsCover(player, item))
            Cover(player, item, item);
        else
            PutOn(player, item);
        return true;
    }

    /// <summary>On any costume that is still there. One that was lent gives its pins back in the end.</summary>
    public static bool IsPinned(Player player, TItem pin, double now) =>
        player.Bag.Exists(costume =>
            costume.count > 0
            && costume.IsAliveAt(now)
            && (costume.badge_weapon == pin.id || costume.badge_hat == pin.id || costume.badge_back == pin.id)
        );

    /// <summary>Fills the place of such a pin on a costume; false when one of the two is something else.</summary>
    public static bool SetPin(TItem costume, TItem pin, uint id)
    {
        if (KindOf(costume) != ItemKind.AVATAR)
            return false;
        switch (KindOf(pin))
        {
            case ItemKind.BADGE_WEAPON:
                costume.badge_weapon = id;
                return true;
            case ItemKind.BADGE_HAT:
                costume.badge_hat = id;
                return true;
            case ItemKind.BADGE_BACK:
                costume.badge_back = id;
                return true;
            default:
                return false;
        }
    }

    public static bool IsCover(Player player, TItem item)
    {
        var clothes = player.Data.clothes;
        return item.id == clothes?.hatSkin?.id || item.id == clothes?.faceSkin?.id || item.id == clothes?.backSkin?.id;
    }

    private static ItemKind KindOf(TItem item) => Item.Find(item.dataID)?.Kind ?? ItemKind.OTHER;

    private static TItem? Worn(TPlayer player, ItemKind kind) =>
        kind switch
        {
            ItemKind.AVATAR => player.@public!.avatar,
            ItemKind.ZOMBIE_AVATAR => player.@public!.zombieAvatar,
            ItemKind.STONE_AVATAR => player.@public!.stoneAvatar,
            ItemKind.ARMOR => player.clothes?.armor,
            ItemKind.HAT => player.clothes?.hat,
            ItemKind.FACE => player.clothes?.face,
            ItemKind.BACK => player.clothes?.back,
            ItemKind.TRAIL => player.clothes?.trail,
            ItemKind.TITLE => player.@public!.title,
            ItemKind.NAMETAG => player.@public!.nametag,
            ItemKind.NAME_COLOR => player.@public!.nameColorAvatar,
            ItemKind.WEAPON => player.@public!.storyWeapon,
            _ => null,
        };

    private static void Set(TPlayer player, ItemKind kind, TItem? item)
    {
        var (self, clothes) = (player.@public!, player.clothes ??= new TUnitClothes());
        switch (kind)
        {
            case ItemKind.AVATAR:
                self.avatar = clothes.avatar = item;
                break;
            case ItemKind.ZOMBIE_AVATAR:
                self.zombieAvatar = item;
                break;
            case ItemKind.STONE_AVATAR:
                self.stoneAvatar = clothes.stone_avatar = item;
                break;
            case ItemKind.ARMOR:
                clothes.armor = item;
                break;
            case ItemKind.HAT:
                clothes.hat = item;
                break;
            case ItemKind.FACE:
                clothes.face = item;
                break;
            case ItemKind.BACK:
                clothes.back = item;
                break;
            case ItemKind.TRAIL:
                clothes.trail = clothes.shoes = item; // the closet shows the shoes in its fourth slot
                break;
            case ItemKind.TITLE:
                self.title = item;
                break;
            case ItemKind.NAMETAG:
                self.nametag = item;
                break;
            case ItemKind.WEAPON:
                self.storyWeapon = clothes.weapon = item;
                break;
            case ItemKind.NAME_COLOR:
                (self.nameColorAvatar, self.nameColor) = (item, Item.Find(item?.dataID ?? 0)?.Color ?? 0);
                break;
        }
    }
}
