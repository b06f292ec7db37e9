using network;

namespace Hubbub.LocalServer.Social;

/// <summary>
/// Friends and fellow members of a clan hear when a player comes, goes, or has another name, face or clan: their open lists show all
/// of that.
/// </summary>
internal sealed class FriendNews(Server server)
{
    /// <summary>By the player's id, what the others know.</summary>
    private readonly Dictionary<long, (string Name, int Avatar, long Clan, bool IsOnline)> _told = server.Players.All.ToDictionary(
        static player => player.ID,
        Describe
    );

    /// <summary>Clients ask for the list then. The first mark alone would tell of a new friend.</summary>
    public static DataChanged ListHasChanged => new() { friend = true, friendRemove = true };

    public void Step()
    {
        var readers = new HashSet<Player>();
        var online = server.Players.All.Where(static player => player.World != null);
        foreach (var player in server.Players.All)
        {
            var (isKnown, now) = (_told.TryGetValue(player.ID, out var before), Describe(player));
            if (isKnown && before == now)
                continue;
            _told[player.ID] = now;
            readers.UnionWith(online.Where(reader => reader == player ? before.Clan != now.Clan : Lists(reader, player, before.Clan)));
        }
        foreach (var reader in readers)
            reader.World!.Send(ListHasChanged);
    }

    private static (string Name, int Avatar, long Clan, bool IsOnline) Describe(Player player) =>
        (player.Name, player.Public.avatar?.dataID ?? 0, player.Public.clanID, player.World != null);

    /// <param name="formerClan">The player may just have left it.</param>
    private bool Lists(Player reader, Player player, long formerClan)
    {
        var social = server.SocialStore;
        return social.CircleOf(reader.ID).Asked.Contains(player.ID)
            || social.CircleOf(player.ID).Asked.Contains(reader.ID)
            || social.ClanOf(reader.ID) is { } clan && (clan.ID == formerClan || clan.Find(player.ID) != null);
    }
}
