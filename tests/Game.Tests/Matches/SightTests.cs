using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Wherever players walk and look, they see themselves, what is before them, and what they would run against.</summary>
public sealed class SightTests
{
    private const int Views = 120;
    private const float Turn = 137.5f; // never the same way twice

    /// <summary>Of the picture, by all that is nearer than the player and higher than a step. A wall may cover more while one walks along it.</summary>
    private const float LargestCover = 0.25f,
        LargestCoverWithWalls = 0.65f;

    /// <summary>Of the player.</summary>
    private const float LargestHidden = 0.4f;

    /// <summary>What stands next to the player is not nearer.</summary>
    private const float Beside = 0.3f;
    private const int Columns = 16,
        Rows = 9;

    private const float Knee = 0.6f,
        FarthestStep = 2,
        HighestStep = 0.7f;

    /// <summary>Heights and sides of the figure that one should see.</summary>
    private static readonly Vector2[] Body = [new(0, 0.7f), new(0, 1.2f), new(0, 1.7f), new(-0.3f, 1.2f), new(0.3f, 1.2f)];

    /// <summary>Degrees down.</summary>
    private static readonly float[] Pitches = [5, 12, 25];

    private readonly CastHit[] _hits = new CastHit[64];
    private readonly DrawnBoxes _drawn = new();

    public static TheoryData<string> Maps => [.. PlayedMaps.All];

    [Theory]
    [MemberData(nameof(Maps))]
    public void NothingInTheWayIsInvisibleAndNothingCoversThePlayer(string map)
    {
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(Map: map, IsWaiting: true));
        preview.IsTimeStopped = true;
        var camera = Match.Scene!.observeCamera!;
        if (camera.enableTopView)
            return;
        var free = WalkPlan.Read(map)!.Free;
        var random = new Random(1);
        var found = new List<string>();
        var seen = 0;
        var views = Enumerable.Range(0, Views).Select(view => (Place: free[random.Next(free.Count)], Heading: view * Turn % 360));
        foreach (var (place, heading) in views.Concat(FindDoorsteps(free)).ToList())
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0));
            MyPlayerUnit.Get()!.ClearState(place, ahead);
            camera.SetView(heading, Pitches[seen++ % Pitches.Length]);
            preview.Host.Step(0.1f);
            preview.Host.Step(0.25f);
            preview.Host.Step(0.25f);
            var at = FormattableString.Invariant($"{place.X} {place.Y} {place.Z} {heading:0}");
            foreach (var way in (Vector3[])[ahead, ahead + camera.Transform.Right, ahead - camera.Transform.Right])
                if (FindInvisible(camera.Transform.Position, MyPlayerUnit.Get()!.position, way) is { } thing)
                    found.Add($"put {at}: runs against {thing}, which is not to be seen.");
            if (FindCover(camera) is { } cover)
                found.Add($"put {at}: {cover}");
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    /// <summary>The camera is in the room, too, so what stands at its sides hides nothing.</summary>
    [Fact]
    public void ARoomSeenFromAboveStaysWhole()
    {
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(RoomMode.PVE_01_1, IsWaiting: true));
        preview.IsTimeStopped = true;
        var things = preview.Host.Objects.FindAll<MeshCollider>().Select(static thing => thing.GetComponent<BlockModel>()).ToArray();
        Assert.NotEmpty(things);
        foreach (var side in (float[])[-7, 7])
        {
            MyPlayerUnit.Get()!.ClearState(new Vector3(side, 0, 0), Vector3.UnitZ);
            Match.Scene!.observeCamera!.SkipWay();
            preview.Host.Step(0.25f);
            preview.Host.Step(0.25f);
            Assert.DoesNotContain(things, static thing => thing is { Enabled: false } or { Material.Cut: not null });
        }
    }

    /// <summary>One for each house or tree with a step that players reach. They stand there with their back to it.</summary>
    private static IEnumerable<(Vector3 Place, float Heading)> FindDoorsteps(IEnumerable<Vector3> free)
    {
        var found = new HashSet<Collider>();
        foreach (var place in free)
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
                    yield return (step.Point, float.RadiansToDegrees(MathF.Atan2(away.X, away.Z)));
                }
            }
    }

    private string? FindInvisible(Vector3 eye, Vector3 feet, Vector3 ahead)
    {
        var count = PhysicsWorld.Current.RaycastAll(feet + Vector3.UnitY * Knee, ahead, FarthestStep, _hits, GameLayers.Solid);
        foreach (var hit in _hits.AsSpan(0, count))
            if (
                hit.Collider.GetComponentInParent<BlockModel>() is { } model
                && !model
                    .GameObject.GetComponentsInChildren<BlockModel>()
                    .Exists(part => part.Enabled && !DrawnBoxes.IsCutOff(part, eye, hit.Point))
            )
                return NameOf(model);
        return null;
    }

    private string? FindCover(bl_LocalOrbitCamera camera)
    {
        var eye = camera.Transform.Position;
        var unit = MyPlayerUnit.Get()!;
        _drawn.Collect(eye, Vector3.Distance(eye, unit.center) + 1);
        var hidden = Body.Average(point =>
            Cover(eye, unit.position + camera.Transform.Right * point.X + Vector3.UnitY * point.Y).Sum(static each => each.Share)
        );
        var reach = Vector3.Dot(unit.center - eye, camera.Transform.Forward);
        var ahead = camera.Transform.Forward with { Y = 0 };
        var area = camera.camera!.PixelArea;
        var covers = new Dictionary<string, float>();
        var walls = 0f;
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2(area.X + (x + 0.5f) / Columns * area.Width, area.Y + (y + 0.5f) / Rows * area.Height);
            foreach (var (model, point, share) in Cover(eye, camera.camera.ScreenToWorld(new Vector3(pixel, reach))))
            {
                if (point.Y <= unit.position.Y + HighestStep || Vector3.Dot(point - unit.position, ahead) >= -Beside)
                    continue;
                if (PhysicsWorld.Current.CheckSphere(point with { Y = unit.position.Y + Knee }, 0.1f))
                    walls += share / Columns / Rows;
                else
                    covers[NameOf(model)] = covers.GetValueOrDefault(NameOf(model)) + share / Columns / Rows;
            }
        }
        var cover = covers.Values.Sum();
        return hidden <= LargestHidden && cover <= LargestCover && cover + walls <= LargestCoverWithWalls
            ? null
            : $"{hidden:P0} of the player and {cover:P0} of the picture (with walls {cover + walls:P0}) behind "
                + string.Join(", ", covers.OrderByDescending(static each => each.Value).Take(3).Select(static each => each.Key));
    }

    /// <summary>What is drawn between two points, and how much of the colour one sees there is its own.</summary>
    private IEnumerable<(BlockModel Model, Vector3 Point, float Share)> Cover(Vector3 eye, Vector3 aim)
    {
        var seen = new HashSet<BlockModel>();
        var left = 1f;
        while (_drawn.FindFirst(eye, aim, model => !seen.Contains(model) && model.GetComponentInParent<MovableUnit>() == null) is { } hit)
        {
            seen.Add(hit.Model);
            var alpha = hit.Model.Material?.GetFloat("_Alpha", 1) ?? 1;
            yield return (hit.Model, hit.Point, alpha * left);
            left *= 1 - alpha;
        }
    }

    private static string NameOf(BlockModel model) => $"{model.GameObject.Name} at {model.Transform.Position + model.Bounds.Center:0.0}";
}
