using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// What covers the unit is not drawn, nor what is wholly nearer than the unit and takes a share of the picture, nor a crown over it,
/// nor the walls of a room. What ends below the unit's chest hides nothing, and what lies ahead of it stays. Long houses and walls are cut
/// open where the camera would look out of them, or from behind them. One that it looks along stays whole: behind it there may be nothing to
/// see, and of what sticks out of it, such as an awning, only what is around the unit goes. A house that is no row goes whole where the unit
/// stands around its corner.
/// </summary>
internal sealed class UnitCover(Transform camera, FadingThings things)
{
    /// <summary>A thing beside the unit may cover so much of the picture.</summary>
    private const float LargestShare = 0.15f;

    /// <summary>The same of what is nearer than the unit, but not before it, and of a crown over it.</summary>
    private const float LargestNearShare = 0.04f;

    /// <summary>The same of a house beside the unit, but not ahead of it.</summary>
    private const float LargestShareOfHouse = 0.25f;

    /// <summary>The same of a tree that one sees through. Larger, it would lie over the picture like a haze.</summary>
    private const float LargestShareOfGlass = 0.4f;

    // In blocks
    private const float HalfWidthOfLine = 0.15f,
        DistanceOfCrowns = 3,
        HeightToLookOver = 1, // from nearer above it, a roof fills the picture
        LengthOfStep = 1,
        LengthBesideUnit = 1, // a wall that ends there is a column before the eye
        DistanceBesideUnit = 2, // a house behind its garden stays shut, or one would look down into it
        Margin = 0.06f, // so that nothing is left of what goes as a whole
        GapBeforeUnit = 0.3f, // no wall is nearer to it
        GapBesideUnit = 0.15f, // what stands beside it stays
        DistanceToGraze = 1.2f, // an eye so near before a house slides along it
        DepthOfScreen = 0.3f;

    /// <summary>A camera that looks down so much sees the foot of a house ahead, while the wall above it would fill the picture.</summary>
    private const float SteepLook = 0.8f;

    /// <summary>The picture widens with the distance, which so many boxes one behind the other follow closely enough.</summary>
    private const int Slices = 4;

    private readonly Collider[] _found = new Collider[128];

    /// <summary>Colliders right between the eye and the unit. A wall that the line only runs along is none.</summary>
    private readonly HashSet<Collider> _covering = [];

    /// <summary>Colliders that the unit would run against.</summary>
    private readonly HashSet<Collider> _inWay = [];

    // Of the present frame. Seen from above, the top of a post is much nearer than its foot, so depths are measured along the ground
    private Vector3 _eye,
        _ahead,
        _level,
        _chest,
        _head;
    private float _lowest,
        _depthOfUnit;

    /// <param name="body">What of the unit should be seen: its chest, its head, and what else there is.</param>
    /// <param name="fillsPicture">Also what is nearer than the unit, but not before it, may be in the way.</param>
    public void Hide(ReadOnlySpan<Vector3> body, bool fillsPicture)
    {
        (_eye, _ahead, _chest, _head) = (camera.Position, camera.Forward, body[0], body[1]);
        _level = Vector3.Normalize(_ahead with { Y = 0 });
        _depthOfUnit = Vector3.Dot(_chest - _eye, _level) - GapBeforeUnit * (1 + 2 * _ahead.Y); // from above, no awning is left over the head
        _lowest = float.PositiveInfinity;
        foreach (var part in body)
            _lowest = Math.Min(_lowest, part.Y);
        FindWhatTouches(body);
        foreach (var part in body) // under an awning the head is covered, seen from above
            HideAll(FindOnWayTo(part, FadingThings.HalfWidthOfSight, FadingThings.All), isBefore: true);
        HideAbove();
        foreach (var thing in _found.AsSpan(0, FindOnWayTo(_chest, FadingThings.HalfWidthOfSight, 1 << GameLayers.Players)))
            if (IsScreen(thing) && thing.GetComponentInParent<BlockModel>() is { } screen)
                things.HideWhole(screen, IsAroundEye(thing));
        if (fillsPicture)
        {
            HideFilling();
            HideCrowns();
        }
        HideWalls();
    }

    /// <summary>Such as a gate that the unit has just come through. Beams of light fade on their own.</summary>
    public void HideUnitsBefore(Vector3 place)
    {
        var level = Vector3.Normalize(camera.Forward with { Y = 0 });
        foreach (var model in FadingThings.FindAmongUnits(place, reach: Vector3.Distance(place, camera.Position)))
            if (
                RoomWall.BoxOf(model) is var box
                && box.Max.Y > place.Y + 1 + FadingThings.ChestToHead
                && Vector3.Dot(box.Center - place, level) + Vector3.Dot(box.Extents, Vector3.Abs(level)) < -GapBeforeUnit
                && model.GetComponent<NearBeamFade>() == null
                && ShareOfPicture(model) > LargestNearShare
            )
                things.HideWhole(model, isAroundEye: false);
    }

    private void FindWhatTouches(ReadOnlySpan<Vector3> body)
    {
        _covering.Clear();
        foreach (var part in body)
        foreach (var thing in _found.AsSpan(0, FindOnWayTo(part, HalfWidthOfLine, FadingThings.All)))
            _covering.Add(thing);
        _inWay.Clear();
        var step = PhysicsWorld.Current.OverlapCapsule(_chest, _chest + _level * LengthOfStep, HalfWidthOfLine, _found, FadingThings.All);
        foreach (var thing in _found.AsSpan(0, step))
            _inWay.Add(thing);
    }

    private int FindOnWayTo(Vector3 point, float halfWidth, int layers)
    {
        var way = Vector3.Normalize(point - _eye) * FadingThings.HalfWidthOfSight;
        var end = point - way * (1 + GapBesideUnit / FadingThings.HalfWidthOfSight);
        return PhysicsWorld.Current.OverlapCapsule(_eye + way, end, halfWidth, _found, layers);
    }

    /// <summary>Such as a key that one stands under.</summary>
    private void HideAbove()
    {
        var start = _eye + Vector3.Normalize(_head - _eye) * FadingThings.HalfWidthOfSight;
        var count = PhysicsWorld.Current.OverlapCapsule(start, _head, FadingThings.HalfWidthOfSight, _found, FadingThings.SeenThrough);
        foreach (var thing in _found.AsSpan(0, count))
            if (
                Vector3.Dot(thing.Bounds.Center - _head, _level) < 0
                && thing.GetComponentInParent<BlockModel>() is { } model
                && RoomWall.BoxOf(model).Max.Y > _head.Y
                && ModelFoot.Of(model).IsInAir
            )
                things.HideWhole(model, IsAroundEye(thing));
    }

    /// <summary>
    /// Those over the unit and near it, wherever it looks: most of such a crown is ahead, and hides what the player looks at. The
    /// whole tree is seen through, since a bare trunk looks like a post.
    /// </summary>
    private void HideCrowns()
    {
        var middle = _head + Vector3.UnitY * DistanceOfCrowns;
        var count = PhysicsWorld.Current.OverlapSphere(middle, DistanceOfCrowns, _found, FadingThings.SeenThrough);
        foreach (var thing in _found.AsSpan(0, count))
            if (
                thing.GetComponentInParent<BlockModel>() is { } model
                && FadingThing.WholeOf(model) != things.Floor
                && ModelFoot.Of(model) is { HasCrown: true, IsHung: false }
            )
                things.HideCrown(model, things.KeepsFeet && ShareOfPicture(model) < LargestShareOfGlass ? FadingThing.AlphaOfGlass : 0);
    }

    private void HideFilling()
    {
        var view = Match.Scene!.observeCamera!.camera!.HalfExtent;
        var depth = Vector3.Dot(_chest - _eye, _ahead) - GapBeforeUnit;
        for (var slice = 0.5f; slice < Slices; slice++)
        {
            var distance = depth * slice / Slices;
            var extents = new Vector3(view * distance, depth / Slices / 2);
            HideAll(
                PhysicsWorld.Current.OverlapBox(_eye + _ahead * distance, extents, camera.Rotation, _found, FadingThings.All),
                isBefore: false
            );
        }
    }

    private void HideWalls()
    {
        var walls = PhysicsWorld.Current.OverlapSphere(_chest, Vector3.Distance(_chest, _eye), _found, 1 << GameLayers.Walls);
        foreach (var wall in _found.AsSpan(0, walls))
            if (wall.GetComponent<RoomWall>() is { } covering && !IsTower(wall.Bounds) && !IsAhead(wall) && covering.Hides(_chest, _eye))
                foreach (var thing in covering.Things)
                    if (thing.IsAlive && !(thing.GetComponentInParent<Collider>() is { } body && body != wall && IsInWay(body, wall)))
                        things.HideWhole(thing, IsAroundEye(wall));
    }

    /// <param name="count">Of those found last.</param>
    private void HideAll(int count, bool isBefore)
    {
        foreach (var thing in _found.AsSpan(0, count))
        {
            if (
                thing.GetComponentInParent<BlockModel>() is not { } model
                || Math.Min(thing.Bounds.Max.Y, RoomWall.BoxOf(model).Max.Y) <= (isBefore ? _lowest : _head.Y) // nobody jumps over a railing
            )
                continue;
            if (FadingThing.WholeOf(model) == things.Floor)
            {
                if (isBefore && things.KeepsFeet && _covering.Contains(thing) && ModelFoot.Of(model).Body is { } carrying)
                    // From its awning. The last view is one from below that
                    Open(model, carrying * model.Transform.ToWorldMatrix, _depthOfUnit, IsAroundEye(thing));
                continue;
            }
            var isSeenThrough = (FadingThings.SeenThrough & 1 << thing.GameObject.Layer) != 0;
            if (
                (isSeenThrough || isBefore || thing.Bounds.Size.Y > House.LeastHeight)
                && IsLong(thing.Bounds)
                && ModelFoot.Of(model).Body is { } solid
            )
                OpenIfNeeded(thing, model, solid * model.Transform.ToWorldMatrix, isBefore && _covering.Contains(thing));
            else if (
                (isSeenThrough || model.GetComponent<IHitMark>() != null)
                && (isBefore && (_covering.Contains(thing) || !_inWay.Contains(thing)) || FillsPicture(thing, model))
            )
                things.HideWhole(model, IsAroundEye(thing));
        }
    }

    private bool FillsPicture(Collider thing, BlockModel model) =>
        (
            FarSide(thing.Bounds) < _depthOfUnit && ShareOfPicture(model) > LargestNearShare
            || IsBefore(thing.Bounds) && ShareOfPicture(model) > LargestShare
        ) && !ModelFoot.Of(model).IsHung;

    private void OpenIfNeeded(Collider thing, BlockModel model, Matrix4x4 body, bool covers)
    {
        var (far, middle) = (FarSideOf(body), Vector3.Dot(body.Translation - _eye, _level));
        var isLookedOver = thing.Bounds.Max.Y < _eye.Y - HeightToLookOver;
        var isBeforeUnit = 2 * middle - far < _depthOfUnit - LengthOfStep;
        var goesWhole = // what is only beside the unit stays
            (_ahead.Y < -SteepLook || IsTower(thing.Bounds) && isBeforeUnit && IsRoundCorner(body))
            && Vector3.Distance(Vector3.Clamp(_chest, thing.Bounds.Min, thing.Bounds.Max), _chest) < DistanceBesideUnit
            && ShareOfPicture(model) > LargestShareOfHouse;
        var staysBehindUnit = !goesWhole && (far > _depthOfUnit + House.LeastLength || IsRightAhead(thing.Bounds));
        var isBeforeEye = far < _depthOfUnit + LengthBesideUnit && model.GetComponent<RoomWall>()?.IsBeside(_chest, _eye) != true;
        var opens = !isLookedOver && (isBeforeEye || goesWhole || IsIn(body, _eye));
        if (covers || opens)
            Open(
                model,
                body,
                depth: staysBehindUnit ? _depthOfUnit : FarSide(thing.Bounds) + Margin, // with what sticks out, such as a sign
                IsAroundEye(thing),
                hasWindow: isLookedOver && !House.Is(thing.Bounds),
                keepsBody: !opens && IsBeforeOneFace(body)
            );
    }

    private void Open(BlockModel model, Matrix4x4 body, float depth, bool isAroundEye, bool hasWindow = false, bool keepsBody = false)
    {
        Cut(CollectionsMarshal.AsSpan(things.Of(model).Whole));
        Cut(CollectionsMarshal.AsSpan(things.Of(model).Hung));
        if (model.GetComponent<RoomWall>() is { } wall)
            Cut(wall.Things);

        void Cut(ReadOnlySpan<BlockModel> parts)
        {
            foreach (var part in parts)
                if (part.IsAlive)
                {
                    var its = things.Of(part);
                    (its.CutDepth, its.Body, its.HasWindow, its.KeepsBody) = (depth, body, hasWindow, keepsBody);
                    its.IsAroundEye |= isAroundEye;
                }
        }
    }

    /// <summary>A match has put it up, such as washing, and nobody can stand on it.</summary>
    private bool IsScreen(Collider thing) =>
        thing.Bounds.Max.Y > _chest.Y
        && Math.Min(thing.Bounds.Size.X, thing.Bounds.Size.Z) < DepthOfScreen
        && thing.GetComponentInParent<MovableUnit>() is { resUnit.isPlatform: true };

    private bool IsAroundEye(Collider thing) => thing.Bounds.Grown(FadingThings.RadiusOfEye).Contains(_eye);

    private bool IsInWay(Collider thing, Collider wall) => thing.Bounds.Min.Y < wall.Bounds.Min.Y + ModelFoot.Height && IsAhead(thing);

    private bool IsAhead(Collider thing) => Vector3.Dot(Vector3.Clamp(_chest, thing.Bounds.Min, thing.Bounds.Max) - _chest, _ahead) > 0;

    private bool IsBefore(in Bounds box) => Vector3.Dot(box.Center - _chest, _level) < 0;

    /// <summary>About as deep as it is wide: it has no thin side through which one could look into a room.</summary>
    private bool IsTower(in Bounds box) =>
        box.Min.Y < _chest.Y && House.Is(box) && Math.Max(box.Size.X, box.Size.Z) < 2 * Math.Min(box.Size.X, box.Size.Z);

    /// <summary>
    /// The unit stands at a wall that the eye is behind, or slides along. What is seen of the house is another wall, which cuts the unit, and
    /// beyond that one only what sticks out.
    /// </summary>
    private bool IsRoundCorner(Matrix4x4 body)
    {
        Matrix4x4.Invert(body, out var toBody);
        var (eye, unit) = (Vector3.Transform(_eye, toBody), Vector3.Transform(_chest, toBody));
        return Math.Max(Math.Abs(unit.X), Math.Abs(unit.Z)) > 1
            && !IsFaced(unit.X, eye.X, body.X.AsVector3().Length())
            && !IsFaced(unit.Z, eye.Z, body.Z.AsVector3().Length());

        static bool IsFaced(float unit, float eye, float reach) =>
            Math.Abs(unit) > 1 && eye * Math.Sign(unit) > 1 + DistanceToGraze / reach;
    }

    /// <summary>Both the eye and the unit are: only what sticks out there, such as an awning, can be between them.</summary>
    private bool IsBeforeOneFace(Matrix4x4 body)
    {
        Matrix4x4.Invert(body, out var toBody);
        var (eye, unit) = (Vector3.Transform(_eye, toBody), Vector3.Transform(_chest, toBody));
        return Math.Min(eye.X, unit.X) > 1 || Math.Max(eye.X, unit.X) < -1 || Math.Min(eye.Z, unit.Z) > 1 || Math.Max(eye.Z, unit.Z) < -1;
    }

    private bool IsLong(in Bounds box) => box.Min.Y < _chest.Y && Math.Max(box.Size.X, box.Size.Z) > House.LeastLength;

    private bool IsRightAhead(in Bounds box)
    {
        var way = Vector3.Clamp(_chest, box.Min, box.Max) - _chest;
        return Vector3.Dot(way, _ahead) > way.Length() / 2;
    }

    private float FarSide(in Bounds box) => Vector3.Dot(box.Center - _eye, _level) + Vector3.Dot(box.Extents, Vector3.Abs(_level));

    private float FarSideOf(Matrix4x4 body) =>
        Vector3.Dot(body.Translation - _eye, _level)
        + MathF.Abs(Vector3.Dot(body.X.AsVector3(), _level))
        + MathF.Abs(Vector3.Dot(body.Z.AsVector3(), _level));

    private static bool IsIn(Matrix4x4 body, Vector3 eye)
    {
        Matrix4x4.Invert(body, out var toBody);
        var nearest = Vector3.Transform(Vector3.Clamp(Vector3.Transform(eye, toBody), -Vector3.One, Vector3.One), body);
        return Vector3.Distance(nearest, eye) < FadingThings.RadiusOfEye;
    }

    /// <summary>Of the rectangle around it.</summary>
    private static float ShareOfPicture(BlockModel model)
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
}
