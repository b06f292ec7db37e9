using Hubbub.Engine.Physics.Geometry;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics;

// The body as the solver sees it: a centre of mass that moves, and the weight around it.
public sealed partial class Rigidbody
{
    private readonly List<Collider> _colliders = [];
    private Vector3 _massCenter;
    private int _placeVersion;
    private float _spent;
    private Vector3 _start;
    private bool _isMassStale;

    /// <summary>None while it is kinematic or switched off.</summary>
    internal RigidBody? Solver { get; private set; }

    internal List<Collider> Colliders => _colliders;

    internal void OnCollidersChanged()
    {
        _isMassStale = true;
        WakeUp();
    }

    private void RefreshPresence()
    {
        var simulation = PhysicsWorld.Current.Simulation;
        var isPresent = IsActiveAndEnabled && !IsKinematic;
        if (isPresent == (Solver != null))
            return;
        if (isPresent)
        {
            Solver = simulation.Add(this);
            Weigh();
            TakePlace();
            Solver.Velocity = _velocity.ToJitter();
            Solver.AngularVelocity = _angularVelocity.ToJitter();
        }
        else
        {
            (_velocity, _angularVelocity) = (Velocity, AngularVelocity);
            simulation.Remove(this, Solver!);
            Solver = null;
        }
    }

    /// <summary>Hands over what was set since the last step, a new place included.</summary>
    internal void Prepare(float seconds)
    {
        if (_isMassStale)
            Weigh();
        if (_placeVersion != Transform.Version)
        {
            TakePlace();
        }
        var solver = Solver!;
        solver.AffectedByGravity = UseGravity;
        solver.Damping = (Math.Clamp(Drag * seconds, 0, 1), Math.Clamp(AngularDrag * seconds, 0, 1));
        var allowed = MotionAxes.All & ~(MotionAxes)((int)Constraints >> 1); // the same order, one bit lower
        if (solver.AllowedMotion != allowed)
            solver.AllowedMotion = allowed;
    }

    /// <summary>The way made before the step; see <see cref="GoAhead"/>.</summary>
    internal Vector3 Advance { get; private set; }

    /// <summary>
    /// Brings a body that would fly through a wall up to it before the step, still at full speed: so it bounces off like a slow one.
    /// </summary>
    /// <param name="free">The part of its motion until the wall; 1 when there is none.</param>
    internal void GoAhead(float free, float seconds)
    {
        _spent = free < 1 ? free : 0;
        Advance = Velocity * (seconds * _spent);
        _start = Solver!.Position.ToVector3() + Advance;
        Solver.Data.Position = _start.ToJitter();
    }

    /// <summary>Moves the object to where the solver has brought the body.</summary>
    internal void Follow()
    {
        // A part of the time was used up before the step.
        if (_spent > 0)
            Solver!.Data.Position = Vector3.Lerp(Solver.Position.ToVector3(), _start, _spent).ToJitter();
        var rotation = Solver!.Orientation.ToQuaternion();
        Transform.Rotation = rotation;
        Transform.Position = Solver.Position.ToVector3() - Vector3.Transform(_massCenter * Transform.LossyScale, rotation);
        MarkPlaceTaken();
    }

    private void TakePlace()
    {
        Solver!.Orientation = Transform.Rotation.ToJitter();
        Solver.Position = Transform.TransformPoint(_massCenter).ToJitter();
        MarkPlaceTaken();
    }

    /// <summary>Finds the centre of mass and how hard the body is to turn, each collider counting by its volume.</summary>
    private void Weigh()
    {
        _isMassStale = false;
        _colliders.Clear();
        GameObject.CollectComponents(_colliders);
        _colliders.RemoveAll(collider => collider.Carrier != this);

        var whole = new MassSum();
        foreach (var collider in _colliders)
        {
            collider.Place();
            whole.Add(collider.MassShape.MovedBy(-Transform.Position)); // far from the origin, squares lose their precision
        }
        _massCenter = Transform.InverseTransformPoint(Transform.Position + whole.Center);
        Solver!.SetMassInertia(whole.Inertia(Transform.Rotation, Mass), Mass);
    }

    // Reading the matrix first makes sure that the next change counts.
    private void MarkPlaceTaken()
    {
        _ = Transform.ToWorldMatrix;
        _placeVersion = Transform.Version;
    }
}
