namespace Hubbub.LocalServer.Tables;

/// <summary>The emblems of a profile. Each comes with a first win, as its description in the item table says.</summary>
internal static class Emblems
{
    private const int Star = 65001,
        Duck = 65002,
        Heart = 65003,
        Melon = 65004,
        Cone = 65005;

    public static void Award(Player winner, int mode)
    {
        GiveOnce(winner, Star);
        if (EmblemOf(mode) is { } emblem)
            GiveOnce(winner, emblem);
    }

    private static int? EmblemOf(int mode) =>
        mode switch
        {
            RoomMode.JUMP => Duck,
            RoomMode.HIDEANDSEEK => Cone,
            _ when RoomMode.isStoryMode(mode) => Heart,
            _ when RoomMode.isPVEMode(mode) => Melon,
            _ => null,
        };

    private static void GiveOnce(Player player, int emblem)
    {
        if (!player.Bag.Exists(item => item.dataID == emblem))
            player.Give(emblem, 1);
    }
}
