/*
 * Plays whole matches in the NO_RULE mode against a test server and checks how bots fight, fall,
 * get up and start again. A Contestant joins as the one player, and PlayFor and PlayUntil move the
 * match on. PreparedServer brings about what would take long to happen by itself, such as a score
 * near its end or a knockout. Results are read from the units, the room record and the messages in
 * Heard, which pile up until a test clears them.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The Playground, played by bots and one player.</summary>
public sealed class PlaygroundTests : IDisposable
{
    /// <summary>
    /// Shared by the helper that lures a bot here and the test that compares positions for exact
    /// equality, so both must use this one value.
    /// </summary>
    private static readonly Vector3 Pond = new(-12, 0.5f, -9);

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no match sees the state of
    /// another; Dispose ends the world afterwards.
    /// </summary>
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhoFallsLastIsSeenToFallAndNothingCountsMeanwhile()
    {
        var player = new Contestant(_world, RoomMode.NO_RULE);
        // Both sides get 24 points, so the next knockout brings one of them to 25. Which side that
        // is depends on the fight, hence the two accepted texts.
        PreparedServer.AddPoints(_world.Server, player.Record.id, 24);
        player.PlayUntil(() => Knockouts().Any());
        player.PlayFor(0.1f);
        Assert.Matches("24 : 25|25 : 24", player.Record.objectives.Single().text);
        player.PlayFor(1);
        // About 1.1 seconds after the knockout the match must still be on, and a second later it
        // must be ending.
        Assert.Equal(Room.State.PLAYING, player.Record.state);
        player.PlayFor(1);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
        // Heard was not cleared, so a further knockout during the delay would show up as a second
        // message.
        Assert.Single(Knockouts());

        IEnumerable<Say> Knockouts() => player.Heard.OfType<Say>().Where(static say => say.type == SayType.KILL);
    }

    [Fact]
    public void WhoGetsUpIsSafeForAMoment()
    {
        const int Safe = 9;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        // The fall has to be awaited first: a player who has not fallen yet is not dead either,
        // and the next wait would end at once.
        player.PlayUntil(() => player.Me.dead);
        player.PlayUntil(() => !player.Me.dead);
        player.PlayFor(1.5f);
        Assert.Contains(player.Me.buffs!.buffs, buff => buff.dataID == Safe);
        Assert.Equal(player.Me.maxHP, player.Me.hp);
    }

    /// <summary>In the pond only a leap gets a bot near enough, and it used to leap home at once.</summary>
    [Fact]
    public void WhoDodgesALeapCanStrikeBack()
    {
        var player = DodgeALeap();
        player.PlayUntil(() => Missed(player) != null);
        player.PlayFor(1);
        // Missed is asked again after the second has passed, so the bot must still be dizzy and
        // must not have left the spot.
        Assert.Equal(Pond, Contestant.PositionOf(Missed(player)!));
    }

    /// <summary>It used to strike as soon as it had got up, without warning.</summary>
    [Fact]
    public void ABotThatFallsInItsLeapHasForgottenTheBlow()
    {
        var player = DodgeALeap();
        var foes = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit.teamTag != player.Me.teamTag).ToArray();
        foreach (var foe in foes)
            PreparedServer.KnockOut(_world.Server, player.Record.id, foe.name);
        // Fifty steps of 0.1 make five seconds. Looking after every step catches a dizziness that
        // would be over by the end.
        for (var i = 0; i < 50; i++)
        {
            player.PlayFor(0.1f);
            Assert.Null(Missed(player));
        }
        Assert.DoesNotContain(player.Units, static unit => unit.dead);
    }

    [Fact]
    public void WhoWasOutForGoodFightsInTheNextMatch()
    {
        var player = new Contestant(_world, RoomMode.NO_RULE);
        PreparedServer.TakeBotsOut(_world.Server, player.Record.id);
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.Send(new RoomPlayerReady());
        player.PlayFor(1);
        player.Send(new StartGame());
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        // Drops the blows of the first match, so that only a blow from the new one can satisfy the
        // check below.
        player.Heard.Clear();
        player.PlayFor(15);
        Assert.Contains(player.Heard, static message => message is UnitAttacked);
    }

    /// <summary>Leaves a pond, where no way leads, when the circle of a leap appears there.</summary>
    private Contestant DodgeALeap()
    {
        const int Circle = 3018;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        player.GoTo(Pond);
        // Both the kind and the place must match, as a circle elsewhere is a leap at somebody
        // else. The player then steps aside from x -12 to -9.5, and the caller waits for the
        // outcome.
        player.PlayUntil(() => player.Units.Any(static unit => unit.dataID == Circle && Contestant.PositionOf(unit) == Pond));
        player.GoTo(Pond + new Vector3(2.5f, 0, 0));
        return player;
    }

    /// <summary>
    /// Finds the first unit with the dizziness that marks a failed leap, or null if there is none.
    /// Units without a buff list are passed over, since null == true is false.
    /// </summary>
    private static TUnit? Missed(Contestant player)
    {
        const int Dizzy = 3;
        return player.Units.FirstOrDefault(static unit => unit.buffs?.buffs.Exists(static buff => buff.dataID == Dizzy) == true);
    }

    /// <summary>Those who cross on the way to their duels fight there, and the others have one another.</summary>
    [Fact]
    public void WhoseFoeIsHeldUpOnTheWaySoonHasAnother()
    {
        var player = new Contestant(_world, RoomMode.NO_RULE);
        var bots = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me).ToArray();
        player.PlayFor(12);
        // Attackers and targets both count, so a bot that is only struck has a fight too.
        var fighters = player.Heard.OfType<UnitAttacked>().SelectMany(static hit => new[] { hit.attackerID, hit.targetID }).ToHashSet();
        Assert.All(bots, bot => Assert.Contains(bot.id, fighters));
    }

    /// <summary>A player who just stands there is beaten in the end, but not by all at once, and then has the fight in view.</summary>
    [Fact]
    public void FoesTakeTurnsAndWhoGetsUpSeesThem()
    {
        const int Shooting = 4;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        // Has length 1, as 0.64 + 0.36 = 1, so its dot product with another unit vector is the
        // cosine of the angle between them.
        var view = new Vector3(0.8f, 0, 0.6f);
        var hits = new List<(float At, int Damage, float Sight)>();
        player.PlayFor(5);
        var position = Contestant.PositionOf(player.Me);
        while (!player.Me.dead)
        {
            // Emptied before each step, so that a blow enters the list once and with the time of
            // its own step.
            player.Heard.Clear();
            player.Send(
                new UnitMove
                {
                    posX = position.X,
                    posY = position.Y,
                    posZ = position.Z,
                    dirX = view.X,
                    dirZ = view.Z,
                    state = Shooting,
                    fixPosition = true,
                }
            );
            player.PlayFor(0.1f);
            var blows = player.Heard.OfType<UnitAttacked>().Where(hit => hit.targetID == player.Me.id);
            // The angle is worked out now, because the attacker will have moved by the time the
            // hits are checked.
            hits.AddRange(blows.Select(blow => (player.Seconds, blow.damage, SightOf(blow.attackerID))));
        }
        // Adds up the damage from each hit until just under 0.9 seconds later, itself included.
        // Three hits of 20 at 2.0, 2.5 and 3.0 give 40, 40 and 20, all within 50.
        Assert.All(hits, hit =>
            Assert.InRange(hits.Where(other => other.At - hit.At is >= 0 and < 0.9f).Sum(other => other.Damage), 1, 50)
        );

        // A cosine of -0.2 is about 101 degrees from the line of sight, a little behind the
        // shoulder. The 1.01 leaves room for rounding.
        Assert.All(hits.Skip(1), hit => Assert.InRange(hit.Sight, -0.2f, 1.01f)); // from the side at most; the first came from wherever it was

        player.PlayUntil(() => !player.Me.dead);
        // Has to come before position is overwritten, since the fight is sought around the place
        // of the fall and then judged from where the player got up. A cosine of 0.7 allows about
        // 45 degrees to either side.
        var fight = player.Units.Where(IsFoe).Select(Contestant.PositionOf).MinBy(foe => Vector3.Distance(foe, position)); // where the player fell
        position = Contestant.PositionOf(player.Me);
        Assert.InRange(Vector3.Dot(Vector3.Normalize((fight - position) with { Y = 0 }), view), 0.7f, 1.01f);

        // Gives 1 for an attacker straight ahead, 0 for one at the side and -1 for one behind;
        // height is left out.
        float SightOf(long attacker) =>
            Vector3.Dot(
                Vector3.Normalize((Contestant.PositionOf(player.Units.First(unit => unit.id == attacker)) - position) with { Y = 0 }),
                view
            );

        bool IsFoe(TUnit unit) => unit is { dead: false, type: UnitType.PLAYER } && unit.teamTag != player.Me.teamTag;
    }

    /// <summary>Foes see a red line round those who stand, and stars over those who lie there.</summary>
    [Fact]
    public void InThePlaygroundBothSidesSeeWhoIsDown()
    {
        const int Stench = 15,
            KnockedOut = 20;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        var fallen = new HashSet<uint>();
        // The check runs inside the condition, so the fallen are examined whenever it is
        // evaluated, until both teams have had somebody down. Their buff list must hold the stars
        // and nothing else, so the red line has to go when a unit falls.
        player.PlayUntil(() =>
        {
            foreach (var unit in player.Units.Where(static unit => unit is { type: UnitType.PLAYER, dead: true }))
            {
                fallen.Add(unit.teamTag);
                Assert.Equal([KnockedOut], unit.buffs!.buffs.Select(static buff => buff.dataID));
            }
            return fallen.Count == 2;
        });
        var standing = player.Units.Where(static unit => unit is { type: UnitType.PLAYER, dead: false });
        Assert.Contains(standing, static unit => unit.buffs!.buffs.Exists(static buff => buff.dataID == Stench));
    }
}
