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

    /// <summary>Of the picture, by what one can walk under. A wall may cover more while one walks along it.</summary>
    private const float LargestCover = 0.2f;
    private const int Columns = 16,
        Rows = 9;

    private const float Knee = 0.6f,
        FarthestStep = 2,
        HighestStep = 0.7f;

    /// <summary>Heights and sides of the figure that one should see.</summary>
    private static readonly Vector2[] Body = [new(0, 0.7f), new(0, 1.2f), new(0, 1.7f), new(-0.3f, 1.2f), new(0.3f, 1.2f)];

    private readonly CastHit[] _hits = new CastHit[64];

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
        var views = Enumerable.Range(0, Views).Select(view => (Place: free[random.Next(free.Count)], Heading: view * Turn % 360));
        foreach (var (place, heading) in views.Concat(FindDoorsteps(free)).ToList())
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0));
            MyPlayerUnit.Get()!.ClearState(place, ahead);
            camera.SetView(heading, 12);
            preview.Host.Step(0.1f);
            preview.Host.Step(0.25f);
            preview.Host.Step(0.25f);
            var at = FormattableString.Invariant($"{place.X} {place.Y} {place.Z} {heading:0}");
            foreach (var way in (Vector3[])[ahead, ahead + camera.Transform.Right, ahead - camera.Transform.Right])
                if (FindInvisible(MyPlayerUnit.Get()!.position, way) is { } thing)
                    found.Add($"put {at}: runs against {thing}, which is not to be seen.");
            if (FindCover(camera) is { } cover)
                found.Add($"put {at}: {cover}");
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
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

    private string? FindInvisible(Vector3 feet, Vector3 ahead)
    {
        var count = PhysicsWorld.Current.RaycastAll(feet + Vector3.UnitY * Knee, ahead, FarthestStep, _hits, GameLayers.Solid);
        foreach (var hit in _hits.AsSpan(0, count))
            if (
                hit.Collider.GetComponentInParent<BlockModel>() is { } model
                && !model.GameObject.GetComponentsInChildren<BlockModel>().Exists(static part => part.Enabled)
            )
                return NameOf(model);
        return null;
    }

    private string? FindCover(bl_LocalOrbitCamera camera)
    {
        var eye = camera.Transform.Position;
        var unit = MyPlayerUnit.Get()!;
        var seen = Array.FindAll(Body, point =>
            FindFirst(eye, unit.position + camera.Transform.Right * point.X + Vector3.UnitY * point.Y) == null
        );
        if (seen.Length < 2)
            return $"covered by {FindFirst(eye, unit.center)}";
        var reach = Vector3.Dot(unit.center - eye, camera.Transform.Forward) - 0.4f;
        var area = camera.camera!.PixelArea;
        var covers = new List<string>();
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2(area.X + (x + 0.5f) / Columns * area.Width, area.Y + (y + 0.5f) / Rows * area.Height);
            if (FindFirst(eye, camera.camera.ScreenToWorld(new Vector3(pixel, reach)), isHanging: true) is { } cover)
                covers.Add(cover);
        }
        return covers.Count > LargestCover * Columns * Rows
            ? $"{covers.Count * 100 / Columns / Rows} % covered by {string.Join(", ", covers.CountBy(static each => each))}"
            : null;
    }

    private string? FindFirst(Vector3 eye, Vector3 aim, bool isHanging = false)
    {
        var feet = MyPlayerUnit.Get()!.position.Y;
        var count = PhysicsWorld.Current.RaycastAll(eye, aim - eye, Vector3.Distance(eye, aim), _hits);
        foreach (var hit in _hits.AsSpan(0, count))
            if (
                (
                    isHanging is false
                    || hit.Point.Y > feet + 0.8f && !PhysicsWorld.Current.CheckSphere(hit.Point with { Y = feet + Knee }, 0.1f)
                )
                && hit.Collider.GetComponentInParent<MovableUnit>() == null
                && hit.Collider.GetComponentInParent<BlockModel>() is { Enabled: true } model
                && model.Material?.GetFloat("_Alpha", 1) is not < 0.5f
            )
                return NameOf(model);
        return null;
    }

    private static string NameOf(BlockModel model) => $"{model.GameObject.Name} at {model.Transform.Position + model.Bounds.Center:0.0}";
}
