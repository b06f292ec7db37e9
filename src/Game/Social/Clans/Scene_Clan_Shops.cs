/*
 * Shows the player's points, the clan's money and two tables with three cells to a line: what the
 * clan owns, and what it can still add at its level. Refresh builds both tables from the popup's
 * clan data. Points and money can also be renewed alone, by OnEnable and RefreshClenMoney, without
 * rebuilding the tables.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What members can buy for themselves, and what the clan can add to that with its own money.</summary>
public sealed class Scene_Clan_Shops : ClanPanel
{
    public const int ShopRowCnt = 3;

    public Text txtClanPoint = null!,
        txtClanMoney = null!;
    public UITableView tableShopBuy = null!,
        tableShopAdd = null!;

    public override void Refresh()
    {
        if (MyPlayer.Get() == null || popupClan?.tclan is not { } clan)
            return;
        ShowPoints();
        RefreshClenMoney(clan.clanMoney);

        TItem[] owned = [.. popupClan.clanItems.Where(static item => IsOffered(item.GetData()))];
        // An item that the clan already owns is left out here, so it does not appear in both
        // tables.
        ResourceItem[] offers =
        [
            .. ResourceManager
                .Get()
                .GetItemsByType(ResourceItem.Type.CLAN_SHOP_ITEM)
                .Where(row =>
                    IsOffered(row)
                    && row.priceList.Count > 0
                    && clan.level >= row.minLevel
                    && !Array.Exists(owned, item => item.dataID == row.id)
                ),
        ];
        Show(tableShopBuy, owned, ShowOwned);
        Show(tableShopAdd, offers, ShowOffer);
    }

    public void RefreshClenMoney(int value) => txtClanMoney.Text = Utility.ToMoneyNum(value);

    // A donation brings points, but no reload of the clan
    protected override void OnEnable()
    {
        base.OnEnable();
        ShowPoints();
    }

    private void ShowPoints()
    {
        if (MyPlayer.Get() is { } player)
            txtClanPoint.Text = Utility.ToMoneyNum(player.GetItemCountByDataID(ItemIDs.CLAN_POINT, checkUntilAt: false, checkCount: false));
    }

    /// <summary>
    /// A missing row fails the pattern too, so owned items without data drop out.
    /// </summary>
    private static bool IsOffered(ResourceItem? row) => row is { visible: true, buyable: true } && row.type != ResourceItem.Type.POINT;

    private static void ShowOwned(Popup_Clan_Cell cell, TItem? item)
    {
        cell.SetActive(item != null);
        if (item != null)
            cell.Initialize(item);
    }

    private static void ShowOffer(Popup_Clan_Cell cell, ResourceItem? row)
    {
        // Unlike ShowOwned, this hides just the contents and blocks the button, leaving the cell's
        // own active state alone.
        cell.contents.SetActive(row != null);
        cell.button.Interactable = row != null;
        if (row != null)
            cell.Initialize(row);
    }

    /// <param name="fill">Gets none for the cells past the end.</param>
    private static void Show<T>(UITableView table, T[] entries, Action<Popup_Clan_Cell, T?> fill)
        where T : class => table.Initialize((entries.Length + ShopRowCnt - 1) / ShopRowCnt, (row, line) =>
        {
            // Seven entries make (7 + 2) / 3 = 3 lines; on the last one, row 2, columns 1 and 2
            // ask for entries 7 and 8, which do not exist, so fill gets null. Inactive cells must
            // be included, or one that ShowOwned has hidden could not come back and the columns
            // would shift.
            foreach (var (column, cell) in line.GetComponentsInChildren<Popup_Clan_Cell>(includeInactive: true).Index())
                fill(cell, entries.ElementAtOrDefault(row * ShopRowCnt + column));
        });
}
