namespace Hubbub.Game.Shop;

/// <summary>The lobby's event window. Its one tab is the seven-day attendance.</summary>
public sealed class Popup_Events : UIPopup
{
    public const int TAB_ATTENDANCE_REPEATABLE_7 = 0;

    public UITabBar tabBar = null!;
    public Panel_Attendance_Repeatable_7? panelAttendanceRepeatable_7;

    /// <summary>Says that no event is running.</summary>
    public GameObject objNothing = null!;

    /// <summary>A reward waits.</summary>
    /// <param name="tab">Makes no difference while there is only one.</param>
    public static bool HasNew(int tab) => Panel_Attendance_Repeatable_7.HasNew();

    /// <summary>"0" has always begun.</summary>
    public static bool IsEventDayStartTime(string inTime) => inTime == "0" || WorldClient.Get().serverDateTime >= EventDays.ReadDay(inTime);

    /// <summary>"0" is never over.</summary>
    public static bool IsEventDayEndTime(string inTime) => inTime != "0" && WorldClient.Get().serverDateTime >= EventDays.ReadDay(inTime);

    public void Initialize(int tab) => tabBar.selected = tab;

    /// <summary>Shows the content. All of it is in the tuning values and the bag, so nothing is sent.</summary>
    public void RequestGet()
    {
        contents!.SetActive(true);
        var isOn = Panel_Attendance_Repeatable_7.IsActive();
        objNothing.SetActive(!isOn);
        tabBar.SetActive(isOn);
        if (!isOn)
            return;
        tabBar.selected = TAB_ATTENDANCE_REPEATABLE_7;
        panelAttendanceRepeatable_7?.Initialize();
        RefreshBadge();
    }

    public void RefreshBadge() => tabBar.BadgeActive(TAB_ATTENDANCE_REPEATABLE_7, Panel_Attendance_Repeatable_7.HasNew());

    public override void Refresh() => RefreshBadge();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
        else if (e.type == GameEventType.CHANGE_DAY)
            RequestGet(); // an event may begin or end with a day
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        contents!.SetActive(false);
        tabBar.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RequestGet();
    }
}
