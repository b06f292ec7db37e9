using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>A model that <see cref="NearThingFade"/> hides, shows faintly or cuts open, or that comes back.</summary>
internal sealed class FadingThing(BlockModel model, bool hasFoot)
{
    private const string Alpha = "_Alpha";

    /// <summary>What the player can still use stays so visible that one can aim at it.</summary>
    private const float AlphaOfUsable = 0.4f;

    /// <summary>Of what would look like another thing, or like none, if only its foot were left.</summary>
    public const float AlphaOfGlass = 0.25f;

    private const float LeastCut = 0.1f,
        WidthOfWindow = 1.2f, // to each side of the unit
        DepthOfTrim = 0.3f; // such as a door

    /// <summary>Who runs past a row of things would see each blink. It is so many fades, and a turn ends it, too.</summary>
    private const float FadesToStay = 2;

    private readonly ModelFoot _foot = ModelFoot.Of(model);
    private readonly Material? _usual = model.Material;
    private readonly BlendMode _blend = model.OwnMaterial.Blend;
    private readonly bool _castsShadow = model.CastsShadow;
    private float _alpha = 1;
    private float _cutDepth;
    private (float Wish, float CutDepth, bool KeepsBody, float Fades) _stay;
    private bool _isOpen;

    public BlockModel Model => model;

    /// <summary>All that goes when the model does.</summary>
    public List<BlockModel> Whole =>
        field ??= [.. WholeOf(model).GetComponentsInChildren<BlockModel>().Where(static part => part.GetComponent<ModelFoot>() == null)];

    /// <summary>What goes with a house where that is cut open.</summary>
    public List<BlockModel> Hung =>
        field ??= [
            .. model
                .GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>(true))
                .Where(thing =>
                    thing != model
                    && thing.GetComponent<ModelFoot>() == null
                    && thing.GetComponentInParent<MovableUnit>() == null
                    && House.Carries(model, thing)
                ),
        ];

    /// <summary>How much of it is to be seen: at 0 it is not drawn at all.</summary>
    public float Wish { get; set; } = 1;

    /// <summary>Only what is nearer to the eye goes; 0 leaves all.</summary>
    public float CutDepth { get; set; }

    /// <summary>See <see cref="Cut"/>.</summary>
    public Matrix4x4 Body { get; set; }

    /// <summary>Not all that is nearer goes, but only what is around the line to the unit.</summary>
    public bool HasWindow { get; set; }

    /// <summary>Through the window one sees past an awning, but the house that carries it stays whole.</summary>
    public bool KeepsBody { get; set; }

    /// <summary>It would lie over the whole picture, so it goes at once. It comes back as slowly as others.</summary>
    public bool IsAroundEye { get; set; }

    /// <summary>
    /// A house takes its windows along, but an awning or a door not the house; a tree that was built takes its trunk, and a head its body.
    /// </summary>
    public static GameObject WholeOf(BlockModel model) =>
        model.GetComponentInParent<BlockFigure>() is { } figure ? figure.GameObject
        : !ModelFoot.Of(model).IsHung && model.GetComponentInParent<TerrainTileObject>() is { } built ? built.GameObject
        : model.GameObject;

    /// <summary>What the player can still use, or run against without seeing its foot, does not vanish.</summary>
    /// <param name="ground">Below the player's feet.</param>
    public float LeastAbove(float ground) =>
        !hasFoot ? 0
        : Whole.Exists(static part => part.IsAlive && part.GetComponent<IHitMark>() != null) ? AlphaOfUsable
        : _foot.IsMissingAt(ground) ? AlphaOfGlass
        : 0;

    /// <summary>False once it looks as ever.</summary>
    public bool Fade(float step, Vector3 eye, Vector3 level, Vector3 unit)
    {
        var closes = CutDepth > 0 ? KeepsBody && _stay is { CutDepth: > 0, KeepsBody: false } : Wish == 1;
        if (closes && (_stay.Fades -= step) > 0)
            (Wish, CutDepth, KeepsBody) = (_stay.Wish, _stay.CutDepth, _stay.KeepsBody);
        else if (Wish < 1 || CutDepth > 0)
            _stay = (Wish, CutDepth, KeepsBody, FadesToStay);
        var reach = Math.Max(CutDepth, _cutDepth) * step;
        if (CutDepth > 0 && (IsAroundEye || _isOpen || _alpha < 1)) // there it was hidden already
            _cutDepth = CutDepth;
        else if (CutDepth > 0 || Wish == 1)
            _cutDepth = Math.Clamp(CutDepth, _cutDepth - reach, _cutDepth + reach);
        _isOpen = CutDepth > 0 && _cutDepth == CutDepth;
        _alpha = Math.Clamp(Wish, IsAroundEye && CutDepth == 0 ? 0 : _alpha - step, _alpha + step);
        if (_alpha == 1 && _cutDepth < LeastCut || !model.IsAlive)
        {
            Restore();
            return false;
        }
        (model.Enabled, model.CastsShadow) = (_alpha > 0, _castsShadow && _alpha > 0.5f);
        model.OwnMaterial.Blend = _alpha < 1 ? BlendMode.Alpha : _blend;
        model.OwnMaterial.Set(Alpha, _alpha);
        var width = HasWindow || KeepsBody ? WidthOfWindow * Math.Min(1, _cutDepth / Vector3.Dot(unit - eye, level)) : 0;
        var plane = new Plane(level, -Vector3.Dot(eye, level) - _cutDepth);
        model.OwnMaterial.Cut = _cutDepth < LeastCut ? null : new Cut(plane, Body, new Vector4(unit, width), KeepsBody ? DepthOfTrim : 0);
        _foot.Show(hasFoot);
        return true;
    }

    /// <summary>A thing that has a material of its own keeps it, since its colour may have changed meanwhile.</summary>
    public void Restore()
    {
        if (!model.IsAlive)
            return;
        (model.Enabled, model.CastsShadow) = (true, _castsShadow);
        model.OwnMaterial.Blend = _blend;
        model.OwnMaterial.Set(Alpha, 1);
        model.OwnMaterial.Cut = null;
        model.Material = _usual;
        _foot.Show(false);
    }
}
