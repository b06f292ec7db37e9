/*
 * Exercises the older event popup, the seasons' mission pages and the picture popups in a
 * SocialWorld, checking shown texts, active flags and the packets that the client sends. xUnit
 * creates a new instance for each test case, so each has its own world until Dispose. Several
 * tests write bag items or achievement records straight into the player and dispatch a game event,
 * after which the open page is checked again. Set replaces one record, SetStates applies it to
 * several rows of a type, and Claims reads the claimed IDs from a recording, which has to start
 * before the action under test.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Social;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The older event window, the seasons' pages and the collectable pictures.</summary>
public sealed class EventWindowTests : IDisposable
{
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    private static MyPlayer Me => MyPlayer.Get()!;

    [Fact]
    public void TheWindowShowsBothCalendarsAndRecommendsAPlayer()
    {
        var heron = _world.Join("Heron", out _);
        var window = GameManager.Get().ShowPopup<Popup_Events_Old>();
        Assert.False(window.contents!.ActiveSelf);
        _world.Click("28 days");
        _world.Read(window, "Day 28");
        Assert.False(window.tabBar.buttons[Popup_Events_Old.TAB_EVENT_TAB]!.IsActive()); // the sale is over

        _world.Click(window.tabBar.buttons[Popup_Events_Old.TAB_EVENT_RECOMMEND]!);
        Assert.True(window.inputRecommendName.IsEditing);
        window.inputRecommendName.Text = "Heron";
        window.OnEventRecommend();
        _world.Read(window, "Your recommendation was sent.");
        Assert.Equal("Recommend a player", window.txtHeader.Text);
        // Asked through Heron's own connection, so the count proves that the recommendation
        // reached the other player and not merely that the sender's window said so.
        Assert.Equal(1, heron.Ask<GetNotices.Result>(heron.World, new GetNotices { inEvent = true }).eventRecommend!.count);
    }

    [Fact]
    public void ARentedAvatarIsOfferedAtItsGoalUntilItIsPermanent()
    {
        // The row is found by its tag, so the test doesn't depend on an ID; First throws if the
        // tables have no such avatar.
        var row = ResourceManager.Get().items.Values.First(static row => row.ContainsTag(Tag.EVENT_INFINITE_AVATAR));
        Assert.False(Popup_Events_Old.HasNew(-1));
        // Stands exactly at the goal: param1 equals the days that the row demands. A non-zero
        // untilAt keeps the avatar rented, which is what makes it worth announcing; zero means
        // permanent.
        var rented = new TItem
        {
            id = 9000,
            dataID = row.id,
            count = 1,
            untilAt = uint.MaxValue,
            param1 = row.eventInfiniteAvatarDays,
        };
        Me.tplayer.privateBag!.items.Add(rented);
        Assert.True(Popup_Events_Old.HasNew(-1));
        // The rented avatar counts when asked with -1 but not for the attendance tab, so the news
        // belongs to its own page.
        Assert.False(Popup_Events_Old.HasNew(Popup_Events_Old.TAB_EVENT_ATTENDANCE));

        var window = GameManager.Get().ShowPopup<Popup_Events_Old>();
        _world.Click("Characters");
        var sent = _world.RecordSent();
        _world.Click("Keep");
        var claim = Assert.Single(sent, static packet => packet.type == Packet.Type.GetInfiniteAvatarEventReward);
        Assert.Equal(row.id, claim.Get<GetInfiniteAvatarEventReward>()!.dataID);

        // The bag holds this same object, so writing here changes the player's item. The event is
        // still needed for the open window to notice.
        rented.untilAt = 0;
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        _world.Read(window, "Yours for good");
        Assert.False(Popup_Events_Old.HasNew(-1));
    }

    [Fact]
    public void TheChristmasCalendarClaimsOneDayByItselfAndEscapeClosesItsWindow()
    {
        var window = GameManager.Get().ShowPopup<Popup_Events_Old>();
        _world.Click("Winter gifts");
        _world.World.Host.StepUntil(() => _world.Find<Popup_GotItems>().IsDone, "the bells were there");
        _world.Click("OK");
        Assert.Equal(3, Me.wallet.GetAmount(CurrencyType.CHRISTMAS_COIN));

        // The first day was claimed without a click before this recording began. Three further
        // completed days follow, and none of them may be claimed within the next half second.
        var sent = _world.RecordSent();
        SetStates(ResourceAchievement.Type.CHRISTMAS_DAILY_EVENT, ResourceAchievement.State.COMPLETED, 3);
        _world.World.Host.StepSeconds(0.5f);
        Assert.Empty(Claims(sent));
        _world.World.Host.Press(Engine.Input.Key.Escape);
        _world.World.Host.StepUntil(() => !window.IsAlive(), "the window had closed");
    }

    /// <summary>
    /// Each case gives the page's prefab, the type of its missions, how many must be claimed and
    /// the ID of the final reward. For Christmas, 9 claimed missions leave the reward blocked and
    /// the 10th opens it.
    /// </summary>
    [Theory]
    [InlineData(nameof(Tab_Event_Christmas), ResourceAchievement.Type.CHRISTMAS_EVENT, 10, 6030)]
    [InlineData(nameof(Tab_Event_Halloween), ResourceAchievement.Type.HALLOWEEN, 5, 5007)]
    public void TheFinalRewardOpensByClaimedMissionsWhateverItsOwnState(
        string name,
        ResourceAchievement.Type missions,
        int needed,
        int finalID
    )
    {
        var page = Template.Create<SeasonMissions>($"Prefabs/Commons/{name}", GameManager.Get().scene!.PopupRoot);
        _world.World.Host.Step(2);
        // The final record stays at DOING while the block is checked, so only the number of
        // claimed missions can open it.
        Set(finalID, ResourceAchievement.State.DOING);
        SetStates(missions, ResourceAchievement.State.GOT_REWARD, needed - 1);
        Assert.True(page.rewardBlock.ActiveSelf);
        // Starts again from the first row of the type, so the earlier records are replaced and
        // just one more mission becomes claimed.
        SetStates(missions, ResourceAchievement.State.GOT_REWARD, needed);
        Assert.False(page.rewardBlock.ActiveSelf);

        var sent = _world.RecordSent();
        page.RewardItem();
        Assert.Equal([finalID], Claims(sent));
        // Once the final reward itself has been taken the block returns, although the missions
        // still suffice.
        Set(finalID, ResourceAchievement.State.GOT_REWARD);
        Assert.True(page.rewardBlock.ActiveSelf);
    }

    [Fact]
    public void AClickOnAPieceOpensItsRowAndItsRewardIsClaimed()
    {
        var frame = ResourceManager.Get().GetItemsByType(ResourceItem.Type.FRAME).First(static row => !row.ContainsTag(Tag.SEASON_FRAME));
        var pieces = FrameState.TasksOf(frame);
        Set(pieces[0].id, ResourceAchievement.State.GOT_REWARD);
        // Completed but not claimed: the header below counts only claimed pieces, hence 1 and not
        // 2.
        Set(pieces[1].id, ResourceAchievement.State.COMPLETED);
        var popup = GameManager.Get().ShowPopup<Popup_Frame>();
        popup.Initialize(frame);
        Assert.Equal($"{frame.name} (1/{pieces.Count})", popup.txtHeader.Text);
        _world.Read(popup, pieces[0].name);

        // The argument is the zero-based index of the piece, in the order of TasksOf, so 1 must
        // open the row of pieces[1].
        popup.imgFramePreviewClicker.onClick!(1);
        _world.Read(popup, pieces[1].name);
        // Single also demands that the row which was open before has closed.
        var open = Assert.Single(popup.GameObject.GetComponentsInChildren<Cell_FrameTask>(), static task => task.panelOpen.ActiveSelf);
        Assert.Equal(pieces[1].name, open.txtName.Text);
        var sent = _world.RecordSent();
        _world.ClickSign("btClaim");
        Assert.Equal([pieces[1].id], Claims(sent));
    }

    [Fact]
    public void ASeasonsPictureShowsItsRewardsByPieceAndNamesItsItemInEachAction()
    {
        var frame = ResourceManager.Get().GetItemsByType(ResourceItem.Type.FRAME).First(static row => row.ContainsTag(Tag.SEASON_FRAME));
        // Any copy already in the bag goes first, so that the popup can only find the one added
        // below.
        Me.tplayer.privateBag!.items.RemoveAll(item => item.dataID == frame.id);
        // Here exp is the number of finished pieces and param1 the number of free rewards already
        // taken: 3 and 2 leave exactly the third reward to collect.
        Me.tplayer.privateBag.items.Add(
            new TItem
            {
                id = 9000,
                dataID = frame.id,
                exp = 3,
                param1 = 2,
            }
        );
        var popup = GameManager.Get().ShowPopup<Popup_Frame>();
        popup.Initialize(frame);
        var cells = popup.GameObject.GetComponentsInChildren<Cell_SeasonReward>().Where(static cell => cell.IsActive()).ToArray();
        // The active cells come as one run with the free rewards first, one for each piece, and
        // the paid ones after them.
        var (free, paid) = (cells[..frame.param1], cells[frame.param1..]);
        Assert.Equal($"{frame.name} (3/{frame.param1})", popup.txtHeader.Text);
        // Pairs of taken and disabled: the first two are taken, the third is ready, and the fourth
        // lies beyond the 3 finished pieces.
        Assert.Equal(
            [(true, false), (true, false), (false, false), (false, true)],
            free[..4].Select(static cell => (cell.GotReward.ActiveSelf, cell.Disabled.ActiveSelf))
        );
        Assert.Equal(frame.param1, paid.Count(static cell => cell.Locked.ActiveSelf && !cell.GotReward.ActiveSelf));

        var sent = _world.RecordSent();
        // Cancelling the question must send nothing, or the list below would have a third entry.
        popup.panelSeason.OnCompleteNow();
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToCancel();
        popup.panelSeason.OnGetAllRewards();
        popup.panelSeason.OnCompleteNow();
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();
        // Both actions use the bag item's own ID, 9000, not its dataID. Collecting sends param1 0,
        // and the confirmed completion sends 2.
        Assert.Equal(
            [(9000L, 0), (9000L, 2)],
            sent.Select(static packet => packet.Open()).OfType<UseCashItem>().Select(static use => (use.itemID, use.param1))
        );
    }

    [Fact]
    public void TheSmallCalendarTicksTheDaysOfTheStreak()
    {
        var popup = GameManager.Get().ShowPopup<Popup_Event_Attendance_Old>();
        popup.Initialize(new ShowEventAttendance { dayContinued = 2 });
        Assert.Equal([true, true, false], popup.cells[..3].Select(static cell => cell!.objCheck.ActiveSelf));
    }

    [Fact]
    public void TheRoomListLobbyHasTheBoardsAsAPageAndTheWeekSwitchOnlyForLevels()
    {
        GameManager.Get().scene!.GoScene(Scenes.Rooms);
        _world.Find<Scene_Lobby>();
        _world.Find<Popup_Notice>().Hide();
        var sent = _world.RecordSent();
        _world.Click("Ranks");
        var page = _world.Find<Tab_Rankings>();
        _world.Click("This week");
        _world.Read(page, "Ranked by total EXP");
        _world.Click("Clans");
        Assert.False(page.btDateRange.IsActive());
        _world.Click("Rooms");
        GameManager.Get().DispatchEvent(GameEventType.CHANGE_DAY);
        _world.Click("Ranks");
        // The switch is labelled with the list in view, so clicking "This week" leads to (1,
        // false). Clans is asked for by week, and again on the return to the page after the day
        // has changed, with the chosen board kept.
        Assert.Equal(
            [(2, true), (1, false), (3000, true), (3000, true)],
            sent.Where(static packet => packet.type == Packet.Type.GetRankings)
                .Select(static packet => packet.Get<GetRankings>()!)
                .Select(static request => (request.type, request.weekly))
        );
    }

    private static IEnumerable<int> Claims(List<Packet> sent) =>
        sent.Where(static packet => packet.type == Packet.Type.GetAchievementReward)
            .Select(static packet => packet.Get<GetAchievementReward>()!.achievementID);

    /// <summary>
    /// Take accepts fewer rows without complaint, so count must not exceed the number of rows of
    /// that type.
    /// </summary>
    private static void SetStates(ResourceAchievement.Type type, int state, int count)
    {
        foreach (var row in ResourceManager.Get().achievements.Values.Where(row => row.type == type).Take(count))
            Set(row.id, state);
    }

    /// <summary>As if the server had sent that record.</summary>
    private static void Set(int id, int state)
    {
        // The old record goes first, so that an ID has one record and lookups can't meet a stale
        // state.
        Me.achievements.RemoveAll(record => record.id == id);
        Me.achievements.Add(new TAchievement { id = id, state = state });
        GameManager.Get().DispatchEvent(GameEventType.MY_ACHIEVEMENT_UPDATED);
    }
}
