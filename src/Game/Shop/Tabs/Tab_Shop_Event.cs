/*
 * Lists the rows that carry the event's tag in a grid and shows how many of the event's coins the
 * player has. OnEnable works out the column count once, then Refresh rebuilds the coins and the
 * list, as it does after a player update. Fill hands a cell its item and the coin that pays for
 * it.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>An event's shop: every row with the event's tag, for the event's coins.</summary>
[Rectangle]
public sealed class Tab_Shop_Event : EventBehaviour
{
    public Tag getItemTag = Tag.BLACKDAY_EVENT;

    /// <summary>The coin's item id. The tags of the two events bring their own.</summary>
    public int currencyType = ItemIDs.BLACKDAY_COIN;

    public Text? txtCoins;
    public UIMultiSectionTableView tab = null!;
    public int maxColumns = 6,
        columns = 4;

    private bool isInit;

    public override void Refresh() => Init();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnEnable()
    {
        SizeInit();
        tab.ScrollsToTop();
        Refresh();
    }

    private void SizeInit()
    {
        if (isInit)
            return;
        isInit = true;
        columns = ShopLayout.ColumnsOf(tab, maxColumns);
    }

    private void Init()
    {
        // Without a column there is nothing to lay out, so the coins and the list stay as they
        // were.
        if (columns < 1)
            return;
        // With a tag other than these two, the currencyType already set is kept.
        currencyType = getItemTag switch
        {
            Tag.BLACKDAY_EVENT => ItemIDs.BLACKDAY_COIN,
            Tag.CHRISTMAS_EVENT => ItemIDs.CHRISTMAS_COIN,
            _ => currencyType,
        };
        txtCoins?.Text = $"{MyPlayer.Get()?.wallet.GetAmountByItemID(currencyType) ?? 0}";
        // Both callbacks below share this list, so the row count and the cells agree until the
        // next Refresh.
        var items = ShopCatalog.Listed.Where(row => row.ContainsTag(getItemTag)).ToList();
        tab.Initialize(_ => ShopLayout.RowsOf(items.Count, columns), (_, row, grid) => ShopLayout.FillRow(grid, row, columns, items, Fill));
    }

    private void Fill(GameObject cell, ResourceItem item) => cell.GetComponent<Tab_Shop_Event_Cell>()!.init(item, currencyType);
}
