namespace Hubbub.Game.Shop;

/// <summary>A grid of items for sale.</summary>
public sealed class Panel_ShopItems : UIPanel_New
{
    public Cell_ShopItemBase cell_Items = null!;

    private readonly List<Cell_ShopItemBase> cell_ItemsList = [];

    /// <summary>Adds a cell for each item.</summary>
    public void Initialize(IReadOnlyList<ResourceItem> items, Action? callback)
    {
        foreach (var item in items)
        {
            cell_ItemsList.Add(ShopCells.Add(cell_Items));
            cell_ItemsList[^1].Initialize(item, callback);
        }
    }

    /// <summary>Shows these items in the place of the present ones.</summary>
    public void RefreshItem(IReadOnlyList<ResourceItem> items, Action? callback) =>
        ShopCells.Reuse(cell_ItemsList, cell_Items, items, (cell, item) => cell.Initialize(item, callback));
}
