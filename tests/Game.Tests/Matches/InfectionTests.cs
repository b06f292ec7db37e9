/*
 * Plays zombie infection matches against a local server and checks how they run and who wins. Each
 * test builds one or more contestants on the test's own world, moves simulated time on with the
 * Play methods, and then asserts on the room record, the units and the messages heard. Where a
 * test needs a certain player caught or a certain weapon in hand, it goes through PreparedServer
 * instead of playing up to that point. A weapon has to be equipped before the room is opened, so
 * those tests create the contestant without a mode and call Open themselves.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Zombie infection, played by bots and one player.</summary>
public sealed class InfectionTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no rooms, accounts or rankings
    /// pass from one test to another through this field.
    /// </summary>
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void PartsTurnUpOneAfterTheOtherAndTheNextMatchHasNoneOfThem()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var people = player.Record.players.Count;
        player.PlayFor(11);
        // The query is deferred: each use below filters the units again, so the same variable
        // serves both for the count here and for watching the parts until the match ends.
        var parts = player.Units.Where(unit => unit.dataID == UnitIDs.PART_BOX);
        Assert.Equal(2, parts.Count());

        Vector3[] left = [];
        // Keeps the positions from the last call that still saw a part. An empty result must not
        // overwrite them, or the walk through the next match would have nowhere to go.
        player.PlayToTheEnd(() => left = parts.Any() ? [.. parts.Select(Contestant.PositionOf)] : left);
        Assert.Equal(people, player.Record.players.Count); // no bot came late
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        foreach (var position in left)
        {
            player.GoTo(position);
            player.PlayFor(0.5f);
        }
        // Having stood at each old position for half a second, the player would have a count above
        // zero if a part had been left there.
        Assert.Equal("0", player.Record.scoreText2);
    }

    /// <summary>Also of those whom the player has bitten before another zombie did.</summary>
    [Fact]
    public void AllHearOfEachCatchThatCountsAndTheWinIsNoEscape()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        player.PlayToTheEnd(() =>
        {
            var isZombie = player.Me.teamTag == Room.TEAM_ZOMBIE;
            // Comparing with the player's current team makes the same query work before and after
            // the player is bitten. Units with playerID 0 belong to no player and are left out.
            var foes = player.Units.Where(unit => unit is { dead: false, playerID: not 0 } && unit.teamTag != player.Me.teamTag);
            // MinBy yields null when no foe is left, and the pattern then ends this step without a
            // move.
            if (player.Me.dead || foes.MinBy(static foe => foe.hp) is not { } foe)
                return;
            player.GoTo(Contestant.PositionOf(foe), speed: 5);
            // As a human the player only walks up to the weakest foe. Attacks are sent once the
            // team tag says zombie, so the kills counted below are bites.
            if (isZombie)
                player.Send(new UnitAttacked { targetID = foe.id });
        });
        Assert.InRange(player.Game.kills, 2, 20);
        Assert.Equal(
            player.Game.kills,
            player.Heard.OfType<Say>().Count(say => say.type == SayType.KILL && say.playerID == player.Me.playerID)
        );
        // The rankings are read only after the room has reached ENDED.
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.NotEqual(0, player.ScoreOn(_world, RankingIDs.WEEK_INFECTION));
        Assert.Equal(0, player.ScoreOn(_world, RankingIDs.WEEK_ESCAPE_MODE));
    }

    [Fact]
    public void WhoeverStaysHumanLongestWinsAtOnceAndCatchesDoNot()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        player.PlayFor(12);
        var mates = player.Units.Where(unit => unit is { teamTag: Room.TEAM_HUMAN, playerID: not 0 } && unit.id != player.Me.id);
        // The array fixes the list before the first bite, because a bite changes the team that the
        // query filters on.
        foreach (var mate in mates.ToArray())
        {
            // Checked before each bite, so the match must still be running with a single mate
            // left; only the last bite may end it.
            Assert.Equal(Room.State.PLAYING, player.Record.state);
            PreparedServer.BiteDown(_world.Server, player.Record.id, mate.playerID);
        }
        player.PlayFor(2);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
        // Exactly one player may have a result other than DEFEAT, so zombies who made catches must
        // have lost.
        var winner = Assert.Single(player.Record.players, static each => each.game!.endGameState != ZimoGameEndType.DEFEAT);
        Assert.Equal(player.Me.playerID, winner.id);
        Assert.Contains("You stayed human longest", player.Heard.OfType<SendDirectingLabel>().Last().text);
    }

    /// <summary>In a room without bots some have to begin as zombies.</summary>
    [Fact]
    public void APlayerWhoIsAZombieFromTheStartWinsWhenOneHumanIsLeft()
    {
        var players = Enumerable.Range(0, 14).Select(_ => new Contestant(_world)).ToArray();
        // The room opens in FINAL_READY and the other 13 join before any time is played, so they
        // are present when the teams are drawn.
        players[0].Open(RoomMode.ZOMBIE_INFECTION, state: Room.State.FINAL_READY);
        foreach (var friend in players[1..])
            friend.Join(players[0]);
        players[0].PlayFor(16);
        var first = Array.FindAll(players, static player => player.Game.team == Room.TEAM_ZOMBIE);
        Assert.NotEmpty(first);
        Assert.StartsWith("Leave only one human", first[0].Record.scoreText);
        // FindAll returns a separate list, so it still names the starting humans after the bites.
        // The first of them is spared and the rest are caught.
        var humans = players[0].Record.players.FindAll(static each => each.game!.team == Room.TEAM_HUMAN);
        foreach (var human in humans.Skip(1))
            PreparedServer.BiteDown(_world.Server, players[0].Record.id, human.id);
        players[0].PlayFor(2);
        var winners = players[0].Record.players.FindAll(static each => each.game!.endGameState == ZimoGameEndType.ESCAPE);
        // Those who began as zombies win together with the last human, but those bitten later do
        // not. With 2 zombies at the start, 11 of 12 humans are bitten and 3 players win. Both
        // sides are sorted because their order does not matter.
        var expected = first.Select(static zombie => zombie.Me.playerID).Append(humans[0].id);
        Assert.Equal(expected.Order(), winners.Select(static each => each.id).Order());
    }

    [Fact]
    public void OneHeartAboveAFoeSaysThatOneMoreBlowIsEnough()
    {
        const int OneHeart = 18,
            TwoHearts = 19;
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        player.PlayFor(15);
        var zombie = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, playerID: not 0 }).id;
        // The order matters: two hearts must show up before one heart does, with a blow sent at
        // each check until then.
        foreach (var hearts in new[] { TwoHearts, OneHeart })
            player.PlayUntil(() =>
            {
                Strike();
                return Find().buffs!.buffs.Exists(buff => buff.dataID == hearts);
            });
        Assert.False(Find().dead);
        player.PlayFor(0.4f); // between two blows
        Strike();
        player.PlayFor(0.2f);
        Assert.True(Find().dead);

        void Strike()
        {
            player.GoTo(Contestant.PositionOf(Find()) + Vector3.UnitX, speed: 3);
            player.Send(new UnitAttacked { targetID = zombie });
        }

        // Looks the unit up by id on each call, so hearts, position and death are read from its
        // present state.
        TUnit Find() => player.Units.First(unit => unit.id == zombie);
    }

    /// <summary>What shows the humans on a hunter's map would draw the line of a foe around them for their own side, too.</summary>
    [Fact]
    public void FriendsAreNotOutlinedWhileAnotherPlayerHuntsThem()
    {
        const int Scent = 14;
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var friend = _world.Join();
        friend.EnterEdge(friend.SignIn());
        var id = friend.Ask<JoinRoom.Result>(friend.Edge, new JoinRoom { id = player.Record.id }).me!.id;
        player.PlayUntil(() => player.Units.Any(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, playerID: not 0 }));
        PreparedServer.BiteDown(_world.Server, player.Record.id, id);
        player.PlayFor(3);
        // Guards the check below: only a player who is still human shows what the zombie's own
        // side must not leak to friends.
        Assert.True(player.Me.teamTag == Room.TEAM_HUMAN);
        Assert.DoesNotContain(player.Units, static unit => unit.buffs?.buffs.Exists(static buff => buff.dataID == Scent) == true);
    }

    /// <summary>It is the mode that makes a zombie wait after a bite, and not the weapon.</summary>
    [Fact]
    public void AFastEaterBitesAgainSooner()
    {
        const int FastEater = 82006;
        var player = new Contestant(_world);
        PreparedServer.Equip(_world.Server, player.Account.snsID, FastEater);
        player.Open(RoomMode.ZOMBIE_INFECTION);
        player.PlayFor(12);
        PreparedServer.BiteDown(_world.Server, player.Record.id, player.Me.playerID);
        player.PlayFor(6);
        // This bite only sets the starting point, so that the time measured runs from one counted
        // bite to the next.
        Bite();
        var before = player.Seconds;
        Bite();
        // The range lies around 4 seconds and its upper end stays below 5, so an unshortened pause
        // fails.
        Assert.InRange(player.Seconds - before, 3.5f, 4.5f); // it would be 5

        void Bite()
        {
            var bites = CountBites();
            player.PlayUntil(() =>
            {
                // The prey is chosen anew at each check, since the last one may have died or
                // changed sides.
                var prey = player.Units.First(static unit => unit is { teamTag: Room.TEAM_HUMAN, playerID: not 0, dead: false });
                player.GoTo(Contestant.PositionOf(prey), speed: 5);
                player.Send(new UnitAttacked { targetID = prey.id });
                // Attacks are repeated until one more is heard back, so the moment of return is
                // set by the server's pause and not by when the player tried.
                return CountBites() > bites;
            });
        }

        int CountBites() => player.Heard.OfType<UnitAttacked>().Count(hit => hit.attackerID == player.Me.id);
    }

    /// <summary>The client swings that much sooner, and by the usual pause every second blow would not count.</summary>
    [Fact]
    public void EachBlowOfAQuickSwingCounts()
    {
        const int QuickSwing = 82008;
        // 0.35 × 0.85 is 0.2975 seconds, the exact gap left between the two blows below.
        const float SecondsBetweenSwings = 0.35f * 0.85f;
        var player = new Contestant(_world);
        PreparedServer.Equip(_world.Server, player.Account.snsID, QuickSwing);
        player.Open(RoomMode.ZOMBIE_INFECTION);
        player.PlayFor(15);
        var zombie = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, playerID: not 0 }).id;
        for (var i = 0; i < 2; i++)
        {
            player.GoTo(Contestant.PositionOf(player.Units.First(unit => unit.id == zombie)));
            player.Send(new UnitAttacked { targetID = zombie });
            player.Step(SecondsBetweenSwings);
        }
        // Leaves time for the second blow to be heard before counting.
        player.PlayFor(0.1f);
        Assert.Equal(2, player.Heard.OfType<UnitAttacked>().Count(hit => hit.attackerID == player.Me.id));
    }

    /// <summary>Zombies would rather strike before the player's eyes, where there is no room here.</summary>
    [Fact]
    public void WhoLooksIntoACornerIsBittenFromBehind()
    {
        const int Shooting = 4;
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        // The free position with the largest sum of X and Z is the corner towards which the
        // direction (0.7, 0.7) below points.
        var corner = WalkPlan.Read("town")!.Free.MaxBy(static position => position.X + position.Z);
        player.Send(
            new UnitMove
            {
                posX = corner.X,
                posY = corner.Y,
                posZ = corner.Z,
                dirX = 0.7f,
                dirZ = 0.7f,
                state = Shooting,
                fixPosition = true,
            }
        );
        // The player sends nothing more in this time, so the zombies have to reach the corner by
        // themselves.
        player.PlayFor(75);
        Assert.Equal((uint)Room.TEAM_ZOMBIE, player.Me.teamTag);
    }
}
