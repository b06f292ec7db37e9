using System.Globalization;

namespace Hubbub.Game.Shop;

/// <summary>What is on: presents for those who come back, and the tasks of the season.</summary>
public sealed class Popup_Events : UIPopup
{
    public const int TAB_ATTENDANCE_REPEATABLE_7 = 0,
        TAB_CHRISTMAS = 1,
        TAB_CHRISTMAS_ATTENDANCE = 2,
        TAB_HALLOWEEN = 3,
        TAB_FREE_GOLD = 4,
        TAB_INFINITE_AVATARS = 5;

    public UITabBar tabBar = null!;
    public Panel_Attendance_Repeatable_7? panelAttendanceRepeatable_7;

    /// <summary>Says that nothing is on.</summary>
    public GameObject objNothing = null!;

    private int _wanted;

    private static bool[] Shown
    {
        get
        {
            var isChristmas = GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventEnd);
            return
            [
                Panel_Attendance_Repeatable_7.IsActive(),
                isChristmas,
                isChristmas,
                AchievementList.Of(static row => row.type == ResourceAchievement.Type.HALLOWEEN).Count > 0,
                Panel_Ad_FreeGolds.IsActive(),
                GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventShopEnd),
            ];
        }
    }

    /// <summary>Something waits to be taken.</summary>
    /// <param name="tab">-1 for any.</param>
    public static bool HasNew(int tab) =>
        tab switch
        {
            -1 => Enumerable.Range(0, Shown.Length).Any(HasNew),
            TAB_ATTENDANCE_REPEATABLE_7 => Panel_Attendance_Repeatable_7.HasNew(),
            TAB_CHRISTMAS => Tab_Event_Season.HasNew(ResourceAchievement.Type.CHRISTMAS_EVENT, ResourceAchievement.Type.CHRISTMAS_COMPLETE),
            TAB_CHRISTMAS_ATTENDANCE => Tab_Event_Christmas_Attendance.HasNew,
            TAB_FREE_GOLD => Panel_Ad_FreeGolds.HasNew(),
            TAB_INFINITE_AVATARS => Tab_Event_InfiniteAvatars.HasNew,
            _ => Tab_Event_Season.HasNew(ResourceAchievement.Type.HALLOWEEN, ResourceAchievement.Type.HALLOWEEN_EVENT_COMPLETE),
        };

    /// <summary>Whether an event is on, by its days in the tuning values.</summary>
    public static bool IsActive(string map) =>
        GameData.Get().GetDict(map) is { } days
        && days.GetValueOrDefault("Active") == "true"
        && days.TryGetValue("StartDate", out var start)
        && IsEventDayStartTime(start)
        && days.TryGetValue("EndDate", out var end)
        && !IsEventDayEndTime(end);

    /// <summary>0 has always begun.</summary>
    public static bool IsEventDayStartTime(string inTime) => inTime == "0" || WorldClient.Get().serverDateTime >= ReadDay(inTime);

    /// <summary>0 is never over.</summary>
    public static bool IsEventDayEndTime(string inTime) => inTime != "0" && WorldClient.Get().serverDateTime >= ReadDay(inTime);

    /// <summary>The beginning of a day that is written 20261224. One that cannot be read is long past.</summary>
    public static DateTime ReadDay(string? day) =>
        DateTime.TryParseExact(day, "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var read) ? read : DateTime.MinValue;

    /// <summary>Takes the present of an event that the server counts.</summary>
    public static void Receive(int eventType, bool isAd) =>
        WorldClient
            .Get()
            .SendPacket(
                new EventRewardReceive { eventType = eventType, isAd = isAd },
                static reply =>
                {
                    if (
                        reply?.Get<EventRewardReceive.Result>() is { } result
                        && GameManager.Get().HandleCommonStatus(result)
                        && result.addItems.Count > 0
                    )
                        Popup_ItemReward.Open(result.addItems);
                },
                withLoading: true
            );

    /// <summary>Begins with that tab, if its event is on.</summary>
    public void Initialize(int tab) => _wanted = tab;

    /// <summary>Fills the window, if there is anything to fill it with.</summary>
    public void RequestGet()
    {
        contents?.SetActive(true);
        var shown = Shown;
        var first = Array.IndexOf(shown, true);
        tabBar.SetActive(first >= 0);
        objNothing.SetActive(first < 0);
        foreach (var (i, button) in tabBar.buttons.Index())
            button.SetActive(shown[i]);
        if (first < 0)
            return;
        tabBar.selected = shown[_wanted] ? _wanted : first;
        panelAttendanceRepeatable_7?.Initialize();
        RefreshBadge();
    }

    public void RefreshBadge()
    {
        for (var tab = 0; tab < tabBar.badges.Length; tab++)
            tabBar.BadgeActive(tab, HasNew(tab));
    }

    /// <summary>To the presents that no season brings.</summary>
    public void OnAlwaysOn()
    {
        GameManager.Get().PlayClick_Default();
        Hide(null);
        GameManager.Get().ShowPopup<Popup_Events_Old>();
    }

    public override void Refresh() => RefreshBadge();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_ACHIEVEMENT_UPDATED)
            Refresh();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        contents?.SetActive(false);
        tabBar.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RequestGet();
    }
}
