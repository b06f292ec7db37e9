/*
 * Plays through the closet: wearing skins, trails and costumes, enhancing and dyeing accessories,
 * and the catalogue and tooltip beside it. The base class starts the lobby, and the constructor
 * opens the closet. Do runs a comma-separated script of clicks and waits, Owned finds the player's
 * records, and Sent lists the requests that went out, so a test can check the screen, the records
 * and the traffic together. Upgrade leads from the closet to the enhancement popup, which works on
 * the first owned item of a kind.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Inventory;

public sealed class ClosetTests : ItemScreenTests
{
    private readonly Popup_AccessoryDetails _closet;

    public ClosetTests()
        : base(Scenes.Rooms)
    {
        Do("Closet");
        _closet = Find<Popup_AccessoryDetails>();
    }

    [Fact]
    public void ASkinCoversTheMainHatAndClosingTellsTheEdgeServer()
    {
        Do("Main slots, Foil Hat, Equip, wait:1");
        // The skin gets its own slot and the main hat stays on beneath it, so both records have to
        // be there.
        Assert.True(Player.tplayer.clothes is { hat.dataID: WornHat, hatSkin.dataID: FoilHat });
        // Slot 0 shows the skin and slot 4 the main hat.
        Assert.Equal(
            (ResourceItem.Get(FoilHat)!.sprite, ResourceItem.Get(WornHat)!.sprite),
            (_closet.imgSlots[0].Sprite, _closet.imgSlots[4].Sprite)
        );
        Assert.False(_closet.panelSelected.ActiveSelf);

        _closet.OnClickSlot(0);
        Do("Unequip, wait:1");
        // Both changes go out as the same request; the second parameter tells putting on, 0, from
        // taking off, 1.
        Assert.Equal([(1, 0), (1, 1)], Sent<UseCashItem>().Select(static request => (request.param1, request.param2)));
        Assert.Null(Player.tplayer.clothes!.hatSkin);
        // The edge server is not told at each change but once on closing, so two changes cost one
        // login.
        Assert.Empty(Sent<LoginEdge>());
        Escape();
        Assert.Single(Sent<LoginEdge>());
    }

    [Fact]
    public void AMatchShowsTheHatThatCoversTheMainOne()
    {
        Do("Main slots, Foil Hat, Equip, wait:1");
        Escape();
        Preview.CloseAll();
        Preview.EnterMatch(new RoomChoice(IsWaiting: true));
        // In a match there is one hat: the skin takes the place of the main hat in the unit's
        // clothes.
        Assert.Equal(FoilHat, MyPlayerUnit.Get()!.tunit.clothes!.hat!.dataID);
    }

    [Fact]
    public void TheWornTrailHasASlotAndCanBeTakenOffThere()
    {
        _closet.OnClickSlot(3);
        Do("Unequip, wait:1");
        Assert.True(Player.tplayer.clothes is { trail: null, shoes: null });
    }

    [Fact]
    public void ACostumeIsPutOnAtOneClick()
    {
        // There is no Equip step as there is for hats: the click on the cell already sends the
        // request, and the panel for a selection stays shut.
        Do("Costumes, cells[0], wait:1");
        Assert.Equal(Assert.Single(Sent<UseCashItem>()).itemID, Player.@public.avatar!.id);
        Assert.Equal(Player.@public.avatar.GetData(), LobbyScene.Current!.Costume);
        Assert.False(_closet.panelSelected.ActiveSelf);
    }

    [Fact]
    public void TheTotalsCountOnlyTheMainAccessories()
    {
        Assert.True(_closet.panelOptionEmpty!.ActiveSelf);
        // The cap is worn as a skin and gets 100 health, which must not count. The hat's 10 and
        // the 5 of item 53001 make 15.
        Player.tplayer.clothes!.hatSkin = Owned(Cap)[0];
        foreach (var (dataID, value) in new[] { (WornHat, 10), (53001, 5), (Cap, 100) })
            Owned(dataID)[0].options.Add(new TItemOption { statID = (int)ZimoStatType.HP, value = value });
        _closet.Refresh();
        _closet.ToggleSlots();
        Assert.Equal(["Health +15"], TextsBelow(_closet.cellStat.Transform.Parent!.GameObject));
        Assert.False(_closet.panelOptionEmpty.ActiveSelf);
    }

    [Fact]
    public void TheUpgradePopupTakesTickedHatsAfterAQuestion()
    {
        var popup = Upgrade(Cap);
        Assert.Equal(
            ["Empty option slot", "Dye level reached", "Option at level 4", "Option at level 5"],
            popup.txtOptions.Select(static line => line.Text)
        );
        // Each foil hat is worth 200, so two make 400 and the third reaches 600 of the 500 needed.
        // Ticking stops once the bar is full.
        Do("cells[0], cells[1], cells[2], cells[3]"); // the fourth comes too late
        Assert.Equal("0 (+ 600) / 500", popup.txtEXP.Text);
        Do("Enhance now, No");
        // Answering No must send nothing and keep the ticks, as the next step enhances with the
        // same three.
        Assert.Empty(Sent<UpgradeItem>());

        Do("Enhance now, Yes, wait:1");
        // 600 fills the 500 of this level and carries 100 over to the next, which needs 770. The
        // three ticked hats are used up and one is left.
        Assert.Equal((4, 1, "100 / 770"), (Owned(Cap)[0].level, Owned(FoilHat).Length, popup.txtEXP.Text));
        Do("Options, Draw options (1 ticket), Yes, wait:1");
        var option = Assert.Single(Owned(Cap)[0].options);
        // The drawn option is random, so the expected line is made from the record itself. One
        // ticket remains after the draw.
        Assert.Equal(
            (StatTexts.Line((ZimoStatType)option.statID, option.value), "1"),
            (popup.txtOptions2[0].Text, popup.txtOptionRecipeCount.Text)
        );
    }

    [Fact]
    public void ButtonsThatCanOnlyBeRefusedAreDim()
    {
        // Pairs each button with the step that gives it something to do: a ticked material, an
        // option ticket or a dye ticket.
        var popup = Upgrade(Cap);
        (Button Button, Action Mend)[] buttons =
        [
            (popup.btEnhance, () => Do("cells[0]")),
            (popup.btAddOptions, () => Give(ItemIDs.SCROLL_OPTION)),
            (popup.page.btnRandomDye, () => Give(ItemIDs.SCROLL_DYE)),
        ];
        // The player owns tickets at first, so they are removed, and the event makes the popup
        // look at the bag again.
        Player.bag.RemoveAll(static item => item.dataID is ItemIDs.SCROLL_OPTION or ItemIDs.SCROLL_DYE);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        foreach (var (button, mend) in buttons)
        {
            // Checked before its own remedy, so this also shows that the remedy of an earlier
            // button did not light this one.
            Assert.True(IsDim(button));
            mend();
            Assert.False(IsDim(button));
        }

        // The ticket number serves as record ID too, which keeps the two added records apart.
        void Give(int ticket)
        {
            Player.bag.Add(
                new TItem
                {
                    id = ticket,
                    dataID = ticket,
                    count = 1,
                }
            );
            GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        }

        static bool IsDim(Button button) => button.GetComponent<CanvasGroup>()!.Greyscale;
    }

    /// <summary>As after an enhancement whose answer got lost. The server would refuse it with the others.</summary>
    [Fact]
    public void AMaterialThatIsGoneLosesItsTick()
    {
        var popup = Upgrade(Cap);
        Do("cells[0], cells[1]");
        // The highest ID is the newest hat, and it has to be one of the two ticked for the number
        // to fall from 400 to 200.
        var newest = Owned(FoilHat).Max(static hat => hat.id);
        Player.bag.RemoveAll(hat => hat.id == newest);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal("0 (+ 200) / 500", popup.txtEXP.Text);
        Do("Enhance now, Yes, wait:1");
        // The remaining hat must still be sent, so losing one material does not stop the
        // enhancement.
        Assert.DoesNotContain(newest, Assert.Single(Sent<UpgradeItem>()).materialIDs);
        Assert.Equal("200 / 500", popup.txtEXP.Text);
    }

    [Fact]
    public void ATrailGrowsByItsCopiesAndGetsAnOption()
    {
        const int crumbs = 54001;
        // Bought straight through the client, without the shop. Five copies are needed: one grows
        // and four are fed to it.
        WorldClient.Get().SendPacket(new BuyCashItem { itemID = crumbs, cnt = 5 });
        Do("wait:0.2");
        var popup = Upgrade(crumbs);
        Do("cells[0], cells[1], cells[2], cells[3], Enhance now, Yes, wait:1, Options, Draw options (1 ticket), Yes, wait:1");
        Assert.StartsWith("Gold earned +", popup.txtOptions2[0].Text);
    }

    /// <summary>
    /// The bag's enhancement sends the same request and knows no tiers, so the server could match only one of the two bars.
    /// </summary>
    [Fact]
    public void OurAccessoriesShareOneTier() =>
        Assert.Single(
            ResourceManager
                .Get()
                .items.Values.Where(static row => ResourceItem.IsAccessory(row.type, includeTrail: true))
                .DistinctBy(static row => row.tierID)
        );

    [Fact]
    public void OptionsWaitForTheWeaponLevel()
    {
        // With no weapon in the bag the level needed cannot be met. Asking for options then opens
        // no question, and the popup states the condition instead.
        Player.bag.RemoveAll(static item => item.GetData()?.type == ResourceItem.Type.WEAPON);
        var popup = Upgrade(51006);
        popup.OnAddOptions();
        Assert.Equal((false, "Needs a weapon of level 3"), (IsOpen<Popup_Alert>(), popup.txtMinLevel.Text));
    }

    [Fact]
    public void TheUpgradePopupStaysWhileTheStripSpins()
    {
        var popup = Upgrade(Cap);
        // The short wait leaves the strip spinning, so Escape comes in the middle and must not
        // close the popup.
        Do("Dye, btnRandomDye, Yes, wait:0.2");
        Escape();
        Assert.True(popup.IsAlive);
        // The popup takes input again when the strip has stopped. Only then do the record and the
        // avatar have to agree on the colour.
        Preview.Test.StepUntil(() => popup.canvasGroup.Interactable, "the strip stood still", seconds: 30);
        Assert.Equal(Owned(Cap)[0].color1, ShownHatColor);

        Do("Tickets");
        // Leaving for the shop closes the closet as well, and that must send the edge login just
        // as closing by hand does.
        Assert.Equal((false, false, Scene_Lobby.TAB_SHOP), (popup.IsAlive, _closet.IsAlive, Scene_Lobby.instance!.tabBar.selected));
        Assert.Single(Sent<LoginEdge>());
    }

    [Fact]
    public void OnlyTheDyePageShowsAnotherColour()
    {
        Player.tplayer.clothes!.hat = Owned(Cap)[0]; // the avatar has it on anyway, and so keeps it from page to page
        var popup = Upgrade(Cap);
        var own = ShownHatColor;
        Do("Dye");
        popup.OnDyeColor(1);
        // A colour tried on the dye page shows on the avatar without being saved, so going back to
        // the first tab restores the hat's own.
        Assert.NotEqual(own, ShownHatColor);
        popup.tab.selected = 0;
        Assert.Equal(own, ShownHatColor);
    }

    [Fact]
    public void ALowerTierIsWorthLess()
    {
        (int Experience, int TiersBelow)[] materials = [(100, -1), (0, 0), (10, 1), (100, 1), (15, 2), (100, 2), (0, 1), (100, 4)];
        // Same or higher tier counts in full, even 0. One tier below gives two thirds, so 10
        // becomes 7; two below give one third, so 15 becomes 5. Results are rounded, and a lower
        // tier is worth at least 1, as with 0 experience or four tiers below.
        Assert.Equal(
            [100, 0, 7, 67, 5, 33, 1, 1],
            materials.Select(static each => Popup_AccessoryUpgrade.Worth(each.Experience, each.TiersBelow))
        );
    }

    [Fact]
    public void TheCatalogueListsTheShopsAccessoriesWithTheOwnedLevel()
    {
        var catalogue = Preview.Show<Popup_Bag>();
        Do("Faces");
        // The catalogue adds the level to the name, with +0 for the second face, so the texts also
        // serve as click targets below.
        var names = TextsBelow(catalogue.table.GameObject);
        Assert.Contains($"{ResourceItem.Get(52001)!.name} +1", names);
        Assert.Contains($"{ResourceItem.Get(52002)!.name} +0", names);
        Do($"{ResourceItem.Get(52002)!.name} +0");
        var tooltip = Find<Popup_ItemTooltip>();
        Assert.Equal(ResourceItem.Get(52002)!.name, tooltip.txtName.Text);
        // Kept to show that a second click, 20 further to the right, does not move the tooltip.
        var place = tooltip.plate.Position;

        // The same item again leaves it where it is; a click beside it closes it, and so do the next arrow and the wheel.
        Preview.Test.Click(Preview.Host.Input.MousePosition + new Vector2(20, 0));
        Preview.Test.Step(3);
        Assert.Equal(place, tooltip.plate.Position);
        Preview.Test.Click(Vector2.One);
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemTooltip>());
        Do($"{ResourceItem.Get(52002)!.name} +0");
        Preview.Test.Press(Key.Down);
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemTooltip>());
        Do($"{ResourceItem.Get(52002)!.name} +0");
        // Posted as a raw event, which is handled in the next steps and not at once.
        Preview.Host.Input.Post(InputEvent.Wheel(-1));
        Preview.Test.Step(2);
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemTooltip>());
    }

    [Fact]
    public void ARentedItemLeavesTheListsAtTheSecondInWhichItEnds()
    {
        var now = (uint)WorldClient.Get().serverTime;
        var items = new[] { now, now + 1 }.Select(static end => new TItem
        {
            dataID = Cap,
            count = 1,
            untilAt = end,
        });
        // The end second itself no longer counts: an item that ends now is out, and one that ends
        // a second later is still listed.
        Assert.Equal([false, true], items.Select(OwnedItems.IsListed));
    }

    private static string[] TextsBelow(GameObject parent) => [.. parent.GetComponentsInChildren<Text>().Select(static text => text.Text)];

    /// <summary>
    /// Needs at least one owned item of this kind. It must be selected first, as the Upgrade button
    /// works on the selection.
    /// </summary>
    private Popup_AccessoryUpgrade Upgrade(int dataID)
    {
        _closet.SelectItem(Owned(dataID)[0].id);
        Do("Upgrade");
        return Find<Popup_AccessoryUpgrade>();
    }
}
