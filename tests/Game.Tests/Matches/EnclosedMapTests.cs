/*
 * Checks that a map's walk plan agrees with its physics. Each map is stood up in a fresh world,
 * then ReachedOn floods outward from the plan's first start, one block at a time, asking IsTaken
 * whether a body fits. The squares it reached must equal the plan's free squares, and on a
 * mismatch Draw prints the reached ones as a plan. The map must stand before the flood begins,
 * because the probes go to the current physics world.
 */
using System.Numerics;
using System.Text;
using Hubbub.Engine.Physics;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Foes and finds appear anywhere on a walk plan, so it holds just the places that a player can walk to.</summary>
public sealed class EnclosedMapTests
{
    private const int Farthest = 40;

    /// <summary>One walks out of the picnic, and the clouds are a course of steps.</summary>
    public static TheoryData<string> Maps => [.. PlayedMaps.All.Except(["picnic", "clouds"])];

    [Theory]
    [MemberData(nameof(Maps))]
    public void ThePlanIsWhatCanBeReachedFromTheStart(string map)
    {
        using var game = new GameWorld();
        game.StandMap(map);

        var plan = WalkPlan.Read(map)!;
        var reached = ReachedOn(plan);

        Assert.True(reached.SetEquals(plan.Free), $"The plan of {map} should be:\n{Draw(reached, plan)}");
    }

    /// <summary>Raised ground counts where the plan has it and the map has a floor there.</summary>
    private static HashSet<Vector3> ReachedOn(WalkPlan plan)
    {
        // Squares that the plan lacks get height 0 below, so the flood can leave the plan and find
        // ground it forgot.
        var heights = plan.Free.ToDictionary(position => (position.X, position.Z), position => position.Y);
        HashSet<Vector3> reached = [];
        var open = new Queue<Vector3>([plan.Starts[0]]);
        while (open.TryDequeue(out var at))
        {
            // With a radius of 0.4 the body fills 0.25 to 1.9 above the square, and the floor
            // probe -0.2 to 0.7. A square may be queued by several neighbours, so repeats are
            // dropped here.
            if (reached.Contains(at) || IsTaken(at, 0.65f, 1.5f) || !IsTaken(at, 0.2f, 0.3f))
                continue;
            // Without this bound, a gap in the walls over open floor would keep the queue growing.
            Assert.True(at.Length() < Farthest, $"One can walk out of the map, to {at}.");
            reached.Add(at);
            foreach (var way in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
            {
                var next = at + way;
                next.Y = heights.GetValueOrDefault((next.X, next.Z));
                if (MathF.Abs(next.Y - at.Y) <= 1)
                    open.Enqueue(next);
            }
        }
        return reached;
    }

    private static bool IsTaken(Vector3 position, float from, float to) =>
        PhysicsWorld.Current.CheckCapsule(position + Vector3.UnitY * from, position + Vector3.UnitY * to, 0.4f);

    private static string Draw(HashSet<Vector3> free, WalkPlan plan)
    {
        var low = free.Aggregate(Vector3.Min);
        var high = free.Aggregate(Vector3.Max);
        var heights = free.ToDictionary(position => position with { Y = 0 }, position => position.Y);
        var drawn = new StringBuilder().AppendLine($"{(int)low.X} {(int)low.Z}");
        for (var z = high.Z; z >= low.Z; z--, drawn.AppendLine())
        for (var x = low.X; x <= high.X; x++)
            drawn.Append(LetterOf(new Vector3(x, 0, z)));
        return drawn.ToString();

        char LetterOf(Vector3 position)
        {
            if (!heights.TryGetValue(position, out var height))
                return '#';
            // Counts half blocks: 0.5 is drawn as 1, and 1.5 as 3.
            if (height > 0)
                return (char)('0' + height * 2);
            return plan.Starts.Contains(position) ? 'S'
                : plan.Lamps.Contains(position) ? 'L'
                : '.';
        }
    }
}
