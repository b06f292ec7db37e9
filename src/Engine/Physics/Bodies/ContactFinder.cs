using Hubbub.Engine.Physics.Geometry;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics;

/// <summary>Looks at what a body touches and hands it to the solver.</summary>
internal sealed class ContactFinder(PhysicsWorld physics, Simulation simulation)
{
    private const float TouchingGap = 1e-3f;

    /// <summary>How far apart surfaces may drift that rest on each other before they count as parted.</summary>
    private const float ClingingGap = 0.02f;

    private readonly List<Solid> _near = [];
    private readonly List<(Solid Other, Proximity Proximity)> _contacts = [];

    public TouchBook<ICollisionListener> Touches { get; } = new(LastsAsleep, Tell);

    public void Find(Rigidbody body)
    {
        if (!body.IsActiveAndEnabled)
            return; // destroyed in this frame, at whose end it leaves the solver
        foreach (var collider in body.Colliders)
        {
            if (collider.IsTrigger)
                continue;
            var shape = collider.MassShape.MovedBy(body.Advance);
            Search(collider, shape);
            foreach (var other in _near)
            {
                var proximity = Proximity.Of(shape, other.Shape);
                if (proximity.Gap < ClingingGap)
                    _contacts.Add((other, proximity));
            }
            _contacts.Sort(static (a, b) => a.Proximity.Gap.CompareTo(b.Proximity.Gap));
            for (var i = 0; i < _contacts.Count; i++)
                if (!IsSeam(i))
                    Take(collider, shape, _contacts[i].Other, _contacts[i].Proximity);
            _near.Clear();
            _contacts.Clear();
        }
    }

    /// <summary>The part of its next motion that a fast body can make before it runs into something new; 1 for all others.</summary>
    public float FreeWay(Rigidbody body, Vector3 motion)
    {
        var free = 1f;
        foreach (var collider in body.Colliders)
        {
            if (collider.IsTrigger)
                continue;
            var shape = collider.MassShape;
            var extents = shape.Bounds.Extents;
            var thickness = MathF.Min(extents.X, MathF.Min(extents.Y, extents.Z));
            if (motion.LengthSquared() < thickness * thickness / 4)
                continue;
            Search(collider, shape, motion);
            foreach (var other in _near)
                if (Proximity.Sweep(shape, motion, other.Shape, out var fraction, out _) && fraction > 0)
                    // A hair into it, or the solver takes it for a near miss
                    free = MathF.Min(free, fraction + TouchingGap / motion.Length());
            _near.Clear();
        }
        return free;
    }

    private void Search(Collider collider, in Convex shape, Vector3 motion = default)
    {
        var filter = new SolidFilter(collider, physics.Collisions);
        physics.Find(new Reach(shape.Bounds.Grown(ClingingGap), motion), ref filter, _near);
    }

    /// <summary>
    /// Blocks that lie side by side make one floor, and whatever slides over it must not trip over the edge of the next one.
    /// Such an edge belongs to a part that nowhere rises above the surface of a deeper touch.
    /// </summary>
    private bool IsSeam(int index)
    {
        var (other, touch) = _contacts[index];
        for (var i = 0; i < index; i++)
        {
            var deeper = _contacts[i].Proximity;
            if (Vector3.Dot(touch.Normal, deeper.Normal) > 0.999f)
                continue;
            var highest = other.Shape.Center + other.Shape.Support(deeper.Normal);
            if (Vector3.Dot(highest - deeper.Point, deeper.Normal) + other.Shape.Radius < ClingingGap)
                return true;
        }
        return false;
    }

    private void Take(Collider own, in Convex shape, in Solid other, in Proximity proximity)
    {
        var velocity = (other.Collider.Body?.Velocity ?? default) - own.Body!.Velocity;
        var touch = new Collision(own, other.Collider, proximity.Point, proximity.Normal, velocity);
        var ownPoint = proximity.Point + proximity.Normal * proximity.Gap;
        // Between two bodies the older collider comes first, whichever of them was looked at.
        var isTurned = other.Collider.Body?.Solver != null && other.Collider.Number < own.Number;
        if (isTurned)
            touch = touch.FromTheOtherSide;

        var isTouching = proximity.Gap <= TouchingGap;
        if (isTouching && isTurned)
            AddContact(touch, other.Shape, shape, 0, proximity.Point, ownPoint);
        else if (isTouching)
            AddContact(touch, shape, other.Shape, other.Part, ownPoint, proximity.Point);
        if (isTouching || Touches.Knows(touch.Own, touch.Other))
            Touches.Add(touch);
    }

    private void AddContact(in Collision touch, in Convex own, in Convex other, int part, Vector3 ownPoint, Vector3 otherPoint)
    {
        var solver = simulation.Solver;
        solver.GetOrCreateArbiter(
            (ulong)touch.Own.Number,
            (ulong)touch.Other.Number << 32 | (uint)part,
            touch.Own.Body!.Solver!,
            touch.Other.Body?.Solver ?? simulation.ObstacleOf(touch.Other).Body,
            out var contact
        );
        ref var surface = ref contact.Handle.Data;
        surface.Friction = (touch.Own.Friction + touch.Other.Friction) / 2;
        surface.Restitution = MathF.Max(touch.Own.Bounciness, touch.Other.Bounciness);

        var normal = (-touch.Normal).ToJitter(); // the solver's leads from the first body to the second
        if (own.IsBall || other.IsBall)
        {
            solver.RegisterContact(contact, ownPoint.ToJitter(), otherPoint.ToJitter(), normal);
            return;
        }
        var places = new CollisionManifold();
        places.BuildManifold(
            new Swollen(own),
            new Swollen(other),
            JQuaternion.Identity,
            JQuaternion.Identity,
            own.Center.ToJitter(),
            other.Center.ToJitter(),
            ownPoint.ToJitter(),
            otherPoint.ToJitter(),
            normal
        );
        for (var i = 0; i < places.Count; i++)
            solver.RegisterContact(contact, places.ManifoldA[i], places.ManifoldB[i], normal);
    }

    private static bool LastsAsleep(Collider one, Collider other) => IsStill(one) && IsStill(other);

    private static bool IsStill(Collider collider) => collider.IsActiveAndEnabled && collider.Body?.Solver is null or { IsActive: false };

    private static void Tell(ICollisionListener listener, TouchPhase phase, in Collision touch)
    {
        switch (phase)
        {
            case TouchPhase.Enter:
                listener.OnCollisionEnter(touch);
                break;
            case TouchPhase.Stay:
                listener.OnCollisionStay(touch);
                break;
            default:
                listener.OnCollisionExit(touch.Other);
                break;
        }
    }

    private readonly struct SolidFilter(Collider own, CollisionMatrix collisions) : IColliderFilter
    {
        // Of two bodies that are awake the first one looks at the other.
        public bool Accepts(Collider collider) =>
            !collider.IsTrigger
            && collider.Body != own.Body
            && (collider.Number > own.Number || collider.Body?.Solver is not { IsActive: true })
            && collisions.Collide(own, collider);
    }

    /// <summary>A shape with its radius, for the search after all the points of a flat touch.</summary>
    private readonly struct Swollen(Convex shape) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result)
        {
            var towards = direction.ToVector3();
            result = (shape.Support(towards) + Directions.Unit(towards) * shape.Radius).ToJitter();
        }

        public void GetCenter(out JVector point) => point = default;
    }
}
