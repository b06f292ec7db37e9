/*
 * Lists the visible materials of one shop tab from the resource table, including those that the
 * player has none of. Refresh sorts them and FillCell draws each one, with a click that opens its
 * tooltip.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The crafting materials, those of which the player has most first.</summary>
public sealed class Panel_Craft_Bag : UIPanel_New
{
    private const int MaterialShopTab = 8;

    public UITableView tableBag = null!;

    public override void Refresh()
    {
        var materials = ResourceManager
            .Get()
            .items.Values.Where(static row => row is { shopTab: MaterialShopTab, visible: true })
            .OrderByDescending(static row => OwnedItems.CountOf(row.id));
        tableBag.ShowGrid([.. materials], FillCell);
    }

    private void FillCell(GameObject place, ResourceItem row)
    {
        var cell = place.GetComponent<Cell_Goods>()!;
        // A material that the player lacks gets a new item, so the cell and the tooltip have
        // something to read.
        var item = Workbench.Find(row.id) ?? new TItem { dataID = row.id };
        // With a limit of 99, the limit is white at 98 and red at 99.
        var limitColor = item.count < row.maxCount ? Color.White : GlobalData.RedText;
        cell.imgIcon.Sprite = row.sprite;
        cell.txtName.Text = row.name;
        // A negative limit means none, so the count stands alone.
        cell.txtCount!.Text =
            row.maxCount < 0 ? $"{item.count}" : $"{item.count}/{Utility.ColorText($"{row.maxCount}", limitColor.ToArgb())}";
        cell.GetComponent<Button>()!
            .SetOnClick(() =>
            {
                PlayClick();
                Popup_ItemTooltip.Show(item);
            });
    }
}
