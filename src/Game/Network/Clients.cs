namespace Hubbub.Game.Network;

/// <summary>The connection to the world server: account, lobby, economy, friends.</summary>
public sealed class WorldClient : Client
{
    private static readonly HostLocal<WorldClient> Singleton = new(() => new WorldClient());

    private WorldClient()
        : base(new Events(GameEventType.SOCKET_CONNECTED, GameEventType.SOCKET_DISCONNECTED, GameEventType.SOCKET_CONNECT_FAILED)) { }

    public static WorldClient Get() => Singleton.Value;
}

/// <summary>The connection to the edge server: rooms and what happens in them.</summary>
public sealed class EdgeClient : Client
{
    private static readonly HostLocal<EdgeClient> Singleton = new(() => new EdgeClient());

    private EdgeClient()
        : base(
            new Events(
                GameEventType.EDGE_SOCKET_CONNECTED,
                GameEventType.EDGE_SOCKET_DISCONNECTED,
                GameEventType.EDGE_SOCKET_CONNECT_FAILED,
                GameEventType.EDGE_PING_UPDATED
            )
        ) { }

    public static EdgeClient Get() => Singleton.Value;
}
