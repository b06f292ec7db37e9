/*
 * Plays matches on the local server through Contestants and judges them by what those players were
 * told. A Contestant opens or joins a room and sends requests; PlayFor, PlayUntil and PlayToTheEnd
 * let time pass in the shared TestWorld. Heard gathers the messages that arrived, while Record,
 * Units, Game and Me give the state as that player knows it. Units and records must therefore be
 * read after enough time has been played for the news to arrive.
 */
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

    /// <summary>
    /// Follows one room through a whole match and into the preparation of the next, so that what
    /// the first leaves behind would show in the second.
    /// </summary>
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
        // A sound may be defined in two ways: by name in the shared table or by an XML file of its
        // own somewhere below the shipped content. Names found in the table are struck off first,
        // and each one left needs its file.
        var mixed = File.ReadAllText(Path.Combine(TestContent.Shipped, "Tables/Sounds.xml"));
        sounds.RemoveWhere(sound => mixed.Contains($"<Name>{sound}</Name>"));
        Assert.All(sounds, static sound =>
            Assert.NotEmpty(Directory.GetFiles(TestContent.Shipped, sound + ".xml", SearchOption.AllDirectories))
        );
        var games = player.Record.players.ConvertAll(each => each.game!);
        Assert.All(games, game => Assert.True(game.gotEXP > 0));
        // Whatever is neither a draw nor a defeat counts as won. The verdict has to be the whole
        // first line of the last label, hence the line break in the comparison.
        var verdict = player.Game.endGameState switch
        {
            ZimoGameEndType.DRAW => "A draw",
            ZimoGameEndType.DEFEAT => "You lost",
            _ => "You won!",
        };
        Assert.StartsWith($"{verdict}\n", player.Heard.OfType<SendDirectingLabel>().Last().text);
        Assert.Contains(games, game => game.kills + game.getParts + game.clearTime > 0); // something happened
        // In the three modes named here somebody on the losing side must be an MVP as well; in the
        // others no loser may be one. The two escapes are left out because either outcome can be
        // right there.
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

    /// <summary>
    /// The calendar jumps by an hour while no match time is played. Had the match counted that
    /// hour, its timer would have run out; instead it must still be playing with 60 to 600 seconds
    /// left.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.PVE_01_1)]
    [InlineData(RoomMode.ESCAPE)]
    public void AMatchWaitsWhileTheMachineSleeps(int mode)
    {
        var player = new Contestant(_world, mode);
        _world.Calendar.Advance(3600);
        // Eleven seconds are enough for at least one TimerUpdated to arrive after the jump.
        player.PlayFor(11); // the clock is told every ten seconds
        Assert.Equal(Room.State.PLAYING, player.Record.state);
        Assert.InRange(player.Heard.OfType<TimerUpdated>().Last().timer, 60, 600);
    }

    /// <summary>
    /// Three latecomers follow one friend at different times: the first while the match is being
    /// prepared, the second about three seconds into play, the third about half a minute in. Each
    /// must end up equipped like somebody on the same side.
    /// </summary>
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
        // The story ends here, as the checks below concern the briefing with the mode's rules.
        if (mode == RoomMode.STORY1)
            return;
        var rules = $"ModeHelp_{mode}";
        // The friend and the first two latecomers must hear the rules exactly once, so joining may
        // neither skip nor repeat them. The third only needs them as the latest briefing, whatever
        // else was said before.
        Assert.All([friend, .. late[..2]], player => Assert.Single(player.Heard.OfType<ShowBriefing>(), said => said.text == rules));
        Assert.Equal(rules, late[2].Heard.OfType<ShowBriefing>().Last().text);

        void CompareWithOthers(Contestant player)
        {
            // Half a second lets the news of the join reach the player whose view is compared.
            friend.PlayFor(0.5f);
            var mates = player.Record.players.Where(mate => mate.id != player.Me.playerID && mate.game!.team == player.Game.team);
            // One teammate with the same kit is enough, since members of a team may differ among
            // themselves. Without teammates there is nothing to compare.
            if (mates.Any()) // who comes late may take the place of the only seeker
                Assert.Contains(KitOf(player, player.Me.playerID), mates.Select(mate => KitOf(player, mate.id)));
        }

        // Reads everything from the reader's own records, so a latecomer who was told too little
        // fails here. Speed is reduced to whether the unit can walk at all. As plain text, two
        // kits compare by value and a failed check shows where they differ.
        static string KitOf(Contestant reader, long id)
        {
            var game = reader.Record.players.Find(player => player.id == id)!.game!;
            var unit = reader.Units.Single(unit => unit.playerID == id);
            var tasks = string.Join(", ", game.achievements.Select(static task => $"{task.id}/{task.completeParam1}"));
            return $"side {unit.teamTag}, health {unit.maxHP}, walks {unit.moveSpeed > 0}, skills {game.equipSkills.Count}, tasks {tasks}";
        }
    }

    /// <summary>
    /// The two matches are on different maps, so the second has to raise the progress to 2. EndGame
    /// cuts each match short, because only having been there matters.
    /// </summary>
    [Fact]
    public void EveryOtherMapIsNewToATraveller()
    {
        const int HolidaySnaps = 301;
        var player = new Contestant(_world, RoomMode.PVE_03_1);
        player.Send(new EndGame());
        player.PlayUntil(() => player.Record.state != Room.State.PLAYING);
        player.Open(RoomMode.PVE_HARD_01_1);
        player.Send(new EndGame());
        // The first match raises the same achievement, so the wait asks for the value 2 and not
        // just for any update.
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
        // The constructor already opens the map once. With the second opening there must be two
        // answers that carry a player; an answer without one does not count.
        var player = new Contestant(_world, RoomMode.CUSTOM, map);
        player.Open(RoomMode.CUSTOM, map);
        Assert.Equal(2, player.Heard.OfType<JoinRoom.Result>().Count(static answer => answer.me != null));
    }

    /// <summary>
    /// The player is first left alone for 13 seconds and must have lost no health, then runs after
    /// zombies until infected.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 13)]
    [InlineData(RoomMode.ESCAPE_EASY, 13)]
    public void ToBeInfectedIsToLose(int mode, float peace)
    {
        var player = new Contestant(_world, mode);
        player.PlayFor(peace);
        Assert.Equal(player.Me.maxHP, player.Me.hp); // the player is left in peace at first
        // This runs again and again during the match. Once the player has changed sides the
        // condition fails and the chase stops; dead zombies are passed over because they cannot
        // infect.
        player.PlayToTheEnd(() =>
        {
            if (
                player.Game.team == Room.TEAM_HUMAN
                && player.Units.FirstOrDefault(unit => unit is { teamTag: Room.TEAM_ZOMBIE, dead: false }) is { } zombie
            )
                player.GoTo(Contestant.PositionOf(zombie));
        });
        // The humans win, but the player ends as a zombie and so is defeated: the side at the end
        // counts, not the one at the start.
        Assert.Equal((Room.TEAM_ZOMBIE, ZimoGameEndType.DEFEAT), (player.Game.team, player.Game.endGameState));
        Assert.Equal(Room.TEAM_HUMAN, player.Record.winnerTeam); // the result says that the player has lost
    }

    /// <summary>
    /// Fails when a fighter stands in one spot for three seconds with its back to all foes. Units
    /// at or below the given height are left out, both as watchers and as foes.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.TEMPLE, 2.2f)]
    [InlineData(RoomMode.NO_RULE, -1f)]
    public void WhoWaitsForAFoeLooksAtTheFight(int mode, float lowest)
    {
        const float LongestLookAway = 3;
        var player = new Contestant(_world, mode);
        // Holds for each unit the place and time at which it was last in order, that is, facing a
        // foe, on the move or seen for the first time.
        var seen = new Dictionary<long, (Vector3 Position, float At)>();
        player.PlayToTheEnd(() =>
        {
            TUnit[] all = [.. player.Units.Where(unit => unit is { type: UnitType.PLAYER, dead: false } && unit.posY > lowest)];
            foreach (var unit in all.Where(unit => unit != player.Me))
            {
                var position = Contestant.PositionOf(unit);
                var ways = all.Where(foe => foe.teamTag != unit.teamTag).Select(foe => Contestant.PositionOf(foe) - position).ToArray();
                // A positive dot product means that the foe lies in the half in front of the unit.
                // The height of the look is set to 0, so only the direction on the ground counts.
                // With no foe left, any look will do.
                var looks = ways.Length == 0 || ways.Any(way => Vector3.Dot(way, new Vector3(unit.dirX, 0, unit.dirZ)) > 0);
                // A unit that looks away but has moved more than 0.5 is on its way somewhere, so
                // its time starts anew. If it was last in order at second 10 and then stands
                // still, 12.9 passes and 13 fails.
                if (looks || !seen.TryGetValue(unit.id, out var stop) || Vector3.Distance(position, stop.Position) > 0.5f)
                    seen[unit.id] = stop = (position, player.Seconds);
                Assert.True(player.Seconds - stop.At < LongestLookAway, $"{unit.name} looks away at {position}");
            }
        });
    }

    /// <summary>
    /// Both players finish the same match on the same map, so the only difference between their
    /// last labels is who made it.
    /// </summary>
    [Fact]
    public void OnlyTheMakerOfAMapIsToldToPublishIt()
    {
        const int Light = 3029; // at the end of the way
        var (maker, friend) = (new Contestant(_world), new Contestant(_world));
        var map = maker.Ask<CreateCustomMap.Result>(new CreateCustomMap { name = "Sock Hill", mode = RoomMode.NO_RULE }).mapID;
        maker.Open(RoomMode.CUSTOM, map, builds: true);
        friend.Join(maker);
        // Reaching the light ends the match, which brings the label with the result.
        maker.GoTo(Contestant.PositionOf(maker.Units.First(static unit => unit.dataID == Light)));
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
        // Sorts the others once, at the start: true holds the foes and false the friends. The
        // order within each group stays fixed, so the first foe is the rival here and in the check
        // at the end.
        var fighters = player.Units.Where(unit => unit.type == UnitType.PLAYER && unit != player.Me).ToLookup(unit => IsFoe(unit));
        var rival = fighters[true].First();
        // Two spots 6 apart, between which the player runs. Whenever any foe comes within 3, the
        // player makes for the farther one, so the rival is kept busy without reaching a fight
        // with its former opponent.
        Vector3[] corners = [Contestant.PositionOf(rival), Contestant.PositionOf(rival) + 6 * Vector3.UnitX];
        player.GoTo(corners[0]);
        while (player.Seconds < 60)
        {
            if (fighters[true].Any(foe => Vector3.Distance(Contestant.PositionOf(foe), Contestant.PositionOf(player.Me)) < 3))
                player.GoTo(corners.MaxBy(corner => Vector3.Distance(corner, Contestant.PositionOf(player.Me))));
            player.PlayFor(0.2f);
        }
        var strikers = player.Heard.OfType<UnitAttacked>().Select(static hit => hit.attackerID).ToHashSet();
        Assert.All(fighters[false], friend => Assert.Contains(friend.id, strikers));
        // The rival is skipped because it chases the player and may never land a hit. Everybody
        // else must have struck at least once within the minute.
        Assert.All(fighters[true].Skip(1), foe => Assert.Contains(foe.id, strikers));

        bool IsFoe(TUnit unit) => unit.teamTag != player.Me.teamTag;
    }

    [Fact]
    public void AFoeGivesWayToAPlayerWhoRunsIntoIt()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1); // nobody else fights there
        player.PlayUntil(() => player.Monsters.Any());
        var foe = player.Monsters.First();
        // The player heads for the very point where the foe stands. Half a second later they must
        // be at least 1.4 apart, so the foe has stepped back, but no more than 3, so it has not
        // fled.
        player.GoTo(Contestant.PositionOf(foe));
        player.PlayFor(0.5f);
        Assert.InRange(Vector3.Distance(Contestant.PositionOf(foe), Contestant.PositionOf(player.Me)), 1.4f, 3);
    }

    /// <summary>
    /// The hint about the way out changes its wording once the player is a zombie, and the human
    /// one does not come back. The news about Ann breaks in on the zombie's hint, which is then
    /// said again because it still holds.
    /// </summary>
    [Fact]
    public void NewsOvertakesHintsAndWhatIsNoLongerTrueIsNotSaid() =>
        Assert.Equal(
            [
                "Step into the ring!",
                "You can get out! Run to the light.",
                "You are a zombie now. Hunt the others for EXP!",
                "They can get out! Catch them there.",
                "You caught Ann!",
                "They can get out! Catch them there.",
            ],
            CaptionSurvey.Play()
        );

    /// <summary>
    /// The weapon is only put away for the match: missing from the start, absent from the result,
    /// and back in the player's hands when the room is idle.
    /// </summary>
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
        // The result has to be read in this state, before the room goes on to IDLE and the weapons
        // return.
        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        Assert.All(player.Record.players, static each => Assert.Equal(0, each.game!.storyWeaponDataID)); // nor does the result show any
        player.PlayUntil(() => player.Record.state == Room.State.IDLE);
        Assert.NotNull(player.Me.clothes!.weapon);
    }

    /// <summary>A town stands still without players, and what was due there meanwhile used to be said all at once.</summary>
    [Fact]
    public void WhoComesBackToATownIsNotMetByAllTalkingAtOnce()
    {
        // This test needs a world with a room of bots, so it does not use the shared one.
        using var world = new TestWorld(botRooms: 1);
        var player = new Contestant(world);
        // Each visit starts with an empty Heard, so only its own two seconds are counted. The 120
        // seconds after leaving give talk time to fall due while nobody is there. Lines with
        // playerID 0 are not counted.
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
        // Building the dictionary throws if two players in the room share a name, so this also
        // demands that names are unique.
        var met = player.Record.players.ToDictionary(static each => each.@public!.name, static each => (each.id, each.@public!.level));
        player.Open(RoomMode.ESCAPE_EASY);
        var again = player.Record.players.FindAll(each => each.id != player.Me.playerID && met.ContainsKey(each.@public!.name));
        // Needed because the next check would pass on an empty list: at least one known name has
        // to turn up in the second room.
        Assert.NotEmpty(again);
        Assert.All(again, each => Assert.Equal(met[each.@public!.name], (each.id, each.@public.level)));

        var ranks = player.Ask<GetRankings.Result>(new GetRankings { type = RankingIDs.ALL_LEVEL }).rankings;
        // Matches the room's players with the ranking by name; who is not ranked drops out. For
        // the rest, both must give the same level.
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
        // Compares each pair of people, so none may start closer than 1 to another, the player
        // included.
        foreach (var one in people)
            Assert.DoesNotContain(people, other =>
                other != one && Vector3.Distance(Contestant.PositionOf(one), Contestant.PositionOf(other)) < 1
            );
        // The one match is the player, so no bot may wear the player's avatar.
        Assert.Single(people, unit => unit.dataID == player.Me.dataID);
        // A look is avatar and hat together: two bots may share an avatar if their hats differ,
        // and having no hat counts as a look too.
        var looks = player.Record.players.ConvertAll(static each => (each.@public!.avatar?.dataID, each.clothes?.hat?.dataID));
        Assert.Equal(looks.Count, looks.Distinct().Count());
    }
}
