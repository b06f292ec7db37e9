/*
 * Checks which popups may stay open over a match as its room changes state, and when the match
 * clock stands still behind them. A test enters a room, opens popups by key, click or direct call,
 * and pushes a new room state or message as the server would. It then lets time pass with Wait and
 * reads the outcome from the scene, the clock scale and the popups still open. In the tests a
 * scale of 0 means the match waits and 1 means it runs on.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What may lie over a match, and whether the match waits behind it.</summary>
public sealed class PauseTests : MatchWorld
{
    [Fact]
    public void TheReelsDoNotEndAPauseOfThePlayer()
    {
        Enter(RoomMode.PVE_01_1);
        Push(
            new ClearStage
            {
                buff_1 = BuffIDs.PVE_ATTACK_UP,
                buff_2 = BuffIDs.PVE_EVASION,
                buff_3 = BuffIDs.PVE_MAXHP_UP,
            }
        );
        Scene.OnClickToPauseButton(); // as a minimised window does
        // Waits one second longer than the roll, so that the end of the reels falls inside the
        // wait. If that end set the clock going again, the scale below would be 1.
        Wait(Popup_LevelUp.RollSeconds + 1);
        Assert.Equal((true, 0), (Scene.isPause, Time.Scale));

        Preview.Click("Controls");
        Wait(0.5f);
        Tap(Key.Escape); // nothing was changed, so nothing is asked
        Wait(0.5f);
        // The settings are gone but the scale is still 0: closing what lies above the pause menu
        // must not resume the match. Here only Resume does that.
        Assert.Equal((0, true), (Time.Scale, GameManager.Get().GetPopup<Popup_KeySettings>() == null));
        Preview.Click("Resume");
        Wait(0.5f);
        Assert.Equal((false, 1), (Scene.isPause, Time.Scale));
    }

    /// <summary>The way out of the match is in the menu, so that opens all the same.</summary>
    [Fact]
    public void AMatchThatTheServerDoesNotStopGoesOnBehindTheMenu()
    {
        Enter(RoomMode.PVE_01_1);
        EdgeClient.Get().SendPacket(new LeaveRoom()); // who is in no room has nothing to stop
        Scene.OnClickToPauseButton();
        Wait(0.5f);
        // The menu is open, as the click on Resume below needs it, yet the scene, the clock and
        // the client must all agree that nothing was stopped.
        Assert.Equal((false, 1, false), (Scene.isPause, Time.Scale, EdgeClient.Get().isPause));
        Preview.Click("Resume");
        Wait(0.5f);
        Assert.Null(GameManager.Get().GetPopup<Popup_Pause>());
    }

    [Fact]
    public void AMenuFromTheCountdownBecomesOneThatTheMatchWaitsFor()
    {
        Enter(RoomMode.PVE_01_1, isWaiting: true);
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Tap(Key.Escape);
        Wait(0.5f);
        Assert.NotNull(Host.Current.Objects.FindFirst<Popup_MatchMenu>());
        // No key is pressed from here on, so the new state alone has to replace the countdown's
        // menu with the pause menu and stop the clock.
        PushRoom(static room => room.state = Room.State.PLAYING);
        Wait(0.5f);
        Assert.Null(Host.Current.Objects.FindFirst<Popup_MatchMenu>());
        Assert.Equal((true, 0), (GameManager.Get().GetPopup<Popup_Pause>() != null, Time.Scale));
    }

    [Fact]
    public void AMenuFromTheCountdownSaysWhatLeavingMeansOnceTheMatchHasBegun()
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Tap(Key.Escape);
        Wait(0.5f);
        var menu = Host.Current.Objects.FindFirst<Popup_MatchMenu>()!;
        Assert.False(menu.txtPrice.IsActiveAndEnabled);
        PushRoom(static room => room.state = Room.State.PLAYING);
        // Without a Wait after the push, the open menu has to show the price by the time PushRoom
        // returns.
        Assert.True(menu.txtPrice.IsActiveAndEnabled);

        GameManager.Get().SetLanguage("Korean"); // in the settings, which lie above it
        // The expected text is looked up after the switch, so a label that kept its former
        // language would differ from it.
        Assert.Equal(LocalizerUtility.L("Popup_Pause_LeaveRoom_Rewards"), menu.txtPrice.Text);
    }

    [Fact]
    public void WhoLeavesBetweenTwoMatchesReadsThatTheTicketIsSpent()
    {
        Enter(RoomMode.SQUIDGAME_HARD, isWaiting: true);
        var menu = GameManager.Get().ShowPopup<Popup_MatchMenu>();
        Wait(0.1f);
        Assert.False(menu.txtPrice.IsActiveAndEnabled);
        // PLAYING comes first because IDLE then stands for the gap after a match. The warning,
        // hidden before, must appear with the first state and survive the second.
        foreach (var state in (int[])[Room.State.PLAYING, Room.State.IDLE])
        {
            PushRoom(room => room.state = state);
            Assert.Equal(LocalizerUtility.L("Popup_Pause_LeaveRoom_Ticket"), menu.txtPrice.Text);
        }
    }

    [Fact]
    public void TheEndIsNotBehindTheMenuOrTheScores()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Tap(Key.Escape);
        Scene.OnScoreboard();
        Wait(0.5f);
        // Proves that menu and scores were open together; without it the zeros below could come
        // from popups that never opened.
        Assert.Equal((1, 1), Count());
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        Wait(0.5f);
        Assert.Equal((0, 0), Count());

        static (int, int) Count() =>
            (Host.Current.Objects.FindAll<Popup_MatchMenu>().Count, Host.Current.Objects.FindAll<Popup_Scoreboard>().Count);
    }

    [Fact]
    public void TheQuestionWhetherToLeaveGoesWhenItsPriceDoes()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Scene.OnLeaveRoom_Check();
        Wait(0.5f);
        Assert.True(DialogKeys.Get().IsAnyOpen);
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        Wait(0.5f);
        Assert.False(DialogKeys.Get().IsAnyOpen);
    }

    [Fact]
    public void TheStartClosesWhatBelongsToTheWait()
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        // A changed setting is what makes this popup ask before it closes, so the start has to get
        // past that question as well.
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>().sliderArrowKeyScale.Value = 2;
        GameManager.Get().SpawnPopup_Normal<Popup_EditRoom>();
        GameManager.Get().SpawnPopup_Normal<Popup_Menu_Macros>();
        GameManager.Get().SpawnPopup_Normal<Popup_CustomMode_Tiles>();
        Scene.panelBuilding.OnFurniture();
        Scene.OnChangeWeapon();
        Scene.OnInvatePlayer();
        Scene.OnShowInventory();
        Scene.sidePanels.panelPlayers.OnInvite();
        FriendManager.Get().AddFriend(new TPlayer { id = 900 }, null, null); // asks whether to
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Wait(0.5f);
        // One check covers everything opened above: a single dialog left over fails the test,
        // without telling which.
        Assert.False(DialogKeys.Get().IsAnyOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheStartLeavesTheChatOnlyToWhoWritesInIt(bool looksAtAProfile)
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Game);
        Wait(0.5f);
        if (looksAtAProfile)
            Popup_PlayerInfo.Open(MyPlayer.Get()!.id);
        Wait(0.5f);
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Wait(0.5f);
        // With false the chat is alone and must stay open. With true a profile lies over it, and
        // both must be gone.
        Assert.Equal(!looksAtAProfile, DialogKeys.Get().IsAnyOpen);
    }

    [Theory]
    [InlineData("")]
    [InlineData("Calls everybody a turnip")]
    public void TheStartLeavesAReportThatWasBegun(string text)
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        var reason = GameManager.Get().ShowPopup<Popup_ReportPlayer>().inputReason;
        // The field has the focus in both cases, so focus alone must not keep the report open;
        // only written text does.
        reason.Focus();
        reason.Text = text;
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Wait(0.5f);
        Assert.Equal(text != "", DialogKeys.Get().IsAnyOpen);
    }

    [Fact]
    public void EscapeLeadsToTheSettingsAndNotOutOfTheMatch()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Tap(Key.Escape);
        Wait(0.5f);
        Tap(Key.Return); // goes on
        Wait(0.5f);
        Assert.False(DialogKeys.Get().IsAnyOpen);
        Tap(Key.Escape);
        // The first Tab reaches the first button and the second Tab the next, so Return opens the
        // settings instead of resuming.
        Tap(Key.Tab);
        Tap(Key.Tab);
        Tap(Key.Return); // the second button
        Wait(0.5f);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Menu>());
        // In this mode the clock runs on at 1 with a menu open, unlike in the PVE room above.
        Assert.Equal((true, 1), (Room.isPlaying, Time.Scale));
    }
}
