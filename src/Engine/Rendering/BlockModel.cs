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
    /// <summary>In blocks, from the line to what the camera shows.</summary>
    private static readonly Vector3 Beside = new(0.2f, 0, 0.2f);

    /// <summary>The same near the eye, where a wall that the player touches fills the picture, or a roof.</summary>
    private static readonly Vector3 BesideEye = new(0.5f);

    /// <summary>Of the way from the eye: what is nearer to its end is small in the picture.</summary>
    private const float NearEye = 0.7f;

    /// <summary>In blocks. What has gone stays away until the view is clear by so much, or it would flicker beside who runs or jumps.</summary>
    private static readonly Vector3 Clearance = new(0.2f, 0.6f, 0.2f);

    private ModelMeshes? _meshes;
    private CollisionMesh? _solid;
    private BlockFigure? _figure;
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

    private protected override Ball Measure() => Ball.Around(Bounds, World);

    protected internal override void OnEnable()
    {
        _figure = GetComponentInParent<BlockFigure>();
        base.OnEnable();
    }

    /// <summary>Figures stay, and so does a player who hides as a thing. What stands before a cut hill may stand on it.</summary>
    internal override bool IsInWay(DrawList list) =>
        _figure.OrNull() == null && ShownMaterial.Rank == 0 && !IsFlat && (list.CutsBlocks && IsNearer(list) || HidesAnyone(list));

    /// <summary>A window or a picture goes only with its wall: alone it would leave its shadow there.</summary>
    private bool IsFlat => Holder != null && Math.Min(Bounds.Extents.X, Bounds.Extents.Z) < 0.25f;

    private bool HidesAnyone(DrawList list)
    {
        foreach (var point in list.Shown)
            if (Hides(point, list.Eye, IsAway ? Clearance : default))
                return true;
        return false;
    }

    /// <param name="margin">So near to the way to the point counts as well, but in height only below it: there it stands after a jump.</param>
    private bool Hides(Vector3 point, Vector3 eye, Vector3 margin)
    {
        var below = margin.Y * Vector3.UnitY;
        (eye, var end) = (eye - below, point - below);
        if (!Reach.IsOnWay(eye, end, (BesideEye + margin).Length()))
            return false;
        (eye, end) = (Transform.InverseTransformPoint(eye), Transform.InverseTransformPoint(end));
        return Meshes.IsOnWay(eye, end, Beside + margin) || Meshes.IsOnWay(eye, Vector3.Lerp(eye, end, NearEye), BesideEye + margin);
    }

    /// <summary>All of it is, and not only the near end of a wall along which somebody runs.</summary>
    private bool IsNearer(DrawList list)
    {
        if (Holder != null)
            return false;
        var eye = Transform.InverseTransformPoint(list.Eye);
        var way = (Transform.InverseTransformPoint(list.Shown[0]) - eye) with { Y = 0 };
        return Vector3.Dot(Bounds.Center - eye, way) + Vector3.Dot(Bounds.Extents, Vector3.Abs(way)) < way.LengthSquared();
    }

    internal override void Collect(DrawList list)
    {
        if (IsGone)
            return; // or its depth would leave holes in shadows and confetti behind it
        var mesh = list.ShareOf(this) < 1 ? Meshes.Plain : Meshes.For(list.PixelsPerUnit(Reach.Center));
        var material = ShownMaterial;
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
