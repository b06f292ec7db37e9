namespace Hubbub.Game.Units;

// Where it is: the others go where their moves lead, the player's own unit where its motor takes it.
public abstract partial class MovableUnit
{
    /// <summary>The share of the way to its place that a unit catches up in a frame, so that late news do not make it jump.</summary>
    private const float lerpSpeed = 0.5f;

    private readonly MoveSamples _moves = new();

    /// <summary>How long its moves take to come here, in milliseconds.</summary>
    public float latency => _moves.Latency * 1000;

    public override void HandleUnitMove(UnitMove move)
    {
        var sample = NetworkState.From(move, now);
        if (sample.IsFinite && _moves.IsNews(sample.timestamp))
        {
            if (move.fixPosition)
                ClearState(sample.pos, sample.direction);
            _moves.Add(sample);
        }
        if (move.command != 0)
            HandleStateChanged((Command)move.command, move.args);
        AddState((UnitState)move.state);
        RemoveState(~(UnitState)move.state);
    }

    /// <summary>Puts the unit somewhere else at once. What moved it before is over.</summary>
    public void ClearState(Vector3 pos, Vector3 dir)
    {
        _moves.Clear();
        Transform.LocalPosition = pos;
        Transform.LocalRotation = Rotation.LookAt(dir);
        ClearDebuff();
    }

    /// <summary>Stands still, also to look at: the match is over.</summary>
    public void StopMove()
    {
        starter.motor.OjectVelocity = starter.motor.movement.velocity = default;
        animator?.Set(Constants.keyLowerState, 0);
    }

    private void UpdateMove()
    {
        if (isLocalPlayer)
            RunDebuffs();
        var hides = isInHideAndSeek;
        starter.charController.Enabled = moveEnabled && (hides || !tunit.dead);
        if (!moveEnabled)
            return;

        if (hides)
        {
            starter.motor._isFreeze = isFreeze;
            if (tunit.dead)
                starter.motor.inputMoveDirection = default;
        }
        if (!isLocalPlayer && (hides || !tunit.dead))
            UpdateRemoteInput();
        starter.charSystem.MoveAnimation();
    }

    private void UpdateRemoteInput()
    {
        if (!_moves.TryPlace(now, Time.Delta, resUnit.ContainsTag(Tag.FLYING), out var place))
        {
            starter.motor.OjectVelocity = starter.motor.movement.velocity = default; // or it would run on the spot
            return;
        }
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, place.Position, lerpSpeed);

        if (place.Direction != default)
        {
            var ahead = Vector3.Lerp(Transform.Forward, place.Direction, lerpSpeed);
            Transform.Forward = ahead.LengthSquared() > 1e-4f ? ahead : place.Direction; // between opposite directions there is no middle
        }
        starter.motor.OjectVelocity = starter.motor.movement.velocity = place.Velocity;
    }
}
