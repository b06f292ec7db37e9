using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>
/// Ground and buildings: many parts in one collider. Its mesh can be replaced at any time. On a body it weighs as much as the box around it.
/// </summary>
public sealed class MeshCollider : Collider
{
    private readonly List<int> _found = [];
    private Matrix4x4 _place = Matrix4x4.Identity, _home;
    private bool _isFlat;

    public CollisionMesh? Mesh
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    }

    internal override Convex MassShape
    {
        get
        {
            var box = Mesh?.Bounds ?? default;
            return Convex.Box(Bounds.FromCenter(box.Center, Vector3.Max(box.Extents, new Vector3(1e-3f)))).In(_place);
        }
    }

    internal override void Place()
    {
        _place = Transform.ToWorldMatrix;
        _isFlat = !Matrix4x4.Invert(_place, out _home);
        Leaf.Bounds = Convex.Box(Mesh?.Bounds ?? default).In(_place).Bounds;
    }

    internal override void Collect(in Reach area, List<Solid> into)
    {
        if (Mesh == null || _isFlat) return;
        _found.Clear();
        Mesh.Find(area.In(_home), _found);
        foreach (var part in _found) into.Add(new Solid(this, Mesh.Part(part, _place), part));
    }
}
