using Hubbub.Engine.Physics.Geometry;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics;

/// <summary>
/// A body in the way, or a zone that notices who is inside. It follows its transform: a query in the same frame already finds it
/// in its new place.
/// </summary>
public abstract class Collider : Component
{
    private HashSet<Collider>? _ignored;
    private PhysicsWorld? _world;
    private bool _isTrigger;

    private protected Collider() => Leaf = new TreeLeaf(this);

    /// <summary>Lets everything through and tells <see cref="ITriggerListener"/>s about it.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set
        {
            _isTrigger = value;
            _world?.OnNatureChanged(this);
        }
    }

    /// <summary>0 is ice; two touching surfaces share their middle.</summary>
    public float Friction { get; set; } = 0.6f;

    /// <summary>The part of the speed that a bounce gives back; the livelier of two surfaces decides.</summary>
    public float Bounciness { get; set; }

    /// <summary>The body that carries it: on its own object or above.</summary>
    public Rigidbody? Body => Carrier is { IsActiveAndEnabled: true } ? Carrier : null;

    /// <summary>The box around it in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            Settle();
            return Leaf.Bounds;
        }
    }

    internal TreeLeaf Leaf { get; }

    /// <summary>Counts up with every collider of a host; orders pairs.</summary>
    internal int Number { get; set; }

    /// <summary>The nearest body on its object or above; remembered beyond its end, so that its object hears of that, too.</summary>
    internal Rigidbody? Carrier { get; private set; }

    /// <summary>Set from a move until the world has caught up.</summary>
    internal bool IsPlaceStale { get; set; }

    /// <summary>What bodies bump into, from their first touch on; none when it is part of a moving body itself.</summary>
    internal Obstacle? Obstacle { get; set; }

    /// <summary>Carried by a body or driven as a character; only such colliders wake trigger zones.</summary>
    internal virtual bool IsMover => Body != null;

    /// <summary>The point of the collider that is nearest; the point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        Settle();
        var solids = PhysicsWorld.Current.Borrow();
        Collect(new Reach(Leaf.Bounds.Grown(1)), solids);
        var closest = point;
        var smallest = float.PositiveInfinity;
        foreach (var solid in solids)
        {
            var proximity = Proximity.Of(Convex.Sphere(point, 0), solid.Shape);
            if (proximity.Gap >= smallest)
                continue;
            smallest = proximity.Gap;
            closest = smallest > 0 ? proximity.Point : point;
        }
        PhysicsWorld.Current.Return(solids);
        return closest;
    }

    /// <summary>Lets these two pass through each other, or makes them solid again.</summary>
    public void Ignore(Collider other, bool ignore = true)
    {
        if (other == this)
            return;
        if (ignore)
        {
            (_ignored ??= []).Add(other);
            (other._ignored ??= []).Add(this);
        }
        else
        {
            _ignored?.Remove(other);
            other._ignored?.Remove(this);
        }
        _world?.OnNatureChanged(this);
    }

    public bool Ignores(Collider other) => _ignored != null && _ignored.Contains(other);

    protected internal override void OnEnable()
    {
        FindCarrier();
        _world = PhysicsWorld.Current;
        _world.Add(this);
        Transform.Moved += OnMoved;
        Carrier?.OnCollidersChanged();
    }

    protected internal override void OnDisable()
    {
        Transform.Moved -= OnMoved;
        _world!.Remove(this);
        _world = null;
        Carrier?.OnCollidersChanged();
    }

    protected internal override void OnDestroy()
    {
        if (_ignored == null)
            return;
        foreach (var other in _ignored)
            other._ignored?.Remove(this);
        _ignored = null;
    }

    /// <summary>Takes the place where its transform is now, through the world if it is in one: there others may have leant on it.</summary>
    private protected void Settle()
    {
        if (_world != null)
            _world.CatchUp();
        else
            Place();
    }

    /// <summary>Looks again which body it belongs to: its object may have moved below another one.</summary>
    internal void FindCarrier()
    {
        var carrier = GetComponentInParent<Rigidbody>();
        if (carrier == Carrier)
            return;
        Carrier?.OnCollidersChanged();
        Carrier = carrier;
        Carrier?.OnCollidersChanged();
    }

    /// <summary>Its measures changed, or its place.</summary>
    private protected void OnMoved() => _world?.MarkMoved(this);

    private protected void OnReshaped()
    {
        OnMoved();
        Carrier?.OnCollidersChanged();
    }

    /// <summary>Works out shape and bounds from the transform.</summary>
    internal abstract void Place();

    /// <summary>Adds the convex parts within reach.</summary>
    internal abstract void Collect(in Reach area, List<Solid> into);

    /// <summary>What it weighs down a body with, seen from that body.</summary>
    internal abstract Convex MassShape { get; }

    /// <summary>The collider as the search tree knows it.</summary>
    internal sealed class TreeLeaf(Collider owner) : IDynamicTreeProxy
    {
        public Collider Owner => owner;
        public Bounds Bounds;

        int Jitter2.DataStructures.IPartitionedSetIndex.SetIndex { get; set; } = -1;
        int IDynamicTreeProxy.NodePtr { get; set; }
        JVector IDynamicTreeProxy.Velocity => default;
        JBoundingBox IDynamicTreeProxy.WorldBoundingBox => new(Bounds.Min.ToJitter(), Bounds.Max.ToJitter());
    }
}

/// <summary>One convex part of a collider, placed in the world.</summary>
/// <param name="Part">Which part of a mesh; 0 for everything else.</param>
internal readonly record struct Solid(Collider Collider, Convex Shape, int Part)
{
    /// <summary>Most parts that a search finds are not touched after all, and this tells it quickly.</summary>
    public readonly Bounds Bounds = Shape.Bounds;
}
