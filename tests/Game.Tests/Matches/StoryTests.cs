/*
 * Plays whole stories against the prepared server through Contestants, each of which is a player
 * with its own view of units, monsters and messages heard. PlayUntil, PlayFor and PlayToTheEnd let
 * the world run, and what is passed to them steers the player on the way. FindAim and
 * FightOnToTheBoss bring a story forward to the part a test is about, and PreparedServer then
 * forces what would be slow or uncertain, such as a knockout, a bot's victory or the end of time.
 * The world is shared by all contestants of a test, so moving it on for one also moves it on for a
 * friend.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The stories, played by the server's bots and one player or two.</summary>
public sealed class StoryTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhoAsksForHelpInAStoryIsCalledTheSameAboveTheHeadAsInTheText()
    {
        var player = new Contestant(_world, RoomMode.STORY1, language: "Korean");
        Assert.Contains(player.Units, static unit => unit.name == "바오");
    }

    [Theory]
    [InlineData(RoomMode.STORY1, 6, 9)]
    [InlineData(RoomMode.STORY1 + 1, 6, 7)]
    [InlineData(RoomMode.STORY3, 8, 10)]
    public void AStoryIsToldToItsEnd(int mode, int count, float shortestErrand)
    {
        // Monsters with this dataID or a higher one are taken for bosses.
        const int Boss = 2011;
        var player = new Contestant(_world, mode);
        var start = Contestant.PositionOf(player.Me);
        var errand = 0f;
        player.PlayToTheEnd(() =>
        {
            // The host is not there all the time, so the greatest distance seen is kept; it shows
            // how far the player was sent.
            if (player.Units.FirstOrDefault(IsHost) is { } host)
                errand = Math.Max(errand, Vector3.Distance(Contestant.PositionOf(host), Contestant.PositionOf(player.Me)));
            // The monster with the most health comes first, which favours a boss over its helpers.
            // With no monsters this is null and nothing is thrown.
            var foe = player.Monsters.MaxBy(monster => monster.maxHP);
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            // Before a boss the player circles the start at a distance of 5, one round in about
            // 7.9 seconds (2π / 0.8), so as not to stand still under its blows. Otherwise the way
            // leads to the next errand.
            player.GoTo(
                player.Monsters.Any(static monster => monster.dataID >= Boss) ? start + new Vector3(sin, 0, cos) * 5 : FindAim(player)
            );
            if (foe != null)
                player.Throw(foe);
        });
        Assert.Equal(ZimoGameEndType.VICTORY, player.Game.endGameState);
        Assert.True(errand > shortestErrand, $"The host waits {errand} blocks away.");
        Assert.Contains(player.Game.rewards, reward => reward.dataID == ItemIDs.STORY_POINT);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        // The room has ended by now, so the story's lines are all in. A line shown again counts
        // once in the check below.
        var lines = player.Heard.OfType<ShowBriefing>().Select(line => line.text).TakeWhile(static line => line != "").ToArray();
        var texts = File.ReadAllText(Path.Combine(TestContent.Shipped, "Strings/Modes.xml"));
        Assert.Equal(count, lines.Distinct().Count());
        // Lines travel as keys, so each must have an entry in the shipped texts or the player
        // would have nothing to read.
        Assert.All(lines, key => Assert.Contains($"Key=\"{key}\"", texts));
        player.PlayFor(0.1f);
        Assert.Matches("^(Next: |You had the most)", player.Heard.OfType<ShowBriefing>().Last().text); // beside the result

        // The board keeps thousandths: a time of 90 is a score of 90000.
        Assert.Equal(player.Record.completeTime * 1000, ScoreOf(player, RankingIDs.WEEK_STORY_MODE));
        // Rules out that the two agree only because both are zero.
        Assert.NotEqual(0, player.Record.completeTime);
    }

    [Fact]
    public void TheStolenBunGoesBackOnAPlayersHead()
    {
        const int Bun = 51013,
            Boss = 2011;
        var player = new Contestant(_world, RoomMode.STORY1);
        // May be null for a bare head; the same value must come back at the end, after the bun has
        // been worn.
        var own = player.Me.clothes!.hat?.dataID;
        FightOnToTheBoss(player);
        var start = Contestant.PositionOf(player.Me);
        var boss = player.Monsters.MaxBy(static monster => monster.maxHP)!;
        // A positive product means that the player's place lies less than 90 degrees from where
        // the boss looks.
        Assert.True(Vector3.Dot(new Vector3(boss.dirX, 0, boss.dirZ), start - Contestant.PositionOf(boss)) > 0); // it shows its face
        player.PlayUntil(() =>
        {
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            player.GoTo(start + new Vector3(sin, 0, cos) * 5);
            if (player.Monsters.MaxBy(static monster => monster.maxHP) is { } foe)
                player.Throw(foe);
            // Lesser monsters may still be about; it is enough that the host is back and no boss
            // is left.
            return player.Units.Any(IsHost) && player.Monsters.All(static monster => monster.dataID < Boss);
        });
        Assert.Equal(Bun, player.Me.clothes!.hat?.dataID);
        var besideHost = new Vector3(-1, 0, -3);
        player.PlayUntil(() =>
        {
            if (player.Heard.OfType<ShowBriefing>().Last().text == "Story_1_Chapter_4")
                return true;
            // Repeated each turn, so that bots occupy the very place the player is to take when
            // the chapter begins.
            PreparedServer.PutBots(_world.Server, player.Record.id, besideHost);
            player.GoTo(FindAim(player));
            return false;
        });
        Assert.Equal(besideHost, Contestant.PositionOf(player.Me)); // in the picture, though bots were in the way
        // Time runs out before the last scene is played, and the story must still end in victory.
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayToTheEnd();
        Assert.Equal(own, player.Me.clothes!.hat?.dataID);
        Assert.Equal(ZimoGameEndType.VICTORY, player.Game.endGameState); // though the time ran out in the last scene
    }

    /// <summary>What a story has lying about, or else its host when the host waits.</summary>
    private static Vector3 FindAim(Contestant player) =>
        Contestant.PositionOf(
            player.Units.FirstOrDefault(static unit => unit.dataID is >= 3015 and <= 3017)
                ?? player.Units.FirstOrDefault(IsHost)
                ?? player.Me
        );

    /// <summary>
    /// Runs the errands and throws at whichever monster is listed first, until a boss appears.
    /// Callers take over from that moment, with the boss unhurt by any later throw of the player.
    /// </summary>
    private static void FightOnToTheBoss(Contestant player)
    {
        const int FirstBoss = 2011;
        player.PlayUntil(() =>
        {
            player.GoTo(FindAim(player));
            if (player.Monsters.FirstOrDefault() is { } zombie)
                player.Throw(zombie);
            return player.Monsters.Any(static monster => monster.dataID >= FirstBoss);
        });
    }

    private static bool IsHost(TUnit unit) => unit is { type: UnitType.EVENT, name: not "" };

    [Fact]
    public void InAStoryFriendsHelpOneAnotherUp()
    {
        // The friend gets no orders after joining and so falls sooner or later, while the player
        // keeps circling to stay up.
        var (player, friend) = (new Contestant(_world, RoomMode.STORY1), new Contestant(_world));
        friend.Join(player);
        FightOnToTheBoss(player);
        var start = Contestant.PositionOf(player.Me);
        player.PlayUntil(() =>
        {
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            player.GoTo(start + new Vector3(sin, 0, cos) * 5);
            return friend.Me.dead;
        });
        // A delay in this range means that the friend can still be helped.
        Assert.InRange(friend.Me.rescueDelay, 1, 5);
        player.GoTo(Contestant.PositionOf(friend.Me));
        // Ten seconds are longer than the delay just checked, so bots would have had time to help
        // if they meant to.
        player.PlayFor(10);
        Assert.True(friend.Me.dead); // bots leave it to the player who stands there
        Assert.EndsWith("can help you up.", friend.Record.scoreText);
        Assert.EndsWith("has fallen. Go and pat them to help!", player.Record.scoreText);
        player.Send(new UnitTouched { targetID = friend.Me.id });
        player.PlayFor(0.2f);
        // Once up again, the delay is back at -1.
        Assert.Equal((false, -1), (friend.Me.dead, friend.Me.rescueDelay));
    }

    [Fact]
    public void BotsDefendTheHostOfAStoryWhomThePlayerHasLeft()
    {
        var player = new Contestant(_world, RoomMode.STORY3);
        // Both live outside the callback, because the place found in one turn is used in later
        // ones and in the second loop.
        var (left, farFromHost) = (Vector3.Zero, Vector3.Zero);
        player.PlayUntil(() =>
        {
            // Until the host is seen, the player's last place is noted. Then the aim is 0.3 of the
            // way further from the host: with the player at 0 and the host at 10, it is -3, so 13
            // away.
            if (player.Units.FirstOrDefault(IsHost) is { } host) // it comes some way off
                farFromHost = left + (left - Contestant.PositionOf(host)) * 0.3f;
            else
                left = Contestant.PositionOf(player.Me);
            player.GoTo(FindAim(player));
            if (player.Monsters.FirstOrDefault() is { } zombie)
                player.Throw(zombie);
            // In the first turns there may be no line yet, hence LastOrDefault; the loop below can
            // rely on one.
            return player.Heard.OfType<ShowBriefing>().LastOrDefault()?.text == "Story_3_Chapter_3";
        });
        // The player now only stays away and throws nothing, so the next chapter has to be reached
        // by the bots.
        player.PlayUntil(() =>
        {
            player.GoTo(farFromHost);
            return player.Heard.OfType<ShowBriefing>().Last().text == "Story_3_Chapter_4";
        });
    }

    [Fact]
    public void BotsHelpOneAnotherAgainstTheBossOfAStory()
    {
        var player = new Contestant(_world, RoomMode.STORY3);
        FightOnToTheBoss(player);
        // Throws unless the boss is the only monster.
        var boss = player.Monsters.Single();
        player.PlayFor(8);
        // Forgets the first eight seconds, in which throws from the way here could still land. The
        // player does nothing now, so the blows counted afterwards come from others.
        player.Heard.Clear();
        player.PlayFor(8);
        var helpers = player.Heard.OfType<UnitAttacked>().Where(blow => blow.targetID == boss.id).Select(static blow => blow.attackerID);
        Assert.True(helpers.Distinct().Count() > 1);
    }

    [Fact]
    public void WhoStandsStillBeforeTheBossOfAStoryLoses()
    {
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        // Without a callback the player gets no orders at all.
        player.PlayToTheEnd();
        Assert.Equal(ZimoGameEndType.DEFEAT, player.Game.endGameState);
    }

    [Fact]
    public void TheBotsMayBeatTheBossWhileThePlayerLiesThereForGood()
    {
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        // The server's knockout goes by name, while the unit only knows the player's id.
        var name = player.Record.players.Single(mate => mate.id == player.Me.playerID).@public!.name!;
        player.PlayUntil(() =>
        {
            // Whoever gets up is knocked down again, until the text says that no help is possible
            // any more.
            if (!player.Me.dead)
                PreparedServer.KnockOut(_world.Server, player.Record.id, name);
            return player.Record.scoreText.StartsWith("Nobody can help you up any more!");
        });
        PreparedServer.LetBotWin(_world.Server, player.Record.id);
        player.PlayFor(3);
        // The bots' victory puts the player back on the feet, and the story goes on instead of
        // ending in defeat.
        Assert.Equal((false, Room.State.PLAYING), (player.Me.dead, player.Record.state));
    }

    [Fact]
    public void ACompanionWhoGetsUpInTimeLeavesHope()
    {
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        var me = player.Record.players.Single(mate => mate.id == player.Me.playerID);
        // The companions fall first and the player only six seconds later, so some of them can be
        // up again by then. That is why the text speaks of a knockout and not, as in the test
        // above, of there being nobody left to help.
        foreach (var mate in player.Record.players.Where(mate => mate != me).ToArray())
            PreparedServer.KnockOut(_world.Server, player.Record.id, mate.@public!.name!);
        player.PlayFor(6);
        PreparedServer.KnockOut(_world.Server, player.Record.id, me.@public!.name!);
        player.PlayFor(1);
        Assert.StartsWith("Knocked out!", player.Record.scoreText);
    }

    /// <summary>It used to strike in the same way each time.</summary>
    [Fact]
    public void TheBossOfAStoryStrikesInSeveralWaysAndIsDizzyWhenThatMeetsNobody()
    {
        const int Splash = 3018,
            Landing = 3023,
            Stars = 80500;
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        HashSet<int> circles = [];
        var dizzy = 0;
        while (dizzy < 3)
        {
            player.PlayUntil(() => Circles().Any());
            // Taken before the player moves, since Circles looks at the units of the moment and
            // these soon vanish.
            var kinds = Circles().Select(static unit => unit.dataID).ToHashSet();
            circles.UnionWith(kinds);
            // Twelve blocks away the blow meets nobody, which is what should make the boss dizzy;
            // afterwards the player returns to provoke the next one.
            player.GoTo(Contestant.PositionOf(player.Monsters.Single()) + Vector3.UnitZ * 12);
            player.PlayUntil(() => !Circles().Any());
            player.PlayFor(0.4f);
            if (player.Monsters.Single().buffs?.buffs.Exists(static buff => buff.dataID == Stars) == true)
                dizzy++;
            player.GoTo(Contestant.PositionOf(player.Monsters.Single()));
        }
        // Sorted because a set has no order. Both kinds must have been seen within the rounds it
        // took to make the boss dizzy three times.
        Assert.Equal([Splash, Landing], circles.Order());

        IEnumerable<TUnit> Circles() => player.Units.Where(static unit => unit.dataID is Splash or Landing);
    }

    /// <summary>No button used to lead there.</summary>
    [Fact]
    public void WhoGoesOnFromTheResultOfAnEpisodeThatWasWonGetsToTheNextWithTheOthers()
    {
        var (player, friend) = (new Contestant(_world, RoomMode.STORY1), new Contestant(_world));
        friend.Join(player);
        FightOnToTheBoss(player);
        PreparedServer.LetBotWin(_world.Server, player.Record.id);
        player.PlayUntil(() =>
        {
            player.GoTo(FindAim(player));
            return player.Record.state == Room.State.ENDED;
        });
        player.PlayFor(1);
        Contestant[] both = [player, friend];
        // One after the other, half a second apart: the first opens the way to the next episode
        // and the second must land in the same room. Last picks the newest result, since each has
        // one from joining the first room too.
        var rooms = Array.ConvertAll(both, each =>
        {
            each.Send(new RoomPlayerReady());
            player.PlayFor(0.5f);
            return each.Heard.OfType<JoinRoom.Result>().Last().room!;
        });
        Assert.All(rooms, static room => Assert.Equal(RoomMode.STORY2, room.mode));
        Assert.Equal(rooms[0].id, rooms[1].id);
    }

    [Fact]
    public void TheFallenOfAStoryAreOfferedARevivalOnlyUntilItsEnd()
    {
        var player = new Contestant(_world, RoomMode.STORY1_HARD);
        player.PlayToTheEnd();
        var offers = player.Heard.OfType<ShowUnitDead>().ToArray();
        Assert.True(offers[0].canRespawn);
        // The last message closes the offer if the player still lies there and is an ordinary one
        // otherwise.
        Assert.Equal(player.Me.dead, offers[^1].close); // who stands has closed them already
    }

    /// <summary>
    /// Signs in a second time with the same account and asks the world server, so the score is read
    /// as it was stored and not from the match.
    /// </summary>
    private long ScoreOf(Contestant player, int board)
    {
        var back = _world.Join();
        back.SignIn(player.Account.snsID);
        return back.Ask<GetRankings.Result>(back.World, new GetRankings { type = board }).myRanking!.score;
    }
}
