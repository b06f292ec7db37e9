/*
 * Wraps a connector so that the client believes its own player only observes, and withholds the
 * messages about that player's unit. Pass hands most types on unchanged; the types in
 * IsAboutPlayer are opened, edited in place by LeavesUnitOut and written again under their old id.
 * The order matters: the join result sets the player id that Watch compares with, and the welcome
 * sets the unit id that later unit messages are held against.
 */
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Lets the player of a client only watch, without a unit.</summary>
internal sealed class SpectatorConnector(IConnector honest) : InterceptingConnector(honest)
{
    private long _player,
        _unit;

    protected override void Pass(Packet packet, ILinkUser user)
    {
        // A message of these types that does not open, or that tells only of the own unit, is
        // dropped.
        if (!IsAboutPlayer(packet.type))
            user.OnReceived(Writer.Write(packet));
        else if (packet.Open() is { } message && LeavesUnitOut(message))
            user.OnReceived(Writer.Write(message, packet.id));
    }

    private static bool IsAboutPlayer(Packet.Type type) =>
        type
            is Packet.Type.JoinRoomResult
                or Packet.Type.RoomUpdated
                or Packet.Type.RoomPlayerUpdated
                or Packet.Type.WelcomeField
                or Packet.Type.UnitJoined
                or Packet.Type.UnitUpdated;

    /// <returns>False when nothing else is in it.</returns>
    private bool LeavesUnitOut(Message message)
    {
        switch (message)
        {
            case JoinRoom.Result { me: { } me, room: { } room }:
                _player = me.id;
                Watch(me);
                room.players.ForEach(Watch);
                break;
            case RoomUpdated { room: { } room }:
                room.players.ForEach(Watch);
                break;
            case RoomPlayerUpdated { player: { } player }:
                Watch(player);
                break;
            case WelcomeField welcome:
                // The id is kept before the unit is removed, because it is needed to recognise
                // later messages about it.
                _unit = welcome.me!.id;
                welcome.me = null;
                break;
            case UnitJoined { unit: { } unit }:
                return unit.id != _unit;
            case UnitUpdated { unit: { } unit }:
                return unit.id != _unit;
        }
        return true;
    }

    private void Watch(TPlayer player)
    {
        // Other players stay as they are, and a player without a game is left alone.
        if (player.id == _player)
            player.game?.observing = true;
    }
}
