/*
 * Keeps one world-space shape for a subclass that only describes it. Place asks Shape for it and
 * stores it, and MassShape and Collect hand out that stored copy, so they show a change only after
 * the next Place.
 */
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>A collider of one piece.</summary>
public abstract class ConvexCollider : Collider
{
    private Convex _shape;

    private protected ConvexCollider() { }

    /// <summary>Its middle, in the object's own space.</summary>
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    }

    internal sealed override Convex MassShape => _shape;

    private protected abstract Convex Shape { get; }

    internal sealed override void Place()
    {
        _shape = Shape;
        Leaf.Bounds = _shape.Bounds;
    }

    internal sealed override void Collect(in Reach area, List<Solid> into) => into.Add(new Solid(this, _shape, 0));
}
