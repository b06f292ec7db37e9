/*
 * Relays a server's traffic to a client and takes the player's own unit out of it, so that the
 * client only observes. Connect hands the real connector a Tap in place of the client's ILinkUser.
 * Tap cuts the bytes into frames, passes on packets of other types, and sends the rest through
 * LeavesUnitOut, which edits a message or has it dropped. The ids it compares with come from the
 * join result and the field's welcome, so these have to arrive before the messages that are judged
 * by them.
 */
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Stands between a client and its servers, and lets its player only watch, without a unit.</summary>
internal sealed class Onlooker(IConnector honest) : IConnector
{
    public ILink Connect(string address, int port, ILinkUser user) => honest.Connect(address, port, new Tap(user));

    private sealed class Tap(ILinkUser user) : ILinkUser
    {
        private readonly FrameReader _frames = new(Frame.DefaultKey);
        private readonly FrameWriter _writer = new(Frame.DefaultKey);
        private long _player,
            _unit;

        public void OnOpened(ILink link) => user.OnOpened(link);

        public void OnReceived(ReadOnlySpan<byte> bytes)
        {
            // A call may bring a part of a frame or several at once; the reader keeps an
            // unfinished one for the next call.
            _frames.Append(bytes);
            while (_frames.TryRead(out var frame))
            {
                var packet = networkSerializer.Decode<Packet>(frame);
                if (!IsAboutPlayer(packet.type))
                    user.OnReceived(_writer.Write(packet));
                else if (packet.Open() is { } message && LeavesUnitOut(message))
                    user.OnReceived(_writer.Write(message, packet.id));
            }
        }

        public void OnClosed(string? reason) => user.OnClosed(reason);

        /// <summary>
        /// A case in LeavesUnitOut is reached only if its type stands here too.
        /// </summary>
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
                    // Watch compares with _player, so the id must be set before the first call.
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
            if (player.id == _player)
                player.game?.observing = true;
        }
    }
}
