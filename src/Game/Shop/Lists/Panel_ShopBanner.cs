/*
 * Clones a picture cell for each item and opens the purchase popup for the one that is clicked.
 * Panel_ShopBanner hands each clone its item and the callback, and the clone keeps both until
 * OnClickBanner passes them on. Initialize adds cells and leaves earlier ones in place.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A strip of pictures, each of which offers its item.</summary>
public sealed class Panel_ShopBanner : UIPanel_New
{
    public Cell_ShopItemBanner cell_BannerItem = null!;

    public void Initialize(IReadOnlyList<ResourceItem> items, Action? callback)
    {
        foreach (var item in items)
            ShopCells.Add(cell_BannerItem).Initialize(item, callback);
    }
}

public sealed class Cell_ShopItemBanner : UICell
{
    public Image im_BannerIcon = null!;

    private ResourceItem item = null!;
    private Action? onClick;

    /// <param name="callback">Runs after a purchase.</param>
    public void Initialize(ResourceItem resItem, Action? callback)
    {
        DeferredImage.Show(im_BannerIcon, resItem.sprite);
        item = resItem;
        onClick = callback;
    }

    public void OnClickBanner() => GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(item, callback: onClick);
}
