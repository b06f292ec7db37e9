/*
 * Plays matches in RoomMode.TEMPLE against a test server and checks how blows, falls, bots and the
 * result behave. A Contestant steers the player: GoTo places it, Throw attacks a unit, and
 * PlayFor, PlayUntil and PlayToTheEnd let the match run on. The lambdas given to the last two
 * often act as well as check, so the player is put back in place again and again while time
 * passes. Findings come from the player's units, the messages in Heard and the room's Record.
 * PreparedServer changes the server directly, to move bots or end the time. Heights above 2.2
 * count as the top of the temple.
 */
using System.Globalization;
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Temple Tussle, played by bots and one player.</summary>
public sealed class TempleTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so no match or account
    /// is carried from one test to the next.
    /// </summary>
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>Else the player's own cap would stay, as clients change a hat only for another item.</summary>
    [Fact]
    public void TheCapOfATeamIsNoneThatAPlayerHas()
    {
        // The hat is compared by dataID, the kind of item. A missing hat or bag would throw here
        // and not pass unnoticed.
        var player = new Contestant(_world, RoomMode.TEMPLE);
        Assert.DoesNotContain(player.Account.player!.privateBag!.items, item => item.dataID == player.Me.clothes!.hat!.dataID);
    }

    [Fact]
    public void ABotTakesThePlaceOfAFriendWhoLeavesTheTemple()
    {
        // The friend's Contestant is made without a mode, because it enters the player's room
        // through Join.
        var (player, friend) = (new Contestant(_world, RoomMode.TEMPLE), new Contestant(_world));
        friend.Join(player);
        player.PlayFor(1);
        friend.Send(new LeaveRoom());
        player.PlayFor(1);
        Assert.DoesNotContain(player.Record.players, mate => mate.id == friend.Account.player!.id);
        // Two entries of 4 mean eight players on two sides. If nobody took the friend's place, one
        // side would count 3 and the lists would differ.
        Assert.Equal(
            [4, 4],
            player
                .Units.Where(static unit => unit.type == UnitType.PLAYER)
                .CountBy(static unit => unit.teamTag)
                .Select(static side => side.Value)
        );
    }

    /// <summary>Also one whose team is far behind, whom blows move the least.</summary>
    [Fact]
    public void ABlowMovesWhoStandsInACornerOfTheTemple()
    {
        var corner = new Vector3(7.5f, 2.5f, -7.5f);
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var foe = player.Units.First(unit => unit.type == UnitType.PLAYER && unit.teamTag != player.Me.teamTag);
        // For the first 30 seconds the foes are put back at x = 13 in every frame, away from the
        // temple, so that their team falls behind as the summary demands.
        while (player.Seconds < 30)
            KeepFoesAt(Vector3.UnitX * 13);
        player.GoTo(new Vector3(0, 2.5f, 0));
        player.Throw(foe);
        // The foe is held in the corner until a blow on it is heard. The distance below is
        // therefore measured from a known place, and the 0.7 seconds after the blow are the first
        // in which it is free to move.
        while (!player.Heard.Exists(said => said is UnitAttacked hit && hit.targetID == foe.id))
            KeepFoesAt(corner);
        player.PlayFor(0.7f);
        Assert.True(Vector3.Distance(corner, Contestant.PositionOf(player.Units.Single(unit => unit.id == foe.id))) > 2);

        // The frame played here also moves the clock that the first loop waits for and brings the
        // messages that the second one looks for.
        void KeepFoesAt(Vector3 position)
        {
            PreparedServer.PutBots(_world.Server, player.Record.id, position, foe.teamTag);
            player.PlayFor(Contestant.Frame);
        }
    }

    [Fact]
    public void WhoIsHitOnTopOfTheTempleFliesOffIt()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        // Just the id is kept. FindFoe looks the unit up anew whenever its state is needed.
        var foe = player.Units.First(unit => unit.type == UnitType.PLAYER && unit.teamTag != player.Me.teamTag).id;
        player.PlayFor(5);
        // Each check puts the player back in the middle and throws once more, until the foe is
        // dead.
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(0, 2.5f, 0)); // in the middle, so that all fly outwards
            player.Throw(FindFoe());
            return FindFoe().dead;
        });
        // The foe lies at height 0 with full health, so it was the fall that counted and not the
        // damage of the blows.
        Assert.Equal(0, FindFoe().posY);
        Assert.Equal(FindFoe().maxHP, FindFoe().hp);
        Assert.Contains(player.Heard, static said => said is Say { type: SayType.KILL });

        TUnit FindFoe() => player.Units.Single(unit => unit.id == foe);
    }

    [Fact]
    public void APlayerPushedFromTheTempleOntoItsStepsHasFallen()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        // The player is put back near the edge at each check until somebody pushes it, since a
        // fall is reported here only after a push.
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(6, 2.5f, 0));
            return player.Heard.Exists(said => said is UnitKnockbacked3D push && push.unitID == player.Me.id);
        });
        // The push alone must not count yet. This has to be checked before the move to the lower
        // place at height 1.5, after which exactly one report is expected.
        Assert.DoesNotContain(player.Heard, IsMyFall);
        player.GoTo(new Vector3(7.5f, 1.5f, 0));
        player.PlayFor(1);
        Assert.Single(player.Heard, IsMyFall);

        bool IsMyFall(Message said) => said is Say { type: SayType.KILL } report && report.targetName == player.Me.name;
    }

    /// <summary>Half over the edge, on a block beside a stair, and on the highest step.</summary>
    [Theory]
    [InlineData(6.6f, 2.3f, 5)]
    [InlineData(3, 2.44f, 7.6f)]
    [InlineData(0, 2.25f, -6.7f)]
    public void NobodyIsLeftAloneAtTheEdgeOfTheTemple(float x, float y, float z)
    {
        const float LongestPeace = 25;
        var player = new Contestant(_world, RoomMode.TEMPLE);
        // These ten seconds come before the measurement, so they are no part of the 25 that the
        // player may be left in peace.
        player.PlayFor(10);
        var began = player.Seconds;
        // Being put back at each check keeps the player on the tested spot, whatever moves it in
        // between.
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(x, y, z));
            return player.Heard.Exists(said => said is UnitKnockbacked3D push && push.unitID == player.Me.id);
        });
        Assert.InRange(player.Seconds - began, 0, LongestPeace);
        // The player is now on the ground beside the temple, where the last label heard has to
        // tell it to climb.
        player.GoTo(Vector3.Zero with { X = 10 });
        player.PlayFor(0.5f);
        Assert.EndsWith("Climb back up!", player.Heard.OfType<SendCenterLabel>().Last().text);
    }

    [Fact]
    public void AStrongPlayerWinsTheTempleButNotToNothing()
    {
        const float SecondsOnTop = 40, // even the best fall at times, or the foes would be after the player in vain, and leave the friends alone
            SecondsToClimb = 4;
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var fallsAt = SecondsOnTop;
        player.PlayToTheEnd(() =>
        {
            // The first fall comes once 40 seconds have passed. With 4 seconds to climb, the next
            // is due at about 84, so the player is off the top for roughly a tenth of the match.
            if (player.Seconds > fallsAt)
            {
                player.GoTo(Vector3.UnitX * 13);
                player.PlayFor(SecondsToClimb);
                fallsAt = player.Seconds + SecondsOnTop;
            }
            // The query is lazy: it runs at FirstOrDefault below, after the player has been moved,
            // and finds living opponents on top.
            var foes = player.Units.Where(unit =>
                unit is { type: UnitType.PLAYER, dead: false, posY: > 2.2f } && unit.teamTag != player.Me.teamTag
            );
            player.GoTo(new Vector3(2 * MathF.Sin(player.Seconds), 2.5f, 0)); // who stays on a spot pushes nobody off
            if (foes.FirstOrDefault() is { } foe)
                player.Throw(foe);
            player.PlayFor(0.5f);
        });
        Assert.Equal(ZimoGameEndType.VICTORY, player.Game.endGameState);
        var result = player.Heard.OfType<SendDirectingLabel>().Single().text;
        // Takes the number after the first colon. From a text of the form "a: 12 b: 60" the first
        // split gives " 12 b", and the second, which begins with an empty piece, gives "12".
        Assert.InRange(int.Parse(result.Split(':')[1].Split(' ')[1], CultureInfo.InvariantCulture), 5, 59);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.All(player.Record.players, static each => Assert.Equal(0, each.game!.storyWeaponDataID)); // or one team's would show
    }

    [Fact]
    public void APlayerAtTheFootOfTheTempleIsInNobodysWay()
    {
        const float LongestStop = 6; // with a fall
        var player = new Contestant(_world, RoomMode.TEMPLE);
        // Units that are not in this dictionary, such as the player's own, are skipped below. The
        // start values are replaced as soon as a unit is on top or more than 1 away from the
        // origin.
        var stops = player
            .Units.Where(unit => unit != player.Me)
            .ToDictionary(static unit => unit.id, _ => (Position: Vector3.Zero, At: 0f));
        player.PlayToTheEnd(() =>
        {
            foreach (var unit in player.Units.Where(unit => stops.ContainsKey(unit.id)))
            {
                var position = Contestant.PositionOf(unit);
                // A unit on top restarts its clock even when it stands still. Elsewhere it has to
                // get more than 1 away from the noted place; smaller moves leave that place as it
                // is, so three steps of 0.4 in one direction add up to 1.2 and count.
                if (position.Y > 2.2f || Vector3.Distance(position, stops[unit.id].Position) > 1)
                    stops[unit.id] = (position, player.Seconds);
                Assert.True(
                    player.Seconds - stops[unit.id].At < LongestStop,
                    $"{unit.name} stands at {position} while the player is at {Contestant.PositionOf(player.Me)}"
                );
            }
        });
    }

    /// <summary>The foe whose place is opposite the player's has nobody else to fight.</summary>
    [Fact]
    public void NobodyStandsInACornerOfTheTempleUntilTheEnd()
    {
        const float LongestStop = 40;
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var stops = new Dictionary<long, (Vector3 Position, float At)>();
        player.PlayToTheEnd(() =>
        {
            foreach (var unit in player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me))
            {
                var position = Contestant.PositionOf(unit);
                // A unit seen for the first time is noted without a comparison. The assignment
                // also renews the local stop, which the assertion reads next. Standing on top
                // gives no exemption here, hence the longer limit.
                if (!stops.TryGetValue(unit.id, out var stop) || Vector3.Distance(position, stop.Position) > 1)
                    stops[unit.id] = stop = (position, player.Seconds);
                Assert.True(player.Seconds - stop.At < LongestStop, $"{unit.name} stands at {position}");
            }
        });
    }

    [Fact]
    public void WhoFliesFromTheTempleAtTheEndStillLands()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var plan = WalkPlan.Read("temple")!;
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        // Throws at opponents on top until somebody is in the air, so that the time can be ended
        // in the middle of a flight.
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(unit => unit.posY > 2.2f && unit.teamTag != player.Me.teamTag) is { } foe)
                player.Throw(foe);
            return FindFliers().Length > 0;
        });
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayFor(2);
        Assert.Empty(FindFliers());
        // The room must still be in this state after two seconds, which shows that the landing
        // took place after the end and before the room was closed.
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);

        // Nobody rises so high on top, nor stands so high above the next step
        string[] FindFliers() =>
            [
                .. player
                    .Units.Where(unit => unit.type == UnitType.PLAYER && unit.posY > FloorBelow(Contestant.PositionOf(unit)) + 1.1f)
                    .Select(static unit => $"{unit.name} at {Contestant.PositionOf(unit)}"),
            ];

        // Finds the nearest free point of the plan on the ground plane, with both heights set to
        // 0, and returns that point's own height. Over a floor of 2.5, a unit at 3.7 is a flier
        // and one at 3.5 is not.
        float FloorBelow(Vector3 position) =>
            plan.Free.MinBy(free => Vector3.DistanceSquared(free with { Y = 0 }, position with { Y = 0 })).Y;
    }
}
