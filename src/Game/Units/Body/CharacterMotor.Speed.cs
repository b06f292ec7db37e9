namespace Hubbub.Game.Units;

// How fast it wants to be: by its own legs, by gravity, by blows.
public sealed partial class CharacterMotor
{
    private const float SlidingSpeed = 15,
        SidewaysControl = 1,
        SpeedControl = 0.4f,
        FlyingSpeed = 2;

    /// <summary>A jump pressed shortly before the landing still counts.</summary>
    private const float JumpMemory = 0.2f;

    private const float JumpPause = 0.5f;

    private float _jumpHeight = 1.6f,
        _extraHeight = 1.6f;
    private Vector3 _jumpDirection = Vector3.UnitY;
    private double _jumpUntil = double.NegativeInfinity,
        _jumpedAt = double.NegativeInfinity;
    private bool _holdsJump;

    /// <summary>A push that takes the unit along as long as it lasts. A new one takes the place of the old.</summary>
    [RuntimeState]
    public UnitKnockbacked3D? knockbacked3D { get; set; }

    private float JumpSpeed => MathF.Sqrt(2 * _jumpHeight * gravity);

    public void Knockback3D(Vector3 velocity, float duration) =>
        knockbacked3D = new UnitKnockbacked3D
        {
            velX = velocity.X,
            velY = velocity.Y,
            velZ = velocity.Z,
            duration = duration,
        };

    private Vector3 Steer(Vector3 velocity)
    {
        if (knockbacked3D != null)
            inputMoveDirection = default;
        var wish = IsSliding && applyGravity ? SlidingWish() : inputMoveDirection * (maxSpeed * SlopeFactor * (unit.sturnTimer >= 0 ? unit.sturnSpeedRatio : 1));
        if (applyGravity)
            (wish.Y, velocity.Y) = (0, 0);
        else
            wish *= FlyingSpeed;

        var change = wish - velocity;
        var most = (grounded ? maxGroundAcceleration : maxAirAcceleration) * Time.Delta;
        return velocity + (change.Length() > most ? Vector3.Normalize(change) * most : change);
    }

    /// <summary>Uphill it is slower, up to a standstill at a wall.</summary>
    private float SlopeFactor =>
        grounded && OjectVelocity.Y > 0 ? 1 - MathF.Asin(Math.Min(1, OjectVelocity.Y / OjectVelocity.Length())) / (MathF.PI / 2) : 1;

    /// <summary>Down the slope, with a little say in it.</summary>
    private Vector3 SlidingWish()
    {
        var down = NetworkState.Heading(_groundNormal.X, _groundNormal.Z);
        var along = down * Vector3.Dot(inputMoveDirection, down);
        return (down + along * SpeedControl + (inputMoveDirection - along) * SidewaysControl) * SlidingSpeed;
    }

    private Vector3 FallOrJump(Vector3 wish)
    {
        if (inputJump)
            _jumpUntil = Time.Now + JumpMemory;
        _holdsJump &= inputJump && knockbacked3D == null;
        if (grounded)
        {
            wish.Y = -gravity * Time.Delta;
            return Time.Now < _jumpUntil && Time.Now >= _jumpedAt + JumpPause && knockbacked3D == null ? Jump(wish) : wish;
        }
        // Twice as fast down as up: jumps are to feel light and landings firm.
        wish.Y = _velocity.Y - 2 * gravity * Time.Delta;
        if (_holdsJump && Time.Now < _jumpedAt + _extraHeight / JumpSpeed)
            wish += _jumpDirection * (gravity * Time.Delta);
        wish.Y = MathF.Max(wish.Y, -maxFallSpeed);
        return wish;
    }

    private Vector3 Jump(Vector3 wish)
    {
        (grounded, _jumpedAt, _jumpUntil, _holdsJump) = (false, Time.Now, double.NegativeInfinity, inputJump);
        _jumpDirection = _groundNormal.Y > SteepestGround ? _groundNormal : Vector3.UnitY;
        unit.HandleJumped();
        return wish with { Y = 0 } + _jumpDirection * (JumpSpeed * (unit.deJumpTimer >= 0 ? unit.deJumpRatio : 1));
    }

    private Vector3 TakeBlows(Vector3 wish)
    {
        if (unit.HasState(UnitState.KNOCKBACK))
        {
            var ebbing = unit.knockbackDir * MathF.Max(unit.knockbackTimer, 0);
            wish = ebbing with { Y = wish.Y };
        }
        if (knockbacked3D is not { } push)
            return wish;
        push.duration -= Time.Delta;
        if (push.duration < 0)
            knockbacked3D = null;
        // Upwards it is a throw, and then the unit falls as always.
        if (push.velY > 0)
            (grounded, wish.Y, push.velY) = (false, push.velY, 0);
        return wish with { X = push.velX, Z = push.velZ };
    }

    private void PlayLandSound()
    {
        if (!unit.isZombie)
            GameManager.Get().PlayFX(unit.resUnit.landSound);
    }
}
