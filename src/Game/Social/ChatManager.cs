using Hubbub.Game.Core;

namespace Hubbub.Game.Social;

/// <summary>The player's chats. Tells its listeners when one of them changes.</summary>
public sealed class ChatManager : EventPublisher
{
    private static readonly HostLocal<ChatManager> Singleton = new(() => new ChatManager());

    private ChatManager() { }

    /// <summary>A message waits to be read.</summary>
    public bool hasNewMessages { get; set; }

    public static ChatManager Get() => Singleton.Value;
}
