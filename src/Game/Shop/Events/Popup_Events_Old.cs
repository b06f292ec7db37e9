using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What is always on: presents for four weeks without a gap, and for friends whom the player brings.</summary>
public sealed class Popup_Events_Old : UIPopup
{
    public const int TAB_EVENT_ATTENDANCE = 0,
        TAB_EVENT_RECOMMEND = 1;

    public UITabBar tabBar = null!;
    public Text txtHeader = null!;
    public Popup_Notice_Event_Attendance panelEventAttendance28 = null!;

    /// <summary>All four weeks are full.</summary>
    public GameObject panelAttendanceDone = null!;

    public Text txtRecommendCount = null!;
    public CellRow cellRecommendRewards = null!;

    /// <summary>Asks who brought the player, until he has said so.</summary>
    public GameObject panelRecommendNotDone = null!,
        panelRecommendDone = null!;

    public InputField inputRecommendName = null!;

    public void Initialize(int tab) => tabBar.selected = tab;

    public void RequestGet() =>
        WorldClient
            .Get()
            .SendPacket(
                new GetNotices { inEvent = true },
                reply =>
                {
                    if (!this.IsAlive())
                        return;
                    if (reply?.Get<GetNotices.Result>() is { } result)
                        Show(result);
                    else
                        Hide(null);
                },
                withLoading: true
            );

    public void OnEventRecommend() =>
        WorldClient
            .Get()
            .Ask<EventRecommendPlayer.Result>(
                new EventRecommendPlayer { name = inputRecommendName.Text },
                _ =>
                {
                    if (this.IsAlive())
                        RequestGet();
                },
                withLoading: true
            );

    public void OnFacebook() => Device.Browse(LocalizerUtility.L("FacebookPageURL"));

    public void OnCafe() => Device.Browse(LocalizerUtility.L("CafeURL"));

    protected override void OnCreate()
    {
        base.OnCreate();
        contents!.SetActive(false);
        tabBar.onChanged.Add(ShowHeader);
    }

    protected override void OnStart()
    {
        base.OnStart();
        ShowHeader();
        if (!contents!.ActiveSelf)
            RequestGet();
    }

    private void ShowHeader() =>
        txtHeader.Text = LocalizerUtility.L(tabBar.selected == TAB_EVENT_ATTENDANCE ? "Popup_Notice_Attendance" : "Popup_Notice_Recommend");

    private void Show(GetNotices.Result news)
    {
        contents!.SetActive(true);
        tabBar.buttons.GetSafe(TAB_EVENT_ATTENDANCE).SetActive(news.eventAttendance28 != null);
        tabBar.buttons.GetSafe(TAB_EVENT_RECOMMEND).SetActive(news.eventRecommend != null);
        if (news.eventAttendance28 is { } attendance)
        {
            panelEventAttendance28.Initialize(attendance);
            panelAttendanceDone.SetActive(attendance.dayContinued >= panelEventAttendance28.Days);
        }
        if (news.eventRecommend is { } friends)
            ShowFriends(friends);
    }

    private void ShowFriends(TEventRecommend friends)
    {
        panelRecommendDone.SetActive(friends.done);
        panelRecommendNotDone.SetActive(!friends.done);
        txtRecommendCount.Text = LocalizerUtility.L("Popup_Notice_Recommend_Count_F", friends.count);
        cellRecommendRewards.Show(ResourceItem.Get(ItemIDs.EVENT_RECOMMEND)?.addItems ?? [], (cell, reward) =>
        {
            var present = cell.GetComponent<Cell_EventDay>()!;
            present.Show(LocalizerUtility.L("Popup_Notice_Recommend_Cell_F", reward.param1), reward);
            present.Mark(isTaken: friends.count >= reward.param1, isOpen: false);
        });
    }
}
