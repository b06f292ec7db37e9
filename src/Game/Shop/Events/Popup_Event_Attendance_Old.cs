namespace Hubbub.Game.Shop;

/// <summary>The days of the attendance event on their own, with those ticked on which the player was here.</summary>
public sealed class Popup_Event_Attendance_Old : UIPopup
{
    /// <summary>The first day comes first.</summary>
    public Cell_EventDay?[] cells = [];

    public void Initialize(ShowEventAttendance l) => EventDays.Fill(cells, ItemIDs.EVENT_ATTENDANCE, (day, cell, item) =>
        {
            cell.Show(LocalizerUtility.L("Day_F", day), item);
            cell.Mark(isTaken: day <= l.dayContinued, isOpen: false);
        });
}
