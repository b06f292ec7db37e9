using System.Numerics;
using System.Text;
using Hubbub.Engine.Physics;
using Hubbub.Game.Data;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The server's people walk by a plan of the map; the map itself is only in the clients.</summary>
public sealed class WalkPlanTests
{
    [Fact]
    public void NobodyWalksThroughTheTown()
    {
        using var game = new GameWorld();
        ResourceManager.Get().Reload();
        var load = game.Host.Host.Scenes.LoadAdditive("town");
        game.Host.StepUntil(() => load.IsOver, "the town stood");
        game.Host.StepSeconds(0.1f);

        var plan = WalkPlan.Read("town")!;
        var (wrong, drawn) = (0, new StringBuilder());
        for (var z = 25; z >= -9; z--, drawn.AppendLine())
            for (var x = -20; x <= 20; x++)
            {
                var isFree = !PhysicsWorld.Current.CheckCapsule(new Vector3(x, 0.65f, z), new Vector3(x, 1.5f, z), 0.4f);
                drawn.Append(!isFree ? '#' : plan.Starts.Contains(new Vector3(x, 0, z)) ? 'S' : '.');
                if (isFree != plan.IsFree(x, z)) wrong++;
            }
        Assert.True(wrong == 0, $"{wrong} blocks of the plan are wrong. It should be:\n{drawn}");
    }
}
