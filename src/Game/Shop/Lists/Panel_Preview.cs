/*
 * Clones the template cell for each item; a further call of Initialize adds to the cells that are
 * there.
 */
namespace Hubbub.Game.Shop;

/// <summary>A strip of items for sale.</summary>
public sealed class Panel_Preview : UIPanel_New
{
    public Cell_ShopItemBase cell_ShopItem = null!;

    public void Initialize(IReadOnlyList<ResourceItem> items, Action? callback)
    {
        foreach (var item in items)
            ShopCells.Add(cell_ShopItem).Initialize(item, callback);
    }
}
