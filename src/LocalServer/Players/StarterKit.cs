namespace Hubbub.LocalServer.Players;

/// <summary>What every new player owns.</summary>
internal static class StarterKit
{
    private const int Gold = -1, RedSouls = 1, Stone = 3001, Stamina = -18;

    public static void GiveTo(Player player)
    {
        player.Earn(Gold, 3000);
        player.Earn(RedSouls, 50);
        player.Give(Stone, 1);
        player.Give(Stamina, 60);
    }
}
