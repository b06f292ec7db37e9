namespace Hubbub.Game.Session;

/// <summary>
/// All whom the player knows: friends, those who asked or were asked, the clan, and people met in rooms. Its news go out on the central
/// manager.
/// </summary>
public sealed partial class FriendManager : EventPublisher, EventListener
{
    private static readonly HostLocal<FriendManager> _singleton = new(() => new FriendManager());

    private FriendManager() => WorldClient.Get().AddListener(this);

    /// <summary>The lists have come once.</summary>
    public bool initialized { get; private set; }

    public List<TPlayer> friends { get; private set; } = [];

    /// <summary>Who asked the player.</summary>
    public List<TPlayer> followers { get; private set; } = [];

    /// <summary>Whom the player asked.</summary>
    public List<TPlayer> followings { get; private set; } = [];

    public List<TPlayer> clanMembers { get; private set; } = [];

    /// <summary>Friends and those who asked. A player who is not among them after being asked has yet to say yes.</summary>
    public HashSet<long> followerIDs { get; private set; } = [];

    /// <summary>Players with news: they asked, or said yes.</summary>
    public HashSet<long> unreadIDs { get; private set; } = [];

    /// <summary>Somebody wants to be friends.</summary>
    public bool badgeNewFriends { get; set; }

    /// <summary>The list of those who asked is in sight.</summary>
    public bool showsRequests { get; set; }

    public static FriendManager Get() => _singleton.Value;

    public bool IsFriend(long id) => Has(friends, id);

    public bool IsFollowing(long id) => Has(followings, id);

    public bool IsFollower(long id) => Has(followers, id);

    public bool IsClanMember(long id) => Has(clanMembers, id);

    public bool IsRecommendedFriends(long id) => Has(recommendedFriends, id);

    /// <summary>Anybody whom the lists tell of, or who is or was in the same room.</summary>
    public TPlayer? FindKnown(long id)
    {
        foreach (var list in (ReadOnlySpan<List<TPlayer>>)[friends, clanMembers, followers, followings])
            if (list.Find(player => player.id == id) is { } known)
                return known;
        return JoinedRoom.Current?.GetTPlayerByID(id) ?? _met.GetValueOrDefault(id);
    }

    /// <summary>Unread chats first, then who is online, then who wrote last.</summary>
    public void SortFriends()
    {
        var chats = ChatManager.Get();
        friends =
        [
            .. friends
                .OrderByDescending(friend => chats.GetChatByTargetID(friend.id)?.is_new == true)
                .ThenByDescending(friend => chats.GetChatByTargetID(friend.id)?.is_new == true || friend.@public?.online == true)
                .ThenByDescending(friend => chats.GetChatByTargetID(friend.id)?.updatedAt ?? 0),
        ];
    }

    public void UpdateBadgeNewFriends(bool value)
    {
        if (badgeNewFriends == value)
            return;
        badgeNewFriends = value;
        GameManager.Get().DispatchEvent(GameEventType.MY_BADGES_UPDATED);
    }

    public void HandleEvent(GameEvent e)
    {
        if (
            e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.DataChanged } packet, _] }
            || packet.Get<DataChanged>() is not { friend: true } change
        )
            return;
        if (!change.friendRemove)
            UpdateBadgeNewFriends(true);
        GetFriends(clearUnread: showsRequests);
    }

    public void Clear()
    {
        foreach (var list in (ReadOnlySpan<List<TPlayer>>)[friends, followers, followings, clanMembers, recommendedFriends])
            list.Clear();
        followerIDs.Clear();
        unreadIDs.Clear();
        initialized = false;
    }

    private void Take(GetFriends.Result result)
    {
        var hasNewFriend = initialized && result.friends.Exists(friend => !IsFriend(friend.id));
        initialized = true;
        var me = MyPlayer.Get()?.id;
        friends = OnlineFirst(result.friends);
        followers = OnlineFirst(result.followers.OrderByDescending(player => IsFollower(player.id))); // nobody new comes under the pointer
        followings = OnlineFirst(result.followings);
        clanMembers = OnlineFirst(result.clanMembers.Where(member => member.id != me));
        followerIDs = [.. friends.Concat(followers).Select(static player => player.id)];
        SortFriends();
        unreadIDs = [.. result.unread];
        UpdateBadgeNewFriends(unreadIDs.Count > 0);
        ChatManager.Get().RefreshBadgeNewMessages(); // lost friends do not count
        if (hasNewFriend)
            ChatManager.Get().RequestChatList(null, null); // somebody who was lost before comes back with the old lines
        GameManager.Get().DispatchEvent(GameEventType.FRIEND_LIST_CHANGED);
    }

    private static bool Has(List<TPlayer> players, long id) => players.Exists(player => player.id == id);

    private static List<TPlayer> OnlineFirst(IEnumerable<TPlayer> players) =>
        [.. players.OrderByDescending(static player => player.@public?.online == true)];
}
