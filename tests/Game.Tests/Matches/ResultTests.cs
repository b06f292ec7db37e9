/*
 * Feeds the client ended rooms and checks what the result popup, the podium and the way to the
 * next match make of them. Most tests call Enter, which joins a match, stops the server's clock
 * and records sent packets in _sent, and then End, which pushes a changed copy of the room and
 * steps until the popup is open. After that they read the popup through Result. A few play a real
 * match to its end instead, where the server's own records matter. The memory tests hold nothing
 * but weak references to what should disappear.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The result of a match, from records as any server may send them.</summary>
public sealed class ResultTests : IDisposable
{
    private const int Victory = ZimoGameEndType.VICTORY,
        Defeat = ZimoGameEndType.DEFEAT,
        Escape = ZimoGameEndType.ESCAPE;

    private readonly Preview _preview = new();
    /// <summary>
    /// Gets packets only from a client whose sendCallback points here. Enter does that for
    /// EdgeClient, so a test that skips Enter finds the list empty.
    /// </summary>
    private readonly List<Packet> _sent = [];

    public void Dispose() => _preview.Dispose();

    /// <summary>
    /// Looked up anew at each use, and null while no result is open, so End or PlayToTheResult has
    /// to come first.
    /// </summary>
    private static Popup_GameResult Result => Popup_GameResult.Open!;

    /// <summary>
    /// The values are the mode, the winning team, the player's team, his end state and the key of
    /// the expected header. The winning team alone does not decide: in ZOMBIE_INFECTION with team 1
    /// as winner, a player of team 1 reads of a win after ESCAPE but of a loss after VICTORY. In
    /// HIDEANDSEEK without a winning team the header stays blank.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 1, 1, Escape, "Mode_Human_Win")]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 1, 1, Victory, "Mode_Human_Lose")] // only an escape counts
    [InlineData(RoomMode.ESCAPE, 2, 2, Victory, "Mode_Zombie_Win")]
    [InlineData(RoomMode.TEMPLE, 1, 2, Defeat, "Mode_Human_Lose")]
    [InlineData(RoomMode.HIDEANDSEEK, 2, 2, Victory, "Hide_Zombie_Victory")]
    [InlineData(RoomMode.HIDEANDSEEK, 0, 1, 0, "")]
    [InlineData(RoomMode.SQUIDGAME, 1, 1, Defeat, "Mode_Human_Lose")]
    [InlineData(RoomMode.PVE_01_1, 1, 1, Victory, "Chapter_Win")]
    public void TheHeaderSaysHowItEndedForThePlayer(int mode, int winner, int team, int endState, string key)
    {
        Enter(mode);
        End(new TPlayerGame { team = team, endGameState = endState }, room => room.winnerTeam = winner);
        Assert.Equal(key == "" ? "" : LocalizerUtility.L(key), Result.txtHeader.Text);
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, "", "Hubbub Market")]
    [InlineData(RoomMode.CUSTOM, "Cat Roofs", "Cat Roofs")]
    public void TheMapThatWasPlayedIsNamed(int mode, string playersName, string expected)
    {
        Enter(mode);
        // Both rooms carry mapID 2, but in CUSTOM the name that the player gave must win over the
        // name of that map.
        End(new TPlayerGame(), room => (room.mapID, room.customMapName, room.playMode) = (2, playersName, true));
        Assert.Equal(expected, Result.txtMapName.Text);
    }

    [Fact]
    public void ARaceListsTheFinishersWithTheRanksThatTheServerAnnounced()
    {
        Enter(RoomMode.JUMP);
        var me = MyPlayer.Get()!.id; // still on the way
        // The ranks are pushed before the room ends, so they are known when the rows are built.
        // Player 8 is first and 7 second, although 7 comes first in the room.
        _preview.Server.Push(new DisplayJumpModeRank.Result { player_IDs = { 7, 8, me }, player_ranks = { 2, 1, -1 } });
        End(
            new TPlayerGame { endGameState = Defeat, gotGameMoney = 1200 },
            others: [Other(7, Victory, exp: 10, clearTime: 75), Other(8, Victory, exp: 20, clearTime: 61), Other(9, Defeat, exp: 30)]
        );
        // Finishers fill the list of cellZombie, in order of rank, and their times stand in
        // txtDeads: 61 seconds read 01:01, 75 read 01:15. The player, announced with -1, is the
        // one row of cellHuman, with his money in txtAssists. Player 9 was not announced and
        // appears in neither list, despite the most experience.
        Assert.Equal(["1", "2"], Column(Result.cellZombie, static row => row.txtEndGameState));
        Assert.Equal(["01:01", "01:15"], Column(Result.cellZombie, static row => row.txtDeads));
        Assert.Equal(["-"], Column(Result.cellHuman, static row => row.txtEndGameState));
        Assert.Equal(["1,200"], Column(Result.cellHuman, static row => row.txtAssists));
    }

    [Fact]
    public void TheWinningSideStandsAboveTheOther()
    {
        Enter(RoomMode.HIDEANDSEEK);
        End(
            new TPlayerGame
            {
                team = Popup_GameResult.TEAM_ZOMBIE,
                endGameState = Defeat,
                gotEXP = 30,
            },
            others: [Other(7, Victory, exp: 10)]
        );
        // Inactive rows are filtered out, and the order of the rest is compared. The opponent's
        // row comes first because he won, although the player has 30 experience and he has 10.
        var rows = Result.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().FindAll(static row => row.IsActiveAndEnabled);
        Assert.Equal([false, true], rows.ConvertAll(static row => row.objMine.ActiveSelf));
    }

    [Fact]
    public void AZombieWhoGotThroughHasWon()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        End(new TPlayerGame { team = Popup_GameResult.TEAM_ZOMBIE, endGameState = Escape }, others: [Other(7, Defeat, exp: 10)]);
        var rows = Result.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().FindAll(static row => row.IsActiveAndEnabled);
        Assert.Equal([true, false], rows.ConvertAll(static row => row.objWon.ActiveSelf));
    }

    [Fact]
    public void WhoHesitatesMayStillAskForFriendshipAndEscapeLeadsOut()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        End(new TPlayerGame(), others: [Other(7, Victory, exp: 10)]);
        var ask = Assert.Single(
            Result.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().ConvertAll(static row => row.btAddFriend),
            static button => button.IsActiveAndEnabled
        );
        _preview.Test.StepSeconds(0.6f);
        ask.Press();
        _preview.Test.StepSeconds(0.5f);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Alert>());
        // The first Escape closes just the question, so the button can still be pressed and the
        // team's table stays. The second leads on to the personal result, and the third leaves the
        // room.
        _preview.Test.Press(Key.Escape);
        _preview.Test.StepSeconds(0.5f);
        Assert.Equal((true, false), (ask.Interactable, Result.panelPersonalResult.ActiveSelf));
        _preview.Test.Press(Key.Escape);
        Assert.True(Result.panelPersonalResult.ActiveSelf);
        EdgeClient.Get().sendCallback = _sent.Add;
        _preview.Test.Press(Key.Escape);
        Assert.Single(_sent, static packet => packet.type == Packet.Type.LeaveRoom);
    }

    [Fact]
    public void APlayersMapIsLikedAndAnotherPlayerPraisedOnlyOnce()
    {
        Enter(RoomMode.CUSTOM);
        // Enter records what EdgeClient sends; this adds the packets of WorldClient to the same
        // list.
        WorldClient.Get().sendCallback = _sent.Add;
        End(new TPlayerGame(), static room => (room.playMode, room.customMapID) = (true, 42), [Other(7, Victory, exp: 10)]);
        var praise = Assert.Single(
            Result.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().ConvertAll(static row => row.btRateFame),
            static button => button.IsActiveAndEnabled
        );
        _preview.Test.StepSeconds(0.6f); // a click might still be meant for the fight
        foreach (var button in new[] { Result.btLikeMap, praise })
        {
            button.Press();
            Assert.False(button.Interactable);
        }
        // Single throws if the packet was sent twice as well as if it is missing. The 42 is the
        // customMapID given to the room above.
        Assert.Equal(42, _sent.Single(static packet => packet.type == Packet.Type.LikeCustomMap).Get<LikeCustomMap>()!.mapID);
        var rating = _sent.Single(static packet => packet.type == Packet.Type.RatePlayerFame).Get<RatePlayerFame>()!;
        Assert.Equal((7, true, true), (rating.playerID, rating.up, rating.inGame));
    }

    [Fact]
    public void ClicksOfTheFightDoNotSkipTheScores()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        End(new TPlayerGame { team = Popup_GameResult.TEAM_HUMAN, endGameState = Escape });
        _preview.Test.StepSeconds(0.1f);
        var next = Preview.MiddleOf(Result.txtNext.GameObject);
        // Six clicks with 0.2 seconds after each take 1.2 seconds, twice the pause after which the
        // click below counts. They must still not turn the page, so the pause has to begin anew
        // with each click and not just with the opening of the popup.
        for (var i = 0; i < 6; i++)
        {
            _preview.Test.Click(next);
            _preview.Test.StepSeconds(0.2f);
        }
        Assert.True(Result.panelTeamResult.ActiveSelf);
        _preview.Test.StepSeconds(0.6f);
        _preview.Test.Click(next);
        Assert.False(Result.panelTeamResult.ActiveSelf);
    }

    [Fact]
    public void ATryOutOfAnOwnMapEndsWithoutAResult()
    {
        Enter(RoomMode.CUSTOM);
        // End would wait in vain here, as it steps until a result is open. The test of a played
        // custom map sets playMode; this one leaves it as the room has it, and the client has to
        // report ready without a popup.
        var room = networkSerializer.Clone(Room.Get()!.troom);
        room.state = Room.State.ENDED;
        _preview.Server.Push(new RoomUpdated { room = room });
        _preview.Test.StepUntil(() => _sent.Exists(static packet => packet.type == Packet.Type.RoomPlayerReady), "the player was ready");
        Assert.Null(Popup_GameResult.Open);
    }

    [Fact]
    public void AStoryShowsOnlyTheNumbersOfTheBestAndOfThePlayer()
    {
        Enter(RoomMode.STORY1);
        var best = Other(7, Victory, exp: 30);
        best.game!.isMVP = true;
        End(new TPlayerGame { kills = 4, gotEXP = 20 }, others: [Other(8, Victory, exp: 10), best]);
        Assert.False(Result.zombieTitle.ActiveSelf);
        // The rows follow the experience: the best with 30, the player with 20, player 8 with 10.
        // The best has no kills and shows 0, whereas the dash hides the numbers of player 8.
        Assert.Equal(["0", "4", "-"], Column(Result.cellHuman, static row => row.txtKills));
    }

    [Theory]
    [InlineData(RoomMode.NO_RULE, 20)]
    [InlineData(RoomMode.HIDEANDSEEK, 12)]
    public void EveryRowCanBeSeen(int mode, int players)
    {
        Enter(mode);
        End(new TPlayerGame(), others: [.. Enumerable.Range(1, players - 1).Select(static id => Other(id, Victory, exp: id))]);
        _preview.Test.StepSeconds(1);
        var view = Result.scrollRectPlayer.GameObject.Rectangle!;
        var bottom = view.ToScreen(view.Rect.Min).Y;
        var rows = Result.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().Select(static row => row.GameObject.Rectangle!).ToList();
        Assert.Equal(players, rows.Count);
        // In NO_RULE a list that scrolls is enough for the 20 rows. Otherwise the lower edge of
        // each row must not lie more than 1 below that of the view, so the 12 rows of HIDEANDSEEK
        // have to fit without scrolling.
        Assert.True(
            Result.scrollRectPlayer.Vertical && mode == RoomMode.NO_RULE
                || rows.TrueForAll(row => row.ToScreen(row.Rect.Min).Y >= bottom - 1)
        );
    }

    [Fact]
    public void OnlyWinnersStandOnThePodium()
    {
        Enter(RoomMode.HIDEANDSEEK);
        End(
            new TPlayerGame { endGameState = Defeat, gotEXP = 5 },
            others: [Other(7, Victory, exp: 10), Other(8, Defeat, exp: 30), Other(9, Victory, exp: 20)]
        );
        var podium = Scene_Game.Get()!.mapRoot!.podium!;
        // Player 8 has the most experience but lost, so the winners follow by experience, 9 with
        // 20 and 7 with 10. The third place has no name and its block is hidden.
        Assert.Equal(["Player 9", "Player 7", ""], podium.names.Select(static name => name.Text));
        Assert.Equal([true, true, false], podium.blocks.Select(static block => block.ActiveSelf));
    }

    /// <summary>Who had twice as many knockouts as anybody used to see only opponents there.</summary>
    [Fact]
    public void TheCrownedLoserStandsBesideTheFirstWinnerAccordingToTheExperience()
    {
        Enter(RoomMode.NO_RULE);
        var best = Other(8, Defeat, exp: 40);
        best.game!.isMVP = true;
        End(
            new TPlayerGame { endGameState = Defeat, gotEXP = 5 },
            others: [Other(7, Victory, exp: 10), best, Other(9, Victory, exp: 30), Other(10, Victory, exp: 20)]
        );
        // The crowned loser has 40 experience, more than anybody, yet the first place stays with
        // the best winner, 9 with 30. He takes the second, and the next winner, 10 with 20, the
        // third. Player 7 finds no place.
        Assert.Equal(["Player 9", "Player 8", "Player 10"], Scene_Game.Get()!.mapRoot!.podium!.names.Select(static name => name.Text));
    }

    [Fact]
    public void WhatWasOpenInTheMatchIsOutOfReachUntilTheResultCloses()
    {
        Enter(RoomMode.ESCAPE);
        Scene_Game.Get()!.OnShowInventory();
        var bag = _preview.Host.Objects.FindFirst<Popup_Inventory>()!;
        var buttons = bag.GameObject.GetComponentsInChildren<Button>();
        // Without this check the one after End would also pass if the bag had never been within
        // reach.
        Assert.Contains(buttons, _preview.Host.Interface.Focus.IsReachable);
        End(new TPlayerGame());
        _preview.Test.Step(2);
        Assert.DoesNotContain(buttons, _preview.Host.Interface.Focus.IsReachable);
        Result.OnOK();
        _preview.Test.Step(2);
        Assert.Contains(buttons, _preview.Host.Interface.Focus.IsReachable);
    }

    [Fact]
    public void BehindThePodiumNobodySeesTheLastMatchAgain()
    {
        Enter(RoomMode.TEMPLE);
        End(new TPlayerGame { endGameState = Victory });
        Result.OnOK();
        _preview.Test.Step(5);
        Assert.True(Scene_Game.Get()!.ending.IsOnPodium);

        // End cannot serve here, since it sets the state to ENDED and waits for a result. The
        // podium must give way once the room is IDLE again.
        var room = networkSerializer.Clone(Room.Get()!.troom);
        room.state = Room.State.IDLE;
        _preview.Server.Push(new RoomUpdated { room = room });
        _preview.Test.StepUntil(static () => !Scene_Game.Get()!.ending.IsOnPodium, "the field was back");
        Assert.True(Scene_Game.Get()!.panelGameUI.ActiveSelf);
    }

    /// <summary>
    /// The player starts at level 5, set by End, with 40 points. 40 + 20 gives 60 of 100. 40 + 60
    /// fills the level and begins level 6 with 0 of 530. 40 + 9000 - 100 leaves 8,940, which is
    /// more than 530 but raises no second level, and the percentage stops at 100. Where 0 points
    /// are needed, the level stays 5 and the percentage 0.
    /// </summary>
    [Theory]
    [InlineData(100, 20, "5", "60 / 100", "(60%)")]
    [InlineData(100, 60, "6", "0 / 530", "(0%)")]
    [InlineData(100, 9000, "6", "8,940 / 530", "(100%)")] // one level at most
    [InlineData(0, 60, "5", "100 / 0", "(0%)")]
    public void TheGaugeAddsTheGainToTheRoomsRecord(int needed, int gain, string level, string exp, string percent)
    {
        Enter(RoomMode.ESCAPE);
        End(new TPlayerGame { gotEXP = gain }, account: new TPlayerPrivate { exp = 40, maxEXP = needed });
        Result.OnNext();
        // The gauge needs this time to run up to its final values; right after OnNext they might
        // not be reached.
        _preview.Test.StepSeconds(1.5f);
        Assert.Equal((level, exp, percent), (Result.txtLevel.Text, Result.txtEXP.Text, Result.txtPercent.Text));
        Assert.Equal(level == "6", Result.newLevel.ActiveSelf);
    }

    [Fact]
    public void RewardsFollowTheAchievementsAndRedSoulsCountThePremium()
    {
        Enter(RoomMode.ESCAPE);
        End(
            new TPlayerGame
            {
                premiumRewardRate = 1.5f,
                achievements = { new TAchievement { id = 7 } },
                rewards =
                {
                    new TItem { dataID = ItemIDs.RED_SOUL, count = 100 },
                    new TItem { dataID = 987654, count = 3 },
                },
            }
        );
        Result.OnNext();
        // The two panels take turns: achievements are shown at once, and rewards replace them
        // within the 3 seconds below.
        Assert.Equal((1, 0), (Result.panelAchievements.Alpha, Result.panelRewards.Alpha));
        Assert.Contains(Result.panelPersonalResult.GetComponentsInChildren<Text>(), static text => text.Text == "Avoid infection");
        _preview.Test.StepSeconds(3);
        Assert.Equal((0, 1), (Result.panelAchievements.Alpha, Result.panelRewards.Alpha));
        // 100 red souls times the rate of 1.5 make 150. The other item keeps its count of 3, so
        // the rate must not touch it.
        Assert.Equal(["150", "3"], Result.rewardItems.Where(slot => slot.GameObject.ActiveSelf).Select(slot => slot.txtCount.Text));
    }

    [Fact]
    public void TheCountdownToTheNextMatchReadiesNobody()
    {
        Enter(RoomMode.ESCAPE);
        var host = new TPlayer
        {
            id = 7,
            @public = new TPlayerPublic { name = "Heron" },
        };
        End(new TPlayerGame(), others: [host]);
        // Another player becomes the master of the idle room, so the player himself is not the one
        // who can start the next match.
        var room = networkSerializer.Clone(Room.Get()!.troom);
        (room.state, room.masterPlayerID) = (Room.State.IDLE, host.id);
        _preview.Server.Push(new RoomUpdated { room = room });
        _preview.Test.StepSeconds(0.3f);
        Assert.Equal("Next (15)", Result.txtNext.Text);
        // A time that has already passed: instead of a countdown, the text names the host for whom
        // the player waits.
        Result.SetTimer(WorldClient.Get().serverTime - 3);
        _preview.Test.Step();
        Assert.Equal("Heron is the host and starts the match.", Result.txtNextMatch.Text);
        Result.SetTimer(WorldClient.Get().serverTime + 15);
        // Enter stopped the clock, and the timer is set against server time, so it has to run for
        // the 15 seconds to pass. Afterwards the button has lost its countdown, but
        // RoomPlayerReady may be sent by OnOK alone.
        _preview.Server.IsClockStopped = false;
        _preview.Test.StepSeconds(15.5f);
        Assert.Equal("OK", Result.txtOK.Text);
        Assert.DoesNotContain(_sent, packet => packet.type == Packet.Type.RoomPlayerReady);
        Result.OnOK();
        Assert.Contains(_sent, packet => packet.type == Packet.Type.RoomPlayerReady);
    }

    [Fact]
    public void TheHostOfARoomChoosesWhenTheNextMatchBegins()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.SQUIDGAME));
        _preview.PlayToTheResult();
        Result.OnOK();
        // Longer than the 15 seconds of the countdown, so a room that started by itself would no
        // longer be idle.
        _preview.Test.StepSeconds(20);
        Assert.True(Room.Get()!.isIdle);
        _preview.Click("Start!");
        _preview.Test.StepUntil(static () => !Room.Get()!.isIdle, "it began", seconds: 1);
    }

    [Fact]
    public void AChapterIsPlayedAgainInANewRoom()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.PVE_01_1));
        // Kept because the new room is told from the old one by its id.
        var first = Room.Get()!.id;
        _preview.Server.FillExperience();
        EdgeClient.Get().SendPacket(new EndGame { winnerTeam = Room.TEAM_ZOMBIE });
        _preview.PlayToTheResult();
        Assert.True(Result.panelPersonalResult.ActiveSelf && Result.Pve_Buttons.ActiveSelf && !Result.btOK_2.GameObject.ActiveSelf);
        _preview.Test.StepSeconds(40);
        Assert.Equal(Room.State.ENDED, Room.Get()!.state); // no round for free

        Result.OnReJoinRoom();
        _preview.Test.StepUntil(() => Room.Get() is { } room && room.id != first, "the new room was there", seconds: 30);
        // The new room must know the level that the account has now, not one from before the last
        // match.
        Assert.Equal(MyPlayer.Get()!.@public.level, Room.Get()!.GetTPlayerByID(MyPlayer.Get()!.id)!.@public!.level);
        // A new id alone is not enough: the match must be running and the player's unit must exist
        // before the popup and the fader are checked.
        _preview.Test.StepUntil(
            () => Room.Get() is { isPlaying: true } room && room.id != first && MyPlayerUnit.Get() != null,
            "it ran again",
            seconds: 30
        );
        Assert.Null(Popup_GameResult.Open);
        Assert.Equal(0, Scene_Game.Get()!.fader.Color!.Value.A);
    }

    [Fact]
    public void OurServersGaugeEndsWhereTheAccountDoes()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.SQUIDGAME));
        _preview.PlayToTheResult();
        Result.OnNext();
        _preview.Test.StepSeconds(1.5f);
        // The texts on the popup are compared with the player's account, which is kept apart from
        // the gauge, so a gain counted twice or missed would show as a difference.
        var account = MyPlayer.Get()!.tplayer;
        Assert.Equal($"{account.@public!.level}", Result.txtLevel.Text);
        Assert.Equal($"{account.@private!.exp:#,##0} / {account.@private.maxEXP:#,##0}", Result.txtEXP.Text);
    }

    /// <summary>It has some ten thousand objects, and any one of them would keep the others.</summary>
    [Fact]
    public void AMatchLeavesTheMemoryWhenThePlayerDoes()
    {
        // The match is entered and left in a method of its own, so no local variable here refers
        // to it when the garbage is collected. One part still alive is enough to fail.
        var parts = PlayAndPress();
        _preview.ReturnToLobby(Scenes.Lobby);
        GC.Collect();
        Assert.DoesNotContain(parts, static part => part.IsAlive);
    }

    /// <summary>The window from which the player went in kept it there.</summary>
    [Fact]
    public void TheLobbyLeavesTheMemoryWhenAMatchBegins()
    {
        var lobby = EnterFromLobby();
        GC.Collect();
        Assert.False(lobby.IsAlive);
    }

    /// <summary>
    /// As with PlayAndPress, inlining could leave the scene in a variable of the caller and keep it
    /// alive through GC.Collect.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference EnterFromLobby()
    {
        _preview.EnterLobby();
        var lobby = new WeakReference(GameManager.Get().scene);
        foreach (var button in (string[])["Play", "Zombie Infection", "Quick join"])
        {
            // The wait comes before each click, so the button that the previous one brings up has
            // time to appear.
            _preview.Test.StepSeconds(1);
            _preview.Click(button);
        }
        _preview.Test.StepUntil(static () => MyPlayerUnit.Get() != null, "the player stood in the field", seconds: 30);
        return lobby;
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // or its caller would still hold them
    private WeakReference[] PlayAndPress()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        var me = MyPlayerUnit.Get()!;
        // This call, the toast, the keys and the click put other parts of the client in touch with
        // the match. None of them may hold on to it after the player has left.
        me.starter.GetComponentInChildren<FPSRayActive>()!.Overlap(me.position, Vector3.UnitZ, 1, size: 5, distance: 0, dot: 0, "", null);
        End(new TPlayerGame());
        _preview.Test.StepSeconds(3);
        GameManager.Get().ShowToast("Bye!");
        foreach (var key in (Key[])[Key.Tab, Key.Left, Key.Right])
            _preview.Test.Press(key);
        _preview.Test.Click(Preview.MiddleOf(Result.txtNext.GameObject));
        // Weak references let the caller ask whether the objects still live without keeping them
        // alive. A plain reference in this array would make the test fail by itself.
        return [new(me), new(Scene_Game.Get()), new(Scene_Game.Get()!.mapRoot), new(Result)];
    }

    /// <summary>
    /// Gives the other players what the rows and the podium read. The name is built from the id, so
    /// a test can tell from "Player 9" who stands where. The team stays at its default.
    /// </summary>
    private static TPlayer Other(long id, int endState, int exp, int clearTime = 0) =>
        new()
        {
            id = id,
            @public = new TPlayerPublic { name = $"Player {id}" },
            game = new TPlayerGame
            {
                endGameState = endState,
                gotEXP = exp,
                clearTime = clearTime,
            },
        };

    /// <summary>
    /// The template picks the list: the rows beside it under the same parent are read in order,
    /// whether they are active or not. The chosen text must exist in each of them, or reading it
    /// throws.
    /// </summary>
    private static IEnumerable<string> Column(Cell_ResultPlayer template, Func<Cell_ResultPlayer, Text?> column) =>
        template.Transform.Parent!.GameObject.GetComponentsInChildren<Cell_ResultPlayer>().Select(row => column(row)!.Text);

    private void Enter(int mode)
    {
        _preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        _preview.Server.IsClockStopped = true;
        // Hooked up after the match was entered, so packets sent on the way in are not in _sent
        // and cannot satisfy or spoil a later check.
        EdgeClient.Get().sendCallback = _sent.Add;
    }

    /// <summary>
    /// Ends the match by a server message, with the player and the given others as the only players
    /// left. It works on a clone, so the client sees the changes through the push and not before.
    /// The player must be in the room, and his level becomes 5, on which the gauge test relies.
    /// </summary>
    private void End(TPlayerGame game, Action<TRoom>? change = null, TPlayer[]? others = null, TPlayerPrivate? account = null)
    {
        var room = networkSerializer.Clone(Room.Get()!.troom);
        var me = room.players.Find(player => player.id == MyPlayer.Get()!.id)!;
        me.game = game;
        me.@private = account;
        me.@public!.level = 5;
        room.players.RemoveAll(player => player != me);
        room.players.AddRange(others ?? []);
        room.state = Room.State.ENDED;
        // Runs last, so a test can override what was set above, the state and the players
        // included.
        change?.Invoke(room);
        _preview.Server.Push(new RoomUpdated { room = room });
        _preview.Test.StepUntil(() => Popup_GameResult.Open != null, "the result showed");
    }
}
