using Hubbub.Engine.Physics.Geometry;
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Physics;

/// <summary>Ground and buildings: many parts in one collider. On a body it weighs as much as the box around it.</summary>
public sealed class MeshCollider : Collider
{
    private readonly List<int> _found = [];
    private Matrix4x4 _place = Matrix4x4.Identity,
        _home;
    private CollisionMesh? _ofModel;
    private bool _isFlat;

    /// <summary>Can be replaced at any time. None takes the boxes of the model beside it, as it was when this was switched on.</summary>
    public CollisionMesh? Mesh
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    }

    private CollisionMesh? Parts => Mesh ?? _ofModel;

    protected internal override void OnEnable()
    {
        _ofModel = GetComponent<BlockModel>()?.Solid;
        base.OnEnable();
    }

    internal override Convex MassShape
    {
        get
        {
            var box = Parts?.Bounds ?? default;
            return Convex.Box(Bounds.FromCenter(box.Center, Vector3.Max(box.Extents, new Vector3(1e-3f)))).In(_place);
        }
    }

    internal override void Place()
    {
        _place = Transform.ToWorldMatrix;
        _isFlat = !Matrix4x4.Invert(_place, out _home);
        Leaf.Bounds = Convex.Box(Parts?.Bounds ?? default).In(_place).Bounds;
    }

    internal override void Collect(in Reach area, List<Solid> into)
    {
        if (Parts is not { } parts || _isFlat)
            return;
        _found.Clear();
        parts.Find(area.In(_home), _found);
        foreach (var part in _found)
            into.Add(new Solid(this, parts.Part(part, _place), part));
    }
}
