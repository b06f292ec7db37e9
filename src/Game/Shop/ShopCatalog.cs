namespace Hubbub.Game.Shop;

/// <summary>Which rows of the item table the shops may list, and in which order.</summary>
public static class ShopCatalog
{
    /// <summary>In the order of the table. A row may ask for a newer client.</summary>
    public static IEnumerable<ResourceItem> Listed
    {
        get
        {
            var version = Utility.GetVersionInt(CurrentBundleVersion.version);
            return ResourceManager.Get().items.Values.Where(row => row.visible && row.minClientVersion <= version);
        }
    }

    public static int SimpleCompare(ResourceItem a, ResourceItem b) => (a.shopOrder, a.id).CompareTo((b.shopOrder, b.id));

    public static List<ResourceItem> Sorted(IEnumerable<ResourceItem> rows)
    {
        var sorted = rows.ToList();
        sorted.Sort(SimpleCompare);
        return sorted;
    }
}
