/*
 * Runs the craft, trait and character upgrade windows in a Preview and keeps what the client sends
 * to the world and edge servers in _sent. Do presses through the windows by name, Last and
 * EdgeLogins read the packets, and Owned reads the client's bag. Tests that go on into a match
 * close their window first, because the edge server only knows the changes it was told of by a
 * LoginEdge. Put sets up states that would take long to reach, such as a nearly finished craft; it
 * reaches only the client's bag, so the panel mostly needs a Refresh after it.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>Crafting, traits and upgrades in the lobby, and what comes of them in the next match.</summary>
public sealed class WorkbenchTests : IDisposable
{
    private const int Button = 61001,
        Pencil = 32001,
        Swatter = 32007,
        ChickenRecipe = 62023;
    private const int HeadStart = 82001,
        SecondWind = 82003;

    private readonly Preview _preview = new();
    private readonly List<Packet> _sent = [];

    public WorkbenchTests()
    {
        _preview.EnterLobby();
        // Both clients share one list, so packets stay in the order they were sent. It is hooked
        // up after the lobby is entered, so the packets of getting there are not counted.
        WorldClient.Get().sendCallback = EdgeClient.Get().sendCallback = _sent.Add;
    }

    public void Dispose() => _preview.Dispose();

    private static MyPlayer Player => MyPlayer.Get()!;
    /// <summary>
    /// Only there during a match, so read it after EnterMatch and not across two matches.
    /// </summary>
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;
    private static string? Alert => GameManager.Get().GetPopup<Popup_Alert>()?.txtDesc.Text;
    private int EdgeLogins => _sent.Count(packet => packet.type == Packet.Type.LoginEdge);

    /// <summary>Each window is the last one before its match, so no other window's edge login can cover for it.</summary>
    [Fact]
    public void WhatIsCraftedUpgradedEquippedAndLearntIsThereInTheNextMatch()
    {
        var craft = _preview.Show<Popup_Craft>();
        // Each round finishes one craft, and the copies together pay for the upgrade to level 2.
        for (var copies = 0; copies < 3; copies++)
            Do("Recipes, Fly Swatter, btRecipeCraft, btFinish, Yes, wait:3, OK");
        Do("Items, Fly Swatter, Upgrade, Yes, Equip");
        Assert.Equal("Lv.2 Fly Swatter", Find<Panel_Craft_Equipment>().textSelectedName.Text);
        // Copies are one stack with a count, so the request names no materials.
        Assert.Empty(Last<UpgradeItem>().materialIDs);
        Do("plus"); // the shop takes the window's place
        Assert.False(craft.GameObject.ActiveInHierarchy);
        _preview.CloseAll();
        _preview.EnterMatch(new RoomChoice(IsWaiting: true));
        // The speed of 1000 is the one without traits, which the later matches are measured
        // against.
        Assert.Equal((Swatter, 2, 1000), (Me.tunit.clothes!.weapon!.dataID, Me.tunit.clothes.weapon.level, Me.tunit.moveSpeed));
        // Kept from the match without traits, to compare with the same skill once Second Wind is
        // equipped.
        var coolTime = Me.GetSkillCoolTime(Room.Get()!.myTRoomPlayer.game!.equipSkills[1]);

        ReturnToLobby();
        _preview.Show<Popup_Traits>();
        Do("Head Start, Learn, Equip, prefabButton#1, Second Wind, Learn, Equip, prefabButton#2, key:Escape");
        _preview.EnterMatch(new RoomChoice(IsWaiting: true));
        var game = Room.Get()!.myTRoomPlayer.game!;
        Assert.Equal([HeadStart, SecondWind], game.traits);
        // Five percent above the 1000 of the first match; the cool time below falls to four fifths
        // of its earlier value.
        Assert.Equal(1050, Me.tunit.moveSpeed);
        Assert.Equal(0.8f * coolTime, Me.GetSkillCoolTime(game.equipSkills[1]), 0.001f);

        ReturnToLobby();
        _preview.Show<Popup_CharacterUpgrade>();
        // The roulette picks the stat itself, so it is spun until both health and speed have a
        // level. The pattern also holds for an item not owned yet, and six seconds let each spin
        // end.
        while (Owned(ItemIDs.PVE_HPUP) is not { level: > 0 } || Owned(ItemIDs.PVE_MOVESPEED) is not { level: > 0 })
            Do("btn_Upgrade, wait:6");
        Do("key:Escape");
        Do("bag");
        var sheet = Find<Popup_Inventory_New>().inventory_Character_Stat;
        // Read before the match begins, as the sheet belongs to the lobby.
        var (health, speed) = (sheet.txt_HP!.Text, float.Parse(sheet.txt_MoveSpeed!.Text.TrimEnd('%')));
        _preview.EnterMatch(new RoomChoice(RoomMode.PVE_01_1));
        _preview.Test.StepUntil(() => Room.Get()!.isPlaying, "the match began");
        Do("wait:0");
        Assert.Equal(health, $"{Me.tunit.maxHP}");
        // The sheet shows percent and the unit thousandths, so 105% stands for 1050; the tolerance
        // of 1 covers rounding in the text.
        Assert.Equal(10 * speed, Me.tunit.moveSpeed, 1f);
    }

    [Fact]
    public void AWeaponUpgradedForStoryPointsHasItsNewLevelInTheNextMatch()
    {
        var weapons = _preview.Show<Popup_Craft>().tabs.OfType<Panel_Craft_Equipment>().Single();
        Do("Items, Equipped");
        Assert.Equal((true, "100 / 80"), (weapons.txtSelectedPrice.IsActive(), weapons.txtSelectedPrice.Text)); // there are too few copies
        Do("key:Escape");
        _preview.Show<Popup_CharacterUpgrade>();
        // The 100 story points cover the price of 80, so this raises the weapon without any
        // copies.
        Do("Weapons, btSelectedUpgrade, Yes, key:Escape");
        _preview.EnterMatch(new RoomChoice(IsWaiting: true));
        Assert.Equal((Pencil, 3), (Me.tunit.clothes!.weapon!.dataID, Me.tunit.clothes.weapon.level));
    }

    [Fact]
    public void ATraitCountsFromTheEdgeLoginOnAndActsOnAHit()
    {
        _preview.Show<Popup_Traits>();
        Do("Sticky Hits, Learn, Equip, prefabButton#1, key:Escape");
        // Sent past the window, so the world server learns of the trait but no LoginEdge follows
        // from closing one.
        WorldClient.Get().SendPacket(new LearnTrait { itemID = HeadStart });
        WorldClient.Get().SendPacket(new EquipTrait { itemID = HeadStart, slot = 1 });
        Do("wait:0");
        _preview.EnterMatch();
        Assert.Equal(1000, Me.tunit.moveSpeed); // the edge server has not heard of that one

        var units = Scene_Game.Get()!.units;
        _preview.Test.StepUntil(() => units.Any(unit => unit.isZombie), "somebody was a zombie", seconds: 30);
        _preview.Test.StepSeconds(4); // nothing touches a new zombie until it is awake
        var zombie = units.First(unit => unit.isZombie);
        // Puts the player two units in front of the zombie, facing it.
        Me.ClearState(zombie.position + zombie.direction * 2, -zombie.direction);
        _preview.Test.StepSeconds(0.2f);
        // Standing close must not slow it, so that the slowing below can only come from the
        // reported hit.
        Assert.False(zombie.HasBuffByTag(Tag.SLOW));
        EdgeClient.Get().SendPacket(new UnitAttacked { attackerID = Me.tunit.id, targetID = zombie.tunit.id });
        _preview.Test.StepUntil(() => zombie.HasBuffByTag(Tag.SLOW), "the zombie was slowed", seconds: 0.5f);
    }

    [Fact]
    public void ATraitThatWasResetIsGoneInTheNextMatch()
    {
        _preview.Show<Popup_Traits>();
        Do("Head Start, Learn, Equip, prefabButton#1, key:Escape");
        // A second visit, so the trait has been learnt, equipped and closed over before it is
        // reset.
        _preview.Show<Popup_Traits>();
        Do("Reset, Yes, key:Escape");
        _preview.EnterMatch();
        Assert.Equal(1000, Me.tunit.moveSpeed);
    }

    [Fact]
    public void ASlotShowsItsPriceByWholeFiveMinutesAndTheServerSaysWhenItIsDone()
    {
        var panel = _preview.Show<Popup_Craft>().tabs.OfType<Panel_Craft_Craft>().Single();
        Do("Recipes, Fly Swatter, btRecipeCraft");
        var cell = panel.cellCrafts[1];
        // The price is 3 for each whole 300 seconds left: 299 gives 0, 300 gives 3, 899 still only
        // 2 × 3 = 6, and 900 gives 9. At -1 the craft is over and no price is shown.
        foreach (var (seconds, price) in new[] { (299, "0"), (300, "3"), (899, "6"), (900, "9"), (-1, "") })
        {
            // The cast drops the fraction of the server time, so one second is added to keep the
            // time left just above the wanted number. Without it 300 would fall to 299 and show 0.
            Put(ItemIDs.CRAFT_SLOT_2, slot =>
                (slot.param1, slot.untilAt) = (ChickenRecipe, (uint)WorldClient.Get().serverTime + (uint)(seconds + 1))
            );
            panel.Refresh();
            Assert.Equal(price, cell.txtPrice.Text);
        }
        Put(ItemIDs.CRAFT_SLOT_2, slot => slot.untilAt = (uint)WorldClient.Get().serverTime + 2);
        _preview.Test.StepSeconds(0.1f);
        Assert.False(cell.btCollect.ActiveSelf);
        _preview.Test.StepSeconds(2);
        Assert.True(cell.btCollect.ActiveSelf); // no word from the server was needed

        // With -1 in param1 a slot shows neither the idle nor the progress view.
        Put(ItemIDs.CRAFT_SLOT_2, slot => slot.param1 = -1);
        panel.Refresh();
        Assert.False(cell.btIdle.IsActive() || cell.panelInProgress.ActiveSelf);

        // Lets the swatter started at the top run out by itself in the first slot.
        for (var waited = 0; waited < 305; waited++)
            _preview.Test.StepFrame(1);
        Do("Collect");
        // The time was up, so it is collected and not bought free early.
        Assert.False(Last<GetCraftReward>().buyNow);
        Assert.Equal(1, Owned(Swatter)!.count);
    }

    /// <summary>
    /// One key serves both wordings: a price of 0 picks the free one, 1200 the one with the number,
    /// grouped in thousands.
    /// </summary>
    [Theory]
    [InlineData("", "Finish now for free?", "Finish now for 1,200 souls?")]
    [InlineData("_Korean", "무료로 바로 끝낼까요?", "소울 1,200개로 바로 끝낼까요?")]
    [InlineData("_Japanese", "無料で今すぐ完成させますか？", "ソウル1,200で今すぐ完成させますか？")]
    public void TheLastMinutesOfACraftAreFree(string language, string free, string paid) =>
        Assert.Equal([free, paid], new[] { 0L, 1200 }.Select(price => LocalizerUtility.L($"Alert_OpenCraftNow{language}", price)));

    [Fact]
    public void TheDotNeedsAnIdleOrFinishedSlot()
    {
        Assert.Equal((true, true, false), (Popup_Craft.HasNew(-1), Popup_Craft.HasNew(1), Popup_Craft.HasNew(2)));
        // The ids of the craft slots follow each other, so adding i reaches each one. With
        // uint.MaxValue a slot stays busy; the 1 set below lies far in the past, so that slot
        // counts as finished.
        for (var i = 0; i < Popup_Craft.MAX_CRAFT_SLOT; i++)
            Put(ItemIDs.CRAFT_SLOT_1 + i, slot => (slot.param1, slot.untilAt) = (ChickenRecipe, uint.MaxValue));
        Assert.False(Popup_Craft.HasNew(-1));
        Put(ItemIDs.CRAFT_SLOT_3, slot => slot.untilAt = 1);
        Assert.True(Popup_Craft.HasNew(-1));
    }

    [Fact]
    public void AmongTheMaterialsLiesNoPackage()
    {
        _preview.Show<Popup_Craft>();
        // The expected names come from the table itself: visible rows of type MATERIAL. Both sides
        // are sorted, so the order of the cells does not matter, but a missing, extra or doubled
        // one does.
        Assert.Equal(
            ResourceManager
                .Get()
                .GetItemsByType(ResourceItem.Type.MATERIAL)
                .Where(static row => row.visible)
                .Select(static row => row.name)
                .Order(),
            Find<Panel_Craft_Bag>().GameObject.GetComponentsInChildren<Cell_Goods>().Select(static cell => cell.txtName.Text).Order()
        );
    }

    [Fact]
    public void TheShopHasTenOffersAndHidesWhatCannotBeHeld()
    {
        _preview.Show<Popup_Craft>();
        Do("Workbench, btBuy#10, Yes");
        var shop = Find<Panel_Craft_Shop>();
        // The button's number counts from one, the slot in the request from zero.
        Assert.Equal(9, Last<BuyCraftShopItem>().slot);
        Assert.Equal("Purchased", shop.objCellShops[9].txtName.Text);
        shop.BuyCraftShop(9);
        // An offer already bought does not even ask.
        Assert.Null(Alert);

        shop.BuyCraftShop(0);
        Put(ItemIDs.CRAFT_SHOP_ITEM_1, offer => (offer.param1, offer.param2) = (Button, 77)); // it is restocked before the answer
        Do("Yes");
        // The player agreed to the old offer, so the changed one is asked about again with its
        // price of 77. The last request is still that for slot 9, so nothing was bought.
        Assert.Contains("77", Alert);
        Assert.Equal(9, Last<BuyCraftShopItem>().slot);
        Do("No");

        var cell = shop.objCellShops[0];
        // The price of -2500 is shown without its sign as 2,500 souls with the cash mark, and a
        // param4 of 2 brings the 40 sale mark.
        Put(ItemIDs.CRAFT_SHOP_ITEM_1, offer => (offer.param1, offer.param3, offer.param4) = (Button, -2500, 2));
        shop.Refresh();
        Assert.Equal("2,500 souls", cell.txtPrice.Text);
        Assert.Equal(
            [cell.objCashMoney, cell.objSale40],
            new[] { cell.objGameMoney, cell.objCashMoney, cell.objSale20, cell.objSale40 }.Where(static mark => mark.ActiveSelf)
        );
        // With 999 buttons held there is no room for the offer, so its cell disappears.
        Put(Button, buttons => buttons.count = 999);
        shop.Refresh();
        Assert.False(cell.IsActive());

        Do("buttonShopReset, Yes");
        Assert.Equal("2/3", shop.textShopResetCount.Text);
        Do("plus");
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Shop>());
        Assert.Equal(0, EdgeLogins);
    }

    [Fact]
    public void AWeaponWithoutCopiesCostsStoryPointsOrLeadsToTheRecipes()
    {
        var window = _preview.Show<Popup_CharacterUpgrade>();
        Do("Weapons");
        var panel = Find<Panel_WeaponUpgrade>();
        Assert.Equal(("Weapons", "80", true), (window.text_header.Text, panel.text_Price.Text, panel.btSelectedUpgrade.Interactable));
        // A stat that changes shows the present and the next value in two colours; one that stays
        // shows a single value.
        Assert.Equal(
            "<color=#FFBC80>10.1 ▶</color> <color=#24f7ff>11.2</color> <color=#FFBC80>2</color>",
            Panel_WeaponUpgrade.ColorStat(Owned(Pencil)!, ResourceItem.Get(Pencil)!, "{0} {2}")
        );
        // At the last level there is no next value, so the arrow is gone.
        var best = new TItem { dataID = Pencil, level = ResourceItem.Get(Pencil)!.maxLevel };
        Assert.Equal("<color=#FFBC80>18.9</color>", Panel_WeaponUpgrade.ColorStat(best, ResourceItem.Get(Pencil)!, "{0}"));
        Do("btSelectedUpgrade, Yes");
        // Of 100 story points 80 are spent, and the single copy stays untouched.
        Assert.Equal((3, 1, 20), (Owned(Pencil)!.level, Owned(Pencil)!.count, Player.wallet.GetAmount(CurrencyType.STORY_POINT)));
        Assert.Equal(("120", false), (panel.text_Price.Text, panel.btSelectedUpgrade.Interactable));

        Do("key:Escape");
        window = _preview.Show<Popup_CharacterUpgrade>();
        // The window was closed on Weapons but has to open on its first tab again.
        Assert.Equal(("Stats", 0), (window.text_header.Text, window.currentTabIndex));

        Do("key:Escape");
        var craft = _preview.Show<Popup_Craft>();
        // With 20 points against a price of 120 and a single copy, Upgrade can only point to the
        // recipes.
        Do("Upgrade, Yes, OK");
        Assert.Equal((int)Popup_Craft.E_CRAFT_TYPE.RECIPE, craft.tabBar.selected);
    }

    [Fact]
    public void TheRouletteEndsOnWhatTheServerGaveOrWithItsTab()
    {
        _preview.Show<Popup_CharacterUpgrade>();
        var board = Find<Panel_TraitsUpgrade>();
        Do("btn_Upgrade, wait:4");
        // Four seconds in, the spin is still on: the button is locked and the levels are held
        // back, even if the server has answered.
        Assert.False(board.btn_Upgrade.Interactable);
        Assert.All(board.Items, cell => Assert.Equal("0", cell.txt_TraitsLevel.Text)); // nothing is given away yet
        Do("wait:1");
        Assert.Equal(
            ("1", "210", true, 1),
            (Marked().txt_TraitsLevel.Text, board.txt_ButtonGold.Text, board.btn_Upgrade.Interactable, EdgeLogins)
        );

        // The effect is started alone with a cell index, got as the distance between two item ids.
        // It sends nothing, so it must end on cell 9 without changing a price.
        board.StartUpgradeEffect(ItemIDs.PVE_ENCHANT - ItemIDs.PVE_ATTACKUP);
        Do("wait:6");
        Assert.Same(board.Items[9], Marked());
        // Leaving the tab cuts the spin short: the mark is back on the first cell and the button
        // is free, while the price of 220 shows that the spin was still counted.
        Do("btn_Upgrade, Weapons, Stats");
        Assert.Same(board.Items[0], Marked());
        Assert.Equal(("220", true), (board.txt_ButtonGold.Text, board.btn_Upgrade.Interactable));

        // The level opens cells from the front: 3 at first, 7 from level 5, 9 at 15 and 10 at 20.
        // TakeWhile stops at the first closed cell, so a gap would lower the count.
        foreach (var (level, open) in new[] { (0, 3), (4, 3), (5, 7), (15, 9), (20, 10) })
        {
            Player.@public.level = level;
            board.Refresh();
            Assert.Equal(open, board.Items.TakeWhile(cell => !cell.img_TraitsBack.IsActive()).Count());
        }
        // The number of spins sets the price; at 110 there is nothing left to buy.
        foreach (var (spins, price) in new[] { (109, "24,250"), (110, "MAX") })
        {
            Put(ItemIDs.PVE_TRAITS_COUNT, counter => counter.count = spins);
            board.Refresh();
            Assert.Equal((price, spins == 109), (board.txt_ButtonGold.Text, board.btn_Upgrade.Interactable));
        }

        // The mark moves by changing its parent, so the cell it lies on is found through that
        // parent.
        Popup_TraitsUpgrade_Cell Marked() => board.Select.Transform.Parent!.GetComponent<Popup_TraitsUpgrade_Cell>()!;
    }

    [Fact]
    public void TheStandAloneRouletteAndRecipeDialogReachTheServer()
    {
        var board = _preview.Show<Popup_TraitsUpgrade>();
        Do("btn_Upgrade, wait:6");
        Assert.Equal(("210", true), (board.txt_ButtonGold.Text, board.btn_Upgrade.Interactable));
        Do("key:Escape");

        var info = _preview.Show<Popup_CraftInfo>();
        info.Initialize(62003);
        Assert.Equal("120:00", info.txtTime.Text);
        Do("Craft");
        // Craft closes the dialog for good, and the recipe's id then stands in param1 of the first
        // slot.
        Assert.False(info.IsAlive);
        Assert.Equal(62003, Owned(ItemIDs.CRAFT_SLOT_1)!.param1);
    }

    [Fact]
    public void ADimmedTraitIsStillAskedForAndAResetAloneTellsTheEdgeNothing()
    {
        var traits = _preview.Show<Popup_Traits>();
        Do("Quick Swing");
        // The button is dimmed by its alpha alone, so it can still be pressed and explains itself
        // by an alert.
        Assert.Equal(("Needs Infection EXP: 600", 0.5f), (traits.txtNeedModeEXP.Text, traits.btLearn.GetComponent<CanvasGroup>()!.Alpha));
        Do("Learn");
        Assert.StartsWith("Not enough EXP", Alert);
        Do("OK, Zombie");
        Assert.Equal("Second Wind", traits.txtName.Text);
        Do("Great Escape");
        Assert.Equal((true, false), (traits.category2Name.IsActive(), traits.category3Name.IsActive()));

        // Learnt past the window, which picks it up when the tabs are switched. It is never
        // equipped, so resetting it changes nothing for a match and closing sends no LoginEdge.
        WorldClient.Get().SendPacket(new LearnTrait { itemID = HeadStart });
        Do("Zombie Infection, Human");
        Assert.True(traits.btEquip.IsActive());
        Do("Reset, Yes");
        Assert.True(traits.btLearn.IsActive());
        Do("key:Escape");
        Assert.Equal(0, EdgeLogins);

        Assert.True(Popup_Traits.HasNew());
        // The dot goes by what the player could still spend on traits.
        Player.tplayer.@private!.traitMoney = 0;
        Assert.False(Popup_Traits.HasNew());
    }

    /// <summary>
    /// Both checks are off, so slots whose time has passed and items with a count of 0 are found as
    /// well.
    /// </summary>
    private static TItem? Owned(int dataID) => Player.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);

    /// <summary>Changes the client's bag alone.</summary>
    private static void Put(int dataID, Action<TItem> change)
    {
        // Adds the item if the client has none, with an id made from its data ID so that two added
        // items never share one. The second lookup then serves both cases.
        if (Owned(dataID) == null)
            Player.bag.Add(new TItem { id = 100_000 + dataID, dataID = dataID });
        change(Owned(dataID)!);
    }

    private void Do(string steps) => _preview.Do(steps + ", wait:0");

    private T Find<T>()
        where T : Component => _preview.Host.Objects.FindFirst<T>()!;

    /// <summary>
    /// Matches by name, so the message class must be called like its packet type. Throws if no such
    /// packet was sent.
    /// </summary>
    private T Last<T>()
        where T : Message, new() => _sent.Last(packet => $"{packet.type}" == typeof(T).Name).Get<T>()!;

    private void ReturnToLobby()
    {
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        // The pattern also fails while there is no lobby scene, so this waits for the scene and
        // its map. Only then are the windows closed that came up with the lobby.
        _preview.Test.StepUntil(() => Scene_NewLobby.instance is { Map_Manager.IsLoading: false }, "the player was back in the lobby");
        Do("wait:1");
        _preview.CloseAll();
    }
}
