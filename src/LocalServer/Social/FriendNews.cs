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
        foreach (var player in server.Players.All)
        {
            var (isKnown, now) = (_told.TryGetValue(player.ID, out var before), Describe(player));
            if (isKnown && before == now)
                continue;
            _told[player.ID] = now;
            readers.UnionWith(server.Players.All.Where(reader => reader.World != null && Lists(reader, player)));
        }
        foreach (var reader in readers)
            reader.World!.Send(ListHasChanged);
    }

    private static (string Name, int Avatar, long Clan, bool IsOnline) Describe(Player player) =>
        (player.Name, player.Public.avatar?.dataID ?? 0, player.Public.clanID, player.World != null);

    private bool Lists(Player reader, Player player)
    {
        var social = server.SocialStore;
        return reader != player
            && (
                social.CircleOf(reader.ID).Asked.Contains(player.ID)
                || social.CircleOf(player.ID).Asked.Contains(reader.ID)
                || social.ClanOf(reader.ID)?.Find(player.ID) != null
            );
    }
}
