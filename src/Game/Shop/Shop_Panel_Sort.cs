/*
 * Lists the products of one category and, where there is a banner, puts the first one not sold out
 * into it. The cells are built when there are none yet and merely refreshed afterwards; FillWindow
 * then decides anew which of them are visible.
 */
namespace Hubbub.Game.Shop;

/// <summary>Products from a list of the item table. The first that can still be had may stand in the window.</summary>
public sealed class Shop_Panel_Sort : Shop_Panel
{
    private const int FirstList = 7200,
        BetweenLists = 100;

    public Cell_ShopProduct Cell = null!;

    /// <summary>The window, if there is one.</summary>
    public Cell_ShopProduct? banner;

    private readonly List<(ResourceItem Product, Cell_ShopProduct Cell)> _cells = [];

    public override void Initialize()
    {
        if (_cells.Count == 0)
            BuildCells();
        foreach (var (_, cell) in _cells)
            cell.Refresh();
        if (banner != null)
            FillWindow();
    }

    private void BuildCells()
    {
        Cell.SetActive(false);
        // Each category has its own list, 100 ids apart: Package (3) reads 7500, Reinforce (4)
        // 7600 and Gold (5) 7700.
        foreach (var entry in ResourceItem.Get((int)Category * BetweenLists + FirstList)?.addItems ?? [])
        {
            if (ResourceItem.Get(entry.id) is not { buyable: true } product)
                break;
            if (product.ContainsTag(Tag.AD_REWARD) && !AdvertisementManager.Get().hasVideos)
                continue;
            var cell = Cell.Clone(Cell.Transform.Parent, active: true);
            cell.Initialize(product);
            _cells.Add((product, cell));
        }
    }

    private void FillWindow()
    {
        // If everything is sold out, Find gives the default pair, whose Cell is null, and the
        // window is hidden.
        var first = _cells.Find(entry => !Perioditem.IsSoldOut(entry.Product));
        banner.SetActive(first.Cell != null);
        // The product in the window loses its row, so it is not shown twice. If the first is sold
        // out, the second moves up and both rows are hidden.
        foreach (var (product, cell) in _cells)
            cell.SetActive(cell != first.Cell && !Perioditem.IsSoldOut(product));
        if (first.Cell != null)
            banner!.Initialize(first.Product);
    }
}
