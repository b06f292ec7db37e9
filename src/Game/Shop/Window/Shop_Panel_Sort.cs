namespace Hubbub.Game.Shop;

/// <summary>The products that a catalogue row of the item table lists. The cells are built once.</summary>
public sealed class Shop_Panel_Sort : Shop_Panel
{
    private const int FirstCatalog = 7200,
        BetweenCatalogs = 100;

    public Cell_ShopProduct Cell = null!;

    /// <summary>A larger template for the first product, if the panel has one.</summary>
    public Cell_ShopProduct? firstCell;

    private bool init;

    protected override void Fill()
    {
        if (
            init
            || Type == Panel_Type.PanelType_Gacha
            || Category is < Panel_Category.PanelCategory_Package or > Panel_Category.PanelCategory_Gold
        )
            return;
        init = true;
        var template = firstCell ?? Cell;
        foreach (var entry in ResourceItem.Get((int)Category * BetweenCatalogs + FirstCatalog)?.addItems ?? [])
        {
            if (ResourceItem.Get(entry.id) is not { buyable: true } product)
                break;
            if (product.ContainsTag(Tag.AD_REWARD) && !AdvertisementManager.Get().hasVideos)
                continue;
            template.Clone(template.Transform.Parent, active: true).Initialize(product);
            template = Cell;
        }
    }
}
