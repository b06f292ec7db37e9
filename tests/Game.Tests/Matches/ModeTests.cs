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
        Key = 3012;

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
        if (mode is not (RoomMode.ESCAPE or RoomMode.NEW_ESCAPE)) // nobody may be left on the other side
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
        Assert.Equal(rules, late[2].Heard.OfType<ShowBriefing>().Last().text);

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

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 13)]
    [InlineData(RoomMode.ESCAPE_EASY, 13)]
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

    /// <summary>Else the player's own cap would stay, as clients change a hat only for another item.</summary>
    [Fact]
    public void TheCapOfATeamIsNoneThatAPlayerHas()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        Assert.DoesNotContain(player.Account.player!.privateBag!.items, item => item.dataID == player.Me.clothes!.hat!.dataID);
    }

    [Fact]
    public void ABotTakesThePlaceOfAFriendWhoLeavesTheTemple()
    {
        var (player, friend) = (new Contestant(_world, RoomMode.TEMPLE), new Contestant(_world));
        friend.Join(player);
        player.PlayFor(1);
        friend.Send(new LeaveRoom());
        player.PlayFor(1);
        Assert.DoesNotContain(player.Record.players, mate => mate.id == friend.Account.player!.id);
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
        while (player.Seconds < 30)
            KeepFoesAt(Vector3.UnitX * 13);
        player.GoTo(new Vector3(0, 2.5f, 0));
        player.Throw(foe);
        while (!player.Heard.Exists(said => said is UnitAttacked hit && hit.targetID == foe.id))
            KeepFoesAt(corner);
        player.PlayFor(0.7f);
        Assert.True(Vector3.Distance(corner, Contestant.PlaceOf(player.Units.Single(unit => unit.id == foe.id))) > 2);

        void KeepFoesAt(Vector3 place)
        {
            PreparedServer.PutBots(_world.Server, player.Record.id, place, foe.teamTag);
            player.PlayFor(Contestant.Frame);
        }
    }

    [Fact]
    public void WhoIsHitOnTopOfTheTempleFliesOffIt()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var foe = player.Units.First(unit => unit.type == UnitType.PLAYER && unit.teamTag != player.Me.teamTag).id;
        player.PlayFor(5);
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(0, 2.5f, 0)); // in the middle, so that all fly outwards
            player.Throw(FindFoe());
            return FindFoe().dead;
        });
        Assert.Equal(0, FindFoe().posY);
        Assert.Equal(FindFoe().maxHP, FindFoe().hp);
        Assert.Contains(player.Heard, static said => said is Say { type: SayType.KILL });

        TUnit FindFoe() => player.Units.Single(unit => unit.id == foe);
    }

    [Fact]
    public void APlayerPushedFromTheTempleOntoItsStepsHasFallen()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(6, 2.5f, 0));
            return player.Heard.Exists(said => said is UnitKnockbacked3D push && push.unitID == player.Me.id);
        });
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
        player.PlayFor(10);
        var began = player.Seconds;
        player.PlayUntil(() =>
        {
            player.GoTo(new Vector3(x, y, z));
            return player.Heard.Exists(said => said is UnitKnockbacked3D push && push.unitID == player.Me.id);
        });
        Assert.InRange(player.Seconds - began, 0, LongestPeace);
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
            if (player.Seconds > fallsAt)
            {
                player.GoTo(Vector3.UnitX * 13);
                player.PlayFor(SecondsToClimb);
                fallsAt = player.Seconds + SecondsOnTop;
            }
            var foes = player.Units.Where(unit =>
                unit is { type: UnitType.PLAYER, dead: false, posY: > 2.2f } && unit.teamTag != player.Me.teamTag
            );
            player.GoTo(new Vector3(2 * MathF.Sin(player.Seconds), 2.5f, 0)); // who stays on a spot pushes nobody off
            if (foes.FirstOrDefault() is { } foe)
                player.Throw(foe);
            player.PlayFor(0.8f);
        });
        Assert.Equal(ZimoGameEndType.VICTORY, player.Game.endGameState);
        var result = player.Heard.OfType<SendDirectingLabel>().Single().text;
        Assert.InRange(int.Parse(result.Split(':')[1].Split(' ')[1], CultureInfo.InvariantCulture), 5, 59);
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.All(player.Record.players, static each => Assert.Equal(0, each.game!.storyWeaponDataID)); // or one team's would show
    }

    [Fact]
    public void APlayerAtTheFootOfTheTempleIsInNobodysWay()
    {
        const float LongestStop = 6; // with a fall
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var stops = player.Units.Where(unit => unit != player.Me).ToDictionary(static unit => unit.id, _ => (Place: Vector3.Zero, At: 0f));
        player.PlayToTheEnd(() =>
        {
            foreach (var unit in player.Units.Where(unit => stops.ContainsKey(unit.id)))
            {
                var place = Contestant.PlaceOf(unit);
                if (place.Y > 2.2f || Vector3.Distance(place, stops[unit.id].Place) > 1)
                    stops[unit.id] = (place, player.Seconds);
                Assert.True(
                    player.Seconds - stops[unit.id].At < LongestStop,
                    $"{unit.name} stands at {place} while the player is at {Contestant.PlaceOf(player.Me)}"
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
        var stops = new Dictionary<long, (Vector3 Place, float At)>();
        player.PlayToTheEnd(() =>
        {
            foreach (var unit in player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me))
            {
                var place = Contestant.PlaceOf(unit);
                if (!stops.TryGetValue(unit.id, out var stop) || Vector3.Distance(place, stop.Place) > 1)
                    stops[unit.id] = stop = (place, player.Seconds);
                Assert.True(player.Seconds - stop.At < LongestStop, $"{unit.name} stands at {place}");
            }
        });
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

    [Fact]
    public void WhoFliesFromTheTempleAtTheEndStillLands()
    {
        var player = new Contestant(_world, RoomMode.TEMPLE);
        var plan = WalkPlan.Read("temple")!;
        player.PlayUntil(() => player.Record.state == Room.State.PLAYING);
        player.PlayUntil(() =>
        {
            if (player.Units.FirstOrDefault(unit => unit.posY > 2.2f && unit.teamTag != player.Me.teamTag) is { } foe)
                player.Throw(foe);
            return FindFliers().Length > 0;
        });
        PreparedServer.EndTime(_world.Server, player.Record.id);
        player.PlayFor(2);
        Assert.Empty(FindFliers());
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);

        // Nobody rises so high on top, nor stands so high above the next step
        string[] FindFliers() =>
            [
                .. player
                    .Units.Where(unit => unit.type == UnitType.PLAYER && unit.posY > FloorBelow(Contestant.PlaceOf(unit)) + 1.1f)
                    .Select(static unit => $"{unit.name} at {Contestant.PlaceOf(unit)}"),
            ];

        float FloorBelow(Vector3 place) => plan.Free.MinBy(free => Vector3.DistanceSquared(free with { Y = 0 }, place with { Y = 0 })).Y;
    }

    [Fact]
    public void WhoFallsLastIsSeenToFallAndNothingCountsMeanwhile()
    {
        var player = new Contestant(_world, RoomMode.NO_RULE);
        PreparedServer.AddPoints(_world.Server, player.Record.id, 24);
        player.PlayUntil(() => Knockouts().Any());
        player.PlayFor(0.1f);
        Assert.Matches("24 : 25|25 : 24", player.Record.objectives.Single().text);
        player.PlayFor(1);
        Assert.Equal(Room.State.PLAYING, player.Record.state);
        player.PlayFor(1);
        Assert.Equal(Room.State.WILL_ENDED, player.Record.state);
        Assert.Single(Knockouts());

        IEnumerable<Say> Knockouts() => player.Heard.OfType<Say>().Where(static say => say.type == SayType.KILL);
    }

    [Fact]
    public void WhoGetsUpIsSafeForAMoment()
    {
        const int Safe = 9;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        player.PlayUntil(() => player.Me.dead);
        player.PlayUntil(() => !player.Me.dead);
        player.PlayFor(1.5f);
        Assert.Contains(player.Me.buffs!.buffs, buff => buff.dataID == Safe);
        Assert.Equal(player.Me.maxHP, player.Me.hp);
    }

    [Fact]
    public void WhoRunsFromABrawlIsLeftToHeal()
    {
        const float Stride = 0.45f;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        player.PlayUntil(() => player.Me.hp <= player.Me.maxHP / 2);
        var place = Contestant.PlaceOf(player.Me);
        var foes = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit.teamTag != player.Me.teamTag);
        var foe = foes.Select(Contestant.PlaceOf).MinBy(DistanceTo); // not the circle of a blow, below the player
        var way = Vector3.Normalize((place - foe) with { Y = 0 });
        for (var step = 0; step < 20; step++)
        {
            place += way * Stride;
            var run = new UnitMove
            {
                posX = place.X,
                posY = place.Y,
                posZ = place.Z,
                velX = way.X * 10 * Stride,
                velZ = way.Z * 10 * Stride,
                fixPosition = true,
            };
            player.Send(run);
            player.PlayFor(0.1f);
        }
        player.Heard.Clear();
        player.PlayUntil(() => player.Me.hp == player.Me.maxHP);
        Assert.DoesNotContain(player.Heard, said => said is UnitAttacked hit && hit.targetID == player.Me.id);

        float DistanceTo(Vector3 other) => Vector3.Distance(other, place);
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

    /// <summary>Those who cross on the way to their duels fight there, and the others have one another.</summary>
    [Fact]
    public void WhoseFoeIsHeldUpOnTheWaySoonHasAnother()
    {
        var player = new Contestant(_world, RoomMode.NO_RULE);
        var bots = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me).ToArray();
        player.PlayFor(12);
        var fighters = player.Heard.OfType<UnitAttacked>().SelectMany(static hit => new[] { hit.attackerID, hit.targetID }).ToHashSet();
        Assert.All(bots, bot => Assert.Contains(bot.id, fighters));
    }

    /// <summary>A player who just stands there is beaten in the end, but not by all at once, and then has the fight in view.</summary>
    [Fact]
    public void FoesTakeTurnsAndWhoGetsUpSeesThem()
    {
        const int Shooting = 4;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        var view = new Vector3(0.8f, 0, 0.6f);
        var hits = new List<(float At, int Damage, float Sight)>();
        player.PlayFor(5);
        var place = Contestant.PlaceOf(player.Me);
        while (!player.Me.dead)
        {
            player.Heard.Clear();
            player.Send(
                new UnitMove
                {
                    posX = place.X,
                    posY = place.Y,
                    posZ = place.Z,
                    dirX = view.X,
                    dirZ = view.Z,
                    state = Shooting,
                    fixPosition = true,
                }
            );
            player.PlayFor(0.1f);
            var blows = player.Heard.OfType<UnitAttacked>().Where(hit => hit.targetID == player.Me.id);
            hits.AddRange(blows.Select(blow => (player.Seconds, blow.damage, SightOf(blow.attackerID))));
        }
        Assert.All(hits, hit =>
            Assert.InRange(hits.Where(other => other.At - hit.At is >= 0 and < 0.9f).Sum(other => other.Damage), 1, 40)
        );

        Assert.All(hits.Skip(1), hit => Assert.InRange(hit.Sight, -0.2f, 1.01f)); // from the side at most; the first came from wherever it was

        player.PlayUntil(() => !player.Me.dead);
        var fight = player.Units.Where(IsFoe).Select(Contestant.PlaceOf).MinBy(foe => Vector3.Distance(foe, place)); // where the player fell
        place = Contestant.PlaceOf(player.Me);
        Assert.InRange(Vector3.Dot(Vector3.Normalize((fight - place) with { Y = 0 }), view), 0.7f, 1.01f);

        float SightOf(long attacker) =>
            Vector3.Dot(
                Vector3.Normalize((Contestant.PlaceOf(player.Units.First(unit => unit.id == attacker)) - place) with { Y = 0 }),
                view
            );

        bool IsFoe(TUnit unit) => unit is { dead: false, type: UnitType.PLAYER } && unit.teamTag != player.Me.teamTag;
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
    public void NewsOvertakesHintsAndWhatIsNoLongerTrueIsNotSaid() =>
        Assert.Equal(
            [
                "Step into the ring!",
                "The way out is open! Run to its light.",
                "You are a zombie now. Hunt the others!",
                "The way out is open! Catch them there.",
                "You caught Ann!",
                "The way out is open! Catch them there.",
            ],
            CaptionSurvey.Play()
        );

    /// <summary>Foes see a red line round those who stand, and stars over those who lie there.</summary>
    [Fact]
    public void InThePlaygroundBothSidesSeeWhoIsDown()
    {
        const int Stench = 15,
            KnockedOut = 20;
        var player = new Contestant(_world, RoomMode.NO_RULE);
        var fallen = new HashSet<uint>();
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
