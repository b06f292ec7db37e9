/*
 * Handles purchases for gold, souls, tickets and event coins, and the items given for a video. Buy
 * first passes revivals, clan items and machine presents on to code that replies by itself; for
 * the rest it checks, charges, delivers and then counts. A check or charge returns null when the
 * purchase may go on, and a Refusal otherwise. The counter in the player's bag, written by
 * Remember, is what later checks of limits and free items read.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Buying: what it costs, how often one may, and who gets it for watching a video.</summary>
internal static class Shop
{
    private const int TenTurns = 10;
    /// <summary>
    /// Limits one request, whatever the item's own limit allows.
    /// </summary>
    private const int MaxAtOnce = 100;
    private const int DaysForVideo = 1;

    private static readonly Refusal NotForSale = new(StatusCode.NOT_BUYABLE, "Server_Shop_NotForSale");
    private static readonly Refusal NoCoins = new(StatusCode.NOT_BUYABLE, "Server_Shop_NoCoins");
    private static readonly Refusal AlreadyOwned = new(StatusCode.NOT_BUYABLE, "Server_Shop_AlreadyBought");
    private static readonly Refusal NotAgain = new(StatusCode.NOT_BUYABLE, "Server_Shop_NotAgain");

    /// <summary>The events whose coins buy something, with the tuning value that ends it.</summary>
    private static readonly (int Coin, string Tag, string End)[] Events =
    [
        (ItemIDs.CHRISTMAS_COIN, "CHRISTMAS_EVENT", "ChristmasShop_End"),
        (ItemIDs.BLACKDAY_COIN, "BLACKDAY_EVENT", "BlackEventShop_End"),
    ];

    public static void AddTo(Router router)
    {
        router.On<BuyCashItem>(ServerKind.World, Buy);
        router.On<BuyEventCashItem>(ServerKind.World, BuyForCoins);
    }

    private static void Buy(Session session, BuyCashItem request)
    {
        var (player, result) = (session.Player, new BuyCashItem.Result());
        var item = Item.Find(request.itemID);
        // This branch and the next two send their own reply, so they have to return before the
        // common one at the end.
        if (request.requestHashID)
        {
            Reviving.Buy(session, item, request.cnt);
            return;
        }
        if (item?.Kind == ItemKind.CLAN_SHOP_ITEM)
        {
            ClanShop.Buy(session, item, forClan: request.param1 == 1);
            return;
        }
        // A positive param1 asks for the present with that number; otherwise the same item is
        // bought as usual.
        if (item is { Round: > 0 } && request.param1 > 0)
        {
            TakePresent(session, item, request.param1);
            return;
        }
        // The first case that fits decides, and Charge stands last because it takes the money.
        // With 3 bought, 3 more wanted and a limit of 5, the request is refused as a whole.
        var refusal =
            item is not { IsForSale: true } || request.cnt is < 1 or > MaxAtOnce ? NotForSale
            : item.Limit != Limit.None && CountBought(player, item, session.Server.Now) + request.cnt > item.MaxOften ? NotAgain
            : request.adUnitID >= 0 ? CheckVideo(player, item, request.adUnitID, session.Server.Now)
            : Charge(player, item, request.cnt, request.days);
        if (refusal == null)
        {
            // Days count as given in the request only if they were paid for; a video always gives
            // the fixed time.
            result.addItems.AddRange(
                Delivery.Hand(
                    session,
                    new ItemAmount(item!.ID, request.cnt, request.adUnitID >= 0 ? DaysForVideo : request.days, Percent: 100)
                )
            );
            // Free items are noted even without a limit, or they would be free again.
            if (item.Limit != Limit.None || item.IsFreeOnce)
                Remember(session, item, request.cnt);
            GachaCounts.Count(player, item, request.cnt, session.Server.UtcNow);
            Achievements.Count(player, AchievementAction.BUY);
        }
        session.Reply(result, refusal);
    }

    /// <summary>For having turned a capsule machine so often.</summary>
    private static void TakePresent(Session session, Item machine, int present)
    {
        var result = new BuyCashItem.Result();
        var reward = GachaCounts.Take(session.Player, machine, present);
        if (reward != null)
            result.addItems.AddRange(Delivery.Hand(session, reward));
        session.Reply(result, reward == null ? NotForSale : null);
    }

    /// <summary>Avatars are rented by the day.</summary>
    private static void BuyForCoins(Session session, BuyEventCashItem request)
    {
        const int borrowedDays = 7;
        var (player, result) = (session.Player, new BuyEventCashItem.Result());
        // If no event has this coin, Find gives an empty tuple, whose Tag is null; the check below
        // relies on that.
        var (item, shop) = (Item.Find(request.itemID), Array.Find(Events, shop => shop.Coin == request.currenyTypeID));
        // The coins are used up in the last case, after everything that could still refuse.
        var refusal =
            item is not { EventPrice: > 0 } || shop.Tag == null || !item.IsTagged(shop.Tag) || request.cnt is < 1 or > MaxAtOnce
                ? NotForSale
            : Tuning.HasBegun(shop.End, session.Server.UtcNow) ? NotForSale
            : item.Kind is ItemKind.AVATAR or ItemKind.ZOMBIE_AVATAR or ItemKind.AVATAR_EMOTION && player.HasForGood(item.ID) ? AlreadyOwned
            : !player.Use(shop.Coin, item.EventPrice * request.cnt) ? NoCoins
            : null;
        if (refusal == null)
        {
            // Avatars get a fixed time whatever the client asks for; other kinds pass -1, so no
            // rental time is set.
            var days = item!.Kind is ItemKind.AVATAR or ItemKind.ZOMBIE_AVATAR ? borrowedDays : -1;

            // A parcel is opened at the counter: the client shows its opening there, and the bag does not list parcels.
            result.addItems.AddRange(
                item.Kind == ItemKind.SET
                    ? Delivery.Open(session, item, request.cnt)
                    : Delivery.Hand(session, new ItemAmount(item.ID, request.cnt, days, Percent: 100))
            );
            Achievements.Count(player, AchievementAction.BUY);
        }
        session.Reply(result, refusal);
    }

    /// <summary>In the time for which that counts.</summary>
    private static int CountBought(Player player, Item item, double now) =>
        player.Bag.Find(entry => entry.dataID == item.ID) is { } bought && bought.IsAliveAt(now) ? bought.param2 : 0;

    /// <summary>The client can say that it showed a video, so what it gets for it is little, and once a day.</summary>
    private static Refusal? CheckVideo(Player player, Item item, int unit, double now) =>
        (int)Tuning.Get("Advertisement_Reward_Id", unit) != item.ID ? NotForSale
        : player.Bag.Exists(entry => entry.dataID == item.ID && entry.count > 0 && entry.IsAliveAt(now)) ? NotAgain
        : null;

    /// <summary>
    /// Null means that the item is paid for or free. The order matters: free cases come before
    /// prices, and the checks for what is already owned before each payment they guard.
    /// </summary>
    private static Refusal? Charge(Player player, Item item, int count, int days)
    {
        if (item.ID == ItemIDs.GET_HOTTIME_REWARD || item.IsTagged("WATCH_AD"))
            return null; // its video has no unit; the daily limit guards it
        if (Delivery.IsOfNoUse(player, item.Content))
            return AlreadyOwned;
        // Remember writes a date into param1, and that marks the free one as taken. Only a single
        // item is free; a larger count goes on to the prices.
        if (item.IsFreeOnce && count == 1 && !player.Bag.Exists(entry => entry.dataID == item.ID && entry.param1 != 0))
            return null;
        if (item.IsForVideo)
            return NotForSale;
        if (item.Kind == ItemKind.GACHA)
            return ChargeTurns(player, item, count);
        if (player.HasForGood(item.ID) && (days > 0 || item.Kind is ItemKind.AVATAR_EMOTION or ItemKind.NAMETAG or ItemKind.NAME_COLOR))
            return AlreadyOwned; // a second one is of no use
        // Rentals have a price for each length. A length that isn't listed gives an empty entry
        // with amount 0 and is refused, so the client can't choose its own. A price of 30 with a
        // count of 2 costs 60.
        if (days > 0)
        {
            var price = item.Prices.FirstOrDefault(price => price.Days == days);
            return price.Amount > 0 ? PaySouls(player, price.Amount * count) : NotForSale;
        }
        if (ItemPrice.Of(item.Price, item.CashPrice) is not var (currency, amount))
            return NotForSale;
        // The amount is widened before multiplying, as 50000000 times 100 would not fit into an
        // int.
        if (player.Pay(currency, (long)amount * count))
            return null;
        return currency == CurrencyType.GOLD ? Refusal.NoGold : Refusal.NoSouls;
    }

    /// <summary>Tickets come first, if there are enough for all turns.</summary>
    private static Refusal? ChargeTurns(Player player, Item machine, int count)
    {
        // The place of the machine in the tuning list also picks its ticket currency, so the list
        // and the currency values must keep the same order. If the tickets don't suffice, the
        // turns are charged in full below.
        for (var i = 0; i < Tuning.Count("Gacha_Id"); i++)
            if ((int)Tuning.Get("Gacha_Id", i) == machine.ID && player.Pay(CurrencyType.SUMMON_CHARACTER + i, count))
                return null;
        // Tickets pay for any count that got this far, but money only for one turn or ten.
        if (count is not (1 or TenTurns))
            return NotForSale;
        // Entry 0 is the price of one turn and entry 1 that of all ten together, so it isn't
        // multiplied by the count.
        var entry = count == 1 ? 0 : 1;
        if (machine.GoldPrices.Count == 0)
            return PaySouls(player, machine.Prices[entry].Amount);
        return player.Pay(CurrencyType.GOLD, machine.GoldPrices[entry]) ? null : Refusal.NoGold;
    }

    private static Refusal? PaySouls(Player player, long amount) => player.Pay(CurrencyType.RED_SOUL, amount) ? null : Refusal.NoSouls;

    /// <summary>The bag knows what was bought, how often, and until when that counts.</summary>
    private static void Remember(Session session, Item item, int count)
    {
        // Read before the counter is changed, because both use the same bag entry. If its time has
        // run out, the count starts from 0 again.
        var total = CountBought(session.Player, item, session.Server.Now) + count;
        var bought = session.Player.Counter(item.ID);
        (bought.count, bought.param1, bought.param2) = (1, Calendar.DateOf(session.Server.UtcNow), total);
        // When this time is over, CountBought returns 0 and the item can be bought again.
        bought.untilAt = Calendar.EndOf(item.Limit, session.Server.UtcNow);
        session.Player.Changed(bought);
    }
}
