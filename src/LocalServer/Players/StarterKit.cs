namespace Hubbub.LocalServer.Players;

/// <summary>What every new player owns and wears.</summary>
internal static class StarterKit
{
    private const int Hello = 4701;

    private const int WaterPistol = 32014;

    /// <summary>
    /// Pip, Grub, a pebble, a name tag, its white paint, and a weapon that keeps foes away: everybody has the same, so that the first
    /// matches are as hard for one as for another.
    /// </summary>
    public static readonly int[] Outfit =
    [
        ItemIDs.AVATAR_1,
        ItemIDs.ZOMBIE_AVATAR_1,
        ItemIDs.DEFAULT_STONE_AVATAR,
        ItemIDs.DEFAULT_NAMETAG,
        ItemIDs.NAME_COLOR_0,
        WaterPistol,
    ];

    /// <summary>Nobody can get these two again. They are locked, so that a sale of all that is plain leaves them out.</summary>
    private static readonly int[] Irreplaceable = [ItemIDs.AVATAR_1, ItemIDs.ZOMBIE_AVATAR_1];

    /// <summary>Clothes and a title to try on, and three of a kind to combine.</summary>
    private static readonly int[] Spares = [4601, 52001, 53008, 3201, 51004, 51004, 51004];

    /// <summary>Buttons, which three make one better of, and a cork.</summary>
    private static readonly int[] Pins = [4811, 4811, 4811, 4801];

    /// <summary>A cap that was worn long enough to be dyed.</summary>
    private const int OldCap = 51007,
        OldCapLevel = 3;

    /// <summary>Enough for a first try at the workbench, and for a trait.</summary>
    private static readonly (int, int)[] Drawer = [(61001, 6), (61002, 6), (61003, 4), (61004, 3)];

    /// <summary>The pea shooter and the water balloon.</summary>
    private static readonly int[] LoadedWeapons = [32015, 32016];

    public static void GiveTo(Player player)
    {
        player.Earn(CurrencyType.GOLD, 3000);
        player.Earn(CurrencyType.RED_SOUL, 50);
        player.Earn(CurrencyType.TRAIT_POINT, 2);
        player.Give(ItemIDs.STONE, 1);
        player.Give(ItemIDs.STAMINA, EntryFee.MaxStamina);
        player.Give(Hello, 1);
        foreach (var worn in Outfit)
        {
            var item = player.Give(worn, 1);
            item.locked = Irreplaceable.Contains(worn);
            Wardrobe.PutOn(player, item);
        }
        foreach (var spare in Spares.Concat(Pins).Concat(LoadedWeapons))
            player.Give(spare, 1);
        foreach (var (material, count) in Drawer)
            player.Give(material, count);
        player.Give(OldCap, 1).level = OldCapLevel;
        player.Give(ItemIDs.SCROLL_DYE, 2);
        player.Give(ItemIDs.SCROLL_OPTION, 2);
        player.Give(ItemIDs.SQUID_GAME_HARD_TICKET, 1);
    }
}
