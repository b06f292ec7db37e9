using Hubbub.Engine.Templates;
using Hubbub.Game.Core;
using Hubbub.Game.Events;
using network;

namespace Hubbub.Game.Mailbox;

/// <summary>The presents for coming every day. They arrive as letters; here the player sees which he had, and what is next.</summary>
[Rectangle]
public sealed class Popup_Notice_Event_Attendance : Component
{
    /// <summary>The first day comes first.</summary>
    public Cell_EventDay[] cells = [];

    /// <summary>What holds the presents.</summary>
    public int itemID = 9001;

    public void Initialize(ShowEventAttendance attendance)
    {
        var presents = ResourceItem.Get(itemID)?.addItems ?? [];
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < presents.Count);
            if (i >= presents.Count) continue;
            cell.Show(LocalizerUtility.L("Day_N_F", i + 1), presents[i]);
            cell.Mark(isTaken: i < attendance.dayContinued, isOpen: i == attendance.dayContinued);
        }
    }
}
