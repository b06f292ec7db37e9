using System.Numerics;
using System.Text;
using Hubbub.Engine.Physics;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Foes and finds appear anywhere on a walk plan, so it holds just the places that a player can walk to.</summary>
public sealed class EnclosedMapTests
{
    private const int Farthest = 40;

    [Theory]
    [InlineData("kitchen")]
    [InlineData("tearoom")]
    [InlineData("bedroom")]
    [InlineData("diner")]
    [InlineData("crossing")]
    [InlineData("school")]
    [InlineData("schoolnight")]
    [InlineData("lesson")]
    [InlineData("bakery")]
    [InlineData("library")]
    [InlineData("harbour")]
    [InlineData("clanhome")]
    public void ThePlanIsWhatCanBeReachedFromTheStart(string map)
    {
        using var game = new GameWorld();
        ResourceManager.Get().Reload();
        game.Host.Host.Clock.Scale = 0;
        var load = game.Host.Host.Scenes.LoadAdditive(map);
        game.Host.StepUntil(() => load.IsOver, "the map stood");
        game.Host.StepSeconds(0.1f);

        var plan = WalkPlan.Read(map)!;
        var reached = ReachedFrom(plan.Starts[0]);

        Assert.True(reached.SetEquals(plan.Free), $"The plan of {map} should be:\n{Draw(reached, plan.Starts)}");
    }

    private static HashSet<Vector3> ReachedFrom(Vector3 start)
    {
        HashSet<Vector3> reached = [];
        var open = new Queue<Vector3>([start]);
        while (open.TryDequeue(out var at))
        {
            if (reached.Contains(at) || PhysicsWorld.Current.CheckCapsule(at with { Y = 0.65f }, at with { Y = 1.5f }, 0.4f))
                continue;
            Assert.True(at.Length() < Farthest, $"One can walk out of the map, to {at}.");
            reached.Add(at);
            foreach (var way in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
                open.Enqueue(at + way);
        }
        return reached;
    }

    private static string Draw(HashSet<Vector3> free, IReadOnlyList<Vector3> starts)
    {
        var low = free.Aggregate(Vector3.Min);
        var high = free.Aggregate(Vector3.Max);
        var drawn = new StringBuilder().AppendLine($"{(int)low.X} {(int)low.Z}");
        for (var z = high.Z; z >= low.Z; z--, drawn.AppendLine())
        for (var x = low.X; x <= high.X; x++)
            drawn.Append(LetterOf(new Vector3(x, 0, z)));
        return drawn.ToString();

        char LetterOf(Vector3 place)
        {
            if (!free.Contains(place))
                return '#';
            return starts.Contains(place) ? 'S' : '.';
        }
    }
}
