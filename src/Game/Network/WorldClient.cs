/*
 * Passes on what happens to the world connection as game events, after the base class has had the
 * first look at each packet.
 */
namespace Hubbub.Game.Network;

/// <summary>The connection to the world server: account, lobby, economy, friends.</summary>
public sealed class WorldClient : Client
{
    private static readonly HostLocal<WorldClient> singleton = new(() => new WorldClient());

    private WorldClient() { }

    public static WorldClient Get() => singleton.Value;

    protected override void HandleConnected()
    {
        base.HandleConnected();
        DispatchEvent(GameEventType.SOCKET_CONNECTED);
    }

    protected override void HandleDisconnected() => DispatchEvent(GameEventType.SOCKET_DISCONNECTED);

    protected override void HandleConnectFailed() => DispatchEvent(GameEventType.SOCKET_CONNECT_FAILED);

    protected override bool HandlePacket(Packet packet)
    {
        var isConsumed = base.HandlePacket(packet);
        // Checked whatever the base class returned: history that carries the id 0 also answers
        // those who wait for ClanDonate. It does not count as consumed by that, so it may still be
        // dispatched below.
        if (packet is { type: Packet.Type.ClanDonateHistory, id: 0 })
            AnswerAll(Packet.Type.ClanDonate, packet);
        // Unlike in EdgeClient, a packet that the base class has consumed raises no event.
        if (!isConsumed)
            DispatchEvent(GameEventType.SOCKET_GOT_PACKET, packet);
        return isConsumed;
    }

    protected override void HandleRawPacket(Message message) => DispatchEvent(GameEventType.SOCKET_GOT_RAW_PACKET, message);
}
