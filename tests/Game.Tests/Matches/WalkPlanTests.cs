/*
 * Checks maps and the plans that WalkPlan reads from them. Three tests stand a map up in a
 * GameWorld and look into it, two with capsules through PhysicsWorld.Current and one by its lamps,
 * so the world must not be disposed before their asserts have run. The school test needs the plan
 * alone. When a plan and its map differ, the first test draws the plan that would fit.
 */
using System.Numerics;
using System.Text;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The server's people walk by a plan of the map; the map itself is only in the clients.</summary>
public sealed class WalkPlanTests
{
    [Theory]
    [InlineData("town", -9, 25)]
    [InlineData("picnic", -18, 18)]
    public void NobodyWalksThroughWalls(string map, int south, int north)
    {
        using var game = new GameWorld();
        game.StandMap(map);
        foreach (var hedge in game.Host.Host.Objects.FindAll<TouchAlphaGroupTrigger>()) // one hides in them
            hedge.GameObject.SetActive(false);

        var plan = WalkPlan.Read(map)!;
        var (wrong, drawn) = (0, new StringBuilder());
        // Rows run from high z to low, so the drawing has north on top, with 41 blocks to a row.
        for (var z = north; z >= south; z--, drawn.AppendLine())
        for (var x = -20; x <= 20; x++)
        {
            var isFree = !PhysicsWorld.Current.CheckCapsule(new Vector3(x, 0.65f, z), new Vector3(x, 1.5f, z), 0.4f);
            drawn.Append(
                !isFree ? '#'
                : plan.Starts.Contains(new Vector3(x, 0, z)) ? 'S'
                : '.'
            );
            // Both mistakes count: a wall that the plan leaves open and a free block that it
            // closes.
            if (isFree != plan.IsFree(x, z))
                wrong++;
        }
        Assert.True(wrong == 0, $"{wrong} blocks of the plan are wrong. It should be:\n{drawn}");
    }

    [Theory]
    [InlineData(-11, -4, -7, -4, false)] // out of the classroom through its wall
    [InlineData(-11, -8, -7, -8, true)] // and through its door
    [InlineData(-10.6f, -7.6f, -7, -9, true)]
    public void AWallIsBetweenARoomAndTheYard(float x, float z, float toX, float toZ, bool isFree) =>
        Assert.Equal(isFree, WalkPlan.Read("school")!.LeadsStraight(new Vector3(x, 0, z), new Vector3(toX, 0, toZ)));

    [Fact]
    public void WhoStandsBelowALampIsInItsLight()
    {
        const float Below = 2;
        using var game = new GameWorld();
        game.StandMap("schoolnight");

        var plan = WalkPlan.Read("schoolnight")!;
        var lamps = game
            .Host.Host.Objects.FindAll<LampLight>()
            .Where(static lamp => lamp.Glow > 0)
            .Select(static lamp => lamp.Transform.Position with { Y = 0 });
        // The query is lazy and runs in the asserts below, over lamps put down to y = 0, so their
        // height adds nothing to the distance.
        var dark = plan.Free.Where(place => lamps.Any(lamp => Vector3.Distance(lamp, place) < Below) && plan.LampAt(place) == null);
        // With no lit lamp, the next assert would pass without having tested a place.
        Assert.NotEmpty(lamps);
        Assert.Empty(dark);
    }

    /// <summary>The camera does not draw what hangs over a player, who would not see the obstacle.</summary>
    [Theory]
    [InlineData("town", -9, 23)]
    [InlineData("market", -15, 15)]
    public void NothingHangsAsLowAsAHead(string map, int south, int north)
    {
        using var game = new GameWorld();
        game.StandMap(map);
        var low = new List<Vector3>();
        for (float z = south; z <= north; z += 0.25f)
        for (var x = -12f; x <= 12; x += 0.25f)
        {
            var feet = new Vector3(x, 0.65f, z);
            // What stands on the ground is hit by the lower probe already; only what begins
            // between the two heights is counted.
            if (!IsTaken(feet, upTo: 1) && IsTaken(feet, upTo: 1.5f))
                low.Add(feet);
        }
        Assert.True(low.Count == 0, string.Join(' ', low));

        static bool IsTaken(Vector3 feet, float upTo) => PhysicsWorld.Current.CheckCapsule(feet, feet with { Y = upTo }, 0.3f);
    }
}
