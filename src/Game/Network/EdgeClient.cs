/*
 * Passes on what happens to the edge connection as game events. Client calls these hooks; the
 * connection events have names of their own, while ordinary and raw packets use the same event
 * types as WorldClient.
 */
namespace Hubbub.Game.Network;

/// <summary>The connection to the edge server: rooms and what happens in them.</summary>
public sealed class EdgeClient : Client
{
    private static readonly HostLocal<EdgeClient> singleton = new(() => new EdgeClient());

    private EdgeClient() { }

    public static EdgeClient Get() => singleton.Value;

    protected override void HandleConnected()
    {
        base.HandleConnected();
        DispatchEvent(GameEventType.EDGE_SOCKET_CONNECTED);
    }

    protected override void HandleDisconnected() => DispatchEvent(GameEventType.EDGE_SOCKET_DISCONNECTED);

    protected override void HandleConnectFailed() => DispatchEvent(GameEventType.EDGE_SOCKET_CONNECT_FAILED);

    protected override bool HandlePacket(Packet packet)
    {
        var isPing = base.HandlePacket(packet);
        // A ping is announced, too, under its own event; any other packet goes out as
        // SOCKET_GOT_PACKET, so each packet raises one event here.
        DispatchEvent(isPing ? GameEventType.EDGE_PING_UPDATED : GameEventType.SOCKET_GOT_PACKET, packet);
        return isPing;
    }

    protected override void HandleRawPacket(Message message) => DispatchEvent(GameEventType.SOCKET_GOT_RAW_PACKET, message);
}
