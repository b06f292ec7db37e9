using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The rules of the server's modes, played by its bots and one player.</summary>
public sealed class ModeTests : IDisposable
{
    private const int Gear = 3011,
        Key = 3012,
        Puff = 3036;

    /// <summary>The state of those who have left an escape.</summary>
    private const int GotOut = 2;

    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    public static TheoryData<int> PartyModes =>
        [
            RoomMode.ZOMBIE_INFECTION,
            RoomMode.ESCAPE,
            RoomMode.TEMPLE,
            RoomMode.NEW_ESCAPE,
            RoomMode.NO_RULE,
            RoomMode.SQUIDGAME,
            RoomMode.JUMP,
            RoomMode.HIDEANDSEEK,
        ];

    [Theory]
    [MemberData(nameof(PartyModes))]
    public void AMatchSaysHowItIsWonAndComesToAnEnd(int mode)
    {
        var player = new Contestant(_world, mode);
        player.ChooseSkill();
        player.PlayToTheEnd();
        Assert.Equal($"ModeHelp_{mode}", player.Heard.OfType<ShowBriefing>().First().text);
        var sounds = player.Heard.OfType<PlaySound>().Select(static sound => sound.soundID!).ToHashSet();
        Assert.Contains("match_start", sounds);
        var mixed = File.ReadAllText(Path.Combine(TestContent.Shipped, "Tables/Sounds.xml"));
        sounds.RemoveWhere(sound => mixed.Contains($"<Name>{sound}</Name>"));
        Assert.All(sounds, static sound =>
            Assert.NotEmpty(Directory.GetFiles(TestContent.Shipped, sound + ".xml", SearchOption.AllDirectories))
        );
        var games = player.Record.players.ConvertAll(each => each.game!);
        Assert.All(games, game => Assert.True(game.gotEXP > 0));
        var verdict = player.Game.endGameState switch
        {
            ZimoGameEndType.DRAW => "A draw",
            ZimoGameEndType.DEFEAT => "You lost",
            _ => "You won!",
        };
        Assert.StartsWith($"{verdict}\n", player.Heard.OfType<SendDirectingLabel>().Last().text);
        Assert.Contains(games, game => game.kills + game.getParts + game.clearTime > 0); // something happened
        Assert.Equal(
            mode is RoomMode.TEMPLE or RoomMode.NO_RULE or RoomMode.ZOMBIE_INFECTION,
            games.Exists(static game => game is { isMVP: true, endGameState: ZimoGameEndType.DEFEAT })
        );

        player.PlayUntil(() => player.Record.state == Room.State.FINAL_READY);
        Assert.DoesNotContain(player.Units, static unit => unit.dataID is Gear or Key); // left over
        player.ChooseSkill();
        player.PlayFor(0.1f);
        Assert.Equal($"ModeHelp_{mode}", player.Heard.OfType<ShowBriefing>().Last().text); // in place of how the last match went
    }

    [Theory]
    [MemberData(nameof(PartyModes))]
    [InlineData(RoomMode.STORY1)]
    public void WhoFollowsAFriendKnowsAndHasWhatTheOthersDo(int mode)
    {
        var friend = new Contestant(_world);
        Contestant[] late = [new(_world), new(_world), new(_world)];
        friend.Open(mode, state: Room.State.FINAL_READY);
        friend.PlayFor(1);
        late[0].Join(friend);
        CompareWithOthers(late[0]);
        Assert.Equal(friend.Heard.OfType<ShowSelectSkill>().Count(), late[0].Heard.OfType<ShowSelectSkill>().Count());
        friend.ChooseSkill();
        late[0].ChooseSkill();
        friend.PlayUntil(() => friend.Record.state == Room.State.PLAYING);
        friend.PlayFor(3);
        CompareWithOthers(late[0]);
        late[1].Join(friend);
        CompareWithOthers(late[1]);
        Assert.Empty(late[1].Heard.OfType<ShowSelectSkill>()); // the others run already
        friend.PlayFor(27);
        late[2].Join(friend);
        CompareWithOthers(late[2]); // by now, some modes have made zombies
        if (mode == RoomMode.STORY1)
            return;
        var rules = $"ModeHelp_{mode}";
        Assert.All([friend, .. late[..2]], player => Assert.Single(player.Heard.OfType<ShowBriefing>(), said => said.text == rules));
        Assert.Equal(mode == RoomMode.NEW_ESCAPE ? "Briefing_Braziers_Zombie" : rules, late[2].Heard.OfType<ShowBriefing>().Last().text);

        void CompareWithOthers(Contestant player)
        {
            friend.PlayFor(0.5f);
            var mates = player.Record.players.Where(mate => mate.id != player.Me.playerID && mate.game!.team == player.Game.team);
            Assert.Contains(KitOf(player, player.Me.playerID), mates.Select(mate => KitOf(player, mate.id)));
        }

        static string KitOf(Contestant reader, long id)
        {
            var game = reader.Record.players.Find(player => player.id == id)!.game!;
            var unit = reader.Units.Single(unit => unit.playerID == id);
            var tasks = string.Join(", ", game.achievements.Select(static task => $"{task.id}/{task.completeParam1}"));
            return $"side {unit.teamTag}, health {unit.maxHP}, walks {unit.moveSpeed > 0}, skills {game.equipSkills.Count}, tasks {tasks}";
        }
    }

    [Fact]
    public void AfterAPlayersFinishTheClockGivesTheBotsAMomentAndTheResultNamesTheBestAndThePlayer()
    {
        const int Grandma = 4010;
        const float Finish = 15;
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        player.PlayFor(45);
        player.PlayUntil(() => player.Units.Single(static unit => unit.dataID == Grandma).dirZ > 0.9f);
        player.GoTo(new Vector3(0, 0, Finish));
        player.PlayFor(0.5f);
        Assert.InRange(player.Heard.OfType<TimerUpdated>().Last().timer, 10, 16);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.PlayFor(0.1f);
        var story = player.Heard.OfType<ShowBriefing>().Last().text!;
        var lines = story.Split('\n');
        Assert.Equal(3, lines[1].Split(", ").Length); // more would cover the podium
        Assert.Single(lines, static line => line.Contains("<color")); // the reader, at whatever place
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
        Assert.Matches($@"<color=#\w+>({player.Record.players.Count}\.\u00A0[^、]*|[^、]*\u00A00%)</color>$", story); // by number only where it is left out
        Assert.Contains("、", story); // each language has its own comma
        Assert.DoesNotContain(", ", story);
    }

    [Fact]
    public void AFinishInTheLastSecondsPutsNoneOnTheClock()
    {
        const int Grandma = 4010;
        const float Finish = 15;
        var player = new Contestant(_world, RoomMode.SQUIDGAME);
        player.PlayFor(140);
        player.PlayUntil(() => player.Units.Single(static unit => unit.dataID == Grandma).dirZ > 0.9f);
        player.GoTo(new Vector3(0, 0, Finish));
        player.PlayFor(0.5f);
        Assert.InRange(player.Heard.OfType<TimerUpdated>().Last().timer, 0, 11);
    }

    [Fact]
    public void WhoComesOutFromBehindTheWashingIsToldBeforeGrandmaSeesIt()
    {
        const int Grandma = 4010;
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
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(1.5f, 0, -8), speed: 3);
            return player.Game.endGameState == ZimoGameEndType.DEFEAT;
        });
        player.PlayFor(5);
        Assert.Equal("Caught! You are out.", player.Record.scoreText);
    }

    [Fact]
    public void EveryOtherMapIsNewToATraveller()
    {
        const int HolidaySnaps = 301;
        var player = new Contestant(_world, RoomMode.PVE_03_1);
        player.Send(new EndGame());
        player.PlayUntil(() => player.Record.state != Room.State.PLAYING);
        player.Open(RoomMode.PVE_HARD_01_1);
        player.Send(new EndGame());
        player.PlayUntil(() =>
            player.Heard.Exists(static said => said is AchievementUpdated { achievement: { id: HolidaySnaps, param1: 2 } })
        );
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void AMapThatComesWithTheGameCanBePlayedAgain(long map)
    {
        var player = new Contestant(_world, RoomMode.CUSTOM, map);
        player.Open(RoomMode.CUSTOM, map);
        Assert.Equal(2, player.Heard.OfType<JoinRoom.Result>().Count(static answer => answer.me != null));
    }

    [Fact]
    public void PartsTurnUpOneAfterTheOtherAndTheNextMatchHasNoneOfThem()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var people = player.Record.players.Count;
        player.PlayFor(11);
        var parts = player.Units.Where(unit => unit.dataID == UnitIDs.PART_BOX);
        Assert.Equal(2, parts.Count());

        Vector3[] left = [];
        player.PlayToTheEnd(() => left = parts.Any() ? [.. parts.Select(Contestant.PlaceOf)] : left);
        Assert.Equal(people, player.Record.players.Count); // no bot came late
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        foreach (var place in left)
        {
            player.GoTo(place);
            player.PlayFor(0.5f);
        }
        Assert.Equal("0", player.Record.scoreText2);
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 13)]
    [InlineData(RoomMode.ESCAPE_EASY, 24)]
    public void ToBeInfectedIsToLose(int mode, float peace)
    {
        var player = new Contestant(_world, mode);
        player.PlayFor(peace);
        Assert.Equal(player.Me.maxHP, player.Me.hp); // the player is left in peace at first
        player.PlayToTheEnd(() =>
        {
            if (
                player.Game.team == Room.TEAM_HUMAN
                && player.Units.FirstOrDefault(unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie
            )
                player.GoTo(Contestant.PlaceOf(zombie));
        });
        Assert.Equal((Room.TEAM_ZOMBIE, ZimoGameEndType.DEFEAT), (player.Game.team, player.Game.endGameState));
        Assert.Equal(Room.TEAM_HUMAN, player.Record.winnerTeam); // the result says that the player has lost
    }

    /// <summary>Also of those whom the player has bitten before another zombie did.</summary>
    [Fact]
    public void AllHearOfEachCatchThatCountsAndTheWinIsNoEscape()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        player.PlayToTheEnd(() =>
        {
            var isZombie = player.Me.teamTag == Room.TEAM_ZOMBIE;
            var foes = player.Units.Where(unit => unit is { dead: false, playerID: not 0 } && unit.teamTag != player.Me.teamTag);
            if (player.Me.dead || foes.MinBy(static foe => foe.hp) is not { } foe)
                return;
            player.GoTo(Contestant.PlaceOf(foe), speed: 5);
            if (isZombie)
                player.Send(new UnitAttacked { targetID = foe.id });
        });
        Assert.InRange(player.Game.kills, 2, 20);
        Assert.Equal(
            player.Game.kills,
            player.Heard.OfType<Say>().Count(say => say.type == SayType.KILL && say.playerID == player.Me.playerID)
        );
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.NotEqual(0, ScoreOf(player, RankingIDs.WEEK_INFECTION));
        Assert.Equal(0, ScoreOf(player, RankingIDs.WEEK_ESCAPE_MODE));
    }

    [Fact]
    public void WhoeverStaysHumanLongestWinsAtOnceAndCatchesDoNot()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        player.PlayFor(12);
        var mates = player.Units.Where(unit => unit is { teamTag: Room.TEAM_HUMAN, playerID: not 0 } && unit.id != player.Me.id);
        foreach (var mate in mates.ToArray())
        {
            Assert.Equal(Room.State.PLAYING, player.Record.state);
            PreparedServer.BiteDown(_world.Server, player.Record.id, mate.playerID);
        }
        player.PlayFor(2);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
        var winner = Assert.Single(player.Record.players, static each => each.game!.endGameState != ZimoGameEndType.DEFEAT);
        Assert.Equal(player.Me.playerID, winner.id);
        Assert.Contains("You stayed human longest", player.Heard.OfType<SendDirectingLabel>().Last().text);
    }

    private long ScoreOf(Contestant player, int board)
    {
        var back = _world.Join();
        back.SignIn(player.Account.snsID);
        return back.Ask<GetRankings.Result>(back.World, new GetRankings { type = board }).myRanking!.score;
    }

    [Fact]
    public void BotsWaitForAPlayerAtTheOpenGateAndWhoIsBittenThereHearsHowNearItWas()
    {
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        var gate = OpenTheGate(player);
        Assert.Contains(player.Heard, static said => said is FieldVariableUpdated { id: 1, value: 1 }); // the school's own door
        for (var second = 0; second < 14; second++)
        {
            KeepAway(player);
            player.PlayFor(1);
        }
        Assert.DoesNotContain(player.Record.players, static mate => mate.game!.modeState1 == GotOut);

        player.PlayToTheEnd(() =>
        {
            if (player.Game.team != Room.TEAM_HUMAN)
                return;
            var zombies = player.Units.Where(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }).Select(Contestant.PlaceOf);
            if (zombies.FirstOrDefault(zombie => Vector3.Distance(zombie, gate) > 4) is var zombie && zombie != default)
                player.GoTo(zombie);
        });
        Assert.Equal((Room.TEAM_ZOMBIE, ZimoGameEndType.DEFEAT), (player.Game.team, player.Game.endGameState)); // for all that it has found
        var story = player.Heard.OfType<SendDirectingLabel>().Single().text;
        Assert.Contains(" bit you ", story);
        Assert.Contains("No human was left inside", story); // the others got out
        var mates = player.Record.players.Where(static mate => mate.game!.modeState1 == GotOut).Select(static mate => mate.@public!.name);
        Assert.All(mates, name => Assert.Contains(player.Heard, said => said is SendCenterLabel label && label.text == $"{name} got out!"));
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.PlayFor(0.1f);
        Assert.Matches(@"^You became a zombie and caught nobody\n.*9", player.Heard.OfType<ShowBriefing>().Last().text);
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
        Assert.True(player.Me.teamTag == Room.TEAM_HUMAN);
        Assert.DoesNotContain(player.Units, static unit => unit.buffs?.buffs.Exists(static buff => buff.dataID == Scent) == true);
    }

    [Fact]
    public void WhoIsOutIsNoLongerToldToRunNorToStayHuman()
    {
        const int StayHuman = 51;
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        var gate = OpenTheGate(player);
        player.PlayUntil(() =>
        {
            player.GoTo(gate);
            return player.Game.modeState1 == GotOut;
        });
        Assert.Equal("You are out, so you win. Rewards come at the end!", player.Record.scoreText);
        var task = player.Game.achievements.Single(static task => task.id == StayHuman);
        Assert.Equal(task.completeParam1, task.param1);

        player.PlayToTheEnd();
        var areAllOut = player.Record.players.TrueForAll(static mate =>
            mate.game!.team == Room.TEAM_ZOMBIE || mate.game.modeState1 == GotOut
        );
        Assert.Contains(
            areAllOut ? "\nNo human was left inside" : "\nSome were too slow to follow you",
            player.Heard.OfType<SendDirectingLabel>().Last().text
        );
    }

    /// <summary>Gives its place.</summary>
    private static Vector3 OpenTheGate(Contestant player)
    {
        const int Light = 3029;
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit.dataID is Gear or Key) is { } find)
            {
                player.GoTo(Contestant.PlaceOf(find));
                player.Send(new ObjectTouched { name = "find" });
            }
            else
                KeepAway(player); // until the next key turns up
            return player.Units.Any(static unit => unit.dataID == Light);
        });
        return Contestant.PlaceOf(player.Units.Single(static unit => unit.dataID == Light));
    }

    private static void KeepAway(Contestant player)
    {
        var pack = player.Units.Where(static unit => unit.teamTag == Room.TEAM_ZOMBIE).Select(Contestant.PlaceOf).ToArray();
        var inside = WalkPlan.Read("school")!.Free.Where(static place => place.Z > -6); // who waits beside the gate is out when it opens
        if (pack.Length > 0)
            player.GoTo(inside.MaxBy(place => pack.Min(zombie => Vector3.Distance(zombie, place))));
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
            var find = Contestant.PlaceOf(thing);
            var behind = plan.Free.FirstOrDefault(place => Vector3.Distance(place, find) < 6 && !plan.LeadsStraight(place, find));
            player.GoTo(behind == default ? find : behind);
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
        Assert.Equal(0, Ask());
        player.PlayUntil(() => Gaps().Any());
        player.GoTo(Gaps().First());
        Assert.Equal(1, Ask());
        player.Heard.Clear();
        player.Send(new ObjectTouchStarted { name = "find" }); // the zombie is gone, and so is the order to drive it off
        player.PlayFor(0.1f);
        Assert.Contains(player.Heard.OfType<SendCenterLabel>(), static label => string.IsNullOrEmpty(label.text));

        int Ask()
        {
            player.Send(new GetObjectState { name = "find" });
            player.PlayFor(0.1f);
            return player.Heard.OfType<GetObjectState.Result>().Last().state;
        }

        IEnumerable<Vector3> Gaps() =>
            player
                .Units.Where(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false })
                .SelectMany(static zombie =>
                    new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ }.Select(way => Contestant.PlaceOf(zombie) + way / 2) // on its side
                )
                .Where(place => !plan.IsFree(place.X, place.Z));
    }

    [Fact]
    public void WhoStrikesAZombieLetsGoOfTheFind()
    {
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        player.PlayFor(15); // nothing hurts a zombie that has just woken
        player.GoTo(Contestant.PlaceOf(player.Units.First(static unit => unit.dataID == Gear)));
        player.Send(new ObjectTouchStarted { name = "find" });
        player.PlayFor(0.1f);
        Assert.Empty(player.Heard.OfType<ObjectTouchBlocked>());
        var zombie = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false });
        player.GoTo(Contestant.PlaceOf(zombie)); // sooner than it comes by itself
        player.Send(new UnitAttacked { targetID = zombie.id });
        player.PlayFor(0.1f);
        Assert.Single(player.Heard.OfType<ObjectTouchBlocked>());
    }

    [Fact]
    public void FriendsFetchWhatIsFarFromThePlayerAndDoNotRepeatThemselves()
    {
        var player = new Contestant(_world, RoomMode.ESCAPE);
        while (player.Record.state == Room.State.PLAYING && player.Record.objectiveParam2 < 3)
        {
            var gears = player.Units.Where(static unit => unit.dataID == Gear).Select(Contestant.PlaceOf).ToArray();
            player.GoTo(gears[0] + Vector3.UnitX); // and does nothing there
            player.PlayFor(0.5f);
        }
        Assert.Contains(player.Record.players, static mate => mate.game!.getParts > 0);
        var lines = player.Heard.OfType<Say>().Where(static said => said.type != SayType.KILL && said.text[0] != '/');
        Assert.All(lines.CountBy(static said => said.text), static line => Assert.InRange(line.Value, 1, 2));
    }

    [Fact]
    public void NoBotStandsAboutWhileAHumanRuns()
    {
        const float LongestStand = 20,
            AtThePlayer = 3; // busy there
        var player = new Contestant(_world, RoomMode.ESCAPE_EASY);
        var stands = new Dictionary<long, (Vector3 Place, float Since)>();
        player.PlayFor(12);
        player.PlayToTheEnd(() =>
        {
            if (
                player.Game.team == Room.TEAM_HUMAN
                && player.Units.FirstOrDefault(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie
            )
                player.GoTo(Contestant.PlaceOf(zombie));
            foreach (var bot in player.Units.Where(unit => unit.type == UnitType.PLAYER && unit.id != player.Me.id))
            {
                var place = Contestant.PlaceOf(bot);
                var isBusy = Vector3.Distance(place, Contestant.PlaceOf(player.Me)) < AtThePlayer;
                if (bot.dead || isBusy || !stands.TryGetValue(bot.id, out var stand) || Vector3.Distance(stand.Place, place) > 0.5f)
                    stands[bot.id] = (place, player.Seconds);
                else
                    Assert.True(player.Seconds < stand.Since + LongestStand, $"{bot.name} stands at {place}.");
            }
        });
    }

    [Fact]
    public void NobodyIsBittenInTheLamplightUntilTheZombiesAreUsedToIt()
    {
        const int LampRing = 3050;
        var lamp = new Vector3(0, 0, -11);
        var player = new Contestant(_world, RoomMode.ESCAPE);
        player.GoTo(lamp);
        var began = player.Seconds;
        do
        {
            player.PlayFor(1);
            Assert.Equal(player.Me.maxHP, player.Me.hp);
        } while (player.Units.Any(unit => unit.dataID == LampRing && Vector3.Distance(Contestant.PlaceOf(unit), lamp) < 1));
        Assert.InRange(player.Seconds - began, 15, 25);
        player.PlayUntil(() => player.Me.hp < player.Me.maxHP);
    }

    [Theory]
    [InlineData(RoomMode.TEMPLE, 2.2f)]
    [InlineData(RoomMode.NO_RULE, -1f)]
    public void WhoWaitsForAFoeLooksAtTheFight(int mode, float lowest)
    {
        const float LongestLookAway = 3;
        var player = new Contestant(_world, mode);
        var seen = new Dictionary<long, (Vector3 Place, float At)>();
        player.PlayToTheEnd(() =>
        {
            TUnit[] all = [.. player.Units.Where(unit => unit is { type: UnitType.PLAYER, dead: false } && unit.posY > lowest)];
            foreach (var unit in all.Where(unit => unit != player.Me))
            {
                var place = Contestant.PlaceOf(unit);
                var ways = all.Where(foe => foe.teamTag != unit.teamTag).Select(foe => Contestant.PlaceOf(foe) - place).ToArray();
                var looks = ways.Length == 0 || ways.Any(way => Vector3.Dot(way, new Vector3(unit.dirX, 0, unit.dirZ)) > 0);
                if (looks || !seen.TryGetValue(unit.id, out var stop) || Vector3.Distance(place, stop.Place) > 0.5f)
                    seen[unit.id] = stop = (place, player.Seconds);
                Assert.True(player.Seconds - stop.At < LongestLookAway, $"{unit.name} looks away at {place}");
            }
        });
    }

    /// <summary>There is a body's width between the houses of the town and its edge, and no way there on the bots' plan.</summary>
    [Theory]
    [InlineData(-10.5f)]
    [InlineData(-6.25f)]
    public void ZombiesLeapAtWhoStandsInAGap(float x)
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var gap = new Vector3(x, 0, -9.5f);
        Assert.False(WalkPlan.Read("town")!.IsFree(gap.X, gap.Z));
        player.GoTo(gap);
        player.PlayFor(75);
        Assert.Equal((uint)Room.TEAM_ZOMBIE, player.Me.teamTag);
    }

    /// <summary>Zombies would rather strike before the player's eyes, where there is no room here.</summary>
    [Fact]
    public void WhoLooksIntoACornerIsBittenFromBehind()
    {
        const int Shooting = 4;
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var corner = WalkPlan.Read("town")!.Free.MaxBy(static place => place.X + place.Z);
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
        player.PlayFor(75);
        Assert.Equal((uint)Room.TEAM_ZOMBIE, player.Me.teamTag);
    }

    [Fact]
    public void OnlyTheMakerOfAMapIsToldToPublishIt()
    {
        const int Light = 3029; // at the end of the way
        var (maker, friend) = (new Contestant(_world), new Contestant(_world));
        var map = maker.Ask<CreateCustomMap.Result>(new CreateCustomMap { name = "Sock Hill", mode = RoomMode.NO_RULE }).mapID;
        maker.Open(RoomMode.CUSTOM, map, builds: true);
        friend.Join(maker);
        maker.GoTo(Contestant.PlaceOf(maker.Units.First(static unit => unit.dataID == Light)));
        maker.PlayUntil(() => maker.Record.state != Room.State.PLAYING);
        Assert.Equal((true, false), (IsToldToPublish(maker), IsToldToPublish(friend)));

        static bool IsToldToPublish(Contestant player) => player.Heard.OfType<SendDirectingLabel>().Last().text.Contains("Publish it");
    }

    /// <summary>One foe comes for the player, who leads it about. The friend whom it would have fought gets another.</summary>
    [Fact]
    public void NobodyStandsAboutInABrawl()
    {
        const int GrandmasLawn = 1;
        var player = new Contestant(_world, RoomMode.CUSTOM, GrandmasLawn);
        var fighters = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me).ToLookup(unit => IsFoe(unit));
        var rival = fighters[true].First();
        Vector3[] corners = [Contestant.PlaceOf(rival), Contestant.PlaceOf(rival) + 6 * Vector3.UnitX];
        player.GoTo(corners[0]);
        while (player.Seconds < 60)
        {
            if (fighters[true].Any(foe => Vector3.Distance(Contestant.PlaceOf(foe), Contestant.PlaceOf(player.Me)) < 3))
                player.GoTo(corners.MaxBy(corner => Vector3.Distance(corner, Contestant.PlaceOf(player.Me))));
            player.PlayFor(0.2f);
        }
        var strikers = player.Heard.OfType<UnitAttacked>().Select(static hit => hit.attackerID).ToHashSet();
        Assert.All(fighters[false], friend => Assert.Contains(friend.id, strikers));
        Assert.All(fighters[true].Skip(1), foe => Assert.Contains(foe.id, strikers));

        bool IsFoe(TUnit unit) => unit.teamTag != player.Me.teamTag;
    }

    [Fact]
    public void AFoeGivesWayToAPlayerWhoRunsIntoIt()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1); // nobody else fights there
        player.PlayUntil(() => player.Monsters.Any());
        var foe = player.Monsters.First();
        player.GoTo(Contestant.PlaceOf(foe));
        player.PlayFor(0.5f);
        Assert.InRange(Vector3.Distance(Contestant.PlaceOf(foe), Contestant.PlaceOf(player.Me)), 1.4f, 3);
    }

    [Fact]
    public void AHumansFireCountsTowardsTheGateAndAZombieHearsWhatElseToDo()
    {
        const int ColdBrazier = 3020,
            GlowingBrazier = 3022,
            LightFires = 8;
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.GoTo(Contestant.PlaceOf(player.Units.First(static unit => unit.dataID == ColdBrazier)));
        player.PlayUntil(() =>
            player.Heard.Exists(static said => said is ModeAchievementUpdated { achievement: { id: LightFires, param1: 1 } })
        );
        Assert.DoesNotContain(player.Heard, static said => said is ShowBriefing { text: "Briefing_Braziers_Zombie" });

        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie)
                player.GoTo(Contestant.PlaceOf(zombie));
            return player.Heard.Exists(static said => said is ShowBriefing { text: "Briefing_Braziers_Zombie" });
        });
        var record = player.Heard.OfType<RoomPlayerUpdated>().Last(said => said.player!.id == player.Me.playerID).player!;
        Assert.DoesNotContain(record.game!.achievements, static task => task.id == LightFires);

        player.Heard.Clear();
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit.dataID == GlowingBrazier) is { } fire)
                player.GoTo(Contestant.PlaceOf(fire));
            return player.Heard.Exists(static said => said is SendCenterLabel label && label.text.Contains("embers"));
        });
        Assert.DoesNotContain(player.Heard, static said => said is SendCenterLabel label && label.text.Contains("Chase them away"));

        player.PlayUntil(() => player.Heard.Exists(static said => said is SendDirectingLabel end && end.text.Contains("\nYou helped at ")));
    }

    [Fact]
    public void HumansWithoutAPlayerLightTheFiresOrFallThere()
    {
        const int Fires = 4,
            FirstBurning = 3046;
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie)
                player.GoTo(Contestant.PlaceOf(zombie));
            return player.Game.team == Room.TEAM_ZOMBIE;
        });
        player.PlayToTheEnd(); // the player does nothing
        Assert.True(
            player.Units.Count(static unit => unit.dataID is >= FirstBurning and < FirstBurning + 4) == Fires
                || player.Record.players.Count(static person => person.game!.modeState1 == 0) <= 1, // the last one is listed as a human
            player.Record.scoreText
        );
    }

    [Fact]
    public void AMatchWaitsForWhoChoosesASkillAndThenSaysHowItIsWon()
    {
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.FINAL_READY);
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
    public void NewsOvertakesHintsAndWhatIsNoLongerTrueIsNotSaid() =>
        Assert.Equal(
            [
                "Step into the ring!",
                "The way out is open! Run to its light.",
                "You are a zombie now! Catch somebody to win.",
                "A new light! Catch somebody there.",
                "You caught Ann, and that wins! Each more earns EXP.",
                "A new light! Catch somebody there.",
            ],
            CaptionSurvey.Play()
        );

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
        Assert.Equal(Sprint, Assert.Single(player.Heard.OfType<ShowSelectSkill>()).dataIDs[0]);
    }

    /// <summary>Humans without a player used to light it nearly as fast in spite of that.</summary>
    [Fact]
    public void AZombieInTheRingHoldsTheFireBack()
    {
        const int FirstSign = 3031,
            FirstBurning = 3046;
        Assert.True(CountFires(guards: true) < CountFires(guards: false));

        static int CountFires(bool guards)
        {
            using var world = new TestWorld();
            var player = new Contestant(world, RoomMode.NEW_ESCAPE);
            player.PlayUntil(() =>
            {
                if (player.Units.FirstOrDefault(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie)
                    player.GoTo(Contestant.PlaceOf(zombie));
                return player.Game.team == Room.TEAM_ZOMBIE;
            });
            var end = player.Seconds + 70;
            player.PlayUntil(() =>
            {
                if (guards && player.Units.FirstOrDefault(static unit => unit.dataID is >= FirstSign and < FirstSign + 4) is { } sign)
                    player.GoTo(Contestant.PlaceOf(sign));
                return player.Seconds >= end;
            });
            return player.Units.Count(static unit => unit.dataID is >= FirstBurning and < FirstBurning + 4);
        }
    }

    [Fact]
    public void ALineIsRoundZombiesWhoCanBiteAndHeartsAreAboveThoseWhoAreHurt()
    {
        const int Stench = 15,
            Dazzled = 11,
            OneHeart = 18,
            TwoHearts = 19;
        var (fallen, hurt) = (0, 0);
        var player = new Contestant(_world, RoomMode.NEW_ESCAPE);
        player.PlayToTheEnd(() =>
        {
            foreach (var zombie in player.Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_ZOMBIE }))
            {
                fallen += zombie.dead ? 1 : 0;
                Assert.NotEqual(zombie.dead, zombie.buffs!.buffs.Exists(static buff => buff.dataID is Stench or Dazzled));
                var isHurt = zombie is { dead: false, hp: <= 40 };
                hurt += isHurt ? 1 : 0;
                Assert.Equal(isHurt, zombie.buffs.buffs.Exists(static buff => buff.dataID is OneHeart or TwoHearts));
            }
        });
        Assert.NotEqual(0, fallen);
        Assert.NotEqual(0, hurt);
    }

    [Theory]
    [InlineData(RoomMode.SQUIDGAME)]
    [InlineData(RoomMode.JUMP)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    public void WhoMayNotStrikeHoldsNothingToAimWith(int mode)
    {
        var player = new Contestant(_world, mode);
        Assert.All(player.Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN }), static unit =>
            Assert.Null(unit.clothes!.weapon)
        );
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.All(player.Record.players, static each => Assert.Equal(0, each.game!.storyWeaponDataID)); // nor does the result show any
        player.PlayUntil(() => player.Record.state == Room.State.IDLE);
        Assert.NotNull(player.Me.clothes!.weapon);
    }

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
        const int Boss = 2011;
        var player = new Contestant(_world, mode);
        var start = Contestant.PlaceOf(player.Me);
        var errand = 0f;
        player.PlayToTheEnd(() =>
        {
            if (player.Units.FirstOrDefault(IsHost) is { } host)
                errand = Math.Max(errand, Vector3.Distance(Contestant.PlaceOf(host), Contestant.PlaceOf(player.Me)));
            var foe = player.Monsters.MaxBy(monster => monster.maxHP);
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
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
        var lines = player.Heard.OfType<ShowBriefing>().Select(line => line.text).TakeWhile(static line => line != "").ToArray();
        var texts = File.ReadAllText(Path.Combine(TestContent.Shipped, "Strings/Modes.xml"));
        Assert.Equal(count, lines.Distinct().Count());
        Assert.All(lines, key => Assert.Contains($"Key=\"{key}\"", texts));
        player.PlayFor(0.1f);
        Assert.Matches("^(Next episode|You had the most)", player.Heard.OfType<ShowBriefing>().Last().text); // beside the result

        Assert.Equal(player.Record.completeTime * 1000, ScoreOf(player, RankingIDs.WEEK_STORY_MODE));
        Assert.NotEqual(0, player.Record.completeTime);
    }

    [Fact]
    public void TheStolenBunGoesBackOnAPlayersHead()
    {
        const int Bun = 51013,
            Boss = 2011;
        var player = new Contestant(_world, RoomMode.STORY1);
        var own = player.Me.clothes!.hat?.dataID;
        FightOnToTheBoss(player);
        var start = Contestant.PlaceOf(player.Me);
        player.PlayUntil(() =>
        {
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            player.GoTo(start + new Vector3(sin, 0, cos) * 5);
            if (player.Monsters.MaxBy(static monster => monster.maxHP) is { } foe)
                player.Throw(foe);
            return player.Units.Any(IsHost) && player.Monsters.All(static monster => monster.dataID < Boss);
        });
        Assert.Equal(Bun, player.Me.clothes!.hat?.dataID);
        var besideHost = new Vector3(-1, 0, -3);
        player.PlayUntil(() =>
        {
            if (player.Heard.OfType<ShowBriefing>().Last().text == "Story_1_Chapter_4")
                return true;
            PreparedServer.PutBots(_world.Server, player.Record.id, besideHost);
            player.GoTo(FindAim(player));
            return false;
        });
        Assert.Equal(besideHost, Contestant.PlaceOf(player.Me)); // in the picture, though bots were in the way
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayToTheEnd();
        Assert.Equal(own, player.Me.clothes!.hat?.dataID);
        Assert.Equal(ZimoGameEndType.VICTORY, player.Game.endGameState); // though the time ran out in the last scene
    }

    /// <summary>What a story has lying about, or else its host when the host waits.</summary>
    private static Vector3 FindAim(Contestant player) =>
        Contestant.PlaceOf(
            player.Units.FirstOrDefault(static unit => unit.dataID is >= 3015 and <= 3017)
                ?? player.Units.FirstOrDefault(IsHost)
                ?? player.Me
        );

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
        var (player, friend) = (new Contestant(_world, RoomMode.STORY1), new Contestant(_world));
        friend.Join(player);
        FightOnToTheBoss(player);
        var start = Contestant.PlaceOf(player.Me);
        player.PlayUntil(() =>
        {
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            player.GoTo(start + new Vector3(sin, 0, cos) * 5);
            return friend.Me.dead;
        });
        Assert.InRange(friend.Me.rescueDelay, 1, 5);
        player.GoTo(Contestant.PlaceOf(friend.Me));
        player.PlayFor(10);
        Assert.True(friend.Me.dead); // bots leave it to the player who stands there
        Assert.EndsWith("is beside you and can help you up.", friend.Record.scoreText);
        Assert.EndsWith("has fallen. Go and pat them to help!", player.Record.scoreText);
        player.Send(new UnitTouched { targetID = friend.Me.id });
        player.PlayFor(0.2f);
        Assert.Equal((false, -1), (friend.Me.dead, friend.Me.rescueDelay));
    }

    [Fact]
    public void BotsDefendTheHostOfAStoryWhomThePlayerHasLeft()
    {
        var player = new Contestant(_world, RoomMode.STORY3);
        var (left, farFromHost) = (Vector3.Zero, Vector3.Zero);
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(IsHost) is { } host) // it comes some way off
                farFromHost = left + (left - Contestant.PlaceOf(host)) * 0.3f;
            else
                left = Contestant.PlaceOf(player.Me);
            player.GoTo(FindAim(player));
            if (player.Monsters.FirstOrDefault() is { } zombie)
                player.Throw(zombie);
            return player.Heard.OfType<ShowBriefing>().LastOrDefault()?.text == "Story_3_Chapter_3";
        });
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
        var boss = player.Monsters.Single();
        player.PlayFor(8);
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
        player.PlayToTheEnd();
        Assert.Equal(ZimoGameEndType.DEFEAT, player.Game.endGameState);
    }

    [Fact]
    public void TheBotsMayBeatTheBossWhileThePlayerLiesThereForGood()
    {
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        var name = player.Record.players.Single(mate => mate.id == player.Me.playerID).@public!.name!;
        player.PlayUntil(() =>
        {
            if (!player.Me.dead)
                PreparedServer.KnockOut(_world.Server, player.Record.id, name);
            return player.Record.scoreText.StartsWith("Nobody can help you up any more!");
        });
        PreparedServer.LetBotWin(_world.Server, player.Record.id);
        player.PlayFor(3);
        Assert.Equal((false, Room.State.PLAYING), (player.Me.dead, player.Record.state));
    }

    [Fact]
    public void ACompanionWhoGetsUpInTimeLeavesHope()
    {
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        var me = player.Record.players.Single(mate => mate.id == player.Me.playerID);
        foreach (var mate in player.Record.players.Where(mate => mate != me).ToArray())
            PreparedServer.KnockOut(_world.Server, player.Record.id, mate.@public!.name!);
        player.PlayFor(6);
        PreparedServer.KnockOut(_world.Server, player.Record.id, me.@public!.name!);
        player.PlayFor(1);
        Assert.StartsWith("Knocked out!", player.Record.scoreText);
    }

    [Fact]
    public void TheBossOfAStoryIsDizzyAfterEachStrikeThatMeetsNoPlayer()
    {
        const int Circle = 3023,
            Stars = 80500;
        var player = new Contestant(_world, RoomMode.STORY1);
        FightOnToTheBoss(player);
        var angryStrikes = 0;
        while (angryStrikes < 4)
        {
            player.PlayUntil(() =>
            {
                player.GoTo(Contestant.PlaceOf(player.Monsters.Single()));
                return player.Units.Any(static unit => unit.dataID == Circle);
            });
            player.GoTo(Contestant.PlaceOf(player.Units.Single(static unit => unit.dataID == Circle)) + new Vector3(4, 0, 0));
            player.PlayUntil(() => player.Units.All(static unit => unit.dataID != Circle));
            player.PlayFor(0.2f);
            var boss = player.Monsters.Single();
            Assert.True(boss.buffs!.buffs.Exists(static buff => buff.dataID == Stars), $"It has {boss.hp} of {boss.maxHP} health.");
            if (boss.hp * 2 <= boss.maxHP)
                angryStrikes++;
            else
                player.Throw(boss);
        }
    }

    [Fact]
    public void TheFallenOfAStoryAreOfferedARevivalOnlyUntilItsEnd()
    {
        var player = new Contestant(_world, RoomMode.STORY1_HARD);
        player.PlayToTheEnd();
        var offers = player.Heard.OfType<ShowUnitDead>().ToArray();
        Assert.True(offers[0].canRespawn);
        Assert.Equal(player.Me.dead, offers[^1].close); // who stands has closed them already
    }

    [Theory]
    [InlineData(false, ZimoGameEndType.DEFEAT, false, RoomMode.PVE_01_1)]
    [InlineData(true, ZimoGameEndType.VICTORY, false, RoomMode.PVE_01_2)]
    [InlineData(true, ZimoGameEndType.VICTORY, true, RoomMode.PVE_01_1)] // chosen from the list
    public void TheKitchenIsWonOnlyOnTheMoveAndLeadsToTheNext(bool dodges, int endState, bool goesHome, int next)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        Assert.Single(player.Record.players);
        PlayKitchen(player, dodges);
        Assert.Equal(endState, player.Game.endGameState);

        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.Send(new LeaveRoom());
        if (goesHome)
            player.Send(new JoinLastRoom());
        player.Send(new JoinRoom { id = RoomMode.PVE_01_1 + Constants.QUICK_JOIN_ROOM_ID });
        player.PlayFor(1);
        Assert.Equal(next, player.Heard.OfType<JoinRoom.Result>().Last().room!.mode);

        const int MelonEmblem = 65004;
        var bag = _world.Join().SignIn(player.Account.snsID).player!.privateBag!.items;
        Assert.Equal(dodges, bag.Exists(item => item.dataID == MelonEmblem));
    }

    /// <summary>A town stands still without players, and what was due there meanwhile used to be said all at once.</summary>
    [Fact]
    public void WhoComesBackToATownIsNotMetByAllTalkingAtOnce()
    {
        using var world = new TestWorld(botRooms: 1);
        var player = new Contestant(world);
        for (var visit = 0; visit < 3; visit++)
        {
            player.Heard.Clear();
            player.Send(new JoinRoom { id = RoomMode.TOWN + Constants.QUICK_JOIN_ROOM_ID });
            player.PlayFor(2);
            Assert.InRange(player.Heard.OfType<Say>().Count(static line => line.playerID != 0), 0, 3);
            player.Send(new LeaveRoom());
            player.PlayFor(120);
        }
    }

    [Fact]
    public void OnlyTheWinThatOpensTheNextKitchenSaysSo()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        Assert.StartsWith("“Hot Kitchen” is open now!", WinAndRead());
        player.Send(new LeaveRoom());
        player.Open(RoomMode.PVE_01_1);
        Assert.Equal("Next stage: Hot Kitchen", WinAndRead());

        string WinAndRead()
        {
            PlayKitchen(player, dodges: true);
            player.PlayUntil(() => player.Record.state == Room.State.ENDED);
            player.PlayFor(0.1f);
            return player.Heard.OfType<ShowBriefing>().Last().text!;
        }
    }

    private static void PlayKitchen(Contestant player, bool dodges)
    {
        var start = Contestant.PlaceOf(player.Me);
        player.PlayToTheEnd(() =>
        {
            ChooseBonus(player);
            if (dodges)
                Walk(player, start);
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
        });
    }

    private static IEnumerable<ClearStage> Offers(Contestant player) =>
        player.Heard.OfType<ClearStage>().Where(static cleared => cleared.buff_1 > 0);

    /// <summary>The next wave waits for that.</summary>
    private static void ChooseBonus(Contestant player)
    {
        if (Offers(player).LastOrDefault() is { } offer)
            player.Send(new SetAddBuff { buffID = offer.buff_1 });
    }

    private static void ClearStages(Contestant player, int count)
    {
        var start = Contestant.PlaceOf(player.Me);
        while (Offers(player).Count() < count)
        {
            Walk(player, start);
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
            ChooseBonus(player);
            player.PlayFor(0.2f);
        }
    }

    private static void Walk(Contestant player, Vector3 around)
    {
        var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
        player.GoTo(around + new Vector3(sin, 0, cos) * 5);
    }

    [Theory]
    [InlineData(RoomMode.PVE_01_1, 80501)] // blows do little to them
    [InlineData(RoomMode.PVE_02_2, 80502)] // quick ones
    [InlineData(RoomMode.PVE_04_1, 80503)] // they burst
    public void MonstersOfAKitchenWearTheirTrick(int mode, int buff)
    {
        var player = new Contestant(_world, mode);
        player.PlayUntil(() => player.Monsters.Any());
        Assert.Equal([buff], player.Monsters.First().buffs!.buffs.Select(static each => each.dataID));
    }

    [Fact]
    public void WhatComesDownOnThePlayerFellsTheFoeNearby()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        UnitAttacked? blow = null;
        player.PlayUntil(() => (blow = player.Heard.OfType<UnitAttacked>().FirstOrDefault(hit => hit.attackerID == player.Me.id)) != null);
        Assert.True(player.Me.hp < player.Me.maxHP);
        Assert.Equal(player.Units.Single(foe => foe.id == blow!.targetID).maxHP, blow!.damage); // foes come to who stands there
    }

    [Theory]
    [InlineData(RoomMode.PVE_01_1, true, false, false)]
    [InlineData(RoomMode.PVE_01_1, true, true, true)]
    [InlineData(RoomMode.PVE_01_1, false, false, true)]
    [InlineData(RoomMode.PVE_HARD_01_1, false, false, false)] // it strikes again before that
    public void TheBossHurtsThoseWhoStayWhereItLandsOrIsDizzy(int mode, bool stays, bool dashes, bool isDizzy)
    {
        const int Boss = 302,
            Circle = 3023,
            Stars = 80500;
        var player = new Contestant(_world, mode);
        var start = Contestant.PlaceOf(player.Me);
        while (player.Units.All(unit => unit.dataID != Circle))
        {
            ChooseBonus(player);
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            var boss = player.Monsters.FirstOrDefault(monster => monster.dataID == Boss);
            player.GoTo(boss == null ? start + new Vector3(sin, 0, cos) * 5 : Contestant.PlaceOf(boss));
            if (player.Monsters.FirstOrDefault(monster => monster.dataID != Boss) is { } other)
                player.Throw(other);
            player.PlayFor(0.5f);
        }
        player.Heard.Clear(); // the waves may have hurt, too
        if (!stays)
            player.GoTo(Contestant.PlaceOf(player.Units.Single(unit => unit.dataID == Circle)) + new Vector3(4, 0, 0));
        if (dashes)
            player.Send(new UnitShotSkill { dataSkillID = 19 });
        player.PlayUntil(() => player.Units.All(unit => unit.dataID != Circle));
        player.PlayFor(0.2f);
        Assert.Equal(
            stays && !dashes,
            player.Heard.OfType<SendCenterLabel>().Any(label => label.text.StartsWith("Ouch!", StringComparison.Ordinal))
        );
        var struck = player.Monsters.Single(static monster => monster.dataID == Boss);
        Assert.Equal(isDizzy, struck.buffs?.buffs.Exists(static buff => buff.dataID == Stars) == true);
        Assert.Equal(isDizzy, player.Record.scoreText.StartsWith("It is dizzy!", StringComparison.Ordinal));
        if (!isDizzy)
            return;
        var health = struck.hp;
        player.Send(new ZombieTransforms()); // whatever the weapon was, this one does not shoot
        player.GoTo(Contestant.PlaceOf(struck) + new Vector3(4.8f, 0, 0)); // near enough to its side
        player.Send(new UnitAttacked { targetID = struck.id });
        player.PlayFor(0.2f);
        Assert.True(player.Monsters.Single(static monster => monster.dataID == Boss).hp < health);
    }

    /// <summary>Who fights by himself strikes the nearest foe, and a dizzy boss is to be that one.</summary>
    [Fact]
    public void HelpersRunFromThePlayerWhileTheirBossIsDizzy()
    {
        const int Boss = 302,
            Circle = 3023;
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        var helpers = player.Monsters.Where(static monster => monster.dataID != Boss);
        ClearStages(player, 4);
        player.PlayUntil(() =>
        {
            ChooseBonus(player);
            if (player.Units.FirstOrDefault(static unit => unit.dataID == Circle) is { } circle)
                player.GoTo(Contestant.PlaceOf(circle) - Vector3.UnitX * (4.5f * MathF.Sign(circle.posX))); // just out of it
            else if (player.Monsters.FirstOrDefault(static monster => monster.dataID == Boss) is { } boss)
            {
                player.GoTo(Contestant.PlaceOf(boss));
                if (!helpers.Any())
                    player.Throw(boss);
            }
            return helpers.Count() > 1 && player.Record.scoreText.StartsWith("It is dizzy!", StringComparison.Ordinal);
        });
        player.PlayFor(0.8f);
        Assert.Equal(Boss, player.Monsters.MinBy(Away)!.dataID);

        float Away(TUnit monster) => Vector3.Distance(Contestant.PlaceOf(monster), Contestant.PlaceOf(player.Me));
    }

    /// <summary>At a wall, as monsters would rather come from before the camera, and from the left and the right in turn.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(8, 2)]
    [InlineData(-8, 2)]
    public void NoMonsterOfAKitchenComesOnTopOfThePlayer(float x, float z)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_2);
        if (x != 0)
            player.GoTo(new Vector3(x, 0, z));
        HashSet<long> known = [];
        player.PlayUntil(() =>
        {
            foreach (var monster in player.Monsters.Where(monster => known.Add(monster.id)))
                Assert.True(Vector3.Distance(Contestant.PlaceOf(monster), Contestant.PlaceOf(player.Me)) > 4);
            return known.Count == 4;
        });
    }

    /// <summary>It sees the player past the corner, and a wave does not end without it.</summary>
    [Fact]
    public void NoMonsterStaysAtTheCornerOfATable()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.GoTo(new Vector3(6.7f, 0, -4.1f)); // lures them to the other side of the table
        player.PlayUntil(() => Nearest() is { } monster && DistanceTo(monster) < 3);
        player.GoTo(new Vector3(2.87f, 0, 5.1f));
        var end = player.Seconds + 30;
        player.PlayUntil(() =>
        {
            if (Nearest() is { } monster && DistanceTo(monster) < 3.5f)
                player.Send(new UnitAttacked { targetID = monster.id });
            return player.Seconds > end || player.Heard.OfType<ClearStage>().Any();
        });
        Assert.True(player.Seconds < end);

        TUnit? Nearest() => player.Monsters.MinBy(DistanceTo);
        float DistanceTo(TUnit monster) => Vector3.Distance(Contestant.PlaceOf(monster), Contestant.PlaceOf(player.Me));
    }

    [Fact]
    public void TheRestOfAZombiesTimeIsKeptForTheNextWave()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        var human = player.Me.dataID;
        ClearStages(player, 2);
        player.Send(new ZombieTransforms());
        player.PlayFor(0.2f);
        Assert.NotEqual(human, player.Me.dataID);

        ClearStages(player, 3);
        Assert.Equal(human, player.Me.dataID);
        Assert.InRange(player.Heard.OfType<ClearStage>().Last().zombieGauge, 51, 100); // more than a wave brings
    }

    [Fact]
    public void QuickBootsWearOffAZombieToo()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        ClearStages(player, 2);
        var (human, usual) = (player.Me.dataID, player.Me.moveSpeed);
        player.Send(new UnitShotSkill { dataSkillID = 18 });
        player.Send(new ZombieTransforms());
        player.PlayFor(0.2f);
        Assert.True(player.Me.dataID != human && player.Me.moveSpeed > usual);
        player.PlayFor(5);
        Assert.Equal(usual, player.Me.moveSpeed);
    }

    /// <summary>Players see "Lv1" from the start, and the bar that leads to the next one.</summary>
    [Fact]
    public void ANewLevelInTheKitchenIsHigherThanTheLast()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        ClearStages(player, 3);
        (int Level, int Percent) shown = (1, 0);
        foreach (var told in player.Heard.OfType<ClearStage>())
        {
            Assert.Equal(told.isLevelUp, told.level > shown.Level);
            Assert.True(told.isLevelUp || told.exp >= shown.Percent);
            shown = (told.level, told.exp);
        }
        Assert.True(shown is { Level: > 1, Percent: > 0 });
    }

    [Fact]
    public void TheNextWaveWaitsForTheBonus()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        while (!player.Heard.OfType<ClearStage>().Any())
        {
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
            player.PlayFor(0.2f);
        }
        player.PlayFor(90);
        Assert.Empty(player.Monsters);
        Assert.Equal(player.Me.maxHP, player.Me.hp);

        player.Send(new SetAddBuff { buffID = Offers(player).Single().buff_1 });
        player.PlayFor(3);
        Assert.NotEmpty(player.Monsters);
    }

    [Theory]
    [InlineData(true, 4)]
    [InlineData(false, 50)]
    public void TheFirstWaveWaitsForThePlayersFirstStepsButNotForEver(bool steps, float secondsMore)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.PlayFor(15);
        Assert.Empty(player.Monsters);
        Assert.Equal("Get out of red circles! Take a few steps to begin.", player.Record.scoreText);

        if (steps)
            player.GoTo(Contestant.PlaceOf(player.Me) + new Vector3(0, 0, 5));
        player.PlayFor(secondsMore);
        Assert.NotEmpty(player.Monsters);
    }

    [Fact]
    public void OneStrikeHurtsSeveralButEachOnlyOnce()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.PlayUntil(() => player.Monsters.Count() >= 2);
        var pair = player.Monsters.Take(2).ToArray();
        foreach (var monster in pair.Concat(pair))
            player.Throw(monster);
        player.PlayFor(0.5f);
        var hurt = player.Heard.OfType<UnitAttacked>().Where(hit => hit.attackerID == player.Me.id).Select(hit => hit.targetID);
        Assert.Equal(pair.Select(monster => monster.id), hurt);
    }

    [Fact]
    public void ARaceHasThreePlacesAndKeepsOneForThePlayer()
    {
        var player = new Contestant(_world, RoomMode.JUMP);
        player.PlayFor(90);
        player.Send(new ObjectTouched { name = "Goal" });
        player.PlayFor(1);
        var ranks = player.Heard.OfType<DisplayJumpModeRank.Result>().Last();
        Assert.Equal([1, 2, 3], ranks.player_ranks);
        Assert.Equal(player.Me.id, ranks.current_goal_targetID);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
    }

    [Fact]
    public void ARaceEndsSoonAfterThePlayerHasArrivedAndTheNextOnesToo()
    {
        var player = new Contestant(_world, RoomMode.JUMP);
        player.PlayFor(30);
        player.Send(new ObjectTouched { name = "Goal" });
        player.PlayFor(1);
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
        player.GoTo(player.Units.Select(Contestant.PlaceOf).MaxBy(static place => place.Z));
        player.PlayUntil(() => player.Record.state != Room.State.WILL_ENDED);
        player.PlayFor(1);
        Assert.Contains("You got 0% of the way", player.Heard.OfType<SendDirectingLabel>().Last().text);
        Assert.Contains("\u00A00%", player.Heard.OfType<ShowBriefing>().Last().text);
    }

    [Fact]
    public void WhoHasHiddenSeeksNextBlindfoldedUntilTheOthersHaveHiddenAndThenHidesAgain()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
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
        Assert.True(player.Heard.OfType<ShowFullBriefing>().Last().duration > 2);
        player.PlayFor(4);
        Assert.Equal(0, player.Heard.OfType<ShowFullBriefing>().Last().duration);

        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        Assert.Equal(Room.TEAM_HUMAN, player.Game.team);
    }

    [Fact]
    public void AHuntedHiderGetsUpAndMayKeepStillAgain()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayFor(24);
        player.Send(new UnitShotSkill { dataSkillID = SkillIDs.HIDEANDSEEK_FREEZE });
        player.PlayFor(0.2f);
        Assert.True(KeepsStill());
        player.PlayUntil(() =>
        {
            var seeker = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false });
            player.GoTo(Contestant.PlaceOf(seeker) + new Vector3(seeker.dirX, 0, seeker.dirZ) * 5, speed: 3);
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
        var thing = hider.dataID;
        player.Throw(hider);
        player.PlayFor(0.5f);
        Assert.Equal("Hit! Once more!", player.Heard.OfType<SendCenterLabel>().Last().text);
        player.Throw(hider);
        player.PlayFor(0.5f);
        hider = player.Units.First(unit => unit.id == hider.id);
        Assert.True(hider.dead);
        Assert.NotEqual(thing, hider.dataID);
        Assert.StartsWith("You found ", player.Heard.OfType<SendCenterLabel>().Last().text);

        player.GoTo(Contestant.PlaceOf(hider));
        player.PlayFor(3); // the news of the find can be read
        player.Send(new UnitAttacked { targetID = player.Units.First(static unit => unit.type == UnitType.EVENT).id });
        player.PlayFor(0.5f);
        Assert.Equal("Only a thing! Health −5", player.Heard.OfType<SendCenterLabel>().Last().text);
    }

    [Theory]
    [InlineData(true, "Hit! Once more!")]
    [InlineData(false, "Only a thing! Health −5")]
    public void ASwingPastAThingThatTheSeekerTouchesHitsIt(bool isHider, string answer)
    {
        const float Touching = 1.1f;
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        var hiders = player.Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false }).ToList();
        var kinds = hiders.ConvertAll(static hider => hider.dataID);
        var things = isHider
            ? hiders.Where(static hider => hider.hp == hider.maxHP)
            : player.Units.Where(unit =>
                unit.type != UnitType.PLAYER
                && kinds.Contains(unit.dataID)
                && hiders.TrueForAll(hider => Vector3.Distance(Contestant.PlaceOf(hider), Contestant.PlaceOf(unit)) > 3)
            );
        var place = Contestant.PlaceOf(things.First());
        player.GoTo(place - Vector3.UnitX * Touching);
        player.Send(new UnitAttacked { targetID = player.Me.id });
        player.PlayFor(0.5f);
        Assert.Equal(answer, player.Heard.OfType<SendCenterLabel>().Last().text);
    }

    [Fact]
    public void WhoIsFoundSeeksWithOpenEyes()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayFor(24);
        while (!player.Me.dead)
        {
            var seeker = player.Units.First(static unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false });
            player.GoTo(Contestant.PlaceOf(seeker) + new Vector3(seeker.dirX, 0, seeker.dirZ), speed: 3);
            player.PlayFor(0.1f);
        }
        player.PlayUntil(() => player.Me.teamTag == Room.TEAM_ZOMBIE);
        player.PlayFor(3);
        player.Throw(player.Units.First(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false }));
        player.PlayFor(0.5f);
        Assert.Contains(player.Heard.OfType<UnitAttacked>(), hit => hit.attackerID == player.Me.id);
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
            player.PlayToTheEnd();
            player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        }
        else
            player.GoTo(Contestant.PlaceOf(player.Me) + Vector3.UnitY * 6); // no seeker gets there
        var earlier = player.Heard.Count;
        var seekers = player
            .Record.players.FindAll(static each => each.game!.team == Room.TEAM_ZOMBIE)
            .ConvertAll(static each => each.@public!.name);
        player.PlayFor(24);
        string[] hidden = [];
        player.PlayToTheEnd(() =>
        {
            if (player.Record.state != Room.State.PLAYING)
                return;
            var hiders = player
                .Units.Where(static unit => unit is { type: UnitType.PLAYER, teamTag: Room.TEAM_HUMAN, dead: false })
                .ToArray();
            hidden = Array.ConvertAll(hiders, hider => player.Record.players.Find(each => each.id == hider.playerID)!.@public!.name);
            if (!findsAll || hiders.Length == 0)
                return;
            player.GoTo(Contestant.PlaceOf(hiders[0]));
            player.Throw(hiders[0]);
        });
        var found = player
            .Heard.Skip(earlier)
            .OfType<Say>()
            .Where(static say => say.type == SayType.KILL)
            .Select(static find => find.targetName!);
        var winners = player.Record.players.Where(static each => each.game!.endGameState == ZimoGameEndType.VICTORY);
        var expected = findsAll ? seekers.Concat(found.TakeLast(2)) : hidden.Concat(found.TakeLast(2 - hidden.Length));
        Assert.Equal(expected.Order(), winners.Select(static winner => winner.@public!.name).Order());
    }

    [Fact]
    public void SeekersStandAsOftenBesideAThingAsBesideAHiddenPerson()
    {
        var (hider, thing) = DisguiseSurvey.Measure(Enumerable.Range(1, 10));
        Assert.InRange(hider / thing, 0.4, 1.5);
    }

    [Fact]
    public void ASeekersBlowBreaksAThingAndHurtsButOneIntoTheAirDoesNot()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayToTheEnd();
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayFor(24);
        player.GoTo(Contestant.PlaceOf(player.Me) + Vector3.UnitY * 3); // away from all things
        player.Send(new UnitAttacked { targetID = player.Me.id });
        player.PlayFor(0.5f);
        Assert.Equal(player.Me.maxHP, player.Me.hp);
        var thing = player.Units.First(static unit => unit.type == UnitType.EVENT).id;
        player.Send(new UnitAttacked { targetID = thing });
        player.Send(new UnitAttacked { targetID = player.Me.id }); // a client says so, too, when it was nobody
        player.PlayFor(0.5f);
        Assert.Equal(player.Me.maxHP - 5, player.Me.hp);
        Assert.DoesNotContain(player.Units, unit => unit.id == thing);

        player.PlayFor(0.5f);
        player.Send(new UnitAttacked { targetID = player.Units.First(static unit => unit.dataID == Puff).id });
        player.PlayFor(0.5f);
        Assert.Equal(player.Me.maxHP - 5, player.Me.hp);
    }

    [Fact]
    public void AHiderWhoWasFoundSoonSeeksWithTheOthers()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayUntil(() => player.Units.Any(static unit => unit.dead));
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
        player.GoTo(Contestant.PlaceOf(hider));
        player.Send(new UnitAttacked { targetID = player.Me.id }); // a client says so when the swing met nobody
        player.PlayFor(0.5f);
        Assert.Equal("Hit! Once more!", player.Heard.OfType<SendCenterLabel>().Last().text);
    }

    [Fact]
    public void SecondsToHideAreTold()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        player.PlayFor(5);
        Assert.Equal("The seekers start in 15\u00A0s", Objective());

        string Objective() => player.Record.objectives[0].text;
    }

    [Fact]
    public void HidersAreThingsThatStandAboutByTheDozen()
    {
        var player = new Contestant(_world, RoomMode.HIDEANDSEEK);
        var offered = player
            .Heard.OfType<ChangeObject>()
            .SelectMany(offer => new[] { (int)offer.change_slot1, (int)offer.change_slot2, (int)offer.change_slot3 });
        var worn = player.Units.Where(unit => unit.teamTag == Room.TEAM_HUMAN).Select(unit => unit.dataID);
        Assert.All(worn.Concat(offered), kind =>
            Assert.True(player.Units.Count(unit => unit.type == UnitType.EVENT && unit.dataID == kind) >= 8)
        );
    }

    [Fact]
    public void WhoHasAKnownNameIsTheSamePersonInAnotherRoom()
    {
        var player = new Contestant(_world, RoomMode.ZOMBIE_INFECTION);
        var met = player.Record.players.ToDictionary(static each => each.@public!.name, static each => (each.id, each.@public!.level));
        player.Open(RoomMode.ESCAPE_EASY);
        var again = player.Record.players.FindAll(each => each.id != player.Me.playerID && met.ContainsKey(each.@public!.name));
        Assert.NotEmpty(again);
        Assert.All(again, each => Assert.Equal(met[each.@public!.name], (each.id, each.@public.level)));

        var ranks = player.Ask<GetRankings.Result>(new GetRankings { type = RankingIDs.ALL_LEVEL }).rankings;
        var ranked = player.Record.players.Join(
            ranks,
            static each => each.@public!.name,
            static rank => rank.name,
            static (each, rank) => (each.@public!.level, rank.level)
        );
        Assert.All(ranked, static levels => Assert.Equal(levels.Item2, levels.Item1));
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.TEMPLE)]
    [InlineData(RoomMode.SQUIDGAME)]
    public void BotsStandApartAndLookDifferent(int mode)
    {
        var player = new Contestant(_world, mode);
        player.PlayFor(0.2f);
        var people = player.Units.Where(unit => unit.type == UnitType.PLAYER).ToArray();
        foreach (var one in people)
            Assert.DoesNotContain(people, other =>
                other != one && Vector3.Distance(Contestant.PlaceOf(one), Contestant.PlaceOf(other)) < 1
            );
        Assert.Single(people, unit => unit.dataID == player.Me.dataID);
        var looks = player.Record.players.ConvertAll(static each => (each.@public!.avatar?.dataID, each.clothes?.hat?.dataID));
        Assert.Equal(looks.Count, looks.Distinct().Count());
    }
}
