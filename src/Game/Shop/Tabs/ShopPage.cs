namespace Hubbub.Game.Shop;

/// <summary>What one tab of the shop lists for a player, in the order in which it is shown.</summary>
public sealed record ShopPage(List<ResourceItem> Packages, List<ResourceItem> Featured, List<ResourceItem> Items)
{
    /// <summary>Taken off the order of what the player owns, which brings it to the front.</summary>
    private const int OwnedLead = 1000;

    /// <param name="rows">All that may be listed.</param>
    /// <param name="subTabID">The tier on the accessory tab, the avatar on the emotion tab.</param>
    public static ShopPage Of(IEnumerable<ResourceItem> rows, int tab, int subTabID, MyPlayer player)
    {
        var listed = rows.ToList();
        var onTab = listed.FindAll(IsOnTab);
        return new ShopPage(
            ShopCatalog.Sorted(onTab.Where(static row => row.ContainsTag(Tag.PACKAGE))),
            ShopCatalog.Sorted(listed.Where(IsFeatured)),
            [.. onTab.Where(row => !row.ContainsTag(Tag.SPECIAL) && Passes(row)).OrderBy(OrderOf).ThenBy(static row => row.id)]
        );

        bool IsOnTab(ResourceItem row) => row.shopTab == tab || (tab, row.shopTab) is (Tab_Shop.TAB_DECORATION, Tab_Shop.TAB_NAMETAG);

        bool IsFeatured(ResourceItem row) =>
            row.ContainsTag(Tag.FEATURED) && (IsOnTab(row) || (tab, row.shopTab) is (Tab_Shop.TAB_ZOMBIE, Tab_Shop.TAB_HUMAN));

        bool Passes(ResourceItem row) =>
            tab == Tab_Shop.TAB_ACCESSORY
                ? row.tierID == subTabID
                : IsOffered(row, player) && (tab != Tab_Shop.TAB_EMOTION || row.parentID == subTabID);

        int OrderOf(ResourceItem row) => row.shopOrder - (tab != Tab_Shop.TAB_ACCESSORY && IsOwned(row, player) ? OwnedLead : 0);
    }

    internal static int FirstContentOf(ResourceItem row) => row.addItems.Count > 0 ? row.addItems[0].id : 0;

    private static bool IsOffered(ResourceItem row, MyPlayer player) =>
        (row.initVisible || player.GetItemByDataID(row.id, checkUntilAt: true, checkCount: false) != null)
        && !(row.ContainsTag(Tag.WATCH_AD) && player.hasMonthlyPass);

    private static bool IsOwned(ResourceItem row, MyPlayer player) =>
        row.ContainsTag(Tag.ACCESSORY_GACHA)
            ? player.GetItemByDataID(FirstContentOf(row), checkUntilAt: false, checkCount: false) != null
            : player.GetItemByDataID(row.id, checkUntilAt: true, checkCount: true) != null;
}
