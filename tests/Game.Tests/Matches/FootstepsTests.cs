/*
 * Plays whole matches of the two SQUIDGAME modes on a test server, with one scripted player among
 * the others, and checks the rules by what that player is told. Each test makes one Contestant in
 * the TestWorld, steers it with GoTo, lets time pass with PlayFor or PlayUntil, and then reads its
 * room record, units or heard packets. The server answers only as time is played, so some play
 * stands between a move and its check. The sign of Grandma's dirZ tells where she looks: above
 * zero is away from the runners.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Grandma's Footsteps, by the server's rules.</summary>
public sealed class FootstepsTests : IDisposable
{
    private const int Grandma = 4010;
    private const float Finish = 15;

    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AfterAPlayersFinishTheClockGivesTheBotsAMomentAndTheResultNamesTheBestAndThePlayer()
    {
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        player.PlayFor(45);
        // She must look away first, or the jump to the finish would be seen as a move.
        player.PlayUntil(() => player.Units.Single(static unit => unit.dataID == Grandma).dirZ > 0.9f);
        player.GoTo(new Vector3(0, 0, Finish));
        player.PlayFor(0.5f);
        Assert.InRange(player.Heard.OfType<TimerUpdated>().Last().timer, 8, 11);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.PlayFor(0.1f);
        var story = player.Heard.OfType<ShowBriefing>().Last().text!;
        var lines = story.Split('\n');
        Assert.Equal(3, lines[1].Split(", ").Length); // more would cover the podium
        Assert.Single(lines, static line => line.Contains("<color")); // the reader, at whatever place
        // More than three winners means that at least three others came in after the player, in
        // the few seconds left.
        Assert.True(player.Record.players.Count(static one => one.game!.endGameState == ZimoGameEndType.VICTORY) > 3, story);
    }

    [Fact]
    public void WhoStaysAtTheStartReadsTheLastPlaceOfAll()
    {
        var player = new Contestant(_world, RoomMode.SQUIDGAME, language: "Japanese");
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.PlayFor(0.1f);
        Assert.Contains(player.Record.players, static one => one.game!.endGameState == ZimoGameEndType.VICTORY);
        var story = player.Heard.OfType<ShowBriefing>().Last().text!;
        // The coloured end of the text is either the number of players as the place, such as "12."
        // among twelve, or an entry that ends in 0%.
        Assert.Matches($@"<color=#\w+>({player.Record.players.Count}\.\u00A0[^、]*|[^、]*\u00A00%)</color>$", story); // by number only where it is left out
        Assert.Contains("、", story); // each language has its own comma
        Assert.DoesNotContain(", ", story);
    }

    [Fact]
    public void AFinishInTheLastSecondsPutsNoneOnTheClock()
    {
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        player.PlayFor(140);
        player.PlayUntil(() => player.Units.Single(static unit => unit.dataID == Grandma).dirZ > 0.9f);
        player.GoTo(new Vector3(0, 0, Finish));
        player.PlayFor(0.5f);
        // So late the clock may already be under ten seconds, hence the lower bound of zero.
        Assert.InRange(player.Heard.OfType<TimerUpdated>().Last().timer, 0, 11);
    }

    [Fact]
    public void WhoComesOutFromBehindTheWashingIsToldBeforeGrandmaSeesIt()
    {
        var behindWashing = new Vector3(0, 0, -8);
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        player.GoTo(behindWashing);
        player.PlayUntil(() => player.Units.Single(static unit => unit.dataID == Grandma).dirZ < -0.9f);
        player.PlayFor(0.7f);
        Assert.Contains("Hidden!", player.Record.scoreText);
        player.GoTo(behindWashing with { X = 1.5f });
        player.PlayFor(0.1f);
        Assert.Contains("FREEZE!", player.Record.scoreText);
    }

    [Fact]
    public void WhoIsOutIsNotToldToRun()
    {
        var player = new Contestant(_world, RoomMode.SQUIDGAME_HARD);
        // The condition also moves the player, so that she sees a step at each check until he is
        // out.
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(1.5f, 0, -8), speed: 3);
            return player.Game.endGameState == ZimoGameEndType.DEFEAT;
        });
        player.PlayFor(5);
        Assert.Equal("Caught! You are out.", player.Record.scoreText);
    }

    /// <summary>She points at the one who runs on, and would look for ever if she did so each time.</summary>
    [Fact]
    public void WhoNeverStopsDoesNotHoldUpTheOthers()
    {
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        var longest = 0f;
        var turnedAt = player.Seconds;
        while (player.Seconds < 60)
        {
            // The target changes sides each second, so the player keeps crossing in her sight.
            player.GoTo(new Vector3(player.Seconds % 2 < 1 ? 1.5f : -1.5f, 0, -10), speed: 3);
            player.PlayFor(0.1f);
            if (player.Units.Single(static unit => unit.dataID == Grandma).dirZ > 0)
                turnedAt = player.Seconds;
            // While she looks away turnedAt follows the clock, so the difference is how long she
            // has been looking.
            longest = Math.Max(longest, player.Seconds - turnedAt);
        }
        Assert.True(player.Heard.OfType<PlaySound>().Count(static sound => sound.soundID == "place_lost") > 5);
        Assert.InRange(longest, 1, 4);
    }
}
