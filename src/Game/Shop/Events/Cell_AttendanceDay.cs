using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A day of the calendar and what it brings.</summary>
public sealed class Cell_AttendanceDay : UICell
{
    public Text txtDay = null!,
        txtItem = null!;
    public Image imgItem = null!;

    /// <summary>The player was there on that day.</summary>
    public GameObject objCheck = null!;

    /// <param name="day">From 1.</param>
    public void Show(int day, TItem item, bool wasThere)
    {
        txtDay.Text = LocalizerUtility.L("Day_N_F", day);
        txtItem.Text = $"{item.count}";
        imgItem.Sprite = item.GetData()?.sprite;
        imgItem.Enabled = imgItem.Sprite != null;
        objCheck.SetActive(wasThere);
    }
}
