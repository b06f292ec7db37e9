using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The crafting materials, those of which the player has most first.</summary>
public sealed class Panel_Craft_Bag : UIPanel_New
{
    private const int MaterialShopTab = 8;
    private const int Columns = 6;

    /// <summary>Its rows have the buttons "0" to "5", each with "Icon", "Name" and "Count".</summary>
    public UITableView tableBag = null!;

    private List<ResourceItem> _materials = [];

    public override void Refresh()
    {
        _materials =
        [
            .. ResourceManager
                .Get()
                .items.Values.Where(static row => row is { shopTab: MaterialShopTab, visible: true })
                .OrderByDescending(static row => OwnedItems.CountOf(row.id)),
        ];
        tableBag.Initialize((_materials.Count + Columns - 1) / Columns, FillRow);
    }

    private void FillRow(int index, GameObject line)
    {
        for (var column = 0; column < Columns; column++)
        {
            var cell = line.Get($"{column}")!;
            var material = _materials.GetSafe(index * Columns + column);
            cell.SetActive(material != null);
            if (material != null)
                FillCell(cell, material);
        }
    }

    private void FillCell(GameObject cell, ResourceItem row)
    {
        var item = Workbench.Find(row.id) ?? new TItem { dataID = row.id };
        var limitColor = item.count < row.maxCount ? "#fff" : "#f00";
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Name")!.Text = row.name;
        cell.Get<Text>("Count")!.Text = row.maxCount < 0 ? $"{item.count}" : $"{item.count}/<color={limitColor}>{row.maxCount}</color>";
        cell.Get<Button>()!
            .SetOnClick(() =>
            {
                PlayClick();
                Popup_ItemTooltip.Show(item);
            });
    }
}
