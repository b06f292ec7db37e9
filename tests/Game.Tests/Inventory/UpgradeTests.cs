/*
 * Plays through the item upgrade popup in the lobby: enhancing, promotion, options, a costume's
 * job and level, and dye. Most tests open it with Upgrade on an owned item, press through Do or
 * Click, and then compare the request that was sent, the player's items and gold, and the texts on
 * the panel. Items are looked up again after an answer instead of trusting the object held before
 * it. Some tests delay the server or close the popup midway, to check that a late answer or a cut
 * effect still ends in the right state.
 */
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Inventory;

public sealed class UpgradeTests() : ItemScreenTests(Scenes.Lobby)
{
    /// <summary>
    /// The digits are the indices of the tabs that show: 100 alone has tab 3, the cap alone tab 4,
    /// and 3201 only the first two.
    /// </summary>
    [Theory]
    [InlineData(100, "0123")]
    [InlineData(Cap, "0124")]
    [InlineData(3201, "01")]
    public void TheKindDecidesTheTabsAndClosingTellsTheEdgeServer(int dataID, string tabs)
    {
        var popup = Upgrade(Owned(dataID)[0]);
        Assert.Equal(tabs, string.Concat(Enumerable.Range(0, 5).Where(i => popup.toggleTabs[i].IsActive())));
        Do("Help");
        Escape(); // only the explanation
        Assert.Equal((false, true), (popup.info.ActiveSelf, popup.IsActive()));
        Escape();
        // Hiding once more after Escape must not send a second LoginEdge, which Single would
        // catch.
        popup.Hide();
        Assert.Single(Sent<LoginEdge>());
        Assert.True(IsOpen<Popup_Inventory_Info>());
    }

    [Fact]
    public void EnhancingUsesUpOnlyWhatIsTicked()
    {
        var cones = Owned(Cone);
        var specs = Owned(52001)[0];
        var towel = Owned(53008)[0];
        var gold = Player.wallet.gold;
        cones[2].locked = true;
        var panel = Upgrade(cones[0]).panel_Inventory_Enhance;
        // Nothing is ticked yet, so there is nothing to enhance with. The exceptions below are the
        // expected result: the item itself, the locked copy and the worn hat cannot be picked as
        // material.
        Assert.False(panel.btnEnahncement.Interactable);
        foreach (var kept in new[] { cones[0], cones[2], Owned(WornHat)[0] })
            Assert.Throws<Xunit.Sdk.FailException>(() => Click(panel.card_Item_Cell, kept));

        foreach (var material in new[] { specs, towel, cones[1], Owned(Cap)[0] }) // the bar is full before the cap
            Click(panel.card_Item_Cell, material);
        Assert.Equal(("60 / 60", "(+ 60)", "180"), (panel.txtEXP.Text, panel.txtNewEXP.Text, panel.txtGoldCost.Text));
        Do("Enhance now, wait:1");

        // The cap was clicked too, but the three before it had already filled the bar to 60 / 60,
        // so it is missing here. The ids keep the order of the clicks.
        Assert.Equal([specs.id, towel.id, cones[1].id], Assert.Single(Sent<UpgradeItem>()).materialIDs);
        // The 60 points make exactly one level, so the bar starts again at 0, now out of 170.
        Assert.Equal((2, gold - 180, "0 / 170"), (OwnedItems.Find(cones[0].id)!.level, Player.wallet.gold, panel.txtEXP.Text));
        Assert.Throws<Xunit.Sdk.FailException>(() => Click(panel.card_Item_Cell, specs));
    }

    [Fact]
    public void MoneyThatComesMeanwhileUnlocksTheButtonAndTheTicksStay()
    {
        var popup = Upgrade(Owned(Cone)[0]);
        var enhance = popup.panel_Inventory_Enhance;
        // Without gold the tick still counts towards the new EXP; only the button stays off.
        SetGold(0);
        Click(enhance.card_Item_Cell, Owned(52001)[0]);
        Assert.Equal((false, "(+ 20)"), (enhance.btnEnahncement.Interactable, enhance.txtNewEXP.Text));
        SetGold(3000);
        Assert.Equal((true, "(+ 20)"), (enhance.btnEnahncement.Interactable, enhance.txtNewEXP.Text));
        popup.Hide();

        var level = Upgrade(Owned(100)[0]).panel_Inventory_LevelUp;
        Do("Level up");
        SetGold(0);
        Assert.False(level.btnLevelUp.Interactable);
        SetGold(3000);
        Assert.True(level.btnLevelUp.Interactable);

        // Writes the gold on the client alone. The event has to follow, as it is what tells the
        // open panels to look at the wallet again.
        static void SetGold(int gold)
        {
            Player.@private.gameMoney = gold;
            GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        }
    }

    [Fact]
    public void DrawingOverAFullSetOfOptionsIsAskedFirst()
    {
        var hat = Owned(FoilHat)[0];
        // Fills the three slots on the client's item directly, so no ticket is spent and no
        // request is sent before the draw.
        for (var slot = 0; slot < 3; slot++)
            hat.options.Add(new TItemOption { statID = (int)ZimoStatType.HP, value = 1 });
        Upgrade(hat);
        Do("Options, btnAddOption");
        Assert.Empty(Sent<UpgradeItem>());
        Do("Yes, wait:1");
        Assert.Single(Sent<UpgradeItem>());
    }

    [Fact]
    public void PromotionTakesTheChosenCopiesAndSelectsWhatCameOfThem()
    {
        var hats = Owned(FoilHat);
        var panel = Upgrade(hats[0]).panel_Inventory_Promotion;
        Do("Promote");
        Click(panel.card_Item_Cell, Owned(Cone)[0]); // blocked: not at its last level
        Assert.Equal("0", panel.txtGoldCost.Text);

        // The first is taken back, so another one must name the request; a fourth is refused.
        foreach (var hat in new[] { hats[1], hats[0], hats[2], hats[1], hats[3], hats[1] })
            Click(panel.card_Item_Cell, hat);
        Assert.Equal(4, panel.uitableView.GameObject.GetComponentsInChildren<Card_Item>().Count);
        Do("Promote now");
        var reward = Find<Popup_ItemReward>();

        var request = Assert.Single(Sent<UpgradeItem>());
        // The clicks tick 1, 0 and 2, take 1 back, tick 3 and are refused on the last 1, which
        // leaves 0, 2 and 3. Only the request's side is sorted, so the expected ids must ascend
        // already.
        Assert.Equal([hats[0].id, hats[2].id, hats[3].id], request.materialIDs.Order());
        Assert.Contains(request.id, request.materialIDs);
        Assert.Equal(hats[1].id, Assert.Single(Owned(FoilHat)).id);
        // The promoted hat is the newest item in the bag, and the inventory window has to select
        // it by its new id.
        Assert.Equal(Player.bag[^1].id, Find<Popup_Inventory_New>().ShownPanel!.selectData!.id);
        // The block stays up until the reward is closed, not just until the effect ends.
        Assert.True(panel.block.ActiveSelf);
        reward.Hide();
        Assert.False(panel.block.ActiveSelf);
    }

    [Fact]
    public void ClosingDuringThePromotionEffectStillShowsTheReward()
    {
        var hats = Owned(FoilHat);
        var popup = Upgrade(hats[0]);
        var panel = popup.panel_Inventory_Promotion;
        Do("Promote");
        foreach (var hat in hats[1..])
            Click(panel.card_Item_Cell, hat);
        panel.btnPromotion.Press();
        // Stepping stops as soon as the block is up, so Hide falls in the middle of the effect.
        Preview.Test.StepUntil(() => panel.block.ActiveSelf, "the effect played");
        popup.Hide();
        Assert.Equal((true, false), (IsOpen<Popup_ItemReward>(), panel.block.ActiveSelf));
    }

    [Fact]
    public void EachTicketFillsOneSlotWithAnOptionThatWasListed()
    {
        var hat = Owned(FoilHat)[0];
        var row = hat.GetData()!;
        // Taken before the first ticket, so that the drawn options are held against what the panel
        // offered at that time.
        var listed = Panel_Inventory_Option.PossibleOptions(hat, row, ResourceItem.Get(row.optionListID)!.addStats).ToArray();
        var panel = Upgrade(hat).panel_Inventory_Option;
        Do("Options, btnAddOption, wait:1");
        var first = Assert.Single(OwnedItems.Find(hat.id)!.options);
        Do("btnAddOption, wait:1");

        var options = OwnedItems.Find(hat.id)!.options;
        // The second ticket must add an option behind the first and leave the first one's stat and
        // value alone.
        Assert.Equal((2, first.statID, first.value), (options.Count, options[0].statID, options[0].value));
        Assert.All(options, option =>
            Assert.Contains(listed, range => (uint)range.Stat == option.statID && option.value >= range.Low && option.value <= range.High)
        );
        Assert.Equal(StatTexts.Line((ZimoStatType)first.statID, first.value), panel.options.textOptions[0].Text);
        Assert.False(panel.btnAddOption.Interactable); // both tickets are spent
    }

    [Theory]
    [InlineData(100, 1, "+1 ~ +9|+#5%")] // a costume gets every level's entries
    [InlineData(Cap, 1, "+1 ~ +4")]
    [InlineData(Cap, 4, "+#9|+#5%")]
    [InlineData(Cap, 5, "")]
    public void PossibleOptionsFollowTheLevel(int dataID, int level, string ranges)
    {
        // The order is mixed, so low and high must come from comparing values. For the cap at
        // level 1 the level 3 entries 4, 1 and 3 give +1 ~ +4; at level 4 each stat has a single
        // value, written with # instead of a range; at level 5 no entry is left.
        ResourceItem.AddStat[] entries =
        [
            Entry(4, ZimoStatType.HP, 9),
            Entry(3, ZimoStatType.HP, 4),
            Entry(3, ZimoStatType.HP, 1),
            Entry(3, ZimoStatType.HP, 3),
            Entry(4, ZimoStatType.EVASION, 5),
        ];
        var possible = Panel_Inventory_Option.PossibleOptions(new TItem { level = level }, ResourceItem.Get(dataID)!, entries);
        Assert.Equal(ranges, string.Join('|', possible.Select(static range => range.ValueText)));

        // Goes through the XML constructor, so level, stat and value are parsed from text.
        static ResourceItem.AddStat Entry(int level, ZimoStatType stat, float value) =>
            new(new TXMLElement("AddStat", "", [new("Level", $"{level}"), new("Type", $"{stat}"), new("Value", $"{value}")]));
    }

    [Fact]
    public void ACostumeGetsAJobAndItsCharacterLevels()
    {
        var popup = Upgrade(Owned(100)[0]);
        Do("Options, Job, Change job (1 ticket), wait:1");
        var options = popup.panel_Inventory_Option;
        Assert.Equal(ResourceSkill.Get((int)Owned(100)[0].avatar_weapon)!.name, options.txtJob.Text);
        Escape(); // only the jobs
        Assert.Equal((false, true), (options.panel_ChangeJob.ActiveSelf, popup.IsActive()));

        var gold = Player.wallet.gold;
        Do("Level up, Raise level, wait:1, Raise level, wait:1");
        // The job change is an UpgradeItem as well, so the first request is skipped to leave the
        // two level requests.
        var requests = Sent<UpgradeItem>()[1..];
        // The first level costs gold alone, the second also takes the item 101001; together they
        // cost 900 gold.
        Assert.Empty(requests[0].materialIDs);
        Assert.Equal([Owned(101001)[0].id], requests[1].materialIDs);
        var panel = popup.panel_Inventory_LevelUp;
        Assert.Equal(("3", "4", gold - 900), (panel.currentStatus[0].Text, panel.nextStatus[0].Text, Player.wallet.gold));
    }

    [Fact]
    public void ASlowAnswerIsPaidOnceAndShownWhenItComes()
    {
        var panel = Upgrade(Owned(100)[0]).panel_Inventory_LevelUp;
        Do("Level up");
        Preview.Server.Network.Delay = 8;
        // A fixed point on the screen, so the second click lands on whatever lies there by then.
        // Neither that click nor the Return key may send a second request while the first is
        // pending.
        var button = Preview.MiddleOf(panel.btnLevelUp.GameObject);
        Preview.Test.Click(button);
        Preview.Test.Click(button);
        Do("key:Return");
        Preview.Test.StepSeconds(15.5f); // the request ran out of time
        Preview.Test.StepUntil(() => panel.currentStatus[0].Text == "2", "the late level was shown");
        Assert.Single(Sent<UpgradeItem>());
    }

    [Fact]
    public void TheAvatarTriesColoursOnAndWearsTheDrawnOneAfterTheSpin()
    {
        var palette = PaletteOf(Cap);
        var panel = Upgrade(Owned(Cap)[0]).panel_Inventory_Dye;
        Do("Dye");
        Assert.Equal((palette[0], false), (ShownHatColor, panel.page.panelDyePreviewing.ActiveSelf));
        panel.OnClickToNextColor(-1);
        // One step back from the first colour wraps round to the last, and any colour but the worn
        // one counts as a preview.
        Assert.Equal((palette[^1], true), (ShownHatColor, panel.page.panelDyePreviewing.ActiveSelf));
        Preview.Test.Click(Preview.MiddleOf(panel.page.cellDyePreviewColor.Transform.Parent!.Children[1].GameObject)); // after the template

        Do("btnRandomDye, Yes, wait:0.2");
        // After 0.2 seconds the answer has already dyed the item, while the strip still spins and
        // the avatar does not give the colour away.
        var drawn = Owned(Cap)[0].color1;
        panel.OnClickToNextColor(1);
        // A step to the next colour during the spin is ignored.
        Assert.Equal((true, palette[0]), (panel.blcok.ActiveSelf, ShownHatColor));
        Preview.Test.StepUntil(() => !panel.blcok.ActiveSelf, "the strip stood still", seconds: 30);
        // The first palette entry is the undyed look, so a draw never counts as successful with
        // it.
        Assert.Contains(drawn, palette[1..]);
        Assert.Equal((drawn, false), (ShownHatColor, panel.page.panelDyePreviewing.ActiveSelf));

        Do("Remove dye, Yes, wait:1");
        // In param2 a draw sends 0 and a removal 1.
        Assert.Equal([0, 1], Sent<UpgradeItem>().Select(static request => request.param2));
        Assert.Equal((0u, palette[0], false), (Owned(Cap)[0].color1, ShownHatColor, panel.page.btnResetDye.Interactable));
    }

    [Fact]
    public void AColourWhoseAnswerCameTooLateShowsWithoutASpin()
    {
        var page = Upgrade(Owned(Cap)[0]).panel_Inventory_Dye.page;
        Do("Dye");
        Preview.Server.Network.Delay = 8;
        Do("btnRandomDye, Yes, wait:15.5");
        Preview.Test.StepUntil(() => Owned(Cap)[0].color1 != 0, "the cap was dyed");
        // The spin belongs to an answer in time; after the timeout the colour is put on at once.
        Assert.Equal((Owned(Cap)[0].color1, false), (Utility.ToColor(page.PreviewColor), page.dyeSpinner.spinning));
    }

    [Fact]
    public void ClosingDuringTheSpinEndsThePreviewForGood()
    {
        var panel = Upgrade(Owned(Cap)[0]).panel_Inventory_Dye;
        Do("Dye, btnRandomDye, Yes, wait:0.2");
        Assert.True(panel.page.dyeSpinner.spinning);
        Escape();
        // Long enough for a spin that went on unseen to finish and set the preview or the block
        // again.
        Do("wait:15");
        Assert.Equal((null, true, false), (Panel_Inventory_Dye.selectedItemID, panel.canvasGroup.Interactable, panel.blcok.ActiveSelf));
    }

    [Fact]
    public void TheDyePopupAsksNothingBelowLevelThree()
    {
        var popup = Preview.Show<Popup_Inventory_Dye>();
        popup.Initialize(Owned(52001)[0], previewTarget: null);
        // Called directly, so a disabled button cannot be what keeps the question away.
        popup.OnClickToRandomColor();
        Assert.False(IsOpen<Popup_Alert>());

        popup.Initialize(Owned(Cap)[0], previewTarget: null);
        Do("btnRandomDye, Yes, wait:15");
        Assert.Equal(
            (Owned(Cap)[0].color1, "1"),
            (Utility.ToColor(Popup_Inventory_Dye.dyePreviewColor!.Value), popup.tickets.textDyeRecipeCount!.Text)
        );
    }
}
