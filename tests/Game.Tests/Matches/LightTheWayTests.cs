/*
 * Plays whole matches of RoomMode.NEW_ESCAPE with a scripted Contestant and checks the fires, the
 * skill choice and the marks on zombies. Each test makes its own contestant in the fixture's
 * TestWorld and lets time run with PlayUntil, PlayFor or PlayToTheEnd. The callbacks given to
 * these steer the player and take samples while the match goes on. Results are then read from the
 * player's Units, Game, Record and Heard, and Heard has to be cleared where a test counts only
 * what comes later.
 */
using Hubbub.Game.Tests.Network;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Light the Way.</summary>
public sealed class LightTheWayTests : IDisposable
{
    /// <summary>
    /// Both ids begin a run of Fires consecutive rows: the signs are 3031 to 3034, the burning
    /// fires 3046 to 3049.
    /// </summary>
    private const int FirstSign = 3031,
        FirstBurning = 3046,
        Fires = 4;

    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhoStandsInEachRingUntilItsFireBurnsGetsOutOfTheGate()
    {
        const int Light = 3029,
            GotOut = 2;
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayUntil(() =>
        {
            // In the pattern "and" binds tighter than "or", so it accepts 3029 or 3031 to 3034.
            // The first match in the list is the aim; when none is there, the player gets no new
            // order.
            if (player.Units.FirstOrDefault(static unit => unit.dataID is Light or >= FirstSign and < FirstSign + Fires) is { } aim)
                player.GoTo(Contestant.PositionOf(aim));
            return player.Game.modeState1 == GotOut;
        });
        Assert.Equal(Fires, player.Units.Count(static unit => unit.dataID is >= FirstBurning and < FirstBurning + Fires));
        Assert.Contains(player.Heard, static said => said is SendCenterLabel { text: "Stay in the ring to light the blue fire." });
        player.PlayToTheEnd();
        Assert.Equal(ZimoGameEndType.ESCAPE, player.Game.endGameState);
    }

    [Fact]
    public void AMatchWaitsForWhoChoosesASkillAndThenSaysHowItIsWon()
    {
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayToTheEnd();
        // The first match had to end before this wait, so that the state belongs to the next one.
        player.PlayUntil(() => player.Record.state == Room.State.FINAL_READY);
        // Without this, a briefing from the first match would be found below.
        player.Heard.Clear();
        player.PlayFor(15);
        Assert.Equal(Room.State.FINAL_READY, player.Record.state);
        Assert.Empty(player.Heard.OfType<ShowBriefing>());
        player.ChooseSkill();
        player.PlayFor(6);
        Assert.Equal(Room.State.PLAYING, player.Record.state);
        player.PlayFor(25);
        Assert.Single(player.Heard.OfType<ShowBriefing>());
    }

    [Fact]
    public void AChosenSkillIsThereInTheNextMatchAndThePlayerIsAskedOnce()
    {
        const int Sprint = 18;
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.ChooseSkill(Sprint);
        player.PlayToTheEnd();
        player.Heard.Clear();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        Assert.Equal(Sprint, player.Game.equipSkills[1]);
        // The list was cleared after the first match, so exactly one question came for the second,
        // and it names the chosen skill first.
        Assert.Equal(Sprint, Assert.Single(player.Heard.OfType<ShowSelectSkill>()).dataIDs[0]);
    }

    [Fact]
    public void AZombieInTheRingHoldsTheFireBack()
    {
        var (embers, last) = (new List<float>(), 0);
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit.dataID is >= FirstSign and < FirstSign + Fires) is { } sign)
                player.GoTo(Contestant.PositionOf(sign));
            // Notes the time of each change of the counter. As last starts at 0, an initial 0 is
            // no change; ten entries give nine pauses.
            if (player.Record.objectiveParam1 != last)
                embers.Add(player.Seconds);
            last = player.Record.objectiveParam1;
            // Stops also when the player has become a zombie, so fewer than ten entries are
            // possible.
            return player.Game.team == Room.TEAM_ZOMBIE || embers.Count == 10;
        });
        var pauses = embers.Zip(embers.Skip(1), static (one, next) => next - one).ToArray();
        Assert.InRange(pauses[0], 2.5f, 3.5f);
        // The first pause is about 3 seconds; at least one later pause must be clearly longer,
        // which is the fire being held back.
        Assert.InRange(pauses.Max(), 4, 8);
    }

    [Fact]
    public void ALineIsRoundZombiesWhoCanBiteAndHeartsAreAboveThoseWhoAreHurt()
    {
        const int Stench = 15,
            OneHeart = 18,
            TwoHearts = 19;
        var (fallen, hurt) = (0, 0);
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayToTheEnd(() =>
        {
            foreach (var zombie in player.Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_ZOMBIE }))
            {
                // Counts sightings, not zombies: a body that lies there for several calls adds one
                // each time.
                fallen += zombie.dead ? 1 : 0;
                // NotEqual on two booleans means that exactly one holds: either the zombie is dead
                // or it has the Stench buff.
                Assert.NotEqual(zombie.dead, zombie.buffs!.buffs.Exists(static buff => buff.dataID == Stench));
                var isHurt = zombie is { dead: false, hp: <= 40 };
                hurt += isHurt ? 1 : 0;
                Assert.Equal(isHurt, zombie.buffs.buffs.Exists(static buff => buff.dataID is OneHeart or TwoHearts));
            }
        });
        // Without a fallen and a hurt zombie the loop would have passed without testing those
        // cases.
        Assert.NotEqual(0, fallen);
        Assert.NotEqual(0, hurt);
    }
}
