using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// Moves the player's own unit: it runs, falls, jumps, slides off what is too steep, climbs, flies, rides on what moves and is pushed
/// about. On all others it only holds their speed, for steps and animations. In a block world it moves a body that is no unit of a match.
/// </summary>
public sealed partial class CharacterMotor : UnitComponent, IControllerListener
{
    /// <summary>A surface whose normal points up less than this is no ground.</summary>
    private const float SteepestGround = 0.01f;

    /// <summary>At the reference frame rate. Who goes on by less than that still stands on the same ground.</summary>
    private const float MinWayPerFrame = 0.0316f;

    public bool useFixedUpdate;
    public CharacterMotorJumping jumping = new();
    public CharacterMotorMovingPlatform movingPlatform = new();
    public CharacterMotorSliding sliding = new();

    private CharacterController? controller;
    private double moveDisabledUntilAt;
    private Vector3 lastGroundNormal;
    private bool isFreeze;

    /// <summary>Lowers the cap on the upward speed the longer the unit is in the air.</summary>
    private float jumpDown;

    /// <summary>It climbed in the last step of physics.</summary>
    private bool climb;

    /// <summary>It touched ground in this frame.</summary>
    private bool ongroundtest;

    public Signal Jumped { get; } = new();

    private bool HasUnit => unit != null;

    public CharacterMotorMovement movement { get; } = new();

    [RuntimeState]
    public bool canControl { get; set; } = true;

    /// <summary>Where to run in the world. Its length scales the speed.</summary>
    [RuntimeState]
    public Vector3 inputMoveDirection { get; set; }

    /// <summary>The jump button is held.</summary>
    [RuntimeState]
    public bool inputJump
    {
        get;
        set
        {
            field = value;
            jumping.lastButtonDownTime = Time.Now;
        }
    }

    /// <summary>Off: it flies where it looks.</summary>
    [RuntimeState]
    public bool applyGravity { get; set; } = true;

    [RuntimeState]
    public bool grounded { get; set; } = true;

    public Vector3 groundNormal { get; private set; }

    /// <summary>How fast the capsule really was; of other units, how fast their moves say they are.</summary>
    [RuntimeState]
    public Vector3 OjectVelocity { get; set; }

    /// <summary>The last offset that the capsule was given.</summary>
    public Vector3 VelocityDirection { get; private set; }

    /// <summary>It took its step in this frame.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Cannot move by itself, but is still in the way.</summary>
    [RuntimeState]
    public bool _isFreeze
    {
        get => isFreeze;
        set
        {
            isFreeze = value;
            if (value)
                inputMoveDirection = OjectVelocity = default;
        }
    }

    public void SetControllable(bool value) => canControl = value;

    public bool IsJumping() => jumping.jumping;

    public bool IsSliding() => grounded && sliding.enabled && TooSteep();

    public bool IsTouchingCeiling() => (movement.collisionFlags & TouchedSides.Above) != 0;

    public bool IsGrounded() => grounded;

    public Vector3 GetDirection() => inputMoveDirection;

    /// <summary>Holds the feet still. Of several such times the longest counts.</summary>
    public void DisableMove(float seconds) => moveDisabledUntilAt = Math.Max(moveDisabledUntilAt, Time.Now + seconds);

    public void EnableMove() => moveDisabledUntilAt = Time.Now;

    /// <summary>Takes it off the ground with that speed.</summary>
    public void SetVelocity(Vector3 velocity)
    {
        grounded = false;
        movement.velocity = velocity;
    }

    /// <summary>It was put somewhere else and no longer stands on what it stood on.</summary>
    public void ResetPlatformMove() => movingPlatform = new CharacterMotorMovingPlatform();

    /// <summary>Goes up a ladder, or down it at a speed below zero. To be called in each physics step.</summary>
    public void Climb(float speed)
    {
        climb = true;
        ControllerMove(new Vector3(0, speed * Time.Delta, 0));
    }

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        jumping.baseHeight = unit.resUnit.jumpBaseHeight;
        jumping.extraHeight = unit.resUnit.jumpExtraHeight;
        if (fixPosition)
            movement.velocity = default; // who was thrown up when a match ended would fly on from the start of the next
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        controller = GetComponent<CharacterController>();
    }

    protected override void OnDisable() => LeavePlatform();

    protected override void OnUpdate()
    {
        if (!useFixedUpdate)
            UpdateFunction();
    }

    protected override void OnFixedUpdate()
    {
        if (useFixedUpdate)
            UpdateFunction();
        climb = false; // ladders are next; what they say holds for all frames until the next step
    }

    private void UpdateFunction()
    {
        IsActive = (!HasUnit || isLocalPlayer) && controller is { IsActiveAndEnabled: true };
        if (!IsActive)
        {
            LeavePlatform();
            return;
        }
        if (Time.Delta <= 0)
        {
            movement.velocity = default;
            return;
        }
        var velocity = Time.Now < moveDisabledUntilAt ? default : ApplyInputVelocityChange(movement.velocity);
        velocity = ApplyGravityAndJumping(velocity);
        if (MoveWithPlatform())
            RideAlong();
        if (HasUnit)
            velocity = ApplyUnitEffects(velocity);

        var lastPosition = Transform.Position;
        var pushDown = Advance(velocity);
        Measure(velocity, (Transform.Position - lastPosition) / Time.Delta);
        if (applyGravity)
            FollowGround(velocity, pushDown);
        else
            movement.velocity.Y = velocity.Y;

        if (MoveWithPlatform())
        {
            var lowerCap = controller!.Center.Y - controller.Height / 2 + controller.Radius;
            movingPlatform.Remember(Transform.Position + Vector3.UnitY * lowerCap, Transform.Rotation);
        }
        ongroundtest = false;
        OjectVelocity = controller!.Velocity;
    }

    /// <summary>While it does not move, what it stood on goes on without it. It must not catch up with that later.</summary>
    private void LeavePlatform() => movingPlatform.activePlatform = null;

    private bool MoveWithPlatform() =>
        movingPlatform.enabled
        && (grounded || movingPlatform.movementTransfer == MovementTransferOnJump.PermaLocked)
        && movingPlatform.activePlatform.IsAlive();

    private void RideAlong()
    {
        var way = movingPlatform.Way;
        if (!IsZero(way))
        {
            VelocityDirection = way;
            ControllerMove(way);
        }
        if (movingPlatform.Turn is not 0 and var degrees)
            Transform.Turn(new Vector3(0, degrees, 0));
    }

    /// <returns>How far the capsule was pressed down, which keeps it on slopes and stairs.</returns>
    private float Advance(Vector3 velocity)
    {
        var offset = velocity * Time.Delta;
        var pushDown = isFreeze || OutrunsPushDown(velocity) ? 0 : MathF.Max(controller!.StepOffset, (offset with { Y = 0 }).Length());
        if (grounded)
            offset.Y -= pushDown;
        if (climb)
        {
            offset.Y = 0;
            if (Vector3.Dot(Transform.Forward, velocity) < 0 && !ongroundtest)
                offset = default; // nobody backs off a ladder by accident
        }

        movingPlatform.hitPlatform = null;
        VelocityDirection = offset;
        groundNormal = default;
        movement.collisionFlags = ControllerMove(offset);
        movement.lastHitPoint = movement.hitPoint;
        lastGroundNormal = groundNormal;
        if (movingPlatform.enabled && movingPlatform.hitPlatform != null)
            movingPlatform.activePlatform = movingPlatform.hitPlatform;
        return climb ? 0 : pushDown;
    }

    /// <summary>A push that lifts the unit at the reference frame rate lifts it at any other, too.</summary>
    private bool OutrunsPushDown(Vector3 velocity) => velocity.Y / ReferenceRate > controller!.StepOffset;

    /// <summary>What was in the way has slowed it down. It never turns it or makes it faster.</summary>
    private void Measure(Vector3 wished, Vector3 real)
    {
        if (!grounded)
            real.Y = MathF.Min(real.Y, JumpSpeed + jumpDown);
        var flat = wished with { Y = 0 };
        var share = IsZero(flat) ? 0 : Math.Clamp(Vector3.Dot(real, flat) / flat.LengthSquared(), 0, 1);
        share = MathF.Pow(share, Time.Delta * ReferenceRate); // or walls would hold a player the longer, the faster the screen is
        movement.velocity = (flat * share) with { Y = real.Y };
    }

    private void FollowGround(Vector3 wished, float pushDown)
    {
        if (movement.velocity.Y < wished.Y - 0.001f)
        {
            if (movement.velocity.Y < 0)
                movement.velocity.Y = wished.Y;
            else
                jumping.holdingJumpButton = false; // a ceiling
        }

        var stands = groundNormal.Y > SteepestGround;
        if (grounded && !stands)
        {
            grounded = false;
            if (movingPlatform.DropsMomentum)
                movement.velocity = default;
            Transform.Position += new Vector3(0, pushDown, 0);
        }
        else if (!grounded && stands)
        {
            jumpDown = 0;
            grounded = true;
            jumping.jumping = false;
            PlayMyUnitLandSound();
        }
    }

    /// <summary>A frozen unit touches what it stands at and stays there. Nor does anybody push a thing that a hider keeps still.</summary>
    private TouchedSides ControllerMove(Vector3 offset)
    {
        if (controller == null)
            return default;
        var place = Transform.Position;
        var isFixed = isFreeze && !(HasUnit && unit.tunit.dead);
        var touched = controller.Move(isFixed ? default : offset);
        if (isFixed)
            Transform.Position = place;
        else if (IsZero(offset with { Y = 0 }) && HasUnit && unit.isThing)
            Transform.Position = place with { Y = Transform.Position.Y };
        return touched;
    }

    private void PlayMyUnitLandSound()
    {
        if (HasUnit && unit == MyPlayerUnit.Get() && !unit.isZombie)
            GameManager.Get().PlayFX(unit.resUnit.landSound);
    }

    void IControllerListener.OnControllerHit(in ControllerHit hit)
    {
        if (hit.Direction.Y >= 0 || hit.Normal.Y <= MathF.Max(0, groundNormal.Y))
            return;
        var minWay = MinWayPerFrame * Math.Min(1, Time.Delta * ReferenceRate);
        var hasMoved = Vector3.Distance(hit.Point, movement.lastHitPoint) > minWay;
        groundNormal = hasMoved || IsZero(lastGroundNormal) ? hit.Normal : lastGroundNormal;
        movingPlatform.hitPlatform = hit.Collider.Transform;
        movement.hitPoint = hit.Point;
        ongroundtest = true;
    }

    private static bool IsZero(Vector3 vector) => vector.LengthSquared() < 1e-10f;

    private static Vector3 Normalised(Vector3 vector) => IsZero(vector) ? default : Vector3.Normalize(vector);
}
