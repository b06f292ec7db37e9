namespace Hubbub.Game.Units;

// Telling the others where it is: regularly, and at once whenever it does something or changes its state.
public sealed partial class MyPlayerUnit
{
    private const float SecondsBetweenMoves = 0.1f;

    /// <summary>After a long pause the others need to know where it is now, not a hundred times.</summary>
    private const float MaxSecondsBehind = 1;

    private readonly UnitMove _move = new();
    private float _syncTimer;

    public override void HandleStateChanged(Command command, IReadOnlyList<long>? args = null)
    {
        base.HandleStateChanged(command, args);
        SendUnitMove(command, args);
    }

    private void SendDueMove()
    {
        _syncTimer = Math.Max(_syncTimer - Time.Delta, -MaxSecondsBehind);
        if (_syncTimer > 0)
            return;
        _syncTimer += SecondsBetweenMoves;
        SendUnitMove(Command.NONE);
    }

    /// <param name="fixPosition">Confirms that it stands where the server has put it.</param>
    public void SendUnitMove(Command command, IReadOnlyList<long>? args = null, bool fixPosition = false)
    {
        var edge = EdgeClient.Get();
        _move.unitID = edge.moveForm == MoveForm.Message ? 0 : tunit.id; // a message's sender is known
        _move.state = (int)state;
        _move.command = (int)command;
        _move.fixPosition = fixPosition;
        _move.timestamp = edge.serverTime;
        var place = Transform.LocalPosition;
        var velocity = starter.motor.OjectVelocity;
        (_move.posX, _move.posY, _move.posZ) = (place.X, place.Y, place.Z);
        (_move.dirX, _move.dirZ) = (direction.X, direction.Z);
        (_move.velX, _move.velY, _move.velZ) = (velocity.X, velocity.Y, velocity.Z);
        _move.args.Clear();
        if (args != null)
            _move.args.AddRange(args);
        edge.SendUnitMove(_move);
    }
}
