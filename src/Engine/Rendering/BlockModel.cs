using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// A thing made of boxes, or one bone of a character: its boxes move together and are drawn at once. Models that are made of the same
/// boxes share their mesh. Seen from its front, which looks along +z, a model's right side has the lower x.
/// </summary>
public sealed class BlockModel : Visual
{
    /// <summary>In blocks. Who runs along a wall is nearer to it than this only with a shoulder.</summary>
    private static readonly Vector3 Beside = new(0.2f, 0, 0.2f);

    /// <summary>What comes so near to the eye fills the picture.</summary>
    private static readonly Vector3 Close = new(1.5f);

    private const float Touching = 0.1f;

    private static readonly Collider[] Touched = new Collider[16];

    private ModelMeshes? _meshes;
    private CollisionMesh? _solid;
    private BlockFigure? _figure;
    private BlockModel? _stand;
    private bool _knowsStand;
    private Material? _own;

    public List<ModelBox> Boxes { get; set; } = [];
    public List<ModelGroup> Groups { get; set; } = [];

    /// <summary>None takes that of the figure it is a part of, or the one that all other models share.</summary>
    public Material? Material
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    }

    /// <summary>
    /// Its material, as a copy that only this model shows: for a hat in its owner's colours. It is made when first asked for.
    /// </summary>
    public Material OwnMaterial
    {
        get
        {
            if (_own == null || Material != _own)
                Material = _own = ShownMaterial.Copy();
            return _own;
        }
    }

    /// <summary>The box around the model in its own space.</summary>
    public Bounds Bounds => Meshes.Bounds;

    /// <summary>Its boxes as something to bump into: what a <see cref="MeshCollider"/> beside it uses.</summary>
    public CollisionMesh Solid => _solid ??= ModelSolid.Build(Whole);

    /// <summary>How steps on it sound, in the game's words.</summary>
    public string Surface { get; set; } = "";

    private ModelGroup Whole => new() { Boxes = Boxes, Groups = Groups };
    private ModelMeshes Meshes => _meshes ??= Host.Current.Renderer.Models.Get(Whole);

    /// <summary>Takes up changed boxes.</summary>
    public void Rebuild()
    {
        (_meshes, _solid) = (null, null);
        Touch();
    }

    /// <summary>What its foot touches: a chimney goes with the roof.</summary>
    private BlockModel? Stand
    {
        get
        {
            if (!_knowsStand)
                (_stand, _knowsStand) = (FindStand(), true);
            return _stand.OrNull();
        }
    }

    private BlockModel? FindStand()
    {
        var count = PhysicsWorld.Current.OverlapSphere(World.Translation, Touching, Touched);
        foreach (var thing in Touched.AsSpan(0, count))
            if (thing.GetComponent<BlockModel>() is { } model && model.World.Translation.Y < World.Translation.Y - Touching)
                return model;
        return null;
    }

    private protected override Ball Measure()
    {
        _knowsStand = false;
        return Ball.Around(Bounds, World);
    }

    protected internal override void OnEnable()
    {
        _figure = GetComponentInParent<BlockFigure>();
        base.OnEnable();
    }

    internal override bool IsInWay(DrawList list)
    {
        if (_figure.OrNull() != null || ShownMaterial.Rank > 0)
            return false; // figures stay, and so does a player who hides as a thing
        return base.IsInWay(list)
            || Holder == null
                && (
                    FillsPicture(list.Eye, list.Shown[0])
                    || list.CutsBlocks && StandsBefore(list.Eye, list.Shown[0])
                    || Stand?.IsInWay(list) == true
                );
    }

    /// <summary>All of it is nearer than that point: a wall along which somebody runs stays.</summary>
    private bool FillsPicture(Vector3 eye, Vector3 point)
    {
        if (Vector3.Distance(eye, Reach.Center) > Reach.Radius + Close.Length())
            return false;
        eye = Transform.InverseTransformPoint(eye);
        var way = (Transform.InverseTransformPoint(point) - eye) with { Y = 0 };
        var farthest = Vector3.Dot(Bounds.Center - eye, way) + Vector3.Dot(Bounds.Extents, Vector3.Abs(way));
        return farthest < way.LengthSquared() && Meshes.IsOnWay(eye, eye, Close);
    }

    /// <summary>It is nearer than that point, and stands higher: the blocks below it are cut away.</summary>
    private bool StandsBefore(Vector3 eye, Vector3 point)
    {
        var way = (point - eye) with { Y = 0 };
        return World.Translation.Y > point.Y && Vector3.Dot(World.Translation - eye, way) < way.LengthSquared();
    }

    private protected override bool Hides(Vector3 point, Vector3 eye) =>
        Reach.IsOnWay(eye, point, Beside.Length())
        && Meshes.IsOnWay(Transform.InverseTransformPoint(eye), Transform.InverseTransformPoint(point), Beside);

    internal override void Collect(DrawList list)
    {
        if (IsGone)
            return; // or its depth would leave holes in shadows and confetti behind it
        var (mesh, material) = (Meshes.For(list.PixelsPerUnit(Reach.Center)), ShownMaterial);
        list.Add(mesh, 0, material, this);
        if (material.Blend != BlendMode.Opaque)
            list.Add(mesh, 0, Host.Current.Renderer.Models.Insides, this);
        if (material.Outline is { } outline)
            list.Add(mesh, 0, outline, this);
    }

    internal override void CollectShadow(DrawList list)
    {
        if (IsGone)
            return;
        if (Meshes.Corners is { } corners)
            list.Boxes.Add(corners, World);
        else
            list.Add(Meshes.Plain, 0, ShownMaterial, this);
    }

    /// <summary>With the whole figure.</summary>
    private bool IsGone => _figure.OrNull() is { Alpha: 0 };

    private Material ShownMaterial => Material ?? _figure.OrNull()?.Material ?? Host.Current.Renderer.Models.Material;
}
