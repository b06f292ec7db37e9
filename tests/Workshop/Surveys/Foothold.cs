using System.Numerics;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop;

/// <summary>A place where a figure can stand.</summary>
/// <param name="Way">How far it glides to and fro there.</param>
public sealed record Foothold(Vector3 Position, Vector3 Way)
{
    // In blocks
    private const float Grid = 0.5f,
        Margin = 3,
        Top = 24,
        Depth = 3,
        Waist = 0.7f,
        Head = 1.4f,
        RadiusOfBody = 0.3f,
        HighestJump = 1.5f,
        LongestJump = 3.5f,
        HighestThrow = 5.5f, // of a spring
        DistanceToSpring = 1.5f;

    private const float FlattestWall = 0.5f;

    private static readonly (int X, int Z)[] Steps = WaysWithin(1.5f),
        Jumps = WaysWithin(LongestJump / Grid);

    /// <summary>Where it is then.</summary>
    public Vector3 PositionAt(double seconds) => Position + Way * (float)Math.Sin(seconds);

    /// <summary>
    /// Finds all on a map to which a figure gets by itself, one for each block and height: on the ground, on things and roofs, and between
    /// walls.
    /// </summary>
    public static Foothold[] FindAll(RoomChoice choice)
    {
        using var preview = new Preview();
        preview.EnterMatch(choice with { IsWaiting = true });
        using var _ = preview.Host.Enter();
        var ground = preview.Server.FreePlaces;
        var places = FindFloors(ground);
        Vector3[] springs =
        [
            .. preview
                .Host.Objects.FindAll<EnterTrigger>()
                .Where(static zone => zone.key.StartsWith("spring", StringComparison.Ordinal))
                .Select(static zone => zone.Transform.Position),
        ];
        var start = ground.MinBy(position => Vector3.Distance(position, MyPlayerUnit.Get()!.position));
        return
        [
            .. FindWays(places, start, springs)
                .DistinctBy(static place => (MathF.Floor(place.X), MathF.Round(place.Y), MathF.Floor(place.Z)))
                .Select(static place => new Foothold(place, WayOf(place))),
        ];
    }

    private static Vector3 WayOf(Vector3 place) =>
        PhysicsWorld.Current.Raycast(place + Vector3.UnitY * Waist, -Vector3.UnitY, 1, out var floor, GameLayers.Solid)
            ? floor.Collider.GetComponentInParent<MovingStep>()?.way ?? default
            : default;

    private static ILookup<(int X, int Z), Vector3> FindFloors(IReadOnlyList<Vector3> ground)
    {
        var places = new List<Vector3>();
        for (var x = ground.Min(static free => free.X) - Margin; x <= ground.Max(static free => free.X) + Margin; x += Grid)
        for (var z = ground.Min(static free => free.Z) - Margin; z <= ground.Max(static free => free.Z) + Margin; z += Grid)
        for (var y = Top; y > -Depth; y -= Grid)
            if (
                PhysicsWorld.Current.Raycast(new Vector3(x, y, z), -Vector3.UnitY, Grid, out var floor, GameLayers.Solid)
                && floor.Normal.Y > FlattestWall
                && !PhysicsWorld.Current.CheckCapsule(
                    floor.Point + Vector3.UnitY * Waist,
                    floor.Point + Vector3.UnitY * Head,
                    RadiusOfBody,
                    GameLayers.Solid
                )
            )
                places.Add(floor.Point);
        return places.ToLookup(CellOf);
    }

    /// <summary>Steps and falls come first, since they are many, and then the jumps over gaps.</summary>
    private static HashSet<Vector3> FindWays(ILookup<(int X, int Z), Vector3> places, Vector3 start, Vector3[] springs)
    {
        var found = new HashSet<Vector3> { places.SelectMany(static cell => cell).MinBy(place => Vector3.Distance(place, start)) };
        var (near, far) = (new Queue<Vector3>(found), new Queue<Vector3>());
        while (near.Count + far.Count > 0)
        {
            var isJump = near.Count == 0;
            var from = (isJump ? far : near).Dequeue();
            if (!isJump)
                far.Enqueue(from);
            var highest = Array.Exists(springs, spring => Vector3.Distance(spring, from) < DistanceToSpring) ? HighestThrow : HighestJump;
            var (x, z) = CellOf(from);
            foreach (var way in isJump ? Jumps : Steps)
            foreach (var to in places[(x + way.X, z + way.Z)])
                if (to.Y < from.Y + highest && !found.Contains(to) && IsOpen(from, to))
                {
                    found.Add(to);
                    near.Enqueue(to);
                }
        }
        return found;
    }

    /// <summary>Nothing is in the way of a body that flies there at the height of the upper place.</summary>
    private static bool IsOpen(Vector3 start, Vector3 end)
    {
        var (way, height) = ((end - start) with { Y = 0 }, Math.Max(start.Y, end.Y) + Waist);
        return !PhysicsWorld.Current.SweepSphere(start with { Y = height }, RadiusOfBody, way, way.Length(), out _, GameLayers.Solid);
    }

    private static (int X, int Z) CellOf(Vector3 position) => ((int)MathF.Round(position.X / Grid), (int)MathF.Round(position.Z / Grid));

    private static (int X, int Z)[] WaysWithin(float cells)
    {
        var all = Enumerable.Range(-(int)cells, 2 * (int)cells + 1).ToArray();
        return [.. all.SelectMany(_ => all, static (x, z) => (x, z)).Where(way => way.x * way.x + way.z * way.z <= cells * cells)];
    }
}
