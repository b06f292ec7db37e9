using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.Templates;
using Match = Hubbub.Game.Units.Match;

namespace Hubbub.Workshop;

/// <summary>
/// Puts a player on a map and looks around: whether one sees oneself, what is before one and what one would run against, and whether
/// anything hangs in the air since what it hung on is not drawn.
/// </summary>
public sealed partial class SightSurvey : IDisposable
{
    private const int Columns = 16,
        Rows = 9;

    /// <summary>Seconds. Three such frames are enough for all that fades.</summary>
    private const float Frame = 0.25f;

    private const int FramesToSettle = 3;

    // In blocks
    private const float Beside = 0.3f, // what stands next to the player is not nearer
        Ankle = 0.25f,
        Knee = 0.6f,
        Chest = 1.1f,
        Girth = 0.45f,
        BesideCorner = 2,
        FarthestStep = 2,
        HighestStep = 0.7f,
        Touch = 0.06f,
        FarthestHanging = 30,
        HeightOfBody = 1.8f,
        RadiusOfBody = 0.36f,
        HighestJump = 1.5f,
        LengthOfJump = 1.5f,
        HighestLedge = 3,
        HeightOfFigure = 2.5f,
        GridOfLedges = 0.25f,
        LeastWidthOfHouse = 3,
        LeastWidthOfRoom = 4.5f,
        LeastHeightOfHouse = 2, // also a terrace, into which nobody should look
        WidthOfStump = 1,
        LeastCover = 1, // both ways: smaller things hide only a part of a figure
        ReachOfCamera = 5,
        HeightOfCamera = 3;

    private const int WeightOfOpenGround = 4;

    /// <summary>Degrees.</summary>
    private const float TurnOnDoorstep = 50;

    /// <summary>The same away from a wall.</summary>
    private static readonly float[] TurnsAtCorner = [0, 25];

    /// <summary>Of the picture. Who is larger in it may be seen through.</summary>
    private const float LargestPerson = 0.08f;

    /// <summary>Fainter than that, a thing counts as gone.</summary>
    private const float LeastAlpha = 0.2f;

    /// <summary>Heights and sides of the figure that one should see.</summary>
    private static readonly Vector2[] Body = [new(0, 0.7f), new(0, 1.2f), new(0, 1.7f), new(-0.3f, 1.2f), new(0.3f, 1.2f)];

    /// <summary>The same for its outline: the sides of its head and its hands.</summary>
    private static readonly Vector2[] Outline = [new(-0.5f, 1.5f), new(0.5f, 1.5f), new(-0.45f, 0.8f), new(0.45f, 0.8f)];

    private readonly Preview _preview = new();
    private readonly CastHit[] _hits = new CastHit[64];
    private readonly DrawnBoxes _drawn = new();
    private readonly List<(BlockModel Model, Bounds Box)> _things = [];
    private readonly Dictionary<BlockModel, List<BlockModel>> _neighbours = [];
    private readonly Dictionary<BlockModel, bool> _crowns = [];

    /// <summary>What players fetch hangs as high as their heads.</summary>
    private GameObject? _find;

    public SightSurvey(string map)
    {
        _preview.EnterMatch(new RoomChoice(Map: map, IsWaiting: true));
        _preview.IsTimeStopped = true;
        Mode = Room.Get()!.mode;
        Free = _preview.Server.FreePlaces;
        foreach (var model in _preview.Host.Objects.FindAll<BlockModel>())
            if (
                model is { Enabled: true, GameObject.ActiveInHierarchy: true }
                && model.GetComponent<ModelFoot>() == null
                && !PassesBy(model)
            )
                _things.Add((model, RoomWall.BoxOf(model)));
    }

    public int Mode { get; }

    /// <summary>The middle of each block that one can stand on.</summary>
    public IReadOnlyList<Vector3> Free { get; }

    /// <summary>A room in which the camera stands, too, needs no look around.</summary>
    public bool IsFromAbove => Camera.enableTopView;

    private static bl_LocalOrbitCamera Camera => Match.Scene!.observeCamera!;

    /// <summary>Places to stand, most of them beside something, since in the open nothing hides anybody.</summary>
    public IEnumerable<Vector3> Choose(int count)
    {
        var random = new Random(1);
        var heights = Free.ToDictionary(static place => (place.X, place.Z), static place => place.Y);
        return Free.OrderBy(place => random.NextSingle() * (IsBesideSomething(place) ? 1 : WeightOfOpenGround))
            .Take(count)
            .Select(StepUpToWall);

        bool IsBesideSomething(Vector3 place) =>
            !IsLevel(place, 1, 0) || !IsLevel(place, -1, 0) || !IsLevel(place, 0, 1) || !IsLevel(place, 0, -1);

        bool IsLevel(Vector3 place, int x, int z) =>
            heights.TryGetValue((place.X + x, place.Z + z), out var height) && height - place.Y < HighestStep;
    }

    /// <summary>People lean against things rather than stand in the middle of a block.</summary>
    private static Vector3 StepUpToWall(Vector3 place)
    {
        for (var side = 0; side < 4; side++)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, side * 90, 0));
            var chest = place + Vector3.UnitY * Chest;
            if (PhysicsWorld.Current.Raycast(chest, way, 1.5f, out var wall, GameLayers.Solid))
                return place + way * Math.Max(0, wall.Distance - Girth);
        }
        return place;
    }

    /// <summary>
    /// What could stand between a player and the camera, is large enough to cover him, and would stay there: it has no body by which it is
    /// found, and belongs to nothing that has one.
    /// </summary>
    public IEnumerable<string> FindLoose()
    {
        var found = new HashSet<BlockModel>();
        foreach (var body in _preview.Host.Objects.FindAll<Collider>(includeInactive: true))
            if (
                body is { Enabled: true, IsTrigger: false }
                && (FadingThings.All & 1 << body.GameObject.Layer) != 0
                && body.GetComponentInParent<BlockModel>() is { } model
                && (body is not MeshCollider { Mesh: null } || model.Solid.Bounds.Size != default || !model.Boxes.Any(IsBoard))
            )
                found.UnionWith(FadingThing.WholeOf(model).GetComponentsInChildren<BlockModel>(true));
        return _preview
            .Host.Objects.FindAll<BlockModel>(includeInactive: true) // also what only appears later
            .Where(model =>
                !found.Contains(model)
                && model.GetComponent<ModelFoot>() == null
                && model.GetComponentInParent<Podium>() == null
                && !PassesBy(model)
            )
            .Select(static model => (Model: model, Box: RoomWall.BoxOf(model)))
            .Where(thing =>
                Math.Min(thing.Box.Size.Y, Math.Max(thing.Box.Size.X, thing.Box.Size.Z)) > LeastCover
                && Free.Any(place => IsInReachOfCamera(thing.Box, place))
            )
            .Select(static thing => NameOf(thing.Model));

        // As thin as paint it has no body
        static bool IsBoard(ModelBox box) => Math.Min(box.Size.Y, Math.Max(box.Size.X, box.Size.Z)) > LeastCover;

        static bool IsInReachOfCamera(Bounds box, Vector3 place)
        {
            var nearest = Vector3.Clamp(place + Vector3.UnitY * Chest, box.Min, box.Max);
            return nearest.Y < place.Y + HeightOfCamera
                && box.Max.Y > place.Y + Chest
                && Vector3.Distance(nearest with { Y = place.Y }, place) < ReachOfCamera;
        }
    }

    /// <summary>
    /// Some for each house or tree with a step that players reach. They stand there with their back to it, or look along it.
    /// </summary>
    public IEnumerable<(Vector3 Place, float Heading)> FindDoorsteps()
    {
        var found = new HashSet<Collider>();
        foreach (var place in Free)
            for (var side = 0; side < 4; side++)
            {
                var above = place + Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, side * 90, 0)) + Vector3.UnitY;
                if (
                    PhysicsWorld.Current.Raycast(above, -Vector3.UnitY, 0.9f, out var step, 1 << GameLayers.Thin)
                    && step.Point.Y < place.Y + HighestStep
                    && step.Collider.Bounds.Max.Y > place.Y + 3
                    && !PhysicsWorld.Current.CheckSphere(step.Point + Vector3.UnitY, 0.3f, 1 << GameLayers.Thin) // not a shelf
                    && found.Add(step.Collider)
                )
                {
                    var away = step.Point - step.Collider.Bounds.Center;
                    foreach (var turn in (float[])[0, -TurnOnDoorstep, TurnOnDoorstep])
                        yield return (step.Point, float.RadiansToDegrees(MathF.Atan2(away.X, away.Z)) + turn);
                }
            }
    }

    /// <summary>
    /// Some beside each corner of a house that players reach. They look along the wall, or away from it, so that the camera is around the corner.
    /// </summary>
    public IEnumerable<(Vector3 Place, float Heading)> FindCorners()
    {
        foreach (var (_, house) in _things.FindAll(static thing => House.Is(thing.Box)))
        foreach (var side in (Vector3[])[new(1, 0, 1), new(1, 0, -1), new(-1, 0, 1), new(-1, 0, -1)])
        {
            var beside = house.Center + house.Extents * side + new Vector3(-BesideCorner * side.X, 0, Girth * side.Z);
            var place = Free.MinBy(place => Vector3.Distance(place, beside with { Y = place.Y }));
            if (Vector3.Distance(place, beside with { Y = place.Y }) > 1 || !house.Grown(1).Contains(place + Vector3.UnitY))
                continue;
            foreach (var turn in TurnsAtCorner)
                yield return (StepUpToWall(place), side.X * (side.Z * turn - 90));
        }
    }

    /// <summary>One for each tree whose crown is over players. They look at its trunk.</summary>
    public IEnumerable<(Vector3 Place, float Heading)> FindShade()
    {
        var found = new HashSet<Collider>();
        foreach (var place in Free)
            if (
                PhysicsWorld.Current.Raycast(place + Vector3.UnitY, Vector3.UnitY, HeightOfCamera, out var crown, 1 << GameLayers.Thin)
                && crown.Collider.GetComponentInParent<BlockModel>() is { } tree
                && ModelFoot.Of(tree).IsBelowCanopy
                && found.Add(crown.Collider)
            )
            {
                var way = tree.Transform.Position - place;
                yield return (place, float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)));
            }
    }

    /// <summary>
    /// Where a jump leads, from the ground or from another such place, and the head is in the roof of what one stands on: on the counter of a
    /// stall. What carries a player never fades, so that roof would hide him.
    /// </summary>
    public IEnumerable<Vector3> FindLowLedges()
    {
        var (low, high) = (Free.Aggregate(Vector3.Min), Free.Aggregate(Vector3.Max));
        var left = new List<Vector3>();
        for (var x = low.X; x <= high.X; x += GridOfLedges)
        for (var z = low.Z; z <= high.Z; z += GridOfLedges)
        for (var y = low.Y + 2 * HighestStep; y < high.Y + HighestLedge; y += HighestStep)
            if (FindFooting(new Vector3(x, y, z)) is { } footing)
                left.Add(footing);
        var open = new Queue<Vector3>(Free);
        while (open.TryDequeue(out var from))
            for (var i = left.Count - 1; i >= 0; i--)
                if (left[i] - from is { Y: < HighestJump } way && (way with { Y = 0 }).Length() < LengthOfJump)
                {
                    var place = left[i];
                    left.RemoveAt(i);
                    open.Enqueue(place);
                    if (IsBelowOwnRoof(place))
                        yield return place;
                }
    }

    private static bool IsBelowOwnRoof(Vector3 place)
    {
        var (floors, roofs) = (new Collider[8], new Collider[8]);
        var countOfFloors = PhysicsWorld.Current.OverlapSphere(place, RadiusOfBody, floors, GameLayers.Solid);
        var countOfRoofs = PhysicsWorld.Current.OverlapCapsule(
            place + Vector3.UnitY * HeightOfBody,
            place + Vector3.UnitY * HeightOfFigure,
            RadiusOfBody / 2,
            roofs,
            GameLayers.Solid
        );
        return floors.Take(countOfFloors).Intersect(roofs.Take(countOfRoofs)).Any();
    }

    /// <summary>Where a body comes to stand that is let down by a step, also on the edge of something.</summary>
    private Vector3? FindFooting(Vector3 place)
    {
        var ball = place + Vector3.UnitY * RadiusOfBody;
        var count = PhysicsWorld.Current.SweepSphereAll(ball, RadiusOfBody, -Vector3.UnitY, HighestStep, _hits, GameLayers.Solid);
        var (way, normal) = (float.PositiveInfinity, default(Vector3));
        foreach (var hit in _hits.AsSpan(0, count))
            if (hit.Distance < way)
                (way, normal) = (hit.Distance, hit.Normal);
        if (way is <= 0 or > HighestStep || normal.Y < 0.5f)
            return null;
        var footing = place - Vector3.UnitY * (way - Touch);
        var isTaken = PhysicsWorld.Current.CheckCapsule(
            footing + Vector3.UnitY * RadiusOfBody,
            footing + Vector3.UnitY * (HeightOfBody - RadiusOfBody),
            RadiusOfBody - Touch / 2,
            GameLayers.Solid
        );
        return isTaken ? null : footing;
    }

    /// <summary>All that is wrong with one view.</summary>
    /// <param name="heading">In degrees, as the pitch, which goes down.</param>
    public List<Sight> Look(Vector3 place, float heading, float pitch)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0));
        MyPlayerUnit.Get()!.ClearState(place, ahead);
        SetView(heading, pitch);
        for (var i = 0; i < FramesToSettle; i++)
            _preview.Host.Step(Frame);
        return Judge(place, heading, pitch);
    }

    private List<Sight> Judge(Vector3 place, float heading, float pitch)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0));
        _drawn.Collect(Camera.Transform.Position, FarthestHanging);
        var found = new List<Sight>();
        foreach (var way in (Vector3[])[ahead, ahead + Camera.Transform.Right, ahead - Camera.Transform.Right])
            if (FindInvisible(way, isAhead: way == ahead) is { } thing)
                Add(Fault.Invisible, thing, 1);
        AddCovers(Add);
        foreach (var thing in FindCutting())
            Add(
                Fault.Cuts,
                thing,
                found
                    .Where(sight => sight.Fault is Fault.Covers or Fault.Fills && sight.Thing == NameOf(thing))
                    .Sum(static sight => sight.Share)
            );
        foreach (var (thing, share) in FindHanging())
            Add(Fault.Hanging, thing, share);
        foreach (var house in FindSliced().GroupBy(static house => house))
            Add(Fault.Sliced, house.Key, (float)house.Count() / Columns / Rows);
        foreach (var wall in FindOpenWalls().GroupBy(static wall => wall))
            Add(Fault.Outdoors, wall.Key, (float)wall.Count() / Columns / Rows);
        foreach (var (crown, share) in FindCrowns())
            Add(IsOverhead(crown) ? Fault.Overhead : Fault.Crown, crown, share);
        foreach (var stump in FindStumps().GroupBy(static stump => stump))
            Add(Fault.Stump, stump.Key, (float)stump.Count() / Columns / Rows);
        return found;

        void Add(Fault fault, BlockModel thing, float share) => found.Add(new Sight(fault, NameOf(thing), share, place, heading, pitch));
    }

    /// <summary>
    /// How well the player's own figure is seen while a key hangs beside it and somebody else stands there, each at such a part of the way to
    /// the camera.
    /// </summary>
    public List<Sight> LookPast(Vector3 place, float heading, float pitch, float part, bool isFoe)
    {
        var me = MyPlayerUnit.Get()!;
        _find ??= Template.Create("Prefabs/Finds/Key");
        _find.Transform.Position = place - Vector3.UnitY * FarthestHanging;
        Look(place, heading, pitch);
        var eye = Camera.Transform.Position;
        if (Match.Scene!.units.FirstOrDefault(unit => unit != me) is not { } other)
            return [];
        other.tunit.teamTag = isFoe ? Constants.TeamTag.ZOMBIE : Constants.TeamTag.HUMAN;
        other.ClearState(Vector3.Lerp(place, eye, part) with { Y = place.Y }, Vector3.Transform(Vector3.UnitZ, Camera.Transform.Rotation));
        _find.Transform.Position = Vector3.Lerp(place, eye, part / 2) with { Y = place.Y };
        for (var i = 0; i < FramesToSettle; i++)
            _preview.Host.Step(Frame);
        _drawn.Collect(eye, FarthestHanging);

        var found = new List<Sight>();
        var hidden = 0f;
        var isOnTop = me.unitSkin! is { Alpha: 1 } own && own.Rank > other.unitSkin!.Rank;
        foreach (var point in PointsOf(me))
            if (
                !isOnTop
                && PhysicsWorld.Current.RaycastAll(eye, point - eye, Vector3.Distance(eye, point), _hits, 1 << GameLayers.Players)
                    is var count
            )
                foreach (var hit in _hits.AsSpan(0, count))
                    if (hit.Collider.GetComponentInParent<MovableUnit>() == other)
                    {
                        hidden += other.unitSkin!.Alpha / Body.Length;
                        break;
                    }
        var who = isFoe ? "a foe" : "a friend";
        Add(Fault.Hides, $"{who} at {part:P0} of the way", hidden);
        Add(Fault.Faint, $"the player before {who} at {part:P0} of the way", 1 - me.unitSkin!.Alpha);
        Add(Fault.Hides, $"a key at {part / 2:P0} of the way", FindHiding().Where(IsPartOfFind).Sum(static pair => pair.Value));
        return found;

        bool IsPartOfFind(KeyValuePair<BlockModel, float> pair) => pair.Key.Transform.Parent == _find.Transform;

        void Add(Fault fault, string thing, float share) => found.Add(new Sight(fault, thing, share, place, heading, pitch));
    }

    public void Dispose() => _preview.Dispose();

    /// <summary>What one would run against without seeing it, or seeing only its foot although the rest would hide nothing.</summary>
    private BlockModel? FindInvisible(Vector3 way, bool isAhead)
    {
        var (eye, feet) = (Camera.Transform.Position, MyPlayerUnit.Get()!.position);
        var count = PhysicsWorld.Current.RaycastAll(feet + Vector3.UnitY * Knee, way, FarthestStep, _hits, GameLayers.Solid);
        foreach (var hit in _hits.AsSpan(0, count).ToArray())
            if (
                hit.Collider.GetComponentInParent<BlockModel>() is { } model
                && !model.GameObject.GetComponentsInChildren<BlockModel>().Exists(part => IsSeen(part, hit))
            )
                return model;
        return null;

        bool IsSeen(BlockModel part, CastHit hit) =>
            part.Enabled
            && AlphaOf(part) > LeastAlpha
            && !DrawnBoxes.IsCutOff(part, eye, hit.Point)
            && (part.GetComponent<ModelFoot>() == null || IsEnough(part, hit));

        // One looks past a crown and into a house, but not out of a room, and sees what is left of them. Lower, that looks like a mat
        bool IsEnough(BlockModel foot, CastHit hit) =>
            hit.Collider.GetComponentInParent<BlockModel>() is { Material.Cut: not null } open
                ? !isAhead || open.GetComponent<RoomWall>() == null
                : IsHighEnough(foot, hit);

        bool IsHighEnough(BlockModel foot, CastHit hit) =>
            RoomWall.BoxOf(foot).Max.Y > feet.Y + Ankle
            && (
                !isAhead
                || Vector3.Dot(hit.Collider.Bounds.Center - feet, way) < 0
                || foot.GetComponent<ModelFoot>()!.IsBelowCanopy
                || HidesOrSurrounds(hit.Collider)
            );
    }

    /// <summary>It is between the camera and the player, or so large that he stands in it.</summary>
    private bool HidesOrSurrounds(Collider thing)
    {
        if (Math.Max(thing.Bounds.Size.X, thing.Bounds.Size.Z) > LeastWidthOfRoom)
            return true;
        var eye = Camera.Transform.Position;
        foreach (var point in PointsOf(MyPlayerUnit.Get()!))
        {
            var count = PhysicsWorld.Current.RaycastAll(eye, point - eye, Vector3.Distance(eye, point), _hits, GameLayers.Solid);
            if (_hits.Take(count).Any(hit => hit.Collider == thing))
                return true;
        }
        return false;
    }

    private void AddCovers(Action<Fault, BlockModel, float> add)
    {
        var eye = Camera.Transform.Position;
        var unit = MyPlayerUnit.Get()!;
        foreach (var (model, share) in FindHiding())
            add(Fault.Hides, model, share);

        var reach = Vector3.Dot(unit.center - eye, Camera.Transform.Forward);
        var ahead = Camera.Transform.Forward with { Y = 0 };
        var area = Camera.camera!.PixelArea;
        var (covers, walls, haze) = (
            new Dictionary<BlockModel, float>(),
            new Dictionary<BlockModel, float>(),
            new Dictionary<BlockModel, float>()
        );
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2(area.X + (x + 0.5f) / Columns * area.Width, area.Y + (y + 0.5f) / Rows * area.Height);
            foreach (var (model, point, share) in Cover(eye, Camera.camera.ScreenToWorld(new Vector3(pixel, reach))))
            {
                if (point.Y <= unit.position.Y + HighestStep || Vector3.Dot(point - unit.position, ahead) >= -Beside)
                    continue;
                var sum = PhysicsWorld.Current.CheckSphere(point with { Y = unit.position.Y + Knee }, 0.1f) ? walls : covers;
                sum[model] = sum.GetValueOrDefault(model) + share / Columns / Rows;
                if (AlphaOf(model) < 1)
                    haze[model] = haze.GetValueOrDefault(model) + 1f / Columns / Rows;
            }
        }
        foreach (var (model, share) in covers)
            add(Fault.Covers, model, share);
        foreach (var (model, share) in walls)
            add(Fault.Fills, model, share);
        foreach (var (model, share) in haze)
            add(Fault.Haze, model, share);
    }

    /// <summary>The house on whose bare ground one looks, for each such part of the picture. A window before the player is none.</summary>
    private IEnumerable<BlockModel> FindSliced()
    {
        var (eye, view) = (Camera.Transform.Position, Camera.camera!);
        var floor = MyPlayerUnit.Get()!.position.Y + HighestStep;
        var houses = _things.FindAll(static thing =>
            thing is { Model: { IsAlive: true, Material.Cut.Window.W: 0 }, Box.Size: var size }
            && Math.Min(size.X, size.Z) > LeastWidthOfHouse
            && size.Y > LeastHeightOfHouse
        );
        for (var x = 0; x < Columns && houses.Count > 0; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2((x + 0.5f) / Columns * view.PixelArea.Width, (y + 0.5f) / Rows * view.PixelArea.Height);
            var way = view.ScreenToWorld(new Vector3(pixel + new Vector2(view.PixelArea.X, view.PixelArea.Y), 1)) - eye;
            var ground = eye + way * ((floor - eye.Y) / way.Y);
            if (
                way.Y < 0
                && houses.Find(house => house.Box.Contains(ground)).Model is { } house
                && _drawn.FindFirst(eye, ground, static _ => true) == null
            )
                yield return house;
        }
    }

    /// <summary>The wall of the room in which the player and the camera are, for each part of the picture where one looks through it.</summary>
    private IEnumerable<BlockModel> FindOpenWalls()
    {
        var (eye, view, unit) = (Camera.Transform.Position, Camera.camera!, MyPlayerUnit.Get()!);
        if (FindWall(eye, unit.center) != null)
            yield break;
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2((x + 0.5f) / Columns * view.PixelArea.Width, (y + 0.5f) / Rows * view.PixelArea.Height);
            var aim = view.ScreenToWorld(new Vector3(pixel + new Vector2(view.PixelArea.X, view.PixelArea.Y), FarthestHanging));
            if (
                FindWall(eye, aim) is { } wall
                && FindWall(unit.center, Vector3.Lerp(wall.Point, eye, 0.01f)) == null
                && wall.Collider.GetComponent<BlockModel>() is { } model
                && (!model.Enabled || AlphaOf(model) < LeastAlpha || DrawnBoxes.IsCutOff(model, eye, wall.Point))
            )
                yield return model;
        }

        static CastHit? FindWall(Vector3 from, Vector3 to) =>
            PhysicsWorld.Current.Raycast(from, to - from, Vector3.Distance(from, to), out var hit, 1 << GameLayers.Walls) ? hit : null;
    }

    /// <summary>How much of the picture each crown covers that people walk and fight under, over the player, beside him or right ahead.</summary>
    private Dictionary<BlockModel, float> FindCrowns()
    {
        var (eye, view, unit) = (Camera.Transform.Position, Camera.camera!, MyPlayerUnit.Get()!);
        var crowns = new Dictionary<BlockModel, float>();
        if (IsBelowOwnRoof(unit.position))
            return crowns;
        var reach = Vector3.Distance(unit.center, eye) + ReachOfCamera;
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2((x + 0.5f) / Columns * view.PixelArea.Width, (y + 0.5f) / Rows * view.PixelArea.Height);
            var aim = view.ScreenToWorld(new Vector3(pixel + new Vector2(view.PixelArea.X, view.PixelArea.Y), reach));
            foreach (var (model, point, share) in Cover(eye, aim))
                if (point.Y > unit.position.Y + HeightOfBody && IsCrown(model))
                    crowns[model] = crowns.GetValueOrDefault(model) + share / Columns / Rows;
        }
        return crowns;
    }

    /// <summary>
    /// A thing of which one sees no more than a narrow foot, for each such part of the picture. Of a stall the counter may stay.
    /// </summary>
    private IEnumerable<BlockModel> FindStumps()
    {
        var (eye, view) = (Camera.Transform.Position, Camera.camera!);
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2((x + 0.5f) / Columns * view.PixelArea.Width, (y + 0.5f) / Rows * view.PixelArea.Height);
            var aim = view.ScreenToWorld(new Vector3(pixel + new Vector2(view.PixelArea.X, view.PixelArea.Y), FarthestHanging));
            if (
                _drawn.FindFirst(eye, aim, static model => AlphaOf(model) > LeastAlpha)?.Model is { } foot
                && foot.GetComponent<ModelFoot>() != null
                && foot.Transform.Parent!.GameObject.GetComponent<BlockModel>() is { } thing
                && (!thing.Enabled || AlphaOf(thing) < LeastAlpha)
                && RoomWall.BoxOf(foot).Size is var size
                && Math.Max(size.X, size.Z) < WidthOfStump
            )
                yield return thing;
        }
    }

    private bool IsCrown(BlockModel model)
    {
        if (!_crowns.TryGetValue(model, out var isCrown))
            _crowns[model] = isCrown =
                model.GetComponent<ModelFoot>() == null
                && model.GetComponent<RoomWall>() == null
                && ModelFoot.Of(model) is { IsBelowCanopy: true, IsInAir: false, IsHung: false }
                && RoomWall.BoxOf(model) is var box
                && Free.Any(place => box.Grown(1).Contains(place with { Y = box.Center.Y })); // one stands below it, or beside a fir
        return isCrown;
    }

    private bool IsOverhead(BlockModel crown)
    {
        var head = MyPlayerUnit.Get()!.position + Vector3.UnitY * HeightOfBody;
        return _drawn.FindFirst(head, head + Vector3.UnitY * HeightOfCamera, static model => !PassesBy(model))?.Model == crown;
    }

    private static IEnumerable<Vector3> PointsOf(MovableUnit unit, Vector2[]? points = null) =>
        (points ?? Body).Select(point => unit.position + Camera.Transform.Right * point.X + Vector3.UnitY * point.Y);

    /// <summary>How much of the player each thing hides.</summary>
    private Dictionary<BlockModel, float> FindHiding()
    {
        var hiding = new Dictionary<BlockModel, float>();
        foreach (var point in PointsOf(MyPlayerUnit.Get()!))
        foreach (var (model, _, share) in Cover(Camera.Transform.Position, point))
            hiding[model] = hiding.GetValueOrDefault(model) + share / Body.Length;
        return hiding;
    }

    private IEnumerable<BlockModel> FindCutting()
    {
        var (eye, unit) = (Camera.Transform.Position, MyPlayerUnit.Get()!);
        return PointsOf(unit, Outline).SelectMany(point => Cover(eye, point)).Select(static cover => cover.Model).Distinct();
    }

    /// <summary>What is drawn between two points, and how much of the colour one sees there is its own.</summary>
    private IEnumerable<(BlockModel Model, Vector3 Point, float Share)> Cover(Vector3 eye, Vector3 aim)
    {
        var seen = new HashSet<BlockModel>();
        var left = 1f;
        while (_drawn.FindFirst(eye, aim, model => !seen.Contains(model) && !PassesBy(model)) is { } hit)
        {
            seen.Add(hit.Model);
            var alpha = AlphaOf(hit.Model);
            yield return (hit.Model, hit.Point, alpha * left);
            left *= 1 - alpha;
        }
    }

    private static bool PassesBy(BlockModel model) =>
        model.GetComponentInParent<MovableUnit>() != null
        || model.GetComponentInParent<ObstacleUpDown>() != null
        || model.GetComponentInParent<DropItem>() != null;

    /// <summary>All that touched something that has faded, and touches nothing any more.</summary>
    private IEnumerable<(BlockModel Thing, float Share)> FindHanging()
    {
        var eye = Camera.Transform.Position;
        var view = Camera.camera!;
        foreach (var (thing, box) in _things)
        {
            if (!thing.IsAlive || !IsDrawn(thing, box.Center) || Vector3.Distance(box.Center, eye) > FarthestHanging)
                continue;
            var seen = view.WorldToScreen(box.Center);
            if (seen.Z <= 0 || !view.PixelArea.Contains(new Vector2(seen.X, seen.Y)))
                continue;
            var neighbours = NeighboursOf(thing, box);
            if (
                neighbours.Count > 0
                && !neighbours.Exists(other => IsDrawn(other, box.Center))
                && _drawn.FindFirst(eye, Vector3.Lerp(eye, box.Center, 1.1f), static _ => true) is { } first
                && first.Model == thing
            )
            {
                var height = view.PixelArea.Height / (2 * seen.Z * view.HalfExtent.Y);
                yield return (
                    thing,
                    box.Size.Y * Math.Max(box.Size.X, box.Size.Z) * height * height / view.PixelArea.Width / view.PixelArea.Height
                );
            }
        }

        bool IsDrawn(BlockModel model, Vector3 point) =>
            model is { IsAlive: true, Enabled: true, GameObject.ActiveInHierarchy: true }
            && AlphaOf(model) > LeastAlpha
            && !DrawnBoxes.IsCutOff(model, eye, point);
    }

    /// <summary>None for what stands on the ground.</summary>
    private List<BlockModel> NeighboursOf(BlockModel thing, Bounds box)
    {
        if (_neighbours.TryGetValue(thing, out var known))
            return known;
        var foot = box.Center with { Y = box.Min.Y + Touch };
        var isOnGround = PhysicsWorld.Current.RaycastAll(foot, -Vector3.UnitY, Touch * 3, _hits, GameLayers.Ground) > 0;
        return _neighbours[thing] = isOnGround
            ? []
            :
            [
                .. _things
                    .Where(other =>
                        other.Model != thing
                        && other.Box.Overlaps(box.Grown(Touch))
                        && Math.Min(other.Box.Size.X, other.Box.Size.Z) < FarthestHanging // not all that is around the map
                    )
                    .Select(static other => other.Model),
            ];
    }

    private static float AlphaOf(BlockModel model) => model.Material?.GetFloat("_Alpha", 1) ?? 1;

    private static string NameOf(BlockModel model) => $"{model.GameObject.Name} at {model.Transform.Position + model.Bounds.Center:0.0}";

    public enum Fault
    {
        /// <summary>Of the player's own figure.</summary>
        Hides,

        /// <summary>The player's own figure is seen through.</summary>
        Faint,

        /// <summary>Of the picture, before the player, by what is in nobody's way there.</summary>
        Covers,

        /// <summary>The same by a wall that one walks along.</summary>
        Fills,

        /// <summary>Of the picture, before the player, by what one sees through, however faint it is.</summary>
        Haze,

        /// <summary>Of the picture, before the player, by one thing that also cuts his own figure.</summary>
        Cuts,

        /// <summary>It is in the way.</summary>
        Invisible,

        /// <summary>What it hung on is not drawn.</summary>
        Hanging,

        /// <summary>It is a house that is cut open, and one looks on the bare ground in it.</summary>
        Sliced,

        /// <summary>Of the picture, through a wall of the room that one is in.</summary>
        Outdoors,

        /// <summary>Of the picture, also ahead of the player, by the crown of a tree over him.</summary>
        Overhead,

        /// <summary>The same by one beside him or right ahead.</summary>
        Crown,

        /// <summary>Of the picture, by the foot of a thing whose rest is not drawn.</summary>
        Stump,

        /// <summary>It is there or gone, depending on how the view was reached.</summary>
        Depends,

        /// <summary>It is a person whom one sees through, and who covers nothing.</summary>
        Glassy,
    }

    /// <param name="Share">Of the picture, or of the player.</param>
    public sealed record Sight(Fault Fault, string Thing, float Share, Vector3 Place, float Heading, float Pitch)
    {
        /// <summary>With the command that shows it.</summary>
        public override string ToString() =>
            FormattableString.Invariant(
                $"{Fault} {Share:P0}: {Thing}, put {Place.X:0.##} {Place.Y:0.##} {Place.Z:0.##} {Heading:0} {Pitch:0}"
            );
    }
}
