/*
 * Runs the lobby's shop page against a server and follows clicks through to the requests sent, the
 * player's state and the labels on screen. A test usually opens a tab, which dispatches the event
 * that shows the shop, then binds a visible cell to the row it needs and presses its buttons.
 * Settle lets the client catch up before results are read, and Confirm accepts the purchase dialog
 * and returns the request. What is selected or tried on is held in static members of Tab_Shop, so
 * it is checked there and not on the page. The sorting of rows is tested apart from the screen,
 * through ShopPage.Of.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The shop page of the room-list lobby.</summary>
public sealed class ShopTabTests() : ShopWorld(Scenes.Rooms)
{
    private const int OwnedHat = 51005,
        OwnedStone = 3104,
        RentedWings = 53007;

    /// <summary>
    /// Exactly one shop page may be visible afterwards, even when the shop was already open on
    /// another tab.
    /// </summary>
    private Tab_Shop Open(int tab)
    {
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, tab);
        Settle();
        return Assert.Single(Shown<Tab_Shop>());
    }

    /// <summary>A cell that is filled with that row, wherever the list is scrolled to.</summary>
    private Tab_Shop_Cell CellFor(ResourceItem row)
    {
        // The last visible cell is bound anew, so a tab with ordinary cells must be open. A later
        // call may rebind the same cell, and an older reference then shows the newer row.
        var cell = Shown<Tab_Shop_Cell>()[^1];
        Shown<Tab_Shop>()[0].InitCell(cell.GameObject, row);
        return cell;
    }

    private Tab_Shop_Cell CellFor(int id) => CellFor(ResourceItem.Get(id)!);

    [Fact]
    public void EveryTabOffersSomethingAndTheFirstOneAskedForStays()
    {
        // This has to be the first opening, because it checks that building the page does not
        // overrule the tab that was asked for.
        Assert.Equal(Tab_Shop.TAB_CURRENCY, Open(Tab_Shop.TAB_CURRENCY).tabBar.selected);
        for (var tab = 0; tab <= Tab_Shop.TAB_CHRISTMASEVENT; tab++)
        {
            Open(tab);
            // A tab shows ordinary cells, event cells or the summon page. Exactly one of the three
            // counts may be above zero, which rules out an empty tab and leftovers from the one
            // before.
            int[] offers = [Shown<Tab_Shop_Cell>().Count, Shown<Tab_Shop_Event_Cell>().Count, Shown<Tab_Shop_Spawn>().Count];
            Assert.True(offers.Count(static count => count > 0) == 1, $"tab {tab}");
        }
    }

    /// <summary>
    /// The strings are the expected ids in order. The decoration tab puts the owned 51005 first
    /// despite its order of 900 and although it is not visible at first; then 3 with order 4 comes
    /// before 2 with order 5. Row 5 is hidden and not owned, so it is left out, and row 4 is listed
    /// as a package only.
    /// </summary>
    [Theory]
    [InlineData(Tab_Shop.TAB_ZOMBIE, 0, "", "1", "")]
    [InlineData(Tab_Shop.TAB_STONE, 0, "", "", "")]
    [InlineData(Tab_Shop.TAB_DECORATION, 0, "4", "", "51005 3 2")]
    [InlineData(Tab_Shop.TAB_NAMETAG, 0, "", "", "3")]
    [InlineData(Tab_Shop.TAB_ACCESSORY, 2, "", "", "6 51006")]
    [InlineData(Tab_Shop.TAB_EMOTION, 101, "", "", "8")]
    public void ATabListsItsRowsWithWhatIsOwnedFirst(int tab, int subTab, string packages, string featured, string items)
    {
        // The sub-tab is matched against tierID for accessories and parentID for emotes: 2 leaves
        // out row 7, and 101 leaves out row 9. Row 6 is listed among the accessories although its
        // initVisible is false.
        ResourceItem[] rows =
        [
            new()
            {
                id = 1,
                shopTab = 0,
                tags = [Tag.FEATURED],
            },
            new()
            {
                id = 2,
                shopTab = 3,
                shopOrder = 5,
            },
            new()
            {
                id = 3,
                shopTab = 6,
                shopOrder = 4,
            },
            new()
            {
                id = 4,
                shopTab = 3,
                tags = [Tag.PACKAGE, Tag.SPECIAL],
            },
            new()
            {
                id = 5,
                shopTab = 3,
                initVisible = false,
            },
            new()
            {
                id = OwnedHat,
                shopTab = 3,
                shopOrder = 900,
                initVisible = false,
            },
            new()
            {
                id = 6,
                shopTab = 9,
                tierID = 2,
                initVisible = false,
            },
            new()
            {
                id = 51006,
                shopTab = 9,
                tierID = 2,
                shopOrder = 1,
            },
            new()
            {
                id = 7,
                shopTab = 9,
                tierID = 1,
            },
            new()
            {
                id = 8,
                shopTab = 5,
                parentID = 101,
            },
            new()
            {
                id = 9,
                shopTab = 5,
                parentID = 100,
            },
        ];
        var page = ShopPage.Of(rows, tab, subTab, Me);
        Assert.Equal((packages, featured, items), (IDs(page.Packages), IDs(page.Featured), IDs(page.Items)));

        static string IDs(List<ResourceItem> list) => string.Join(' ', list.Select(static row => row.id));
    }

    [Fact]
    public void ACellSaysWhatItCostsOrHowItIsOwned()
    {
        Open(Tab_Shop.TAB_HUMAN);
        // The entry is added only to the client's copy of the bag. The cell adds up separate
        // entries of one dataID, hence the "x2" below.
        Me.bag.Add(new TItem { dataID = OwnedStone, count = 1 }); // each stone has its own level
        foreach (
            var (row, price, alpha) in new[]
            {
                (ResourceItem.Get(101)!, "Permanent", 1f),
                (ResourceItem.Get(102)!, "3,000 gold", 0.5f),
                (ResourceItem.Get(OwnedStone)!, "x2", 1f),
                (ResourceItem.Get(7803)!, "Permanent", 1f), // a set whose trail the player has
                (ResourceItem.Get(RentedWings)!, "15 souls", 1f),
                (new ResourceItem { cashPrice = 9, tags = [Tag.FREE_IF_PARAM1_ZERO] }, "0 souls", 1f),
                (new ResourceItem { cashPrice = 9, tags = [Tag.WATCH_AD] }, "Watch a video", 1f),
                (
                    new ResourceItem
                    {
                        id = 101,
                        price = 9,
                        function = "Other",
                    },
                    "9 gold",
                    1f
                ),
            }
        )
        {
            var cell = CellFor(row);
            // Only 102 is drawn at half strength. The last row shares its id with the owned 101
            // but has another function, so it shows its price and not "Permanent".
            Assert.Equal((price, alpha), (cell.txtPrice.Text, cell.canvasGroup!.Alpha));
        }
    }

    [Fact]
    public void AClickBuysWhatIsNotOwnedAndEquipsWhatIs()
    {
        Open(Tab_Shop.TAB_HUMAN);
        CellFor(102).button.Press();
        Assert.Equal(102, Confirm().itemID);
        Preview.CloseAll();
        // The same click now meets an owned character, so it equips it and opens no purchase.
        CellFor(102).button.Press();
        Settle();
        Assert.Equal((102, 102), (Me.@public.avatar!.dataID, Tab_Shop.selectedItemID!.dataID));
        // The cell is bound again so that its mark is worked out from the new selection.
        Assert.True(CellFor(102).selected.ActiveSelf);
    }

    [Fact]
    public void AccessoriesAreOnlyTriedOnAndTheButtonOffersTheOneThatWasClicked()
    {
        var shop = Open(Tab_Shop.TAB_ACCESSORY);
        CellFor(OwnedHat).button.Press();
        // An owned hat can be tried on, but the buy button is disabled as there is nothing to
        // sell.
        Assert.Equal((OwnedHat, false), (Tab_Shop.selectedHatID?.dataID, shop.btBuy.Interactable));
        CellFor(OwnedHat).button.Press();
        // A second click takes the hat off, and with nothing tried on the button disappears
        // altogether.
        Assert.Null(Tab_Shop.selectedHatID);
        Assert.False(shop.btBuy.GameObject.ActiveSelf);
        // Trying on stays within the client: no request to equip was sent in either step.
        Assert.Empty(Sent<UseCashItem>(Packet.Type.UseCashItem));

        CellFor(RentedWings).button.Press();
        shop.btBuy.Press();
        var request = Confirm();
        // The wings are bought for 7 days, so the item in the bag must have an end time.
        Assert.Equal((RentedWings, 7), (request.itemID, request.days));
        Assert.NotEqual(0u, Me.GetItemByDataID(RentedWings, true, true)!.untilAt);

        Open(Tab_Shop.TAB_EMOTION);
        // Changing the tab drops the wings that were tried on, and emote 100 is the selected one
        // there.
        Assert.Equal((null, 100), (Tab_Shop.selectedBackID, Tab_Shop.selectedItemID?.dataID));
    }

    [Fact]
    public void TheButtonSellsAnEmoteThatWasTriedOutUntilTheClosetChangesWhatIsTriedOn()
    {
        var shop = Open(Tab_Shop.TAB_EMOTION);
        // Only a cell whose preview button is really visible will do.
        var emote = Shown<Tab_Shop_Cell>().Find(static cell => cell.btPreview is { GameObject.ActiveInHierarchy: true })!;
        emote.btPreview!.Press();
        shop.btBuy.Press();
        // Confirm has to run first, because it sends the request that the second half of the tuple
        // reads. Zero days means that no rental was asked for.
        Assert.Equal((emote.Row.id, 0), (Confirm().itemID, Sent<BuyCashItem>(Packet.Type.BuyCashItem)[^1].days));
        Assert.NotNull(Me.GetItemByDataID(emote.Row.id, true, true));
        Assert.False(shop.btBuy.Interactable); // once is enough
        Preview.CloseAll();
        Scene_Lobby.instance!.OnCloset();
        Settle();
        // Closing the closet, even by cancelling, ends the trying on, so the buy button goes.
        Assert.Single(Shown<Popup_AccessoryDetails>()).OnCancel();
        Settle();
        Assert.False(shop.btBuy.GameObject.ActiveSelf);

        var stones = new ResourceItem
        {
            id = OwnedStone,
            buyable = true,
            countable = true,
            priceList = ResourceItem.Get(RentedWings)!.priceList,
        };
        // The stone is owned already, yet it is countable, so unlike the emote it can be bought
        // again. The price list is borrowed from the wings.
        shop.OnClickItem(stones);
        Assert.True(shop.btBuy.Interactable); // one can have several
    }

    [Fact]
    public void ACellRenamesAndUpgrades()
    {
        Open(Tab_Shop.TAB_CURRENCY);
        CellFor(ItemIDs.CHANGE_NAME).button.Press();
        var dialog = Assert.Single(Shown<Popup_Input>());
        dialog.input.Text = "Badger";
        dialog.OnOK();
        Settle();
        Assert.Equal("Badger", Me.@public.name);

        var cell = CellFor(32003);
        var weapon = Me.GetItemByDataID(32003, true, true)!;
        // The label sets the pieces owned against the number needed at the weapon's present level.
        Assert.Equal($"{weapon.count} / {cell.Row.upgradeCount.Get(weapon.level, 0)}", cell.txtUpgradeText!.Text);
        cell.btUpgrade!.Press();
        Preview.Do("Yes");
        // The request must name the weapon by its id in the bag, not by the 32003 of its row.
        Assert.Equal(weapon.id, Assert.Single(Sent<UpgradeItem>(Packet.Type.UpgradeItem)).id);
    }

    [Fact]
    public void TheFirstWeekOfANameColourIsFreeAsItsCellSays()
    {
        const int rainbowWeek = 7820;
        Open(Tab_Shop.TAB_DECORATION);
        // The first purchase costs 0 and the second 900. The cell is bound again each time, so its
        // label has to follow the change and agree with the gold that is really taken.
        foreach (var price in new[] { 0, 900 })
        {
            var gold = Me.wallet.gold;
            var cell = CellFor(rainbowWeek);
            Assert.Equal($"{price} gold", cell.txtPrice.Text);
            cell.button.Press();
            Confirm();
            Assert.Equal(gold - price, Me.wallet.gold);
            Preview.CloseAll();
        }
    }

    [Fact]
    public void TheMissionThatIsDoneComesFirstAndGoesLastOnceItIsClaimed()
    {
        const int craftThree = 203;
        var name = ResourceAchievement.Get(craftThree)!.name;
        var missions = GameManager.Get().ShowPopup<Popup_Achievements>();
        Settle();
        Assert.False(missions.objTab_BlackDay.GameObject.ActiveSelf); // the sale is over
        missions.tabBar.selected = Popup_Achievements.Weekly;
        Settle();
        // Rows move when a mission is claimed, so Cells reads the table anew at each call.
        var first = Cells()[0];
        Assert.Equal(name, first.txtName.Text);
        first.btComplete.Press();
        Settle();
        Assert.Equal(craftThree, Assert.Single(Sent<GetAchievementReward>(Packet.Type.GetAchievementReward)).achievementID);
        Assert.Single(Shown<Popup_GotItems>());
        // The claimed mission has left the first place for the last and carries the completed
        // mark.
        Assert.Equal((name, true), (Cells()[^1].txtName.Text, Cells()[^1].objCompleted.ActiveSelf));

        List<Cell_Achievement> Cells() => [.. missions.table.cells.Select(static cell => cell.GetComponent<Cell_Achievement>()!)];
    }

    [Fact]
    public void AnEventPurchaseStaysOpenUntilItSucceeds()
    {
        Open(Tab_Shop.TAB_CHRISTMASEVENT);
        var cell = Shown<Tab_Shop_Event_Cell>()[0];
        cell.init(ResourceItem.Get(107)!, ItemIDs.CHRISTMAS_COIN);
        Assert.True(cell.black.ActiveSelf);
        cell.init(ResourceItem.Get(51047)!, ItemIDs.CHRISTMAS_COIN); // too dear
        cell.button.Press();
        Preview.Do("Buy,OK");
        // The purchase was refused, so its dialog is still there and has to be cancelled before
        // the next one.
        Assert.Single(Shown<Popup_BuySummerItem>()).OnCancel();

        cell.init(ResourceItem.Get(109)!, ItemIDs.CHRISTMAS_COIN);
        Assert.False(cell.black.ActiveSelf);
        cell.button.Press();
        Preview.Do("Buy,wait:0.5");
        var request = Sent<BuyEventCashItem>(Packet.Type.BuyEventCashItem)[^1];
        // The cell asks for one loan of 7 days, paid in the coin it was initialised with.
        Assert.Equal((109, 7, 1, ItemIDs.CHRISTMAS_COIN), (request.itemID, request.days, request.cnt, request.currenyTypeID));
        // Success closes the purchase dialog and opens the list of received items.
        Assert.Equal((0, 1), (Shown<Popup_BuySummerItem>().Count, Shown<Popup_GotItems>().Count));
    }

    [Fact]
    public void AnEventsShopClosesWhileItIsOpen()
    {
        var shop = Open(Tab_Shop.TAB_CHRISTMASEVENT);
        Assert.True(shop.tabBar.buttons[Tab_Shop.TAB_CHRISTMASEVENT]!.IsActive());
        var end = new DateTime(2027, 1, 14, 0, 0, 1, DateTimeKind.Utc);
        Preview.Server.SkipTo(end);
        // Going back by now minus end lands exactly on end, so the local calendar agrees with the
        // server, which has skipped to the same moment.
        Preview.Test.Calendar.SetBack(Preview.Test.Calendar.GetUtcNow().UtcDateTime - end);
        Preview.Test.StepSeconds(4); // until the next ping
        Assert.False(shop.tabBar.buttons[Tab_Shop.TAB_CHRISTMASEVENT]!.IsActive());
        // The player was on the tab that vanished, so the page must move to the summons and take
        // the event list away.
        Assert.Equal((Tab_Shop.TAB_SPAWN, 0), (shop.tabBar.selected, Shown<Tab_Shop_Event>().Count));
    }

    [Fact]
    public void AnEventParcelSaysWhatItHoldsAndIsOpenedAtOnce()
    {
        Open(Tab_Shop.TAB_CHRISTMASEVENT);
        var cell = Shown<Tab_Shop_Event_Cell>()[0];
        cell.init(ResourceItem.Get(7810)!, ItemIDs.CHRISTMAS_COIN);
        cell.button.Press();
        Assert.Contains("500 gold", Assert.Single(Shown<Popup_BuySummerItem>()).txtItemDesc.Text);
        Preview.Do("Buy,wait:0.5");
        var rows = Assert.Single(Shown<Popup_GotItems>()).scrollRect.GameObject.GetComponentsInChildren<Text>();
        // The parcel itself is not listed, only its contents.
        Assert.Equal(["Gold x500", "Lost Button x3"], rows.Select(static text => text.Text));
    }

    [Fact]
    public void SummonsWrapAroundAndTheirBonusesAreClaimedInOrder()
    {
        Open(Tab_Shop.TAB_SPAWN);
        var summons = Assert.Single(Shown<Tab_Shop_Spawn>());
        // One step back from the first summon wraps around to 7004, which is priced in gold; the
        // step forward below returns to 7001.
        summons.OnCursor(-1);
        Assert.Equal((7004, "500", true), (summons.selected!.id, summons.txtBuy1Price.Text, summons.imgBuy1CoinIcon.ActiveSelf));
        Assert.False(summons.panelSeasonGacha.ActiveSelf);
        summons.OnCursor(1);
        Assert.Equal((7001, true), (LobbyScene.Current!.SelectedSummon!.id, summons.panelMonthlyUnlimited.ActiveSelf));

        // The ticket exists only in the client's wallet, which is enough for the question. The
        // dialog is cancelled, so it is never spent.
        Me.wallet.UpdateCurrency(new TCurrency { type = (int)CurrencyType.SUMMON_CHARACTER, amount = 1 });
        summons.OnBuy(1);
        var question = GameManager.Get().GetPopup<Popup_BuyItem>()!;
        Assert.Equal("Tickets used: 1", question.txtDesc2.Text);
        question.OnClickToCancel();

        for (var i = 0; i < 2; i++)
        {
            WorldClient.Get().Ask<BuyCashItem.Result>(new BuyCashItem { itemID = 7001, cnt = 10 });
            Settle();
        }
        Button[] bonuses = [summons.panelBuyBonus1, summons.panelBuyBonus2, summons.panelBuyBonus3];
        // Twenty turns are done, but only the first bonus can be claimed, since each waits for the
        // one before it.
        Assert.Equal([true, false, false], bonuses.Select(static bonus => bonus.Interactable));
        Preview.Test.Calendar.SetBack(TimeSpan.FromDays(40)); // months go by the server's clock, too
        // The page is read without letting time pass, so it has to be told to look at the calendar
        // again.
        summons.Refresh();
        Assert.False(summons.panelMonthlyUnlimited.ActiveSelf);
        bonuses[0].Press();
        Settle();
        // Claiming the first bonus opens the second, while the third stays shut after twenty
        // turns.
        Assert.Equal([false, true, false], bonuses.Select(static bonus => bonus.Interactable));
    }
}
