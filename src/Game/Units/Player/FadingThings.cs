using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>All that a camera does not show in full at the moment. Each rule says in each frame what it wants to be gone.</summary>
internal sealed class FadingThings(Transform camera)
{
    public const int SeenThrough = 1 << GameLayers.Thin | 1 << GameLayers.Looks,
        All = GameLayers.Solid | SeenThrough;

    private const float FadeSeconds = 0.2f;

    /// <summary>A turn by so much ends all fading: what comes into the picture with it has never been seen whole.</summary>
    private const float DegreesToFade = 15;

    // In blocks
    public const float HalfWidthOfSight = 0.45f,
        RadiusOfEye = 0.3f,
        ChestToHead = 0.8f;
    private const float DepthOfGround = 0.3f; // what reaches so far below the feet carries them

    private readonly List<FadingThing> _things = [];
    private Vector3 _lastAhead;

    /// <summary>Those of things that are in the way, so that nobody runs against nothing.</summary>
    public bool KeepsFeet { get; set; }

    /// <summary>What the unit stands on. It never fades.</summary>
    public GameObject? Floor { get; set; }

    /// <summary>Nothing is to be gone any more, unless a rule says so again.</summary>
    public void Begin()
    {
        foreach (var thing in _things)
            (thing.Wish, thing.CutDepth, thing.IsAroundEye) = (1, 0, false);
    }

    /// <param name="unit">The middle of whom the camera follows.</param>
    public void Fade(Vector3 unit)
    {
        var (eye, ahead) = (camera.Position, camera.Forward);
        var turned = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(ahead, _lastAhead), -1, 1)));
        var step = Time.UnscaledDelta / FadeSeconds + turned / DegreesToFade;
        for (var i = _things.Count - 1; i >= 0; i--)
            if (!_things[i].Fade(step, eye, Vector3.Normalize(ahead with { Y = 0 }), unit))
                _things.RemoveAt(i);
        _lastAhead = ahead;
    }

    public void Restore()
    {
        foreach (var thing in _things)
            thing.Restore();
        _things.Clear();
    }

    public FadingThing Of(BlockModel model)
    {
        foreach (var thing in _things)
            if (thing.Model == model)
                return thing;
        var added = new FadingThing(model, KeepsFeet);
        _things.Add(added);
        return added;
    }

    /// <param name="isAroundEye">Its collider is. What is drawn may be larger, such as the crown of a tree.</param>
    public void HideWhole(BlockModel model, bool isAroundEye)
    {
        var thing = Of(model);
        var least = thing.LeastAbove(Match.Scene!.observeCamera!.target!.Position.Y);
        foreach (var part in thing.Whole)
            if (part.IsAlive)
            {
                var its = Of(part);
                its.Wish = least;
                its.IsAroundEye |=
                    isAroundEye || part.Bounds.Grown(RadiusOfEye).Contains(part.Transform.InverseTransformPoint(camera.Position));
            }
    }

    /// <summary>Unless the whole is hidden already. What stands below a parasol stays.</summary>
    public void HideCrown(BlockModel model, float alpha)
    {
        foreach (var part in Of(model).Whole)
            if (part.IsAlive && ModelFoot.Of(part).HasCrown && Of(part) is { Wish: 1 } crown)
                crown.Wish = alpha;
    }

    /// <summary>
    /// Of units that are mere things, which have no body that a query finds. Whole figures are <see cref="NearUnitFade"/>'s business.
    /// </summary>
    /// <param name="place">Of the unit that the camera follows.</param>
    public static IEnumerable<BlockModel> FindAmongUnits(Vector3 place, float reach)
    {
        for (var i = 0; i < Match.Scene!.units.Count; i++)
        {
            var unit = Match.Scene.units[i];
            if (
                unit.isCameraTarget // who hides as one of them
                || Vector3.Distance(unit.position, place) > reach
                || unit.unitSkin.OrNull() is not { } skin
                || skin.GetComponentInChildren<BlockFigure>() != null
            )
                continue;
            var models = skin.GameObject.GetComponentsInChildren<BlockModel>();
            if (models.Exists(model => WayToMiddle(model, place).Y - model.Bounds.Extents.Y < -DepthOfGround))
                continue; // somebody stands on that
            foreach (var model in models)
                if (model.Bounds.Size.Y > ModelFoot.Height && model.GetComponent<ModelFoot>() == null)
                    yield return model;
        }
    }

    public static Vector3 WayToMiddle(BlockModel model, Vector3 place) =>
        Vector3.Transform(model.Bounds.Center, model.Transform.ToWorldMatrix) - place;
}
