/*
 * Shows what the server reports about attendance and recommendations, next to a table of avatars
 * taken from the local resources. RequestGet runs at the start, on a new day and after a
 * recommendation; its reply either closes the window or goes to Show, which fills tabs, calendars
 * and the recommendation page. The table goes its own way: OnStart builds it once, and Refresh
 * redraws it when the player changes. Replies can come after the window is gone, so the callbacks
 * reach it through OrNull.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// The events of the room-list lobby: attendance calendars, recommending a player, avatars to keep, and the seasons' pages.
/// </summary>
public sealed class Popup_Events_Old : UIPopup
{
    public const int TAB_EVENT_ATTENDANCE = 0,
        TAB_EVENT_RECOMMEND = 1,
        TAB_EVENT_INIFNITE_AVATARS = 2,
        TAB_EVENT_TAB = 3,
        TAB_CHRISTMAS_ATTEN_EVENT_TAB = 4,
        TAB_CHRISTMAS_EVENT_TAB = 5,
        TAB_MAILS = 6;

    private const int AnyTab = -1;
    private const string PageAddress = "FacebookPageURL",
        CafeAddress = "CafeURL";

    public Text txtHeader = null!;
    public UITabBar tabBar = null!;
    public GameObject tabEventInfiniteAvatarsBadge = null!;

    /// <summary>Switches between the two calendars; hidden when the server reports neither.</summary>
    public UITabBar tabCalendars = null!;

    public GameObject objNoAttendance = null!;
    public Button btEventAttendance = null!,
        btEventAttendance28 = null!,
        btReceiveAttendance = null!;
    public Popup_Notice_Event_Attendance panelEventAttendance = null!,
        panelEventAttendance28 = null!;

    /// <summary>All four weeks are full.</summary>
    public GameObject panelAttendanceDone = null!;

    public Text txtRecommendCount = null!;

    /// <summary>Shown once the player has named somebody.</summary>
    public GameObject panelRecommendDone = null!,
        txtRecommendWarring = null!;

    public GameObject panelRecommendNotDone = null!;
    public InputField inputRecommendName = null!;
    public CellRow cellRecommendRewards = null!;
    public GameObject objFacebook = null!,
        objCafe = null!;

    public UITableView tableInfiniteAvatars = null!;
    public UITranslator textInfiniteAvatarsHelp = null!,
        textInfiniteAvatarsInfo = null!;

    /// <summary>
    /// Evaluated anew at each use, with a pass over the whole item table.
    /// </summary>
    private static IEnumerable<ResourceItem> Avatars =>
        ResourceManager.Get().items.Values.Where(static row => row.ContainsTag(Tag.EVENT_INFINITE_AVATAR));

    /// <summary>An avatar waits to be made permanent.</summary>
    /// <param name="tab">-1 for any.</param>
    public static bool HasNew(int tab) => tab is TAB_EVENT_INIFNITE_AVATARS or AnyTab && Avatars.Any(Cell_InfiniteAvatar.IsDue);

    /// <param name="checkin">Enough players have named this one.</param>
    public static void RefreshRecommendCell(string text, GameObject cell, TItem titem, bool checkin)
    {
        var step = cell.GetComponent<Cell_EventDay>()!;
        step.Show(text, titem);
        // Never marked open, since a step is only displayed here and cannot be claimed by its
        // cell.
        step.Mark(isTaken: checkin, isOpen: false);
    }

    /// <summary>
    /// Has to run after OnCreate, which hides the receive button that this shows for the attendance
    /// tab.
    /// </summary>
    public void Initialize(int tab)
    {
        tabBar.selected = tab;
        if (tab == TAB_EVENT_ATTENDANCE)
            btReceiveAttendance.SetActive(true);
    }

    public void RequestGet() =>
        WorldClient
            .Get()
            .Ask<GetNotices.Result>(new GetNotices { inEvent = true }, withLoading: true, judge: Judge.None, onReply: result =>
            {
                // A failed status alone does not close the window. If it still carries one of the
                // three parts, such as the 28-day calendar, that part is shown; only a failure
                // without any of them, or no reply, ends here.
                if (
                    result is null or { status: < StatusCode.SUCCESS, eventAttendance: null, eventAttendance28: null, eventRecommend: null }
                )
                {
                    // Without a reply the window closes silently; a refusal is also explained to
                    // the player, even if the window is already gone.
                    this.OrNull()?.Hide(null);
                    if (result != null)
                        Prompts.TellOfRefusal(result);
                }
                else
                    this.OrNull()?.Show(result);
            });

    /// <summary>
    /// Touches the avatars alone. Calendars and recommendation come from the server and need
    /// RequestGet.
    /// </summary>
    public override void Refresh() => tableInfiniteAvatars.ReloadData();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
        else if (e.type == GameEventType.CHANGE_DAY)
            RequestGet();
    }

    /// <summary>
    /// The reply's content is not used: the new count and the done state are fetched with
    /// RequestGet, so the page shows what the server holds.
    /// </summary>
    public void OnEventRecommend() =>
        WorldClient
            .Get()
            .Ask<EventRecommendPlayer.Result>(
                new EventRecommendPlayer { name = inputRecommendName.Text },
                _ => this.OrNull()?.RequestGet(),
                withLoading: true
            );

    public void OnFacebook() => Links.Open(PageAddress);

    public void OnCafe() => Links.Open(CafeAddress);

    public void OnInfiniteAvatarHelp()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Event_InfiniteAvatars_Help"));
    }

    public void OnGoToQuest()
    {
        PlayClick();
        ShowPopup<Popup_Achievements>().tabBar.OnClick(Popup_Achievements.BlackDay);
        OnCancel();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Contents and tabs stay hidden until Show has a reply to draw, so no empty pages appear
        // while the request runs.
        contents!.SetActive(false);
        btReceiveAttendance.SetActive(false);
        tabEventInfiniteAvatarsBadge.SetActive(false);
        tabBar.SetActive(false);
        tabBar.onChanged.Add(ShowHeader);
        objFacebook.SetActive(Links.Has(PageAddress));
        objCafe.SetActive(Links.Has(CafeAddress));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RequestGet();
        // The order is fixed here for the life of the window; Refresh reloads the same rows.
        var avatars = Avatars.OrderBy(static row => row.eventOrder).ToArray();
        tableInfiniteAvatars.ShowGrid(avatars, ShowAvatar);
        textInfiniteAvatarsHelp.key = avatars.Length == 0 ? "Event_InfiniteAvatars_Desc3" : "Event_InfiniteAvatars_Desc";
        textInfiniteAvatarsInfo.key = avatars.Length == 0 ? "Event_InfiniteAvatars_Desc4" : "Event_InfiniteAvatars_Desc2";
    }

    private void ShowHeader()
    {
        // The season page and the mails have no key of their own, so the header keeps the text of
        // the tab before.
        var key = tabBar.selected switch
        {
            TAB_EVENT_ATTENDANCE => "Popup_Notice_Attendance",
            TAB_EVENT_RECOMMEND => "Popup_Notice_Recommend",
            TAB_EVENT_INIFNITE_AVATARS => "Popup_Events_InfiniteAvatar",
            TAB_CHRISTMAS_ATTEN_EVENT_TAB => "Christmas_Event_Attendance_1",
            TAB_CHRISTMAS_EVENT_TAB => "Christmas_Event_Mission_1",
            _ => null,
        };
        if (key != null)
            txtHeader.Text = LocalizerUtility.L(key);
    }

    private void Show(GetNotices.Result state)
    {
        contents!.SetActive(true);
        tabBar.SetActive(true);
        OfferEvents();
        ShowCalendars(state.eventAttendance, state.eventAttendance28);
        if (state.eventRecommend is { } recommend)
            ShowRecommend(recommend);
    }

    private void OfferEvents()
    {
        var isChristmas = GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventEnd);
        tabBar.Offer(TAB_EVENT_TAB, GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.BlackDayEventEnd), TAB_EVENT_ATTENDANCE);
        tabBar.Offer(TAB_CHRISTMAS_ATTEN_EVENT_TAB, isChristmas, TAB_EVENT_ATTENDANCE);
        tabBar.Offer(TAB_CHRISTMAS_EVENT_TAB, isChristmas, TAB_EVENT_ATTENDANCE);
    }

    private void ShowCalendars(ShowEventAttendance? week, ShowEventAttendance? fourWeeks)
    {
        btEventAttendance.SetActive(week != null);
        btEventAttendance28.SetActive(fourWeeks != null);
        objNoAttendance.SetActive(week == null && fourWeeks == null);
        // Reads the state set one line above, so the order of these two matters.
        tabCalendars.SetActive(!objNoAttendance.ActiveSelf);
        // Page 0 is the week and page 1 the four weeks. The week goes first when both are
        // reported; with the four weeks alone, page 1 opens.
        tabCalendars.defaultPage = week != null ? 0 : 1;
        if (week != null)
            panelEventAttendance.Initialize(week);
        // Initialize fills the calendar and also returns whether the days attended reach its
        // number of rewards, which decides the "done" panel. Without this calendar the panel is
        // left as it was.
        if (fourWeeks != null)
            panelAttendanceDone.SetActive(panelEventAttendance28.Initialize(fourWeeks));
    }

    private void ShowRecommend(TEventRecommend recommend)
    {
        // One flag drives all three objects, so the name field and the thanks never show together.
        panelRecommendDone.SetActive(recommend.done);
        txtRecommendWarring.SetActive(recommend.done);
        panelRecommendNotDone.SetActive(!recommend.done);
        txtRecommendCount.Text = LocalizerUtility.L("Popup_Notice_Recommend_Count_F", recommend.count);
        // Each step's param1 is the number of recommendations it needs, used for both its label
        // and its tick. With a count of 3, steps for 1 and 3 are ticked and one for 5 is not.
        cellRecommendRewards.Show(ResourceItem.Get(ItemIDs.EVENT_RECOMMEND)?.addItems ?? [], (cell, step) =>
            RefreshRecommendCell(
                LocalizerUtility.L("Popup_Notice_Recommend_Cell_F", step.param1),
                cell,
                EventDays.ToItem(step),
                recommend.count >= step.param1
            )
        );
    }

    /// <summary>
    /// The claim names the avatar by its row id, and the table is redrawn afterwards so that the
    /// cell is shown from the player's current state.
    /// </summary>
    private void ShowAvatar(GameObject cell, ResourceItem row) =>
        cell.GetComponent<Cell_InfiniteAvatar>()!
            .Show(row, () =>
            {
                PlayClick();
                WorldClient
                    .Get()
                    .Ask<GetInfiniteAvatarEventReward.Result>(
                        new GetInfiniteAvatarEventReward { dataID = row.id },
                        _ => this.OrNull()?.Refresh(),
                        withLoading: true
                    );
            });
}
