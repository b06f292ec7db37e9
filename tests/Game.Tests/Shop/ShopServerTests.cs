/*
 * Sends purchase requests to the server as one rich player and compares the status, the items
 * handed over and the balances with the expected ones. BuyCashItem covers the ordinary shop as
 * well as the presents of a machine, and BuyEventCashItem the shops that take event coins. Limits
 * and loans are tested by letting the player sleep for some days between requests. A new player is
 * made for each case, so no purchase carries over to the next.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>What things cost, and how often they can be had.</summary>
public sealed class ShopServerTests : IDisposable
{
    private const int Sold = 0,
        NotForSale = -28,
        DailyVideo = 3,
        Bells = 100;

    /// <summary>
    /// The costume, the rockets and the pin are in the bag from the start; the emote is not, so it
    /// can be bought once.
    /// </summary>
    private const int OwnCostume = 109,
        OwnRockets = 53007,
        Emote = 4701,
        Pin = 4801;

    private readonly RichPlayer _rich = new((ItemIDs.CHRISTMAS_COIN, Bells), (OwnCostume, 1), (OwnRockets, 1), (Pin, 1));

    /// <summary>
    /// Each read calls Return again, so the amount reflects the purchases made so far.
    /// </summary>
    private long Souls => _rich.Return().currencies.Find(entry => entry.type == (int)CurrencyType.RED_SOUL)!.amount;

    public void Dispose() => _rich.Dispose();

    /// <summary>
    /// The last number is what the player pays in souls, and a negative one is a gain. Two of 51002
    /// cost 240, thus 120 each, while 7504 with video 3 brings 10.
    /// </summary>
    [Theory]
    [InlineData(51002, 2, -1, Sold, 240)] // a toaster for each hand
    [InlineData(51047, 1, -1, NotForSale, 0)] // only from an event
    [InlineData(51002, 0, -1, NotForSale, 0)]
    [InlineData(51002, -5, -1, NotForSale, 0)]
    [InlineData(7001, 10, -1, Sold, 270)]
    [InlineData(7001, 3, -1, NotForSale, 0)] // one turn or ten
    [InlineData(7504, 1, -1, NotForSale, 0)] // for a video, not for nothing
    [InlineData(7504, 1, 3, Sold, -10)]
    [InlineData(7704, 1, -1, Sold, -20)] // the daily gift
    [InlineData(ItemIDs.BIGGER_STONE, 1, -1, Sold, 0)] // its video has no unit
    [InlineData(7704, 2, -1, NotForSale, 0)]
    [InlineData(7004, 10, -1, Sold, 0)] // for gold
    [InlineData(7501, 1, 3, NotForSale, 0)] // another video
    public void APurchaseCostsWhatTheTableSays(int item, int count, int video, int status, int souls)
    {
        var result = _rich.Ask<BuyCashItem.Result>(
            new BuyCashItem
            {
                itemID = item,
                cnt = count,
                adUnitID = video,
            }
        );
        // Items must arrive exactly when the sale succeeds; a refusal hands over nothing.
        Assert.Equal((status, status == Sold), (result.status, result.addItems.Count > 0));
        Assert.Equal(RichPlayer.Souls - souls, Souls);
    }

    [Theory]
    [InlineData(7501, 400)] // once each
    [InlineData(7503, 7)] // once a week
    [InlineData(7504, 1)]
    [InlineData(ItemIDs.BIGGER_STONE, 1)]
    public void WhatIsLimitedIsThereAgainWhenItsTimeIsOver(int item, int days)
    {
        // 7504 is sold only against its video, so it needs the unit even on the first try.
        var video = item == 7504 ? DailyVideo : -1;
        Assert.Equal(Sold, Buy(item, video));
        Assert.Equal(NotForSale, Buy(item, video));
        _rich.Sleep(days);
        // 7501 stays sold out even after 400 days, whereas the others return after their 7 days or
        // 1 day.
        Assert.Equal(item == 7501 ? NotForSale : Sold, Buy(item, video));
    }

    /// <summary>
    /// 51012 costs 12 coins, so eight take 96 of the 100 and nine would need 108. 107 costs 10 and
    /// is lent for 7 days apiece, so two make 20 coins and 14 days.
    /// </summary>
    [Theory]
    [InlineData(51012, 8, ItemIDs.CHRISTMAS_COIN, Sold, 96, 0)]
    [InlineData(51012, 9, ItemIDs.CHRISTMAS_COIN, NotForSale, 0, 0)] // too dear
    [InlineData(51012, -1, ItemIDs.CHRISTMAS_COIN, NotForSale, 0, 0)]
    [InlineData(51012, 1, ItemIDs.BLACKDAY_COIN, NotForSale, 0, 0)] // of another event
    [InlineData(51001, 1, ItemIDs.CHRISTMAS_COIN, NotForSale, 0, 0)]
    [InlineData(107, 1, ItemIDs.CHRISTMAS_COIN, Sold, 10, 7)]
    [InlineData(107, 2, ItemIDs.CHRISTMAS_COIN, Sold, 20, 14)]
    public void AnEventSellsItsThingsForItsCoins(int item, int count, int coin, int status, int price, int days)
    {
        var result = _rich.Ask<BuyEventCashItem.Result>(
            new BuyEventCashItem
            {
                itemID = item,
                cnt = count,
                currenyTypeID = coin,
            }
        );
        var bag = _rich.Return().player!.privateBag!.items;
        Assert.Equal((status, Bells - price), (result.status, bag.Find(static entry => entry.dataID == ItemIDs.CHRISTMAS_COIN)!.count));
        var bought = bag.Find(entry => entry.dataID == item);
        // A refused thing must not be in the bag at all, and only a lent one carries an end time.
        Assert.Equal((status == Sold, days > 0), (bought != null, bought is { untilAt: > 0 }));
        Assert.Equal(days, result.addItems.Sum(static entry => entry.days));
    }

    [Fact]
    public void NobodyPaysForAnOwnThing()
    {
        var lent = new BuyEventCashItem { itemID = OwnCostume, currenyTypeID = ItemIDs.CHRISTMAS_COIN };
        Assert.Equal("You have already bought this.", _rich.Ask<BuyEventCashItem.Result>(lent).message);
        var rented = new BuyCashItem { itemID = OwnRockets, days = 7 };
        Assert.Equal("You have already bought this.", _rich.Ask<BuyCashItem.Result>(rented).message);
        var emote = new BuyCashItem { itemID = Emote, cnt = 1 };
        // The same request goes out twice in a row: the first succeeds with an empty message, and
        // the second meets the emote that is now owned.
        Assert.Equal(
            ["", "You have already bought this."],
            new[] { emote, emote }.Select(each => _rich.Ask<BuyCashItem.Result>(each).message)
        );
    }

    [Fact]
    public void APinIsFreeAgainWhenItsBorrowedCostumeHasGone()
    {
        const int spacePip = 107;
        _rich.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = spacePip, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
        _rich.Return();
        Assert.Equal(0, PutPinOn(spacePip));
        // The pin is still on the borrowed costume, so a second one cannot take it.
        Assert.True(PutPinOn(OwnCostume) < 0);
        // The loan lasts 7 days, so 8 are past its end.
        _rich.Sleep(days: 8);
        Assert.Equal(0, PutPinOn(OwnCostume));

        int PutPinOn(int costume)
        {
            // The costume is the item being changed and the pin its material; both are named by
            // their id in the bag, not by their dataID.
            var request = new UpgradeItem { id = Find(costume), type = UpgradeItemType.BADGE_EQUIP };
            request.materialIDs.Add(Find(Pin));
            return _rich.Ask<UpgradeItem.Result>(request).status;
        }

        long Find(int dataID) => _rich.Record.player!.privateBag!.items.Find(item => item.dataID == dataID)!.id;
    }

    [Fact]
    public void ThirtyTurnsOfAMachineBringThreePresentsInTheirOrder()
    {
        // The presents are single bits, so first | second is 3, a request for two at once.
        const int machine = 7001,
            first = 1,
            second = 2,
            third = 4;
        Assert.Equal(NotForSale, Take(first).status);
        for (var i = 0; i < 4; i++)
            _rich.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = machine, cnt = 10 });
        // Forty turns are enough for all three, but neither skipping ahead nor taking two together
        // is allowed, and the refusals must not use anything up.
        Assert.Equal((NotForSale, NotForSale), (Take(third).status, Take(first | second).status));
        Assert.Equal(
            [ItemIDs.COIN, ItemIDs.SUMMON_CHARACTER, 107],
            new[] { first, second, third }.Select(present => Assert.Single(Take(present).addItems).dataID)
        );

        // The next round has begun with the ten turns that were left over.
        Assert.Equal((Sold, NotForSale), (Take(first).status, Take(second).status));
        // In the bag param1 counts turns: 40 less the 30 of the finished round leave 10, and
        // claiming the first present again does not lower it.
        Assert.Equal(10, _rich.Return().player!.privateBag!.items.Find(static entry => entry.dataID == machine)!.param1);

        // In this request param1 names the wanted present and no count is given, which makes it a
        // claim instead of a turn.
        BuyCashItem.Result Take(int present) => _rich.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = machine, param1 = present });
    }

    private int Buy(int item, int video) =>
        _rich
            .Ask<BuyCashItem.Result>(
                new BuyCashItem
                {
                    itemID = item,
                    cnt = 1,
                    adUnitID = video,
                }
            )
            .status;
}
