namespace Hubbub.Game.Units;

// How fast it wants to be: by its own legs, by gravity, by blows. Lengths are in blocks, times in seconds.
public sealed partial class CharacterMotor
{
    /// <summary>Stuns and pushes are given for one frame at this rate. A faster screen must not make them stronger.</summary>
    internal const float ReferenceRate = 60;

    /// <summary>A press just before the unit lands still counts.</summary>
    private const float SecondsToRememberJump = 0.2f;

    private const float SecondsBetweenJumps = 0.5f;

    public float maxForwardSpeed = 5;
    public float maxSidewaysSpeed = 5;
    public float maxBackwardsSpeed = 5;
    public float flyMults = 2;
    public float maxGroundAcceleration = 30;
    public float maxAirAcceleration = 20;
    public float gravity = 10;
    public float maxFallSpeed = 20;

    /// <summary>Pairs of a slope in degrees and the factor on the speed there, in rising order.</summary>
    public List<Vector2> slopeSpeedMultiplier = [new(-90, 1), new(0, 1), new(90, 0)];

    [RuntimeState]
    public float boostMults { get; set; } = 1;

    /// <summary>A push whose velocity is added in each frame as long as it lasts. A new one takes the place of the old.</summary>
    [RuntimeState]
    public UnitKnockbacked3D? knockbacked3D { get; set; }

    private float JumpSpeed => MathF.Sqrt(2 * jumping.baseHeight * gravity);

    public void Knockback3D(Vector3 velocity, float duration) =>
        knockbacked3D = new UnitKnockbacked3D
        {
            velX = velocity.X,
            velY = velocity.Y,
            velZ = velocity.Z,
            duration = duration,
        };

    public void ChangeMoveSpeed(float speed) => maxForwardSpeed = maxSidewaysSpeed = maxBackwardsSpeed = speed;

    /// <summary>The top speed in a direction of the unit's own space: a point on the ellipse of its three speeds.</summary>
    public float MaxSpeedInDirection(Vector3 local)
    {
        var lengthwise = local.Z > 0 ? maxForwardSpeed : maxBackwardsSpeed;
        var ellipse = lengthwise * boostMults / maxSidewaysSpeed * boostMults;
        if (IsZero(local) || !float.IsNormal(ellipse))
            return 0;
        var onCircle = Normalised(new Vector3(local.X, applyGravity ? 0 : local.Y, local.Z / ellipse));
        var speed = (onCircle with { Z = onCircle.Z * ellipse }).Length() * maxSidewaysSpeed * boostMults;
        return applyGravity ? speed : speed * flyMults;
    }

    private bool TooSteep() => controller != null && groundNormal.Y <= MathF.Cos(float.DegreesToRadians(controller.SlopeLimit));

    private Vector3 ApplyInputVelocityChange(Vector3 velocity)
    {
        if (!canControl || knockbacked3D != null)
            inputMoveDirection = default;
        var desired = grounded && applyGravity && TooSteep() ? GetSlidingVelocity() : GetDesiredHorizontalVelocity();
        if (applyGravity && movingPlatform is { enabled: true, movementTransfer: MovementTransferOnJump.PermaTransfer })
            desired.Y = 0;
        if (applyGravity && !grounded)
            velocity.Y = 0;

        var change = desired - velocity;
        var most = (grounded ? maxGroundAcceleration : maxAirAcceleration) * Time.Delta;
        if (change.Length() > most)
            change = Normalised(change) * most;
        if (grounded || canControl)
            velocity += change;
        if (grounded && applyGravity)
            velocity.Y = MathF.Min(velocity.Y, 0);
        return velocity;
    }

    /// <summary>Down the slope, with a little say in it.</summary>
    private Vector3 GetSlidingVelocity()
    {
        var down = Normalised(groundNormal with { Y = 0 });
        var along = down * Vector3.Dot(inputMoveDirection, down);
        return (down + along * sliding.speedControl + (inputMoveDirection - along) * sliding.sidewaysControl) * sliding.slidingSpeed;
    }

    private Vector3 GetDesiredHorizontalVelocity()
    {
        var speed = MaxSpeedInDirection(Transform.InverseTransformDirection(inputMoveDirection));
        if (grounded)
            speed *= SlopeFactor(float.RadiansToDegrees(MathF.Asin(Math.Clamp(Normalised(movement.velocity).Y, -1, 1))));
        return inputMoveDirection * speed;
    }

    private float SlopeFactor(float degrees)
    {
        var keys = slopeSpeedMultiplier;
        for (var i = 0; i < keys.Count; i++)
            if (degrees < keys[i].X)
                return i == 0 ? keys[0].Y : float.Lerp(keys[i - 1].Y, keys[i].Y, (degrees - keys[i - 1].X) / (keys[i].X - keys[i - 1].X));
        return keys.Count > 0 ? keys[^1].Y : 1;
    }

    private Vector3 ApplyGravityAndJumping(Vector3 velocity)
    {
        if (!inputJump || !canControl || knockbacked3D != null)
        {
            jumping.holdingJumpButton = false;
            jumping.lastButtonDownTime = double.NegativeInfinity;
        }
        if (applyGravity && grounded)
            velocity.Y = MathF.Min(velocity.Y, 0) - gravity * Time.Delta;
        else if (applyGravity)
            velocity = Fall(velocity);
        if (!grounded)
            return velocity;

        if (
            jumping.enabled
            && Time.Now - jumping.lastButtonDownTime < SecondsToRememberJump
            && Time.Now - jumping.lastStartTime >= SecondsBetweenJumps
        )
            return Jump(velocity);
        jumping.holdingJumpButton = false;
        return velocity;
    }

    /// <summary>Gravity counts twice in the air, and only once while the button keeps a jump going.</summary>
    private Vector3 Fall(Vector3 velocity)
    {
        jumpDown -= gravity * Time.Delta;
        velocity.Y = movement.velocity.Y - 2 * gravity * Time.Delta;
        if (jumping is { jumping: true, holdingJumpButton: true } && Time.Now < jumping.lastStartTime + jumping.extraHeight / JumpSpeed)
            velocity += jumping.jumpDir * (gravity * Time.Delta);
        velocity.Y = MathF.Max(velocity.Y, -maxFallSpeed);
        return velocity;
    }

    private Vector3 Jump(Vector3 velocity)
    {
        grounded = false;
        jumping.jumping = true;
        jumping.holdingJumpButton = true;
        jumping.lastStartTime = Time.Now;
        jumping.lastButtonDownTime = double.NegativeInfinity;
        if (HasUnit)
            unit.HandleJumped();
        Jumped.Invoke();

        jumping.jumpDir = LeanToGround(Math.Clamp(TooSteep() ? jumping.steepPerpAmount : jumping.perpAmount, 0, 1));
        var launch = jumping.jumpDir * JumpSpeed * (!HasUnit || unit.deJumpTimer < 0 ? 1 : unit.deJumpRatio);
        return velocity with { Y = 0 } + launch;
    }

    /// <summary>Straight up, turned by that share of the angle to the ground's normal.</summary>
    private Vector3 LeanToGround(float share)
    {
        var angle = IsZero(groundNormal) ? 0 : MathF.Acos(Math.Clamp(groundNormal.Y, -1, 1)) * share;
        return Vector3.UnitY * MathF.Cos(angle) + Normalised(groundNormal with { Y = 0 }) * MathF.Sin(angle);
    }

    private Vector3 ApplyUnitEffects(Vector3 velocity)
    {
        // The horizontal speed is carried into the next frame, so what is done to it here builds up. The vertical one is capped.
        var frames = Time.Delta * ReferenceRate;
        var flat = velocity with { Y = 0 };
        if (unit.sturnTimer >= 0)
            flat *= MathF.Pow(unit.sturnSpeedRatio, frames);
        if (unit.HasState(UnitState.KNOCKBACK))
            flat = unit.knockbackDir * MathF.Max(unit.knockbackTimer, 0);
        if (knockbacked3D is { } push)
        {
            flat += new Vector3(push.velX, 0, push.velZ) * frames;
            velocity.Y += push.velY;
            push.duration -= Time.Delta;
            if (push.duration < 0)
                knockbacked3D = null;
        }
        return flat with { Y = velocity.Y };
    }
}
