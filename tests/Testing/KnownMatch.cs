/*
 * Keeps a copy of the room, units, variables and timer that a client has been told of, and holds
 * back what would tell it the same again. Shorten takes each message in the order of sending,
 * brings the copy up to date, and returns the message or null; in a changed unit it also empties
 * the parts that are the same. Pass has to be called with the time gone by, so that the kept timer
 * runs down like the client's.
 */
using network;

namespace Hubbub.Testing;

/// <summary>
/// What a client has been told of its match. A record need not be sent again before it changes, and then only the parts of it that have.
/// The clock runs by itself.
/// </summary>
internal sealed class KnownMatch
{
    /// <summary>Seconds that a clock may be wrong.</summary>
    private const float Tolerance = 1;

    private readonly Dictionary<long, TUnit> _units = [];
    private readonly Dictionary<int, long> _variables = [];
    private TRoom _room = new();
    /// <summary>
    /// Null while the client's clock is not known; the next TimerUpdated is then passed on whatever
    /// it says.
    /// </summary>
    private float? _timer;

    public static bool Concerns(Packet.Type type) =>
        type
            is Packet.Type.JoinRoomResult
                or Packet.Type.WelcomeField
                or Packet.Type.UnitJoined
                or Packet.Type.UnitUpdated
                or Packet.Type.UnitLeft
                or Packet.Type.RoomUpdated
                or Packet.Type.RoomPlayerUpdated
                or Packet.Type.PlayerJoined
                or Packet.Type.PlayerLeft
                or Packet.Type.TimerUpdated
                or Packet.Type.FieldVariableUpdated;

    /// <summary>
    /// Taking from null leaves null, so an unknown timer stays unknown.
    /// </summary>
    public void Pass(float seconds) => _timer -= seconds;

    /// <returns>What the client does not know yet; nothing when it knows all of it.</returns>
    public Message? Shorten(Message news)
    {
        switch (news)
        {
            case JoinRoom.Result { room: { } room }:
                (_room, _timer) = (networkSerializer.Clone(room), null);
                break;
            case RoomUpdated { room: { } room }:
                return Shorten(room) ? news : null;
            case RoomPlayerUpdated { player: { } player }:
                return Shorten(player) ? news : null;
            case PlayerJoined { player: { } player }:
                _room.players.Add(networkSerializer.Clone(player));
                break;
            case PlayerLeft left:
                _room.players.RemoveAll(player => player.id == left.playerID);
                break;
            case TimerUpdated update:
                // A known 90 is 85 after five seconds: an update of 84.5 is dropped, one of 83
                // goes out. A dropped one leaves the kept timer as it is, so small errors cannot
                // add up unseen.
                if (_timer is { } timer && Math.Abs(timer - update.timer) < Tolerance)
                    return null;
                _timer = update.timer;
                break;

            case WelcomeField welcome:
                _units.Clear();
                _variables.Clear();
                foreach (var unit in welcome.units.Append(welcome.me!))
                    _units[unit.id] = networkSerializer.Clone(unit);
                break;
            case UnitJoined { unit: { } unit }:
                _units[unit.id] = networkSerializer.Clone(unit);
                break;
            case UnitLeft left:
                _units.Remove(left.unitID);
                break;
            case UnitUpdated { unit: { } unit } update:
                // Shorten comes first, so the copy is updated even when only fixPosition sends the
                // message.
                return Shorten(unit) || update.fixPosition ? news : null;
            case FieldVariableUpdated variable:
                if (_variables.TryGetValue(variable.id, out var value) && value == variable.value)
                    return null;
                _variables[variable.id] = variable.value;
                break;
        }
        return news;
    }

    private bool Shorten(TRoom room)
    {
        // Made equal before the comparison, so a change of stateTimer alone is no news.
        _room.stateTimer = room.stateTimer;
        if (IsSame(_room, room))
            return false;
        // A new state makes the kept timer void, so the next TimerUpdated goes out.
        if (room.state != _room.state)
            _timer = null;
        _room = networkSerializer.Clone(room);
        return true;
    }

    private bool Shorten(TPlayer player)
    {
        var place = _room.players.FindIndex(each => each.id == player.id);
        if (place < 0)
            return true;
        var isNew = !IsSame(_room.players[place], player);
        _room.players[place] = networkSerializer.Clone(player);
        return isNew;
    }

    /// <summary>Where a unit walks is told by its moves.</summary>
    private bool Shorten(TUnit unit)
    {
        if (!_units.TryGetValue(unit.id, out var known))
            return true;
        // Stored before the parts are emptied below, so the copy stays whole; known is still the
        // record from before.
        _units[unit.id] = networkSerializer.Clone(unit);
        (known.posX, known.posY, known.posZ, known.dirX, known.dirZ) = (unit.posX, unit.posY, unit.posZ, unit.dirX, unit.dirZ);
        known.state = unit.state;
        // Place, direction and state have been made equal by now, so only other fields can differ.
        if (IsSame(known, unit))
            return false;
        unit.@base = IsSame(known.@base, unit.@base) ? null : unit.@base;
        unit.clothes = IsSame(known.clothes, unit.clothes) ? null : unit.clothes;
        unit.buffs = IsSame(known.buffs, unit.buffs) ? null : unit.buffs;
        return true;
    }

    /// <summary>
    /// Compares the encoded bytes. A null equals nothing, not even another null.
    /// </summary>
    private static bool IsSame(Message? one, Message? other) =>
        one != null && other != null && networkSerializer.Encode(one).AsSpan().SequenceEqual(networkSerializer.Encode(other));
}
