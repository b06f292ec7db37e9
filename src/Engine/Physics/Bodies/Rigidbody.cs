using Hubbub.Engine.Physics.Geometry;
using Jitter2.Dynamics;

namespace Hubbub.Engine.Physics;

/// <summary>How much a push changes.</summary>
public enum Push
{
    /// <summary>Newtons until the next physics step: a heavy body gains less.</summary>
    Force,

    /// <summary>At once; a heavy body gains less.</summary>
    Impulse,

    /// <summary>At once and the same for every mass.</summary>
    VelocityChange,
}

/// <summary>Directions that a body keeps out of. The numbers are those of the game's data.</summary>
[Flags]
public enum BodyConstraints
{
    None = 0,
    FreezePositionX = 2,
    FreezePositionY = 4,
    FreezePositionZ = 8,
    FreezePosition = FreezePositionX | FreezePositionY | FreezePositionZ,
    FreezeRotationX = 16,
    FreezeRotationY = 32,
    FreezeRotationZ = 64,
    FreezeRotation = FreezeRotationX | FreezeRotationY | FreezeRotationZ,
    FreezeAll = FreezePosition | FreezeRotation,
}

/// <summary>
/// Lets physics move an object: it falls, bounces, is pushed and comes to rest. The colliders on it and below it belong to it.
/// However fast, it does not pass through walls.
/// </summary>
public sealed partial class Rigidbody : Component
{
    private Vector3 _velocity,
        _angularVelocity;

    public float Mass
    {
        get;
        set
        {
            if (!float.IsFinite(value))
                return;
            field = MathF.Max(value, 1e-4f);
            _isMassStale = true;
        }
    } = 1;

    /// <summary>The part of its speed that the air takes in a second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;
    public bool UseGravity { get; set; } = true;
    public BodyConstraints Constraints { get; set; }

    /// <summary>Moved by its transform alone, and pushing others out of its way.</summary>
    public bool IsKinematic
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            RefreshPresence();
            if (value)
                (_velocity, _angularVelocity) = (default, default);
        }
    }

    [RuntimeState]
    public Vector3 Velocity
    {
        get => Solver?.Velocity.ToVector3() ?? _velocity;
        set
        {
            if (!Directions.IsFinite(value) || IsKinematic)
                return;
            _velocity = value;
            Solver?.Velocity = value.ToJitter();
            if (value != default)
                WakeUp();
        }
    }

    /// <summary>Radians a second about the axes of the world.</summary>
    [RuntimeState]
    public Vector3 AngularVelocity
    {
        get => Solver?.AngularVelocity.ToVector3() ?? _angularVelocity;
        set
        {
            if (!Directions.IsFinite(value) || IsKinematic)
                return;
            _angularVelocity = value;
            Solver?.AngularVelocity = value.ToJitter();
            if (value != default)
                WakeUp();
        }
    }

    /// <summary>It came to rest and costs nothing until something touches it.</summary>
    public bool IsAsleep => Solver is { IsActive: false };

    /// <summary>Pushes at the centre of mass.</summary>
    public void AddForce(Vector3 force, Push push = Push.Force)
    {
        if (Solver == null || !Directions.IsFinite(force))
            return;
        if (push == Push.Force)
            Solver.AddForce(force.ToJitter());
        else
            Velocity += push == Push.Impulse ? force / Mass : force;
        WakeUp();
    }

    /// <summary>Turns it about the axes of the world until the next physics step.</summary>
    public void AddTorque(Vector3 torque)
    {
        if (Solver == null || !Directions.IsFinite(torque))
            return;
        Solver.Torque += torque.ToJitter();
        WakeUp();
    }

    /// <summary>Pushes away from <paramref name="center"/>, less towards the edge of <paramref name="radius"/>.</summary>
    /// <param name="lift">Lets the blast come from that far below, which throws things up.</param>
    public void AddExplosion(float force, Vector3 center, float radius, float lift = 0, Push push = Push.Force)
    {
        var middle = Transform.TransformPoint(_massCenter);
        var distance = (middle - center).Length();
        if (distance >= radius)
            return;
        var away = Directions.Unit(middle - center + Vector3.UnitY * lift);
        AddForce((away == default ? Vector3.UnitY : away) * force * (1 - distance / radius), push);
    }

    public void WakeUp() => Solver?.SetActivationState(true);

    protected internal override void OnEnable()
    {
        foreach (var collider in GameObject.GetComponentsInChildren<Collider>())
            collider.FindCarrier();
        RefreshPresence();
    }

    protected internal override void OnDisable() => RefreshPresence();
}
