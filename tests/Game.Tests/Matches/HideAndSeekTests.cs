/*
 * Plays hide and seek on a test server with bots and one scripted player, and checks roles,
 * disguises, blows and winners by the packets that the player hears. A Contestant enters a match,
 * acts with Send, GoTo and Throw, and lets the server answer with PlayFor or PlayUntil. Tests that
 * need the player as a seeker play the first match to its end and wait until the next is PLAYING,
 * since who has hidden seeks next. Hiding takes 20 seconds, so the tests that play 24 first are
 * past the moment when the seekers start.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Hide and seek, played by bots and one player.</summary>
public sealed class HideAndSeekTests : IDisposable
{
    /// <summary>
    /// The buff that a hider bears after the first blow; the second one finds him.
    /// </summary>
    private const int OneHeart = 18;

    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhoHasHiddenSeeksNextBlindfoldedUntilTheOthersHaveHiddenAndThenHidesAgain()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        // A player who hides first is never blindfolded, and must play one match to become a
        // seeker. One who already seeks goes straight on to the checks.
        if (player.Game.team != Room.TEAM_ZOMBIE)
        {
            Assert.Empty(player.Heard.OfType<ShowFullBriefing>());
            player.PlayToTheEnd();
            player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        }
        Assert.Equal(Room.TEAM_ZOMBIE, player.Game.team);
        foreach (var seeker in player.Units.Where(static unit => unit.teamTag == Room.TEAM_ZOMBIE))
        {
            var worn = player.Record.players.Find(each => each.id == seeker.playerID)!.@public!.zombieAvatar!;
            Assert.Equal(worn.dataID, seeker.dataID); // each in the look that it has chosen
        }
        player.PlayFor(8); // bots need no longer
        // The last full briefing still has time to run after 8 seconds, so the seeker sees nothing
        // yet. Four seconds later one with duration 0 has ended it.
        Assert.True(player.Heard.OfType<ShowFullBriefing>().Last().duration > 2);
        player.PlayFor(4);
        Assert.Equal(0, player.Heard.OfType<ShowFullBriefing>().Last().duration);

        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        Assert.Equal(Room.TEAM_HUMAN, player.Game.team);
    }

    /// <summary>When its clock runs out, the client lets chance choose, also while other things are on their way.</summary>
    [Fact]
    public void AmongOtherThingsNobodyChoosesBeforeTheyAreSeen()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        _world.Network.Delay = 0.5;
        player.PlayFor(8); // the server takes the line's measure
        // Forgets the offers and briefings from the start of the match, so that only the answers
        // to the three requests below are counted.
        player.Heard.Clear();
        player.Send(new SelectObject { re_roll = true });
        // This choice leaves together with the wish for new things, before their offer can have
        // come back over the slow line. It is therefore answered as another roll, and only the
        // choice two seconds later is taken.
        player.Send(new SelectObject());
        player.PlayFor(2);
        player.Send(new SelectObject());
        player.PlayFor(2);
        Assert.Equal([true, true, false], player.Heard.OfType<SelectObject.Result>().Select(static answer => answer.re_roll));
        Assert.Single(player.Heard.OfType<ShowBriefing>()); // the choice would still lie over an earlier one
    }

    [Fact]
    public void AHuntedHiderGetsUpAndMayKeepStillAgain()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        // The seekers start after 20 seconds, so at 24 they are already about.
        player.PlayFor(24);
        player.Send(new UnitShotSkill { dataSkillID = SkillIDs.HIDEANDSEEK_FREEZE });
        player.PlayFor(0.2f);
        Assert.True(KeepsStill());
        player.PlayUntil(() =>
        {
            var seeker = player.Units.First(static unit => unit.teamTag == Room.TEAM_ZOMBIE);
            // Two units ahead of the seeker, where he looks, and again at each check, so that he
            // keeps finding the hider in his way until the buff is gone.
            player.GoTo(Contestant.PositionOf(seeker) + new Vector3(seeker.dirX, 0, seeker.dirZ) * 2, speed: 3);
            return !KeepsStill();
        });
        player.Send(new UnitShotSkill { dataSkillID = SkillIDs.HIDEANDSEEK_FREEZE });
        player.PlayFor(0.5f);
        Assert.True(KeepsStill());

        bool KeepsStill() => player.Me.buffs!.buffs.Exists(static buff => buff.dataID == BuffIDs.HIDEANDSEEK_FREEZE);
    }

    [Fact]
    public void ASecondHitBringsAHiderOutOfTheThing()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        var hider = player.Units.First(static unit =>
            unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false } && unit.hp == unit.maxHP // no bot has hit it
        );
        // Keeps the kind of thing he was before the blows, to show later that he has lost the
        // disguise.
        var thing = hider.dataID;
        player.Throw(hider);
        player.PlayFor(0.5f);
        Assert.Contains(player.Units.First(unit => unit.id == hider.id).buffs!.buffs, static buff => buff.dataID == OneHeart);
        player.Throw(hider);
        player.PlayFor(0.5f);
        // Looked up again by id, so that the checks read the unit as it is after the second blow.
        hider = player.Units.First(unit => unit.id == hider.id);
        Assert.True(hider.dead);
        Assert.NotEqual(thing, hider.dataID);
        Assert.StartsWith("You found ", player.Heard.OfType<SendCenterLabel>().Last().text);

        player.GoTo(Contestant.PositionOf(hider));
        player.PlayFor(3); // the news of the find can be read
        player.Send(new UnitAttacked { targetID = player.Units.First(static unit => unit.type == UnitType.EVENT).id });
        player.PlayFor(0.5f);
        Assert.Equal("Only a thing! Health −15", player.Heard.OfType<SendCenterLabel>().Last().text);
    }

    /// <summary>
    /// With true the player swings beside a hider and must hit him at no cost; with false beside a
    /// real thing of the same kind, which costs 15 health and reports no hit.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASwingPastAThingThatTheSeekerTouchesHitsIt(bool isHider)
    {
        const float Touching = 1.1f;
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        var hiders = player.Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false }).ToList();
        var kinds = hiders.ConvertAll(static hider => hider.dataID);
        // A hider is taken whose nearest real thing is farthest off: with nearest things at 1 and
        // 4 units, the one with 4 comes first. A real thing is taken only when every hider is more
        // than 3 units from it. Either way the swing can touch only what is meant.
        var things = isHider
            ? hiders
                .Where(static hider => hider.hp == hider.maxHP)
                .OrderByDescending(hider => // away from all real things
                    player
                        .Units.Where(static unit => unit.type == UnitType.EVENT)
                        .Min(thing => Vector3.Distance(Contestant.PositionOf(thing), Contestant.PositionOf(hider)))
                )
            : player.Units.Where(unit =>
                unit.type != UnitType.PLAYER
                && kinds.Contains(unit.dataID)
                && hiders.TrueForAll(hider => Vector3.Distance(Contestant.PositionOf(hider), Contestant.PositionOf(unit)) > 3)
            );
        var position = Contestant.PositionOf(things.First());
        player.GoTo(position - Vector3.UnitX * Touching);
        // Naming oneself as the target is how a client reports a swing that met nobody, so the
        // server has to find out what stood near.
        player.Send(new UnitAttacked { targetID = player.Me.id });
        player.PlayFor(0.5f);
        Assert.Equal(isHider ? 0 : 15, player.Me.maxHP - player.Me.hp);
        Assert.Equal(isHider, player.Heard.OfType<UnitAttacked>().Any(hit => hit.attackerID == player.Me.id));
    }

    [Fact]
    public void WhoIsFoundSeeksWithOpenEyes()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayFor(24);
        while (!player.Me.dead)
        {
            var seeker = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false });
            // One unit before the seeker's face, step by step, until the player has been found.
            player.GoTo(Contestant.PositionOf(seeker) + new Vector3(seeker.dirX, 0, seeker.dirZ), speed: 3);
            player.PlayFor(0.1f);
        }
        // Who is found lies dead for a while and then gets up in the seekers' team.
        player.PlayUntil(() => player.Me.teamTag == Room.TEAM_ZOMBIE);
        player.PlayFor(3);
        player.Throw(player.Units.First(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false }));
        player.PlayFor(0.5f);
        Assert.Contains(player.Heard.OfType<UnitAttacked>(), hit => hit.attackerID == player.Me.id);
        // No full briefing came in the whole match: only those who seek from the start are
        // blindfolded.
        Assert.Empty(player.Heard.OfType<ShowFullBriefing>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheHiddenWinWithTheLastTwoAndTheFirstSeekersOnlyWhenAllAreFound(bool findsAll)
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        if (findsAll)
        {
            // After the first match the player seeks, and can find everyone himself.
            player.PlayToTheEnd();
            player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        }
        else
            player.GoTo(Contestant.PositionOf(player.Me) + Vector3.UnitY * 6); // no seeker gets there
        // Finds from an earlier match lie before this point and must not count among the winners
        // of this one.
        var earlier = player.Heard.Count;
        // Taken before the first find, since those who are found join the same team.
        var seekers = player
            .Record.players.FindAll(static each => each.game!.team == Room.TEAM_ZOMBIE)
            .ConvertAll(static each => each.@public!.name);
        player.PlayFor(24);
        string[] hidden = [];
        player.PlayToTheEnd(() =>
        {
            // The state is checked first, so that hidden keeps the last list from the running
            // match and isn't overwritten once it is over.
            if (player.Record.state != Room.State.PLAYING)
                return;
            var hiders = player
                .Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false })
                .ToArray();
            hidden = Array.ConvertAll(hiders, hider => player.Record.players.Find(each => each.id == hider.playerID)!.@public!.name);
            if (!findsAll || hiders.Length == 0)
                return;
            player.GoTo(Contestant.PositionOf(hiders[0]));
            player.Throw(hiders[0]);
        });
        var found = player
            .Heard.Skip(earlier)
            .OfType<Say>()
            .Where(static say => say.type == SayType.KILL)
            .Select(static find => find.targetName!);
        var winners = player.Record.players.Where(static each => each.game!.endGameState == ZimoGameEndType.VICTORY);
        // Two of the hiders win at least. With one still hidden, TakeLast(1) adds the one who was
        // found last; with three, TakeLast(-1) adds nobody, and the three win alone.
        var expected = findsAll ? seekers.Concat(found.TakeLast(2)) : hidden.Concat(found.TakeLast(2 - hidden.Length));
        Assert.Equal(expected.Order(), winners.Select(static winner => winner.@public!.name).Order());
    }

    [Fact]
    public void SeekersStandAsOftenBesideAThingAsBesideAHiddenPerson()
    {
        var (hider, thing) = DisguiseSurvey.Measure(Enumerable.Range(1, 10));
        // The ratio would be 1 if seekers made no difference between the two. Far above it they
        // would know the hiders, far below they would shun them.
        Assert.InRange(hider / thing, 0.4, 1.5);
    }

    [Fact]
    public void ASeekersBlowAtAThingHurtsButOneIntoTheAirDoesNot()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        player.GoTo(Contestant.PositionOf(player.Me) + Vector3.UnitY * 3); // away from all things
        player.Send(new UnitAttacked { targetID = player.Me.id });
        player.PlayFor(0.5f);
        Assert.Equal(player.Me.maxHP, player.Me.hp);
        var thing = player.Units.First(static unit => unit.type == UnitType.EVENT).id;
        player.Send(new UnitAttacked { targetID = thing });
        // Both packets together must cost 15 only once: the blow at the thing hurts, the report of
        // nobody after it doesn't.
        player.Send(new UnitAttacked { targetID = player.Me.id }); // a client says so, too, when it was nobody
        player.PlayFor(0.5f);
        Assert.Equal(player.Me.maxHP - 15, player.Me.hp);
        Assert.Contains(player.Units, unit => unit.id == thing);
    }

    [Fact]
    public void AHiderWhoWasFoundSoonSeeksWithTheOthers()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayUntil(() => player.Units.Any(static unit => unit.dead));
        // Remembered by id, as the unit changes its team and comes back to life in the next six
        // seconds.
        var found = player.Units.First(static unit => unit.dead).id;
        player.PlayFor(6);
        Assert.True(player.Units.First(unit => unit.id == found) is { dead: false, teamTag: Room.TEAM_ZOMBIE });
    }

    [Fact]
    public void ASeekerWhoStandsOnAHiderHitsTheHider()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        var hider = player.Units.First(static unit =>
            unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false } && unit.hp == unit.maxHP
        );
        // Exactly at the hider's place, so that there is no direction from one to the other.
        player.GoTo(Contestant.PositionOf(hider));
        player.Send(new UnitAttacked { targetID = player.Me.id }); // a client says so when the swing met nobody
        player.PlayFor(0.5f);
        Assert.Contains(player.Heard.OfType<UnitAttacked>(), hit => hit.targetID == hider.id && hit.attackerID == player.Me.id);
    }

    [Fact]
    public void SecondsToHideAreTold()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayFor(5);
        // Of the 20 seconds to hide 5 have been played. The space that doesn't break keeps the
        // number with its unit.
        Assert.Equal("The seekers start in 15\u00A0s", Objective());

        string Objective() => player.Record.objectives[0].text;
    }

    [Fact]
    public void HidersAreThingsThatStandAboutByTheDozen()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        // Every offer names three kinds. They are checked along with what the hiders wear, because
        // a kind with fewer than eight real things about would give its wearer away.
        var offered = player
            .Heard.OfType<ChangeObject>()
            .SelectMany(offer => new[] { (int)offer.change_slot1, (int)offer.change_slot2, (int)offer.change_slot3 });
        var worn = player.Units.Where(unit => unit.teamTag == Room.TEAM_HUMAN).Select(unit => unit.dataID);
        Assert.All(worn.Concat(offered), kind =>
            Assert.True(player.Units.Count(unit => unit.type == UnitType.EVENT && unit.dataID == kind) >= 8)
        );
    }
}
