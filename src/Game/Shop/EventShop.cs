namespace Hubbub.Game.Shop;

/// <summary>The shelf that an event has in the shop, for a while longer than the event itself. It takes nothing but the event's coins.</summary>
public static class EventShop
{
    private const int BorrowedDays = 7;

    /// <summary>The coin's item; 0 while there is no such shop.</summary>
    public static int Coin =>
        GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventShopEnd) ? ItemIDs.CHRISTMAS_COIN
        : GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.BlackDayEventShopEnd) ? ItemIDs.BLACKDAY_COIN
        : 0;

    public static string Icon => Coin == ItemIDs.CHRISTMAS_COIN ? "bell" : "star";

    public static IEnumerable<ResourceItem> Products
    {
        get
        {
            var tag = Coin == ItemIDs.CHRISTMAS_COIN ? Tag.CHRISTMAS_EVENT : Tag.BLACKDAY_EVENT;
            return ResourceManager.Get().items.Values.Where(row => row.ContainsTag(tag));
        }
    }

    /// <summary>People and zombies only come along for a while; 0 is for ever.</summary>
    public static int DaysOf(ResourceItem product) =>
        product.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR ? BorrowedDays : 0;

    /// <summary>Asks first.</summary>
    public static void Buy(ResourceItem product)
    {
        var dialog = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>();
        dialog.Initialize(product, callback: () => Send(product), isBuyAction: false);
        if (DaysOf(product) is > 0 and var days)
            dialog.SetDesc2(LocalizerUtility.L("Days_F", days));
        (dialog.buttonOk.Icon, dialog.buttonOk.Label) = (Icon, Utility.ToMoneyNum(product.eventPrice));
    }

    private static void Send(ResourceItem product) =>
        WorldClient
            .Get()
            .Ask<BuyEventCashItem.Result>(
                new BuyEventCashItem
                {
                    itemID = product.id,
                    days = DaysOf(product),
                    cnt = 1,
                    currenyTypeID = Coin,
                },
                result =>
                {
                    Popup_GotItems.Open(result.addItems);
                    PlatformManager.Get().LogEvent("shop", "buy_halloween_item", "", product.id);
                },
                withLoading: true
            );
}
