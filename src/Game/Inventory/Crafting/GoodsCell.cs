using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A thing, and how many there are or have to be. A touch says what it is.</summary>
[Rectangle]
public sealed class GoodsCell : Component
{
    public Image icon = null!;
    public Text txtName = null!;
    public Text txtCount = null!;

    /// <summary>Of a number that stops the player.</summary>
    public Color colorStop;

    private int _dataID;

    public void Show(int dataID, string count, bool isStop = false)
    {
        _dataID = dataID;
        var row = ResourceItem.Get(dataID);
        (icon.Sprite, txtName.Text) = (row?.sprite, row?.name ?? "");
        (txtCount.Text, txtCount.Color) = (count, isStop ? colorStop : null);
    }

    /// <summary>"2 / 5": what the player has of what he needs.</summary>
    public void ShowNeed(int dataID, int needed)
    {
        var owned = Workbench.CountOf(dataID);
        Show(dataID, $"{owned} / {needed}", isStop: owned < needed);
    }

    public void OnClick()
    {
        GameManager.Get().PlayClick();
        Popup_ItemTooltip.Show(
            MyPlayer.Get()?.GetItemByDataID(_dataID, checkUntilAt: true, checkCount: true) ?? new TItem { dataID = _dataID }
        );
    }
}
