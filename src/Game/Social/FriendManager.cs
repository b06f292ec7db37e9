using Hubbub.Game.Core;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Social;

/// <summary>The player's friends. Its news go out on the central manager.</summary>
public sealed class FriendManager : EventPublisher
{
    private static readonly HostLocal<FriendManager> Singleton = new(() => new FriendManager());

    private FriendManager() { }

    /// <summary>Somebody wants to be friends.</summary>
    public bool hasNewFriends { get; set; }

    /// <summary>Those who are online come first.</summary>
    public IReadOnlyList<TPlayer> friends { get; private set; } = [];

    public static FriendManager Get() => Singleton.Value;

    /// <summary>Asks the server for the list. Without an answer the old one stays.</summary>
    public void GetFriends() => WorldClient.Get().SendPacket(new GetFriends(), reply =>
    {
        if (reply?.Get<GetFriends.Result>() is { } result && GameManager.Get().HandleCommonStatus(result)) Take(result.friends);
    });

    internal void Take(IEnumerable<TPlayer> list)
    {
        friends = [.. list.OrderByDescending(static friend => friend.@public?.online == true)];
        GameManager.Get().DispatchEvent(GameEventType.FRIEND_LIST_CHANGED);
    }
}
