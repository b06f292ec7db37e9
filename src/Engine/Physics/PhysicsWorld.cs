using Hubbub.Engine.Physics.Geometry;
using Jitter2.Collision;

namespace Hubbub.Engine.Physics;

/// <summary>
/// The colliders and bodies of a host. One search tree holds every collider; queries, characters, trigger zones and the contacts
/// of bodies all read from it, so they can never disagree about what is where.
/// </summary>
public sealed partial class PhysicsWorld : IDisposable
{
    private readonly DynamicTree _tree = new(static (_, _) => false);
    private readonly List<Collider> _moved = [];
    private readonly Stack<List<Solid>> _lists = [];
    private readonly List<Collider> _zones = [];
    private readonly TriggerWatch _triggers;
    private int _lastNumber;

    internal PhysicsWorld()
    {
        Simulation = new Simulation(this);
        _triggers = new TriggerWatch(this);
    }

    public static PhysicsWorld Current => Host.Current.Physics;

    /// <summary>Which layers pass through each other.</summary>
    public CollisionMatrix Collisions { get; } = new();

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    internal Simulation Simulation { get; }

    internal void Step(float seconds)
    {
        CatchUp();
        Simulation.Step(seconds);
        CatchUp();
        Simulation.TellTouches();
        _triggers.Step(_zones);
    }

    internal void Add(Collider collider)
    {
        if (collider.Number == 0)
            collider.Number = ++_lastNumber;
        collider.Place();
        _tree.AddProxy(collider.Leaf, active: false);
        if (collider.IsTrigger)
            _zones.Add(collider);
        Simulation.WakeAround(collider.Leaf.Bounds);
    }

    internal void Remove(Collider collider)
    {
        _tree.RemoveProxy(collider.Leaf);
        _zones.Remove(collider);
        if (collider.IsPlaceStale)
            _moved.Remove(collider);
        collider.IsPlaceStale = false;
        Simulation.Forget(collider);
        Simulation.WakeAround(collider.Leaf.Bounds);
    }

    /// <summary>It became a trigger zone or solid, or passes through something else than before.</summary>
    internal void OnNatureChanged(Collider collider)
    {
        if (collider.IsTrigger != _zones.Contains(collider))
        {
            if (collider.IsTrigger)
                _zones.Add(collider);
            else
                _zones.Remove(collider);
        }
        Simulation.WakeAround(collider.Leaf.Bounds);
    }

    internal void MarkMoved(Collider collider)
    {
        if (collider.IsPlaceStale)
            return;
        collider.IsPlaceStale = true;
        _moved.Add(collider);
    }

    /// <summary>Brings the colliders to where their transforms are. Everything that asks about places calls it first.</summary>
    internal void CatchUp()
    {
        if (_moved.Count == 0)
            return;
        foreach (var collider in _moved)
        {
            collider.IsPlaceStale = false;
            collider.FindCarrier();
            var before = collider.Leaf.Bounds;
            collider.Place();
            _tree.Update(collider.Leaf);
            if (collider.Body?.Solver == null)
                Simulation.WakeAround(before.Union(collider.Leaf.Bounds));
        }
        _moved.Clear();
    }

    /// <summary>Adds the parts of every collider within reach that the filter lets through.</summary>
    internal void Find<TFilter>(in Reach area, ref TFilter filter, List<Solid> into)
        where TFilter : struct, IColliderFilter
    {
        if (_tree.Root != DynamicTree.NullNode)
            Find(_tree.Nodes, _tree.Root, area, ref filter, into);
    }

    private static void Find<TFilter>(ReadOnlySpan<DynamicTree.Node> nodes, int at, in Reach area, ref TFilter filter, List<Solid> into)
        where TFilter : struct, IColliderFilter
    {
        ref readonly var node = ref nodes[at];
        if (!area.Touches(new Bounds(node.ExpandedBox.Min.ToVector3(), node.ExpandedBox.Max.ToVector3())))
            return;
        if (!node.IsLeaf)
        {
            Find(nodes, node.Left, area, ref filter, into);
            Find(nodes, node.Right, area, ref filter, into);
            return;
        }
        var leaf = (Collider.TreeLeaf)node.Proxy!;
        if (area.Touches(leaf.Bounds) && leaf.Owner.IsAlive && filter.Accepts(leaf.Owner))
            leaf.Owner.Collect(area, into);
    }

    /// <summary>An empty list for the parts of one search; callbacks may search while another list is in use.</summary>
    internal List<Solid> Borrow() => _lists.TryPop(out var list) ? list : new List<Solid>(64);

    internal void Return(List<Solid> list)
    {
        list.Clear();
        _lists.Push(list);
    }

    public void Dispose() => Simulation.Dispose();
}

/// <summary>Picks colliders during a search. A struct, so that the search is compiled for it.</summary>
internal interface IColliderFilter
{
    bool Accepts(Collider collider);
}
