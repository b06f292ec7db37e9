using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: what covers the unit is not drawn, nor what is wholly nearer than the unit and takes a share of the
/// picture, nor a crown that fills it, nor the walls of a room. Their feet stay, since they are still in the way. What ends below the unit's
/// chest hides nothing, and what lies ahead of it stays. A long house is cut open where the camera stands in it or behind it. One sees
/// faintly through what hides a near foe whom the unit itself could see.
/// </summary>
public sealed partial class NearThingFade : Component
{
    private const string Alpha = "_Alpha";
    private const int SeenThrough = 1 << GameLayers.Thin | 1 << GameLayers.Looks,
        All = GameLayers.Solid | SeenThrough;
    private const float FadeSeconds = 0.2f;

    /// <summary>What the player can still use stays so visible that one can aim at it.</summary>
    private const float AlphaOfUsable = 0.4f;

    private const float AlphaWithoutFoot = 0.25f,
        AlphaBeforeFoe = 0.3f;

    /// <summary>A crown beside the unit or over it may cover so much of the picture.</summary>
    private const float LargestShare = 0.15f;

    /// <summary>The same of what is nearer than the unit, but not before it.</summary>
    private const float LargestNearShare = 0.04f;

    /// <summary>The same of a house beside the unit, but not ahead of it.</summary>
    private const float LargestShareOfHouse = 0.25f;

    /// <summary>A turn by so much ends all fading: what comes into the picture with it has never been seen whole.</summary>
    private const float DegreesToFade = 15;

    // In blocks
    private const float HalfWidthOfSight = 0.45f,
        HalfWidthOfLine = 0.15f,
        HeightToLookOver = 1, // from nearer above it, a roof fills the picture
        DepthOfJump = 4, // the roof below is the one that the unit stands on, or has jumped from
        LengthOfStep = 1,
        HeightOfStep = 0.7f, // who stands on a doorstep stands on the foot of the house, which stays
        RadiusOfEye = 0.3f,
        LeastLength = 4.5f, // what is shorter goes or stays as a whole: a rest of a house would stand there like a board
        DepthOfHung = 0.4f,
        LengthBesideUnit = 1, // a wall that ends there is a column before the eye
        DistanceBesideUnit = 2, // a house behind its garden stays shut, or one would look down into it
        LengthOfTower = 7, // behind what is longer, there may be nothing to see
        Margin = 0.06f, // so that nothing is left of what goes as a whole
        LeastHeight = 3, // nobody sees over it
        ChestToHead = 0.8f,
        ChestToKnees = 0.6f,
        GapBeforeUnit = 0.3f, // no wall is nearer to it
        DepthOfScreen = 0.3f,
        DepthOfGround = 0.3f, // what reaches so far below the feet carries them
        GapBesideUnit = 0.15f, // what stands beside it stays
        LeastDepthOfHouse = 3,
        DistanceOfFight = 6;

    /// <summary>The picture widens with the distance, which so many boxes one behind the other follow closely enough.</summary>
    private const int Slices = 4;

    /// <summary>
    /// For the last look at a unit: what a match has put up before it, such as a fire or a gate, is not drawn either, nor leaves, nor what
    /// covers its legs. As nobody walks any more, no feet of things stay.
    /// </summary>
    public bool clearsView;

    private readonly Collider[] _found = new Collider[128];
    private readonly List<Pane> _panes = [];

    /// <summary>Colliders right between the eye and the unit. A wall that the line only runs along is none.</summary>
    private readonly HashSet<Collider> _covering = [];

    /// <summary>Colliders that the unit would run against.</summary>
    private readonly HashSet<Collider> _inWay = [];

    /// <summary>Without a body that a query finds.</summary>
    private List<BlockModel>? _loose;

    /// <summary>What the unit stands on. It never fades.</summary>
    private GameObject? _floor;

    private Vector3 _lastAhead;

    protected override void OnLateUpdate()
    {
        foreach (var pane in _panes)
            (pane.Wish, pane.CutDepth, pane.IsAroundEye) = (1, 0, false);
        var middle = default(Vector3);
        if (Match.Scene?.observeCamera is { IsFrezeMove: false, target: { } target } && target.IsAlive())
        {
            middle = target.Position + Vector3.UnitY;
            FindCovering(middle);
            if (clearsView || !Match.Scene.observeCamera.enableTopView)
                HideUnitsBefore(target.Position);
            if (clearsView)
                HideLooseBefore(middle);
            if (target.GetComponent<MovableUnit>() is { } unit && FindNearestFoe(unit) is { } foe)
                SeeThroughTo(foe, unit);
        }
        var (eye, ahead) = (Transform.Position, Transform.Forward);
        var turned = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(ahead, _lastAhead), -1, 1)));
        var step = Time.UnscaledDelta / FadeSeconds + turned / DegreesToFade;
        for (var i = _panes.Count - 1; i >= 0; i--)
            if (!_panes[i].Fade(step, eye, Vector3.Normalize(ahead with { Y = 0 }), middle))
                _panes.RemoveAt(i);
        _lastAhead = ahead;
    }

    protected override void OnDisable()
    {
        foreach (var pane in _panes)
            pane.Restore();
        _panes.Clear();
        _loose = null;
    }

    private void FindCovering(Vector3 chest)
    {
        var (eye, ahead) = (Transform.Position, Transform.Forward);
        var depth = Vector3.Dot(chest - eye, ahead) - GapBeforeUnit;
        var level = Vector3.Normalize(ahead with { Y = 0 }); // seen from above, the top of a post is much nearer than its foot
        var beforeUnit = Vector3.Dot(chest - eye, level) - GapBeforeUnit * (1 + 2 * ahead.Y); // from above, no awning is left over the head
        _floor = // under the unit's feet, also in a jump
            PhysicsWorld.Current.Raycast(chest, -Vector3.UnitY, DepthOfJump, out var below, All)
            && below.Collider.GetComponentInParent<BlockModel>() is { } under
            && !(
                PhysicsWorld.Current.Raycast(below.Point, -Vector3.UnitY, HeightOfStep, out var ground, GameLayers.Ground)
                && ground.Collider != below.Collider
            )
                ? WholeOf(under)
                : null;
        var view = Match.Scene!.observeCamera!.camera!.HalfExtent;
        var (start, end) = SightOf(chest);
        var head = chest + Vector3.UnitY * ChestToHead;
        var (startAbove, endAbove) = SightOf(head); // under an awning the head is covered, seen from above
        var lowest = clearsView ? chest - Vector3.UnitY * ChestToKnees : chest;
        var (startBelow, endBelow) = SightOf(lowest);
        _covering.Clear();
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(start, end), (startAbove, endAbove), (startBelow, endBelow)])
        foreach (var thing in _found.AsSpan(0, PhysicsWorld.Current.OverlapCapsule(from, to, HalfWidthOfLine, _found, All)))
            _covering.Add(thing);
        _inWay.Clear();
        var step = PhysicsWorld.Current.OverlapCapsule(chest, chest + level * LengthOfStep, HalfWidthOfLine, _found, All);
        foreach (var thing in _found.AsSpan(0, step))
            _inWay.Add(thing);
        Hide(PhysicsWorld.Current.OverlapCapsule(start, end, HalfWidthOfSight, _found, All), isBefore: true);
        Hide(PhysicsWorld.Current.OverlapCapsule(startAbove, endAbove, HalfWidthOfSight, _found, All), isBefore: true);
        if (clearsView)
            Hide(PhysicsWorld.Current.OverlapCapsule(startBelow, endBelow, HalfWidthOfSight, _found, All), isBefore: true);
        var beside = PhysicsWorld.Current.OverlapCapsule(startAbove, head, HalfWidthOfSight, _found, SeenThrough);
        foreach (var thing in _found.AsSpan(0, beside)) // a key that one stands under
            if (
                Vector3.Dot(thing.Bounds.Center - head, level) < 0
                && thing.GetComponentInParent<BlockModel>() is { } model
                && ModelFoot.Of(model).IsInAir
            )
                HideWhole(model, IsAroundEye(thing));
        var units = PhysicsWorld.Current.OverlapCapsule(start, end, HalfWidthOfSight, _found, 1 << GameLayers.Players);
        foreach (var thing in _found.AsSpan(0, units))
            if (IsScreen(thing) && thing.GetComponentInParent<BlockModel>() is { } screen)
                HideWhole(screen, IsAroundEye(thing));
        var slices = Match.Scene.observeCamera.enableTopView && !clearsView ? 0 : Slices; // from above nothing fills the picture
        for (var slice = 0.5f; slice < slices; slice++)
        {
            var distance = depth * slice / Slices;
            var extents = new Vector3(view * distance, depth / Slices / 2);
            Hide(PhysicsWorld.Current.OverlapBox(eye + ahead * distance, extents, Transform.Rotation, _found, All), isBefore: false);
        }

        var walls = PhysicsWorld.Current.OverlapSphere(chest, Vector3.Distance(chest, eye), _found, 1 << GameLayers.Walls);
        foreach (var wall in _found.AsSpan(0, walls))
            if (wall.GetComponent<RoomWall>() is { } covering && !IsAhead(wall) && covering.Hides(chest, eye))
                foreach (var thing in covering.Things)
                    if (thing.IsAlive && !(thing.GetComponentInParent<Collider>() is { } body && body != wall && IsInWay(body, wall)))
                        HideWhole(thing, IsAroundEye(wall));

        void Hide(int count, bool isBefore)
        {
            foreach (var thing in _found.AsSpan(0, count))
            {
                if (
                    thing.Bounds.Max.Y <= (isBefore ? lowest.Y : head.Y)
                    || thing.GetComponentInParent<BlockModel>() is not { } model
                    || WholeOf(model) == _floor
                )
                    continue;
                var isSeenThrough = (SeenThrough & 1 << thing.GameObject.Layer) != 0;
                if (
                    (isSeenThrough || isBefore || thing.Bounds.Size.Y > LeastHeight)
                    && IsLong(thing.Bounds)
                    && ModelFoot.Of(model).Body is { } solid
                )
                {
                    var body = solid * model.Transform.ToWorldMatrix;
                    var far = FarSideOf(body);
                    var covers = isBefore && _covering.Contains(thing);
                    var isLookedOver = thing.Bounds.Max.Y < eye.Y - HeightToLookOver;
                    var isBeside =
                        far < beforeUnit + LengthOfTower
                        && !_inWay.Contains(thing)
                        && Vector3.Distance(Vector3.Clamp(chest, thing.Bounds.Min, thing.Bounds.Max), chest) < DistanceBesideUnit
                        && ShareOfPicture(model) > LargestShareOfHouse;
                    if (covers || !isLookedOver && (far < beforeUnit + LengthBesideUnit || isBeside || IsIn(body, eye)))
                        Open(
                            model,
                            body,
                            depth: !isBeside && IsRightAhead(thing.Bounds) || far > beforeUnit + LeastLength
                                ? beforeUnit
                                : FarSide(thing.Bounds) + Margin, // with what sticks out, such as a sign
                            IsAroundEye(thing),
                            hasWindow: isLookedOver
                        );
                }
                else if (
                    (isSeenThrough || model.GetComponent<IHitMark>() != null)
                    && (
                        isBefore && (_covering.Contains(thing) || !_inWay.Contains(thing))
                        || (
                            FarSide(thing.Bounds) < beforeUnit && ShareOfPicture(model) > LargestNearShare
                            || (IsBefore(thing.Bounds) || IsOver(thing.Bounds) && ModelFoot.Of(model).IsBelowCanopy)
                                && ShareOfPicture(model) > LargestShare
                        ) && !ModelFoot.Of(model).IsHung
                    )
                )
                    HideWhole(model, IsAroundEye(thing));
            }
        }

        (Vector3 Start, Vector3 End) SightOf(Vector3 point)
        {
            var way = Vector3.Normalize(point - eye) * HalfWidthOfSight;
            return (eye + way, point - way * (1 + GapBesideUnit / HalfWidthOfSight));
        }

        // A match has put it up, such as washing, and nobody can stand on it
        bool IsScreen(Collider thing) =>
            thing.Bounds.Max.Y > chest.Y
            && Math.Min(thing.Bounds.Size.X, thing.Bounds.Size.Z) < DepthOfScreen
            && thing.GetComponentInParent<MovableUnit>() is { resUnit.isPlatform: true };

        bool IsAroundEye(Collider thing) => thing.Bounds.Grown(RadiusOfEye).Contains(eye);

        bool IsInWay(Collider thing, Collider wall) => thing.Bounds.Min.Y < wall.Bounds.Min.Y + ModelFoot.Height && IsAhead(thing);

        bool IsAhead(Collider thing) => Vector3.Dot(Vector3.Clamp(chest, thing.Bounds.Min, thing.Bounds.Max) - chest, ahead) > 0;

        bool IsBefore(in Bounds box) => Vector3.Dot(box.Center - chest, level) < 0;

        bool IsOver(in Bounds box) => box.Contains(chest with { Y = box.Center.Y });

        bool IsLong(in Bounds box) => box.Min.Y < chest.Y && Math.Max(box.Size.X, box.Size.Z) > LeastLength;

        bool IsRightAhead(in Bounds box)
        {
            var way = Vector3.Clamp(chest, box.Min, box.Max) - chest;
            return Vector3.Dot(way, ahead) > way.Length() / 2;
        }

        float FarSide(in Bounds box) => Vector3.Dot(box.Center - eye, level) + Vector3.Dot(box.Extents, Vector3.Abs(level));

        float FarSideOf(Matrix4x4 body) =>
            Vector3.Dot(body.Translation - eye, level)
            + MathF.Abs(Vector3.Dot(body.X.AsVector3(), level))
            + MathF.Abs(Vector3.Dot(body.Z.AsVector3(), level));
    }

    private static Vector3 WayToMiddle(BlockModel model, Vector3 place) =>
        Vector3.Transform(model.Bounds.Center, model.Transform.ToWorldMatrix) - place;

    /// <summary>Mere things, which have no body that a query finds. Whole figures are <see cref="NearUnitFade"/>'s business.</summary>
    private void HideUnitsBefore(Vector3 place)
    {
        var ahead = Transform.Forward;
        var level = Vector3.Normalize(ahead with { Y = 0 });
        var reach = Vector3.Distance(place, Transform.Position);
        for (var i = 0; i < Match.Scene!.units.Count; i++)
        {
            var unit = Match.Scene.units[i];
            if (
                unit.isCameraTarget // who hides as one of them
                || !clearsView && Vector3.Distance(unit.position, place) > reach
                || unit.unitSkin.OrNull() is not { } skin
                || skin.GetComponentInChildren<BlockFigure>() != null
            )
                continue;
            var models = skin.GameObject.GetComponentsInChildren<BlockModel>();
            if (models.Exists(model => WayToMiddle(model, place).Y - model.Bounds.Extents.Y < -DepthOfGround))
                continue; // somebody stands on that
            foreach (var model in models)
            {
                var (box, way) = (model.Bounds, WayToMiddle(model, place));
                if (
                    box.Size.Y > ModelFoot.Height
                    && model.GetComponent<ModelFoot>() == null
                    && (clearsView ? Vector3.Dot(way, ahead) < Math.Max(box.Extents.X, box.Extents.Z) : IsBefore(model))
                )
                    HideWhole(model, isAroundEye: false);
            }
        }

        // Such as a gate that the unit has just come through. Beams of light fade on their own
        bool IsBefore(BlockModel model)
        {
            var box = RoomWall.BoxOf(model);
            return box.Max.Y > place.Y + 1 + ChestToHead
                && Vector3.Dot(box.Center - place, level) + Vector3.Dot(box.Extents, Vector3.Abs(level)) < -GapBeforeUnit
                && model.GetComponent<NearBeamFade>() == null
                && ShareOfPicture(model) > LargestNearShare;
        }
    }

    /// <summary>Such as a hedge that the unit has hidden in.</summary>
    private void HideLooseBefore(Vector3 chest)
    {
        _loose ??= [.. GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>(true)).Where(IsLoose)];
        var eye = Transform.Position;
        var (up, aside) = (Vector3.UnitY, Transform.Right * HalfWidthOfSight);
        ReadOnlySpan<Vector3> body = [chest, chest - aside, chest + aside, chest + up * ChestToHead, chest - up * ChestToKnees];
        foreach (var model in _loose)
            if (model.IsAlive && model.GameObject.ActiveInHierarchy)
                foreach (var part in body)
                    if (model.Bounds.IsOnWay(model.Transform.InverseTransformPoint(eye), model.Transform.InverseTransformPoint(part)))
                    {
                        HideWhole(model, isAroundEye: false);
                        break;
                    }

        static bool IsLoose(BlockModel model) =>
            model.GetComponent<Collider>() is not { Enabled: true }
            && model.GetComponent<ModelFoot>() == null
            && model.GetComponentInParent<MovableUnit>() == null
            && Math.Max(model.Bounds.Size.X, model.Bounds.Size.Z) < LeastLength;
    }

    /// <summary>None among things that may be players: they would be given away.</summary>
    private static MovableUnit? FindNearestFoe(MovableUnit unit)
    {
        var (found, nearest) = ((MovableUnit?)null, DistanceOfFight);
        if (Match.Scene is { room.mode: not RoomMode.HIDEANDSEEK } scene)
            for (var i = 0; i < scene.units.Count; i++)
                if (
                    Vector3.Distance(scene.units[i].position, unit.position) is var distance
                    && distance < nearest
                    && scene.units[i].IsFoeOf(unit)
                )
                    (found, nearest) = (scene.units[i], distance);
        return found;
    }

    /// <summary>Also ahead of the unit. Crowns always, since one walks under them, and all else if nothing stands between the two.</summary>
    private void SeeThroughTo(MovableUnit foe, MovableUnit unit)
    {
        var (eye, way) = (Transform.Position, foe.center - unit.center);
        var isInSight = !PhysicsWorld.Current.Raycast(unit.center, way, way.Length(), out _, GameLayers.Solid);
        var end = foe.center - Vector3.Normalize(foe.center - eye) * HalfWidthOfSight;
        var count = PhysicsWorld.Current.OverlapCapsule(eye, end, HalfWidthOfSight / 2, _found, isInSight ? All : SeenThrough);
        foreach (var thing in _found.AsSpan(0, count))
            if (
                thing.GetComponentInParent<BlockModel>() is { } model
                && WholeOf(model) != _floor
                && (isInSight || ModelFoot.Of(model).IsBelowCanopy)
            )
            {
                var least = Math.Max(AlphaBeforeFoe, PaneOf(model).LeastAbove(unit.position.Y));
                foreach (var part in PaneOf(model).Whole)
                    Fade(part, least);
                if (model.GetComponent<RoomWall>() is { } wall)
                    foreach (var part in wall.Things)
                        Fade(part, least);
            }

        void Fade(BlockModel part, float alpha)
        {
            if (part.IsAlive)
                PaneOf(part).Wish = Math.Min(PaneOf(part).Wish, alpha);
        }
    }

    /// <summary>Of the rectangle around it.</summary>
    private float ShareOfPicture(BlockModel model)
    {
        var camera = Match.Scene!.observeCamera!.camera!;
        var area = camera.PixelArea;
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        var (box, place) = (model.Bounds, model.Transform.ToWorldMatrix);
        for (var corner = 0; corner < 8; corner++)
        {
            var at = new Vector3(
                (corner & 1) == 0 ? box.Min.X : box.Max.X,
                (corner & 2) == 0 ? box.Min.Y : box.Max.Y,
                (corner & 4) == 0 ? box.Min.Z : box.Max.Z
            );
            var seen = camera.WorldToScreen(Vector3.Transform(at, place));
            if (seen.Z <= 0)
                return 1; // it reaches past the eye
            var point = new Vector2(seen.X - area.X, seen.Y - area.Y);
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        }
        var size = Vector2.Clamp(high, default, new(area.Width, area.Height)) - Vector2.Clamp(low, default, new(area.Width, area.Height));
        return size.X * size.Y / (area.Width * area.Height);
    }

    /// <summary>A house takes its windows along, but an awning not the house; a tree that was built takes its trunk.</summary>
    private static GameObject WholeOf(BlockModel model) => model.GetComponentInParent<TerrainTileObject>()?.GameObject ?? model.GameObject;

    /// <param name="isAroundEye">Its collider is. What is drawn may be larger, such as the crown of a tree.</param>
    private void HideWhole(BlockModel model, bool isAroundEye)
    {
        var eye = Transform.Position;
        var pane = PaneOf(model);
        var least = pane.LeastAbove(Match.Scene!.observeCamera!.target!.Position.Y);
        foreach (var part in pane.Whole)
            if (part.IsAlive)
            {
                var its = PaneOf(part);
                its.Wish = least;
                its.IsAroundEye |= isAroundEye || part.Bounds.Grown(RadiusOfEye).Contains(part.Transform.InverseTransformPoint(eye));
            }
    }

    private Pane PaneOf(BlockModel model)
    {
        foreach (var pane in _panes)
            if (pane.Model == model)
                return pane;
        var added = new Pane(model, hasFoot: !clearsView);
        _panes.Add(added);
        return added;
    }

    private sealed class Pane(BlockModel model, bool hasFoot)
    {
        private const float LeastCut = 0.1f,
            WidthOfWindow = 1.2f; // to each side of the unit

        /// <summary>Who runs past a row of things would see each blink. It is so many fades, and a turn ends it, too.</summary>
        private const float FadesToStay = 2;

        private readonly ModelFoot _foot = ModelFoot.Of(model);
        private readonly Material? _usual = model.Material;
        private readonly BlendMode _blend = model.OwnMaterial.Blend;
        private readonly bool _castsShadow = model.CastsShadow;
        private float _alpha = 1;
        private float _cutDepth;
        private (float Wish, float CutDepth, float Fades) _stay;
        private bool _isOpen;

        public BlockModel Model => model;

        /// <summary>All that goes when the model does.</summary>
        public List<BlockModel> Whole =>
            field ??= [
                .. WholeOf(model).GetComponentsInChildren<BlockModel>().Where(static part => part.GetComponent<ModelFoot>() == null),
            ];

        /// <summary>What goes with a house where that is cut open.</summary>
        public List<BlockModel> Hung =>
            field ??= [
                .. model
                    .GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>())
                    .Where(thing =>
                        thing != model
                        && thing.GetComponent<ModelFoot>() == null
                        && thing.GetComponentInParent<MovableUnit>() == null
                        && HangsOn(thing, model)
                    ),
            ];

        /// <summary>What the player can still use, or run against without seeing its foot, does not vanish.</summary>
        /// <param name="ground">Below the player's feet.</param>
        public float LeastAbove(float ground) =>
            !hasFoot ? 0
            : Whole.Exists(static part => part.IsAlive && part.GetComponent<IHitMark>() != null) ? AlphaOfUsable
            : _foot.IsMissingAt(ground) ? AlphaWithoutFoot
            : 0;

        /// <summary>How much of it is to be seen: at 0 it is not drawn at all.</summary>
        public float Wish { get; set; }

        /// <summary>Only what is nearer to the eye goes; 0 leaves all.</summary>
        public float CutDepth { get; set; }

        /// <summary>See <see cref="Cut"/>.</summary>
        public Matrix4x4 Body { get; set; }

        /// <summary>Not all that is nearer goes, but only what is around the line to the unit.</summary>
        public bool HasWindow { get; set; }

        /// <summary>It would lie over the whole picture, so it goes at once. It comes back as slowly as others.</summary>
        public bool IsAroundEye { get; set; }

        /// <summary>False once it looks as ever.</summary>
        public bool Fade(float step, Vector3 eye, Vector3 level, Vector3 unit)
        {
            if (Wish < 1 || CutDepth > 0)
                _stay = (Wish, CutDepth, FadesToStay);
            else if ((_stay.Fades -= step) > 0)
                (Wish, CutDepth) = (_stay.Wish, _stay.CutDepth);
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
            var width = HasWindow ? WidthOfWindow * Math.Min(1, _cutDepth / Vector3.Dot(unit - eye, level)) : 0;
            model.OwnMaterial.Cut =
                _cutDepth < LeastCut
                    ? null
                    : new Cut(new Plane(level, -Vector3.Dot(eye, level) - _cutDepth), Body, new Vector4(unit, width));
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
}
