namespace Hubbub.Game.Network;

// Unit moves are most of what travels in a match. They go past the events and leave nothing behind.
public abstract partial class Client
{
    private readonly MoveTables _moveTables = new();

    /// <summary>Gets every unit move. The same few objects come again and again: keep their numbers, not them.</summary>
    public event Action<UnitMove>? unitMoveListener;

    /// <summary>How moves travel on this connection, as the sign-in's answer says.</summary>
    public MoveForm moveForm
    {
        get => _moveForm;
        set
        {
            _moveForm = value;
            if (_connection != null)
                _connection.MoveForm = value;
        }
    }

    /// <summary>Sends a move in the present form. While the connection is down, nobody misses it.</summary>
    public void SendUnitMove(UnitMove move)
    {
        if (!connected)
            return;
        if (moveForm == MoveForm.Message)
        {
            SendPacket(move);
            return;
        }
        var table = _moveTables.Write(move, moveForm);
        _link!.Send(_frames.Write(Packet.Type.UnitMove, table));
        sendCallback?.Invoke(new Packet { type = Packet.Type.UnitMove, data = table.ToArray() });
    }
}
