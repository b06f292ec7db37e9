/*
 * Sells a random choice of craft goods that each player has to himself. Come renews the stock when
 * the time in the CRAFT_SHOP counter has passed, ShowOthers does so on request while that counter
 * allows it, and both let Unpack write the offers that Sell reads. An offer keeps the item in
 * param1 (0 once sold), its count in param2, the price in param3 and the discount in param4.
 */
using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>The craft shop, restocked every few hours. Each offer is an entry of the player's bag.</summary>
internal static class CraftShop
{
    public const int SecondsBetweenDeliveries = 4 * 3600;

    private const int Offers = 10;
    /// <summary>
    /// How often a player may ask for other goods per delivery, and the largest discount in fifths
    /// of the price: 2 means 40 percent off.
    /// </summary>
    private const int OtherGoods = 3,
        MaxOff = 2;
    private const double SaleChance = 0.2;

    private static readonly Refusal Sold = new(StatusCode.ITEM_HAS_ALREADY_BEEN_SOLD, "Server_CraftShop_Sold");
    private static readonly Refusal HasShownAll = new(StatusCode.CANNOT_DO_NOW, "Server_CraftShop_HasShownAll");

    private static readonly Lazy<XElement[]> Goods = new(static () =>
        [.. Table.Read("Items").Elements().First(static row => row.Number("ID") == ItemIDs.CRAFT_SHOP).Elements("AddItem")]
    );

    public static void AddTo(Router router)
    {
        router.On<BuyCraftShopItem, BuyCraftShopItem.Result>(ServerKind.World, static (session, request) =>
            Sell(session.Player, request.slot)
        );
        router.On<ResetCraftShop, ResetCraftShop.Result>(ServerKind.World, static (session, _) => ShowOthers(session.Player));
    }

    /// <summary>Restocks the shop if that is due.</summary>
    public static void Come(Player player, double now)
    {
        var visit = player.Counter(ItemIDs.CRAFT_SHOP);
        if (visit.untilAt > now)
            return;
        (visit.untilAt, visit.param1, visit.param2) = ((uint)(now + SecondsBetweenDeliveries), OtherGoods, OtherGoods);
        player.Changed(visit);
        Unpack(player);
    }

    private static Refusal? ShowOthers(Player player)
    {
        var visit = player.Counter(ItemIDs.CRAFT_SHOP);
        if (visit.param1 <= 0)
            return HasShownAll;
        visit.param1--;
        player.Changed(visit);
        Unpack(player);
        return null;
    }

    private static void Unpack(Player player)
    {
        var stock = Goods.Value.ToArray();
        ServerRandom.Current.Shuffle(stock);
        foreach (var (i, goods) in stock.Take(Offers).Index())
        {
            var offer = player.Counter(ItemIDs.CRAFT_SHOP_ITEM_1 + i);
            // One signed number holds price and currency: gold is positive, souls are negative. A
            // CashPrice of 30 without a Price gives -30.
            var price = goods.Number("Price") - goods.Number("CashPrice");
            // A sale takes off 1 or 2 fifths: 500 gold with 2 becomes 500 - 200 = 300, and -30
            // with 1 becomes -30 + 6 = -24.
            offer.param4 = ServerRandom.Current.NextDouble() < SaleChance ? ServerRandom.Current.Next(MaxOff) + 1 : 0;
            (offer.param1, offer.param2, offer.param3) = (goods.Number("ID"), goods.Number("Count", 1), price - price * offer.param4 / 5);
            player.Changed(offer);
        }
    }

    private static Refusal? Sell(Player player, int slot)
    {
        if (slot is < 0 or >= Offers)
            return Upgrades.NotPossible;
        var offer = player.Counter(ItemIDs.CRAFT_SHOP_ITEM_1 + slot);
        if (offer.param1 == 0)
            return Sold;
        var (currency, price) = offer.param3 < 0 ? (CurrencyType.RED_SOUL, -offer.param3) : (CurrencyType.GOLD, offer.param3);
        if (!player.Pay(currency, price))
            return currency == CurrencyType.RED_SOUL ? Refusal.NoSouls : Refusal.NoGold;
        player.Grant(offer.param1, offer.param2);
        Achievements.Count(player, AchievementAction.BUY);
        // Marks the offer as sold until Unpack fills the place again.
        offer.param1 = offer.param4 = 0;
        player.Changed(offer);
        return null;
    }
}
