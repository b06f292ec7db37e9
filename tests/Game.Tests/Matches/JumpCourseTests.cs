/*
 * Races bots over the jump course through a Contestant, which sends packets to the test server and
 * keeps its answers in Heard. The tests read the ranking and the room's state from there.
 * FollowToTheGoal brings the player in behind the first bot.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A race over the jump course, by the server's rules.</summary>
public sealed class JumpCourseTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ARaceHasThreePlacesAndKeepsOneForThePlayer()
    {
        var player = new Contestant(_world, RoomMode.JUMP);
        // The player stands still for this long and must still get one of the three places.
        player.PlayFor(90);
        FollowToTheGoal(player);
        var ranks = player.Heard.OfType<DisplayJumpModeRank.Result>().Last();
        Assert.Equal([1, 2, 3], ranks.player_ranks);
        Assert.Equal(player.Me.id, ranks.current_goal_targetID);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
    }

    [Fact]
    public void ARaceEndsSoonAfterThePlayerHasArrivedAndTheNextOnesToo()
    {
        var player = new Contestant(_world, RoomMode.JUMP);
        FollowToTheGoal(player);
        // The player's arrival alone does not end the race, but ten seconds later the ranking is
        // full and the end has begun.
        Assert.Equal(Room.State.PLAYING, player.Record.state);
        player.PlayFor(10);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
        Assert.Equal([1, 2, 3], player.Heard.OfType<DisplayJumpModeRank.Result>().Last().player_ranks);
    }

    [Fact]
    public void WhoRunsOnAfterARaceGetsNoFarther()
    {
        var player = new Contestant(_world, RoomMode.JUMP);
        player.PlayToTheEnd();
        // The unit with the greatest Z is the one farthest along the course.
        player.GoTo(player.Units.Select(Contestant.PositionOf).MaxBy(static position => position.Z));
        player.PlayUntil(() => player.Record.state != Room.State.WILL_ENDED);
        player.PlayFor(1);
        Assert.Contains("You got 0% of the way", player.Heard.OfType<SendDirectingLabel>().Last().text);
        // The no-break space before the zero keeps "10%" from matching.
        Assert.Contains("\u00A00%", player.Heard.OfType<ShowBriefing>().Last().text);
    }

    /// <summary>The player claims to be at the goal, and gets there when the first bot has shown where it is.</summary>
    private static void FollowToTheGoal(Contestant player)
    {
        // Sent from the start, where the claim must not count: the first place heard of belongs to
        // somebody else.
        player.Send(new ObjectTouched { name = "Goal" });
        player.PlayUntil(() => player.Heard.Exists(static message => message is DisplayJumpModeRank.Result));
        var first = player.Heard.OfType<DisplayJumpModeRank.Result>().First().player_IDs[0];
        Assert.NotEqual(player.Me.playerID, first);
        player.GoTo(Contestant.PositionOf(player.Units.First(unit => unit.playerID == first)));
        player.Send(new ObjectTouched { name = "Goal" });
        player.PlayFor(1);
    }
}
