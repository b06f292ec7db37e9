namespace Hubbub.Game.Units;

// Where it is: the others go where their moves lead, the player's own unit where its motor takes it.
public abstract partial class MovableUnit
{
    /// <summary>The share of the way to its place that a unit catches up in a frame, so that late news do not make it jump.</summary>
    private const float CatchUp = 0.5f;

    private readonly MoveSamples _moves = new();

    /// <summary>Slowed down by a blow.</summary>
    public Debuff sturn { get; } = new();

    /// <summary>Jumps lower than usual.</summary>
    public Debuff dejump { get; } = new();

    /// <summary>Pushed away: the speed, which ebbs with the seconds that are left.</summary>
    [RuntimeState]
    public Vector3 knockbackDir { get; private set; }

    [RuntimeState]
    public float knockbackTimer { get; private set; } = -1;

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
    public void ClearState(Vector3 place, Vector3 direction)
    {
        _moves.Clear();
        Transform.LocalPosition = place;
        Transform.LocalRotation = Rotation.LookAt(direction);
        ClearDebuff();
    }

    public void ClearDebuff()
    {
        sturn.Clear();
        dejump.Clear();
        knockbackTimer = -1;
    }

    public void MakeSturn(float timer, float speedRatio) =>
        sturn.Add(resUnit.addSturnTimer + timer, resUnit.addSturnSpeedRatio + speedRatio);

    public void MakeDejump(float timer, float jumpRatio) => dejump.Add(resUnit.addDejumpTimer + timer, resUnit.addDejumpRatio + jumpRatio);

    public void MakeKnockback(float timer, Vector3 dir, float ratio)
    {
        knockbackDir = dir * Math.Max(0, resUnit.addKnockbackRatio + ratio);
        knockbackTimer = Math.Max(Math.Max(0, resUnit.addKnockbackTimer + timer), knockbackTimer);
        AddState(UnitState.KNOCKBACK);
    }

    /// <summary>Stands still, also to look at: the match is over.</summary>
    public void StopMove()
    {
        starter.motor.OjectVelocity = default;
        starter.charSystem.MoveAnimation();
    }

    private void UpdateMove()
    {
        if (isLocalPlayer)
            RunDebuffs();
        var hides = scene.room.mode == RoomMode.HIDEANDSEEK;
        starter.charController.Enabled = moveEnabled && (hides || !tunit.dead);
        if (!moveEnabled)
            return;

        if (hides)
        {
            starter.motor.isFreeze = isFreeze;
            if (tunit.dead)
                starter.motor.inputMoveDirection = default;
        }
        if (!isLocalPlayer && (hides || !tunit.dead))
            FollowMoves();
        starter.charSystem.MoveAnimation();
    }

    private void RunDebuffs()
    {
        if (HasState(UnitState.KNOCKBACK))
        {
            knockbackTimer -= Time.Delta;
            if (knockbackTimer < 0)
                RemoveState(UnitState.KNOCKBACK);
        }
        sturn.Run(Time.Delta);
        dejump.Run(Time.Delta);
    }

    private void FollowMoves()
    {
        if (!_moves.TryPlace(now, resUnit.ContainsTag(Tag.FLYING), out var place))
            return;
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, place.Position, CatchUp);

        if (place.Direction != default)
        {
            var ahead = Vector3.Lerp(Transform.Forward, place.Direction, CatchUp);
            Transform.Forward = ahead.LengthSquared() > 1e-4f ? ahead : place.Direction; // between opposite directions there is no middle
        }
        starter.motor.OjectVelocity = place.Velocity;
    }
}
