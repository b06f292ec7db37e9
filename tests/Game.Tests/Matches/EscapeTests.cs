/*
 * Plays whole escape matches on a local server through a Contestant, who moves, sends messages and
 * keeps what was heard. The tests check who wins, when work at a find is refused or broken off,
 * and how bots and zombies behave meanwhile. Most drive the match with PlayUntil or PlayToTheEnd
 * and act inside the callback, so the player reacts to the units as they stand at that moment.
 * Assertions then compare the server's room record with the messages the player received.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The Great Escape by day and at night.</summary>
public sealed class EscapeTests : IDisposable
{
    private const int Gear = 3011,
        Key = 3012;

    /// <summary>The state of those who have left.</summary>
    private const int GotOut = 2;

    /// <summary>
    /// The test framework builds a new instance for each case, so no match sees the world of
    /// another.
    /// </summary>
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhoRunsOutOfTheOpenDoorHasWonAndNobodyElse()
    {
        const int Light = 3029;
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        // The callback both acts and decides: on each call it goes to one find and touches it, and
        // it ends the wait once the light is among the units.
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit.dataID is Gear or Key) is { } find)
            {
                player.GoTo(Contestant.PositionOf(find));
                player.Send(new ObjectTouched { name = "find" });
            }
            return player.Units.Any(static unit => unit.dataID == Light);
        });
        Assert.Contains(player.Heard, static said => said is FieldVariableUpdated { id: 1, value: 1 }); // the school's own door
        player.GoTo(Contestant.PositionOf(player.Units.Single(static unit => unit.dataID == Light)));
        player.PlayUntil(() => player.Game.modeState1 == GotOut);
        Assert.StartsWith("You made it!", player.Heard.OfType<SendDirectingLabel>().First().text);

        player.PlayToTheEnd();
        Assert.Equal((ZimoGameEndType.ESCAPE, Room.TEAM_HUMAN), (player.Game.endGameState, player.Record.winnerTeam));
        // Checks both directions for each player: whoever got out has the escape ending, and
        // whoever did not has another.
        Assert.All(player.Record.players, static each =>
            Assert.Equal(each.game!.modeState1 == GotOut, each.game.endGameState == ZimoGameEndType.ESCAPE)
        );
    }

    /// <summary>In a room full of players some of them are zombies from the start. To be bitten on purpose wins nothing.</summary>
    [Theory]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    public void IfNobodyGetsOutTheFirstZombiesHaveWon(int mode)
    {
        var player = new Contestant(_world, mode);
        player.PlayFor(11);
        // ToArray fixes the list before the bite below. A lazy query would run again later and
        // count the bitten player among the first zombies.
        var first = player
            .Record.players.Where(static each => each.game!.team == Room.TEAM_ZOMBIE)
            .Select(static each => each.id)
            .ToArray();
        PreparedServer.BiteDown(_world.Server, player.Record.id, player.Me.playerID);
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayToTheEnd();
        // Without this, two empty lists would pass as equal.
        Assert.NotEmpty(first);
        Assert.Equal(
            first,
            player.Record.players.Where(static each => each.game!.endGameState == ZimoGameEndType.VICTORY).Select(static each => each.id)
        );
        Assert.Contains("Nobody got out", player.Heard.OfType<SendDirectingLabel>().Last().text);
    }

    [Fact]
    public void WhoWouldWorkAtAFindThroughAWallHearsSoAtOnce()
    {
        var plan = WalkPlan.Read("school")!;
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit.dataID is Gear or Key) is not { } thing)
                return false; // none lay behind a wall, but the next match has others
            var find = Contestant.PositionOf(thing);
            // A free place less than 6 blocks from the find, with no straight way to it. If there
            // is none, the result is the zero vector, which the next lines take as "not found".
            var behind = plan.Free.FirstOrDefault(position => Vector3.Distance(position, find) < 6 && !plan.LeadsStraight(position, find));
            player.GoTo(behind == default ? find : behind);
            // From behind a wall the player starts to work, which the server should refuse.
            // Otherwise the find is simply touched, and the wait goes on.
            player.Send(behind == default ? new ObjectTouched { name = "find" } : new ObjectTouchStarted { name = "find" });
            return behind != default;
        });
        player.PlayFor(0.2f);
        Assert.Single(player.Heard.OfType<ObjectTouchBlocked>());
    }

    /// <summary>It bites into the gap behind a bench, too.</summary>
    [Fact]
    public void NobodyWorksAtAFindWithAZombieBesideThePlayer()
    {
        var plan = WalkPlan.Read("school")!;
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        // The answer without a zombie beside the player, to set against the 1 further down.
        Assert.Equal(0, Ask());
        player.PlayUntil(() =>
        {
            // Flees to the free place whose nearest zombie is farthest away. With no zombie about,
            // each distance counts as 0 and the first free place is taken.
            player.GoTo(plan.Free.MaxBy(position => Zombies().Select(zombie => Vector3.Distance(zombie, position)).DefaultIfEmpty().Min()));
            return Gaps().Any();
        });
        player.GoTo(Gaps().First());
        Assert.Equal(1, Ask());
        // Drops the earlier labels, so the empty one found below must have come after this point.
        player.Heard.Clear();
        player.Send(new ObjectTouchStarted { name = "find" }); // the zombie is gone, and so is the order to drive it off
        player.PlayFor(0.1f);
        Assert.Contains(player.Heard.OfType<SendCenterLabel>(), static label => string.IsNullOrEmpty(label.text));

        int Ask()
        {
            player.Send(new GetObjectState { name = "find" });
            player.PlayFor(0.1f);
            // Heard keeps the older answers too, so the last one belongs to this question.
            return player.Heard.OfType<GetObjectState.Result>().Last().state;
        }

        IEnumerable<Vector3> Zombies() =>
            player.Units.Where(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }).Select(Contestant.PositionOf);

        // Places half a block beside a living zombie that the plan does not call free. A zombie at
        // (2, 0, 3) offers (2.5, 0, 3), (1.5, 0, 3) and (2, 0, 3.5). The query is lazy, so each
        // use looks at where the zombies are by then.
        IEnumerable<Vector3> Gaps() =>
            Zombies()
                .SelectMany(static zombie =>
                    new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ }.Select(way => zombie + way / 2) // on its side
                )
                .Where(position => !plan.IsFree(position.X, position.Z));
    }

    [Fact]
    public void WhoStrikesAZombieLetsGoOfTheFind()
    {
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        player.PlayFor(15); // nothing hurts a zombie that has just woken
        player.GoTo(Contestant.PositionOf(player.Units.First(static unit => unit.dataID == Gear)));
        player.Send(new ObjectTouchStarted { name = "find" });
        player.PlayFor(0.1f);
        // The work has begun unhindered, so the single refusal at the end must come from the blow.
        Assert.Empty(player.Heard.OfType<ObjectTouchBlocked>());
        var zombie = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false });
        player.GoTo(Contestant.PositionOf(zombie)); // sooner than it comes by itself
        player.Send(new UnitAttacked { targetID = zombie.id });
        player.PlayFor(0.1f);
        Assert.Single(player.Heard.OfType<ObjectTouchBlocked>());
    }

    [Fact]
    public void FriendsFetchWhatIsFarFromThePlayerAndDoNotRepeatThemselves()
    {
        var player = new Contestant(_world, RoomMode.ESCAPE);
        // Runs until the objective's count reaches 3 or the match stops. The player stays one
        // block beside a gear and sends no touch, so any progress is the work of others.
        while (player.Record.state == Room.State.PLAYING && player.Record.objectiveParam2 < 3)
        {
            var gears = player.Units.Where(static unit => unit.dataID == Gear).Select(Contestant.PositionOf).ToArray();
            player.GoTo(gears[0] + Vector3.UnitX); // and does nothing there
            player.PlayFor(0.5f);
        }
        Assert.Contains(player.Record.players, static mate => mate.game!.getParts > 0);
        // Kill notices and lines that begin with a slash are left out, since they may well recur.
        var lines = player.Heard.OfType<Say>().Where(static said => said.type != SayType.KILL && said.text[0] != '/');
        // The same text may be heard twice in a match, but not a third time.
        Assert.All(lines.CountBy(static said => said.text), static line => Assert.InRange(line.Value, 1, 2));
    }

    [Fact]
    public void NoBotStandsAboutWhileAHumanRuns()
    {
        const float LongestStand = 20,
            AtThePlayer = 3; // busy there
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        // For each bot, the place where its present stand began and the second at which it did.
        var stands = new Dictionary<long, (Vector3 Position, float Since)>();
        player.PlayFor(12);
        player.PlayToTheEnd(() =>
        {
            // While still human, the player runs to a living zombie, which keeps the match moving
            // and the player away from one spot.
            if (
                player.Game.team == Room.TEAM_HUMAN
                && player.Units.FirstOrDefault(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie
            )
                player.GoTo(Contestant.PositionOf(zombie));
            foreach (var bot in player.Units.Where(unit => unit.type == UnitType.PLAYER && unit.id != player.Me.id))
            {
                var position = Contestant.PositionOf(bot);
                var isBusy = Vector3.Distance(position, Contestant.PositionOf(player.Me)) < AtThePlayer;
                // Death, closeness to the player, a first sighting or more than half a block from
                // the remembered place starts a new stand. A bot whose stand began at second 30
                // must have moved by second 50. The remembered place stays put during a stand, so
                // slow drifting adds up and counts as moving.
                if (bot.dead || isBusy || !stands.TryGetValue(bot.id, out var stand) || Vector3.Distance(stand.Position, position) > 0.5f)
                    stands[bot.id] = (position, player.Seconds);
                else
                    Assert.True(player.Seconds < stand.Since + LongestStand, $"{bot.name} stands at {position}.");
            }
        });
    }

    [Fact]
    public void NobodyIsBittenInTheLamplight()
    {
        const int LampRing = 3050;
        var player = new Contestant(_world, RoomMode.ESCAPE);
        player.PlayFor(1);
        player.GoTo(Contestant.PositionOf(player.Units.First(static unit => unit.dataID == LampRing)));
        player.PlayFor(60);
        // A minute in the lamp's ring has cost no health.
        Assert.Equal(player.Me.maxHP, player.Me.hp);
        // The counterpart: away from the lamp the player does get hurt, so the unharmed minute was
        // not due to zombies that do not bite.
        player.GoTo(WalkPlan.Read("schoolnight")!.Starts[0]);
        player.PlayUntil(() => player.Me.hp < player.Me.maxHP);
    }

    /// <summary>One is above a bench in the yard, the other in a far corner of the classroom.</summary>
    [Theory]
    [InlineData(RoomMode.ESCAPE_EASY, -8.5f, -4.5f)]
    [InlineData(RoomMode.ESCAPE_EASY, -20.4f, -5)]
    [InlineData(RoomMode.ESCAPE, -8.5f, -4.5f)]
    [InlineData(RoomMode.ESCAPE, -20.4f, -5)]
    public void ZombiesLeapAtWhoStandsOnAWindowSill(int mode, float x, float z)
    {
        const float Sill = 1.95f;
        var player = new Contestant(_world, mode);
        // The player is put at sill height and then does nothing, so only a zombie that gets up
        // there can change the team.
        player.GoTo(new Vector3(x, Sill, z));
        player.PlayFor(200);
        Assert.Equal((uint)Room.TEAM_ZOMBIE, player.Me.teamTag);
    }
}
