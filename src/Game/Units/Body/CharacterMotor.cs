using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// Moves the player's own unit: it runs, falls, jumps, slides off what is too steep, climbs, flies, rides on what moves and is pushed about.
/// On all others it only holds their speed, for steps and animations.
/// </summary>
public sealed partial class CharacterMotor : UnitComponent, IControllerListener
{
    /// <summary>Surfaces steeper than this carry nobody.</summary>
    private const float SteepestGround = 0.01f;

    // Blocks and seconds
    public float maxSpeed = 5;
    public float maxGroundAcceleration = 30;
    public float maxAirAcceleration = 20;
    public float gravity = 10;
    public float maxFallSpeed = 20;

    private readonly PlatformRide _ride = new();
    private CharacterController _body = null!;
    private Vector3 _velocity,
        _groundNormal;
    private Transform? _ground;
    private double _moveDisabledUntil;
    private bool _climbs,
        _touchesGround;

    /// <summary>Where to run in the world. A length of 1 is full speed.</summary>
    [RuntimeState]
    public Vector3 inputMoveDirection { get; set; }

    /// <summary>The jump button is held.</summary>
    [RuntimeState]
    public bool inputJump { get; set; }

    /// <summary>Off: it flies where it looks.</summary>
    [RuntimeState]
    public bool applyGravity { get; set; } = true;

    [RuntimeState]
    public bool grounded { get; private set; } = true;

    /// <summary>How fast it really was; of other units, how fast their moves say they are.</summary>
    [RuntimeState]
    public Vector3 OjectVelocity { get; set; }

    /// <summary>It took its step in this frame.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Cannot move by itself, but is still in the way.</summary>
    [RuntimeState]
    public bool isFreeze
    {
        get;
        set
        {
            field = value;
            if (value)
                inputMoveDirection = OjectVelocity = default;
        }
    }

    public bool IsSliding => grounded && _groundNormal.Y <= MathF.Cos(_body.SlopeLimit * MathF.PI / 180);

    /// <summary>Holds the feet still. Of several such times the longest counts.</summary>
    public void DisableMove(float seconds) => _moveDisabledUntil = Math.Max(_moveDisabledUntil, Time.Now + seconds);

    public void EnableMove() => _moveDisabledUntil = Time.Now;

    /// <summary>Takes it off the ground with that speed.</summary>
    public void SetVelocity(Vector3 velocity) => (grounded, _velocity) = (false, velocity);

    /// <summary>It was put somewhere else and no longer stands on what it stood on.</summary>
    public void ResetPlatformMove() => _ride.End();

    /// <summary>Goes up a ladder, or down it at a speed below zero. To be called in each physics step.</summary>
    public void Climb(float speed)
    {
        _climbs = true;
        Move(new Vector3(0, speed * Time.Delta, 0));
    }

    public override void HandleTUnit(TUnit tunit, bool fixPosition) =>
        (_jumpHeight, _extraHeight) = (unit.resUnit.jumpBaseHeight, unit.resUnit.jumpExtraHeight);

    protected override void OnCreate()
    {
        base.OnCreate();
        _body = GetComponent<CharacterController>()!;
    }

    protected override void OnUpdate()
    {
        IsActive = _body.IsActiveAndEnabled;
        if (!IsActive || Time.Delta == 0)
            return;
        var wish = Time.Now < _moveDisabledUntil ? default : Steer(_velocity);
        wish = applyGravity ? FallOrJump(wish) : wish;
        if (grounded)
            RideAlong();
        Go(TakeBlows(wish));
    }

    private void RideAlong()
    {
        var (way, turn) = _ride.Moved;
        if (way.LengthSquared() > 1e-10f)
            Move(way);
        if (turn != 0)
            Transform.Turn(new Vector3(0, turn, 0));
    }

    private void Go(Vector3 wish)
    {
        var (start, way) = (Transform.Position, wish * Time.Delta);
        // Pressed to the ground it stays there, down slopes and stairs, too.
        var press = grounded && !isFreeze && !_climbs ? MathF.Max(_body.StepOffset, (way with { Y = 0 }).Length()) : 0;
        way.Y -= press;
        if (_climbs)
        {
            way.Y = 0;
            if (Vector3.Dot(Transform.Forward, wish) < 0 && !_touchesGround)
                way = default; // nobody backs off a ladder by accident
        }
        (_groundNormal, _ground) = (default, null);
        Move(way);

        Measure(wish, (Transform.Position - start) / Time.Delta);
        if (applyGravity)
            FindGround(press);
        if (grounded)
            _ride.Remember(_ground, Transform);
        (_climbs, _touchesGround) = (false, false);
        OjectVelocity = _body.Velocity;
    }

    /// <summary>What was in the way has slowed it down. It never turns it or makes it faster.</summary>
    private void Measure(Vector3 wish, Vector3 real)
    {
        var flat = wish with { Y = 0 };
        var share = flat.LengthSquared() > 1e-10f ? Math.Clamp(Vector3.Dot(real, flat) / flat.LengthSquared(), 0, 1) : 0;
        var height = !applyGravity || grounded ? wish.Y : MathF.Min(real.Y, MathF.Max(wish.Y, 0));
        if (!grounded && real.Y < wish.Y - 0.001f && applyGravity)
        {
            if (real.Y < 0)
                height = wish.Y;
            else
                _holdsJump = false; // a ceiling
        }
        _velocity = flat * share + new Vector3(0, height, 0);
    }

    private void FindGround(float press)
    {
        var stands = _groundNormal.Y > SteepestGround;
        if (grounded && !stands)
        {
            // Over an edge: there was nothing to press it to, and it drops rather than sails on.
            grounded = false;
            _velocity = default;
            Transform.Position += new Vector3(0, press, 0);
        }
        else if (!grounded && stands)
        {
            grounded = true;
            PlayLandSound();
        }
    }

    /// <summary>A frozen unit touches what it stands at and stays there.</summary>
    private void Move(Vector3 way) => _body.Move(isFreeze && !unit.tunit.dead ? default : way);

    void IControllerListener.OnControllerHit(in ControllerHit hit)
    {
        if (hit.Direction.Y >= 0 || hit.Normal.Y <= MathF.Max(0, _groundNormal.Y))
            return;
        (_groundNormal, _ground, _touchesGround) = (hit.Normal, hit.Collider.Transform, true);
    }
}
