using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>The rewards for signing in day after day. They arrive as mails; here the player sees which ones have come.</summary>
[Rectangle]
public sealed class Popup_Notice_Event_Attendance : Component
{
    /// <summary>Makes a cell for each day.</summary>
    public CellRow cells = null!;

    /// <summary>The item whose contents are the days' rewards.</summary>
    public int itemID = ItemIDs.EVENT_ATTENDANCE;

    /// <summary>How long the calendar is. A day for which the item has no reward gets no cell.</summary>
    public int days;

    /// <returns>Whether the player was there on all of its days.</returns>
    public bool Initialize(ShowEventAttendance attendance)
    {
        var rewards = (ResourceItem.Get(itemID)?.addItems ?? []).Take(days).Index().ToArray();
        cells.Show(rewards, (cell, day) =>
            RefreshCell(day.Index + 1, cell, EventDays.ToItem(day.Item), checkin: day.Index < attendance.dayContinued)
        );
        return attendance.dayContinued >= rewards.Length;
    }

    /// <param name="day">From 1.</param>
    /// <param name="checkin">The player was there on that day.</param>
    public static void RefreshCell(int day, GameObject cell, TItem item, bool checkin) =>
        cell.GetComponent<Cell_AttendanceDay>()!.Show(day, item, checkin);
}
