using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What members can buy for themselves, and what the clan can add to that with its own money.</summary>
public sealed class Scene_Clan_Shops : ClanPanel
{
    private const int ShopRowCnt = 3;

    public Text txtClanPoint = null!,
        txtClanMoney = null!;
    public UITableView tableShopBuy = null!,
        tableShopAdd = null!;

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player || popupClan.tclan is not { } clan)
            return;
        txtClanPoint.Text = Utility.ToMoneyNum(player.GetItemCountByDataID(ItemIDs.CLAN_POINT, checkUntilAt: false, checkCount: false));
        RefreshClenMoney(clan.clanMoney);

        TItem[] owned = [.. popupClan.clanItems.Where(static item => IsOffered(item.GetData()))];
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
        Show(tableShopBuy, owned, (cell, item) => cell.Initialize(item, popupClan));
        Show(tableShopAdd, offers, (cell, row) => cell.Initialize(row, popupClan));
    }

    public void RefreshClenMoney(int value) => txtClanMoney.Text = Utility.ToMoneyNum(value);

    private static bool IsOffered(ResourceItem? row) => row is { visible: true, buyable: true } && row.type != ResourceItem.Type.POINT;

    private static void Show<T>(UITableView table, T[] items, Action<Popup_Clan_Cell, T> fill) =>
        table.Initialize((items.Length + ShopRowCnt - 1) / ShopRowCnt, (row, line) =>
        {
            var cells = line.GetComponentsInChildren<Popup_Clan_Cell>(includeInactive: true);
            for (var column = 0; column < cells.Count; column++)
            {
                var place = row * ShopRowCnt + column;
                cells[column].contents.SetActive(place < items.Length);
                if (place < items.Length)
                    fill(cells[column], items[place]);
            }
        });
}
