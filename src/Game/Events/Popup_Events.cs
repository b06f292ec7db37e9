using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Game.Core;
using Hubbub.Game.Lobby;
using Hubbub.Game.Network;

namespace Hubbub.Game.Events;

/// <summary>What is on: a present for each day that one comes back.</summary>
public sealed class Popup_Events : UIPopup, IStandIn
{
    public const int TAB_ATTENDANCE_REPEATABLE_7 = 0;

    public UITabBar tabBar = null!;
    public Panel_Attendance_Repeatable_7? panelAttendanceRepeatable_7;

    /// <summary>Says that nothing is on.</summary>
    public GameObject objNothing = null!;

    /// <summary>Something waits to be taken.</summary>
    public static bool HasNew(int tab) => Panel_Attendance_Repeatable_7.HasNew();

    /// <summary>Whether an event is on, by its days in the tuning values.</summary>
    public static bool IsActive(string map) => GameData.Get().GetDict(map) is { } days
        && days.GetValueOrDefault("Active") == "true"
        && days.TryGetValue("StartDate", out var start) && IsEventDayStartTime(start)
        && days.TryGetValue("EndDate", out var end) && !IsEventDayEndTime(end);

    /// <summary>0 has always begun.</summary>
    public static bool IsEventDayStartTime(string inTime) => inTime == "0" || WorldClient.Get().serverDateTime >= ReadDay(inTime);

    /// <summary>0 is never over.</summary>
    public static bool IsEventDayEndTime(string inTime) => inTime != "0" && WorldClient.Get().serverDateTime >= ReadDay(inTime);

    /// <summary>The beginning of a day that is written 20261224. One that cannot be read is long past.</summary>
    public static DateTime ReadDay(string? day) =>
        DateTime.TryParseExact(day, "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var read) ? read : DateTime.MinValue;

    public void Initialize(int tab) => tabBar.selected = tab;

    /// <summary>Fills the window, if there is anything to fill it with.</summary>
    public void RequestGet()
    {
        contents?.SetActive(true);
        var isActive = Panel_Attendance_Repeatable_7.IsActive();
        tabBar.SetActive(isActive);
        objNothing.SetActive(!isActive);
        if (!isActive) return;
        tabBar.selected = TAB_ATTENDANCE_REPEATABLE_7;
        panelAttendanceRepeatable_7?.Initialize();
        RefreshBadge();
    }

    public void RefreshBadge() => tabBar.BadgeActive(TAB_ATTENDANCE_REPEATABLE_7, Panel_Attendance_Repeatable_7.HasNew());

    public override void Refresh() => RefreshBadge();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED) Refresh();
    }

    public void FillWithStandIns() => LobbySamples.Prepare();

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
