using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>The presents for coming every day. They arrive as letters; here the player sees which he had, and what is next.</summary>
[Rectangle]
public sealed class Popup_Notice_Event_Attendance : Component
{
    public CellRow cells = null!;

    /// <summary>What holds the presents.</summary>
    public int itemID = 9001;

    public int Days => ResourceItem.Get(itemID)?.addItems.Count ?? 0;

    public void Initialize(ShowEventAttendance attendance) =>
        cells.Show([.. (ResourceItem.Get(itemID)?.addItems ?? []).Index()], (cell, day) =>
        {
            var present = cell.GetComponent<Cell_EventDay>()!;
            present.Show(LocalizerUtility.L("Day_N_F", day.Index + 1), day.Item);
            present.Mark(isTaken: day.Index < attendance.dayContinued, isOpen: day.Index == attendance.dayContinued);
        });
}
