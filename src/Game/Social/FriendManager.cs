using Hubbub.Game.Core;

namespace Hubbub.Game.Social;

/// <summary>The player's friends. Its news go out on the central manager.</summary>
public sealed class FriendManager : EventPublisher
{
    private static readonly HostLocal<FriendManager> Singleton = new(() => new FriendManager());

    private FriendManager() { }

    /// <summary>Somebody wants to be friends.</summary>
    public bool hasNewFriends { get; set; }

    public static FriendManager Get() => Singleton.Value;
}
