namespace Hubbub.Game.Units;

// Telling the others where it is: ten times a second, and at once whenever it does something or changes its state.
public sealed partial class MyPlayerUnit
{
    private const float Interval = 0.1f;

    /// <summary>After a long pause the others need to know where it is now, not a hundred times.</summary>
    private const float LongestDebt = 1;

    private readonly UnitMove _move = new();
    private float _untilMove;

    public override void HandleStateChanged(Command command, IReadOnlyList<long>? args = null)
    {
        base.HandleStateChanged(command, args);
        SendUnitMove(command, args);
    }

    private void SendDueMove()
    {
        _untilMove = Math.Max(_untilMove - Time.Delta, -LongestDebt);
        if (_untilMove > 0)
            return;
        _untilMove += Interval;
        SendUnitMove(Command.NONE);
    }

    /// <param name="fixPosition">Confirms that it stands where the server has put it.</param>
    private void SendUnitMove(Command command, IReadOnlyList<long>? args = null, bool fixPosition = false)
    {
        var (place, ahead, velocity, edge) = (Transform.LocalPosition, Transform.Forward, starter.motor.OjectVelocity, EdgeClient.Get());
        _move.unitID = edge.moveForm == MoveForm.Message ? 0 : tunit.id; // a message's sender is known
        (_move.state, _move.command, _move.fixPosition, _move.timestamp) = ((int)state, (int)command, fixPosition, edge.serverTime);
        (_move.posX, _move.posY, _move.posZ) = (place.X, place.Y, place.Z);
        (_move.dirX, _move.dirZ) = (ahead.X, ahead.Z);
        (_move.velX, _move.velY, _move.velZ) = (velocity.X, velocity.Y, velocity.Z);
        _move.args.Clear();
        if (args != null)
            _move.args.AddRange(args);
        edge.SendUnitMove(_move);
    }
}
