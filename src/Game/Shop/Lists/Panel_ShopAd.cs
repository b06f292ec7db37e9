namespace Hubbub.Game.Shop;

/// <summary>Hears that the video for an item was watched, with what a purchase of it needs.</summary>
public delegate void ShopAdCallback(int itemID, int param1, bool playGreat);

/// <summary>A list of items that videos pay for.</summary>
public sealed class Panel_ShopAd : UIPanel_New
{
    public Cell_ShopAdItem cell_ShopAd = null!;

    private readonly List<Cell_ShopAdItem> cell_ShopAdItems = [];

    /// <summary>Adds a cell for each item.</summary>
    public void Initialize(IReadOnlyList<ResourceItem> items, ShopAdCallback? callback)
    {
        foreach (var item in items)
        {
            cell_ShopAdItems.Add(ShopCells.Add(cell_ShopAd));
            cell_ShopAdItems[^1].Initialize(item, callback);
        }
    }

    /// <summary>Shows these items in the place of the present ones.</summary>
    public void RefreshAd(IReadOnlyList<ResourceItem> items, ShopAdCallback? callback) =>
        ShopCells.Reuse(cell_ShopAdItems, cell_ShopAd, items, (cell, item) => cell.Initialize(item, callback));
}
