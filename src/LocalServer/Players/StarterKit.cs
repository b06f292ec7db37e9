using network;

namespace Hubbub.LocalServer.Players;

/// <summary>What every new player owns, wears and may set out to do.</summary>
internal static class StarterKit
{
    private const int Gold = -1, RedSouls = 1;
    private const int Stamina = -18, Stone = 3001, Pip = 100, Grub = 2001, NameTag = 4000, White = 6000, Hello = 4701;

    /// <summary>Of each day, then of each week.</summary>
    private static readonly int[] Tasks = [102, 103, 104, 201, 202, 203];

    public static void GiveTo(Player player)
    {
        player.Earn(Gold, 3000);
        player.Earn(RedSouls, 50);
        player.Give(Stone, 1);
        player.Give(Stamina, 60);
        player.Give(Hello, 1);
        player.Public.avatar = player.Give(Pip, 1);
        player.Public.zombieAvatar = player.Give(Grub, 1);
        player.Public.nametag = player.Give(NameTag, 1);
        player.Public.nameColorAvatar = player.Give(White, 1);
        foreach (var task in Tasks) player.Record.achievements.Add(new TAchievement { id = task });
    }
}
