using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>Whether a query finds trigger zones, too.</summary>
public enum Triggers
{
    Ignore,
    Include,
}

/// <summary>Something in the way of a ray or a moving shape.</summary>
/// <param name="Normal">Leads out of the collider.</param>
/// <param name="Distance">From the start; 0 for whatever a shape already touched there.</param>
public readonly record struct CastHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

// Questions about what is where. Results go into the caller's buffer, one for each collider and in no particular order; what does
// not fit is left out. A direction may have any length.
public sealed partial class PhysicsWorld
{
    private const int All = -1;

    /// <summary>Longer ways end here, "as far as it goes" included.</summary>
    private const float Farthest = 10_000;

    /// <summary>The nearest collider that a ray enters; those around its start do not count.</summary>
    public bool Raycast(
        Vector3 origin,
        Vector3 direction,
        float length,
        out CastHit hit,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    )
    {
        hit = default;
        return Raycast(origin, direction, length, new Span<CastHit>(ref hit), layers, triggers, onlyNearest: true) > 0;
    }

    public int RaycastAll(
        Vector3 origin,
        Vector3 direction,
        float length,
        Span<CastHit> hits,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    ) => Raycast(origin, direction, length, hits, layers, triggers, onlyNearest: false);

    /// <summary>The first collider in the way of a moving ball.</summary>
    public bool SweepSphere(
        Vector3 center,
        float radius,
        Vector3 direction,
        float length,
        out CastHit hit,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    )
    {
        hit = default;
        return Sweep(Convex.Sphere(center, radius), direction, length, new Span<CastHit>(ref hit), layers, triggers, onlyNearest: true) > 0;
    }

    /// <summary>Everything in the way of a moving ball. Over no length it is all that the ball touches, at distance 0.</summary>
    public int SweepSphereAll(
        Vector3 center,
        float radius,
        Vector3 direction,
        float length,
        Span<CastHit> hits,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    ) => Sweep(Convex.Sphere(center, radius), direction, length, hits, layers, triggers, onlyNearest: false);

    public int OverlapSphere(Vector3 center, float radius, Span<Collider> found, int layers = All, Triggers triggers = Triggers.Ignore) =>
        Overlap(Convex.Sphere(center, radius), found, layers, triggers);

    /// <summary>What a turned box touches.</summary>
    public int OverlapBox(
        Vector3 center,
        Vector3 extents,
        Quaternion rotation,
        Span<Collider> found,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    ) => Overlap(Box(center, extents, rotation), found, layers, triggers);

    public int OverlapCapsule(
        Vector3 from,
        Vector3 to,
        float radius,
        Span<Collider> found,
        int layers = All,
        Triggers triggers = Triggers.Ignore
    ) => Overlap(Capsule(from, to, radius), found, layers, triggers);

    /// <summary>Whether the ball touches anything.</summary>
    public bool CheckSphere(Vector3 center, float radius, int layers = All, Triggers triggers = Triggers.Ignore) =>
        Check(Convex.Sphere(center, radius), layers, triggers);

    public bool CheckCapsule(Vector3 from, Vector3 to, float radius, int layers = All, Triggers triggers = Triggers.Ignore) =>
        Check(Capsule(from, to, radius), layers, triggers);

    private static Convex Capsule(Vector3 from, Vector3 to, float radius) => Convex.Capsule((from + to) / 2, (to - from) / 2, radius);

    private static Convex Box(Vector3 center, Vector3 extents, Quaternion rotation) =>
        Convex.Box(
            center,
            Vector3.Transform(Vector3.UnitX * extents.X, rotation),
            Vector3.Transform(Vector3.UnitY * extents.Y, rotation),
            Vector3.Transform(Vector3.UnitZ * extents.Z, rotation)
        );

    private int Raycast(
        Vector3 origin,
        Vector3 direction,
        float length,
        Span<CastHit> hits,
        int layers,
        Triggers triggers,
        bool onlyNearest
    )
    {
        (direction, length) = (Directions.Unit(direction), MathF.Min(length, Farthest));
        return direction == default || !Directions.IsFinite(origin + direction * length)
            ? 0
            : Cast(
                new RayTest(origin, direction, length),
                new Reach(new Bounds(origin, origin), direction * length),
                hits,
                layers,
                triggers,
                onlyNearest
            );
    }

    private int Sweep(in Convex shape, Vector3 direction, float length, Span<CastHit> hits, int layers, Triggers triggers, bool onlyNearest)
    {
        (direction, length) = (Directions.Unit(direction), MathF.Min(length, Farthest));
        return Directions.IsFinite(shape.Center + direction * length)
            ? Cast(
                new SweepTest(shape, direction, length),
                new Reach(shape.Bounds, direction * length),
                hits,
                layers,
                triggers,
                onlyNearest
            )
            : 0;
    }

    private int Cast<TTest>(in TTest test, in Reach way, Span<CastHit> hits, int layers, Triggers triggers, bool onlyNearest)
        where TTest : struct, ICastTest
    {
        var near = Search(way, layers, triggers);
        var count = 0;
        foreach (var solid in near)
        {
            if (!test.Hits(solid.Shape, out var distance, out var point, out var normal))
                continue;
            var hit = new CastHit(solid.Collider, point, normal, distance);
            // The parts of one collider follow each other.
            if (count > 0 && (onlyNearest || hits[count - 1].Collider == solid.Collider))
            {
                if (distance < hits[count - 1].Distance)
                    hits[count - 1] = hit;
            }
            else if (count < hits.Length)
                hits[count++] = hit;
        }
        Return(near);
        return count;
    }

    private int Overlap(in Convex shape, Span<Collider> found, int layers, Triggers triggers)
    {
        var near = Search(new Reach(shape.Bounds), layers, triggers);
        var count = 0;
        foreach (var solid in near)
        {
            if (count == found.Length)
                break;
            if (count > 0 && found[count - 1] == solid.Collider || Proximity.Of(shape, solid.Shape).Gap > 0)
                continue;
            found[count++] = solid.Collider;
        }
        Return(near);
        return count;
    }

    private bool Check(in Convex shape, int layers, Triggers triggers)
    {
        Collider found = null!;
        return Overlap(shape, new Span<Collider>(ref found), layers, triggers) > 0;
    }

    private List<Solid> Search(in Reach area, int layers, Triggers triggers)
    {
        CatchUp();
        var near = Borrow();
        var filter = new LayerFilter(layers, triggers);
        Find(area, ref filter, near);
        return near;
    }

    private readonly struct LayerFilter(int layers, Triggers triggers) : IColliderFilter
    {
        public bool Accepts(Collider collider) =>
            (layers >> collider.GameObject.Layer & 1) != 0 && (triggers == Triggers.Include || !collider.IsTrigger);
    }
}
