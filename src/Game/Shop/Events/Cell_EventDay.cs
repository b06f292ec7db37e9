using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The present of one day, or of one step.</summary>
public sealed class Cell_EventDay : UICell
{
    public Text txtDay = null!,
        txtItem = null!;
    public Image imgItem = null!;

    /// <summary>It was taken; it can be taken now; it can be had for a video.</summary>
    public GameObject objCheck = null!,
        objToday = null!,
        objAd = null!;

    /// <summary>How long the item stays.</summary>
    public GameObject objDays = null!;

    public Text txtDays = null!;

    public void Show(string day, TItem item)
    {
        txtDay.Text = day;
        txtItem.Text = item.GetName();
        imgItem.Sprite = item.GetData()?.sprite;
        objDays.SetActive(item.days >= 1);
        txtDays.Text = LocalizerUtility.L("Time_D_F", item.days);
    }

    public void Mark(bool isTaken, bool isOpen, bool isOpenForVideo = false)
    {
        objCheck.SetActive(isTaken);
        objToday.SetActive(isOpen);
        objAd.SetActive(isOpenForVideo);
    }
}
