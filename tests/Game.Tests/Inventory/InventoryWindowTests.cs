/*
 * Works the bag as a player would, in a lobby with a prepared account, and checks the cards, the
 * info popup, sorting, badges, emotes and colours. Most tests go through Select, which opens the
 * bag on the right tab and presses the card, and then press buttons by name with Do. What reached
 * the server is read from Sent, and what the player sees from the open windows. Where an answer
 * matters, StepUntil runs the game until it has come. A server record can replace the TItem
 * objects in the bag, so ids are compared after an update.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Inventory;

public sealed class InventoryWindowTests() : ItemScreenTests(Scenes.Lobby)
{
    [Theory]
    [InlineData(100, "buttonEnhance disableEquip", null)] // a worn costume
    [InlineData(WornHat, "buttonEnhance buttonUnequip", 1)]
    [InlineData(Cap, "buttonEnhance buttonEquip", 0)]
    [InlineData(54003, "buttonUnequip", 0)] // a worn trail goes without a parameter
    [InlineData(4002, "buttonEquip", 0)] // a name tag
    public void TheInfoPopupOffersWhatTheKindAllows(int dataID, string offered, int? param2)
    {
        var item = Owned(dataID)[0];
        Select(item);
        var info = Find<Popup_Inventory_Info>();
        // The order of this list is the order of the names in the expected text.
        var controls = new[]
        {
            info.buttonEnhance.GameObject,
            info.buttonEquip.GameObject,
            info.buttonUnequip.GameObject,
            info.disableEquip,
        };
        Assert.Equal(offered, string.Join(' ', controls.Where(static each => each.ActiveSelf).Select(static each => each.Name)));
        // A costume that is worn can only be exchanged, so there is no button left to try.
        if (param2 == null)
            return;

        // Read before the press, which turns it round.
        var wasWorn = OwnedItems.IsWorn(item);
        Do(wasWorn ? "Unequip" : "Equip");
        Assert.False(IsOpen<Popup_Inventory_Info>());
        Preview.Test.StepUntil(() => Sent<LoginEdge>().Length == 1, "the edge server was told");
        var request = Assert.Single(Sent<UseCashItem>());
        // param2 is 0 for putting on and 1 for taking off, except for the trail, which is taken
        // off with 0.
        Assert.Equal((item.id, 0, param2), (request.itemID, request.param1, request.param2));
        Assert.NotEqual(wasWorn, OwnedItems.IsWorn(item));
    }

    /// <summary>Or a second click on "Equip" would take the thing off.</summary>
    [Fact]
    public void AnAnswerThatComesLateTurnsTheButton()
    {
        var cap = Owned(Cap)[0];
        var panel = Select(cap);
        panel.OnEquip(cap);
        // Nothing has come back yet, so the thing does not count as worn. The second call must
        // neither complain nor turn into taking it off.
        panel.OnEquip(cap); // the player is faster than the answer
        Assert.False(IsOpen<Popup_Alert>());
        var info = Find<Popup_Inventory_Info>();
        Assert.True(info.buttonEquip.IsActive());
        Preview.Test.StepUntil(() => OwnedItems.IsWorn(cap), "it was worn");
        // The popup follows the bag a little later than OwnedItems does.
        Do("wait:0.1");
        Assert.Equal((false, true), (info.buttonEquip.IsActive(), info.buttonUnequip.IsActive()));
    }

    [Fact]
    public void AZombieShowsWhenItIsPutOnAndGoesWithTheBag()
    {
        Select(Owned(2002)[0]);
        Assert.True(Scene_NewLobby.showHumanOrZombie);
        Find<Popup_Inventory_Info>().OnClickToEquip();
        // False means that the lobby shows the zombie. Closing the bag brings the human back.
        Assert.False(Scene_NewLobby.showHumanOrZombie);
        Do("wait:1");
        Escape();
        Assert.Equal((false, true), (IsOpen<Popup_Inventory_New>(), Scene_NewLobby.showHumanOrZombie));
    }

    [Fact]
    public void AnUpdateKeepsTheSubTabAndTheSelection()
    {
        var cone = Owned(Cone)[0];
        Select(Owned(Cap)[0]);
        var panel = Select(cone);
        // The cap was selected first; its popup must have given way to that of the cone.
        Assert.Single(Preview.Host.Objects.FindAll<Popup_Inventory_Info>());

        panel.card_Item_Cell.GetCard(cone.id)!.OnClickToLock();
        Assert.True(cone.locked);
        // The lock shows at once on the old object. When the server's record comes, the panel
        // holds a new object for the same cone, so a different reference is the sign that the
        // update has arrived.
        Preview.Test.StepUntil(() => panel.selectData != cone, "the server's record had come");
        Assert.Equal((cone.id, true, true), (panel.selectData!.id, panel.selectData.locked, panel.toggleTabs[2].IsOn));
        Assert.Equal($"Hats\n{Player.bag.Count(item => item.GetData()?.type == ResourceItem.Type.HAT)}", panel.toggleTexts[2].Text);

        // Another sub-tab does not list the cone, so the selection and its popup go.
        panel.toggleTabs[3].Press();
        Assert.Equal((false, null), (IsOpen<Popup_Inventory_Info>(), panel.selectData));
    }

    [Fact]
    public void AfterEquipTheKeyboardIsOnTheCardThatWasWorn()
    {
        var focus = Preview.Host.Interface.Focus;
        Select(Owned(Cap)[0]);
        // Closes the info popup only; the bag stays open for the cards below.
        Escape();
        var cards = Find<Popup_Inventory_New>().ShownPanel!.GameObject.GetComponentsInChildren<Card_Item>();
        Press(cards[0].btn!);
        Press(cards[1].btn!);
        Press(Find<Popup_Inventory_Info>().buttonEquip);
        // The button that was pressed is gone with its popup, so the focus has to go back to the
        // card from which the popup was opened.
        Assert.Same(cards[1].btn, focus.Reached);

        Press(cards[2].btn!);
        Do($"key:{Key.Return}"); // it is on the card still, but the yellow button is "Equip"
        // The first request came from the "Equip" button above, the second from pressing Return
        // again on a selected card.
        Assert.Equal(2, Sent<UseCashItem>().Length);

        Press(cards[3].btn!);
        Preview.Test.Click(Preview.MiddleOf(cards[3].GameObject)); // which only shows the card, as ever
        Assert.Equal((2, true), (Sent<UseCashItem>().Length, IsOpen<Popup_Inventory_Info>()));

        // Puts the focus on the button and presses Return. The other key in between makes this
        // count as a new approach, since Return pressed twice in a row on a card means "Equip".
        void Press(Button button)
        {
            focus.Clear();
            focus.Return(button);
            Do($"key:{Key.LeftShift}"); // the player has not come here by pressing Return alone
            Do($"key:{Key.Return}");
        }
    }

    [Fact]
    public void WhatIsSoldIsOfferedNoMore()
    {
        Select(Owned(Cap)[0]);
        // The hats vanish from the client's bag without any request, as if an update had taken
        // them. The event is what makes the windows look again.
        Player.bag.RemoveAll(item => item.GetData()?.type == ResourceItem.Type.HAT);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.False(IsOpen<Popup_Inventory_Info>());
    }

    [Fact]
    public void AnUpgradeLeavesTheListWhereItWas()
    {
        // Forty more cones, with ids from 99,999 down to 99,960, make the list long enough to be
        // scrolled.
        for (var more = 1; more <= 40; more++)
            Player.bag.Add(
                new TItem
                {
                    id = 100_000 - more,
                    dataID = Cone,
                    count = 1,
                    level = 1,
                }
            );
        var list = Select(Owned(Cap)[0]).uitableView;
        var place = list.VerticalShare;
        // Makes sure that the list has really moved away from 1. Otherwise an upgrade that threw
        // it back there would go unnoticed.
        Assert.NotEqual(1, place);
        Do("Upgrade");
        Escape();
        Assert.Equal(place, list.VerticalShare);
    }

    [Fact]
    public void AnEmotionOpensNothing()
    {
        Select(Owned(4702)[0]);
        Assert.False(IsOpen<Popup_Inventory_Info>());
    }

    [Fact]
    public void TheSameOrderAgainTurnsTheListRound()
    {
        Do("bag");
        var list = Find<Popup_Inventory_New>().ShownPanel!.uitableView;
        // Ids stand for age here: the higher the id, the newer the thing.
        var newestFirst = Shown();
        Assert.Equal(newestFirst.OrderDescending(), newestFirst);
        // Choosing the order that is already set reverses it. An update must not count as choosing
        // it again, which is what the event below checks.
        Do("dropOrder, entry");
        Assert.Equal(newestFirst.Order(), Shown());
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal(newestFirst.Order(), Shown());
        Do("dropOrder, entry");
        Assert.Equal(newestFirst, Shown());

        long[] Shown() => [.. list.GameObject.GetComponentsInChildren<Card_Item>().Select(static card => card.Data!.id)];
    }

    [Fact]
    public void CopiesOfAThingStayWhereTheyAreWhenTheNextUpdateComes()
    {
        const int level = 1,
            grade = 2;
        // The ids are 901, 903 and 902, so the copies enter the bag neither in rising nor in
        // falling order.
        foreach (var stars in (int[])[1, 3, 2])
            Player.bag.Add(CreateCopy(stars));
        Do("bag");
        var panel = Find<Popup_Inventory_New>().ShownPanel!;
        panel.RefreshSortCard(level, isDescending: true);
        // All copies belong to one row and are therefore equal in grade. Only the rule for equals
        // decides their places, and it must give the same answer at each refresh.
        panel.RefreshSortCard(grade, isDescending: true);
        var shown = Shown();
        // Without the copies among the visible cards the comparison below would prove nothing.
        Assert.Contains(CreateCopy(3).id, shown);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal(shown, Shown());

        static TItem CreateCopy(int stars) =>
            new()
            {
                id = 900 + stars,
                dataID = 106,
                level = stars,
                count = 1,
            };
        long[] Shown() => [.. panel.uitableView.GameObject.GetComponentsInChildren<Card_Item>().Select(static card => card.Data!.id)];
    }

    [Fact]
    public void ThreeBadgesAreMergedAndTheNewOneGoesOnAndOff()
    {
        const int button = 4811;
        const int star = 4812;
        // Turned round so that the order of the clicks differs from that of the bag. The request
        // must follow the clicks.
        var buttons = Owned(button).Select(static badge => badge.id).Reverse().ToArray();
        Do("bag, Badges, Merge badges");

        var merger = Find<popup_Inventory_Merger>();
        Assert.False(merger.btMerge.Interactable);
        foreach (var id in buttons.Append(Owned(4801)[0].id)) // a fourth is refused
            merger.GetCard(id)!.OnClickToCard();
        Do("Merge, Yes");
        Preview.Test.StepUntil(() => Find<Popup_GotItems>().IsDone, "the new badge was shown");
        // The badge that was clicked first is the target, and it is also the first of the three
        // materials. The refused fourth one appears nowhere.
        Assert.Equal(buttons[0], Sent<UpgradeItem>()[0].id);
        Assert.Equal(buttons, Sent<UpgradeItem>()[0].materialIDs);
        Do("OK");
        Assert.Null(merger.GetCard(buttons[0]));
        Escape();

        var badges = Find<Popup_Inventory_Badge>();
        var badge = Owned(star)[0].id;
        badges.GetCard(badge)!.OnClickToCard();
        Do("Attach, Yes, wait:1");
        // An attached badge leaves the list, and the costume remembers its id in badge_hat.
        Assert.Equal((badge, true, null), ((long)Owned(100)[0].badge_hat, badges.imageEquipBadge_2.IsActive(), badges.GetCard(badge)));
        Do("Hat, Yes, wait:1");
        // Taking a badge off is sent as an upgrade too, with the badge's id given twice.
        Assert.Equal([badge, badge], Sent<UpgradeItem>()[^1].materialIDs);
        Assert.False(badges.imageEquipBadge_2.IsActive());
    }

    [Fact]
    public void AMatchShowsTheBadgeThatWasJustAttached()
    {
        const int button = 4811;
        Do("bag, Badges");
        Find<Popup_Inventory_Badge>().GetCard(Owned(button)[0].id)!.OnClickToCard();
        Do("Attach, Yes, wait:1");
        Preview.CloseAll();
        Preview.EnterMatch(new RoomChoice(IsWaiting: true));
        Assert.Equal(button, MyPlayerUnit.Get()!.tunit.clothes!.badgeHat?.dataID);
    }

    /// <summary>It reads some of its lines from the traits alone, and has none for the damage of skills.</summary>
    [Fact]
    public void TheStatSheetShowsWhatTheLevelsOfOtherCharactersBring()
    {
        Do("bag");
        var sheet = Find<Popup_Inventory_New>().inventory_Character_Stat;
        foreach (var options in ResourceManager.Get().GetItemsByType(ResourceItem.Type.CHARACTER_LEVEL_OPTION))
        {
            // Any costume that does not use this row will do. Then a change on the sheet can come
            // only from the level of a character who is not being played.
            var other = ResourceManager
                .Get()
                .GetItemsByType(ResourceItem.Type.AVATAR)
                .First(row => row.characterLevelOptionListID != options.id);
            Player.tplayer.clothes!.avatar = new TItem { dataID = other.id };
            // An entry that is already owned would compete with the one whose level is changed
            // here.
            Player.bag.RemoveAll(item => item.dataID == options.id);
            var progress = new TItem { dataID = options.id };
            Player.bag.Add(progress);
            // A bonus begins at its own level, so one given at level 3 must make the sheet for 3
            // differ from the sheet for 2.
            foreach (var option in options.addStats.Where(static each => !each.check && each.stat != ZimoStatType.ADD_SKILL_DAMAGE_PERCENT))
                Assert.NotEqual(ReadAt(progress, option.level - 1), ReadAt(progress, option.level));
        }

        // Changes the level of the entry that is already in the bag, builds the sheet anew and
        // joins its texts, so a difference in any line is noticed.
        string ReadAt(TItem progress, int level)
        {
            progress.level = level;
            sheet.Init();
            return string.Join('|', sheet.GameObject.GetComponentsInChildren<Text>().Select(static text => text.Text));
        }
    }

    [Fact]
    public void TheBagsDotLeadsToWhatIsNew()
    {
        const int hats = 2;
        Preview.Server.GiveItem(Cone);
        Do("wait:0.5");
        // The bag learns what is new from this reveal, so the cones must have been shown before it
        // is opened.
        Popup_ItemReward.Open([.. Owned(Cone)]);
        Do("wait:1");
        Find<Popup_ItemReward>().Hide();
        Do("bag,wait:0.5");
        var panel = Find<Popup_Inventory_New>().ShownPanel!;
        Assert.True(panel is Panel_Inventory_Accessory && panel.toggleTabs[hats].IsOn);
        // The newest cone has the highest id and must be the first card.
        Assert.Equal(
            Owned(Cone).Max(static item => item.id),
            panel.card_Item_Cell.GameObject.GetComponentInChildren<Card_Item>()!.Data!.id
        );

        Find<Popup_Inventory_New>().OnClickToCancel();
        Do("bag");
        Assert.IsType<Panel_Inventory_Costume>(Find<Popup_Inventory_New>().ShownPanel); // nothing is new any more
    }

    /// <summary>A new costume would otherwise cost its owner the emotes that were bought before.</summary>
    [Fact]
    public void TheFirstEmoteGoesWithEveryCostume()
    {
        const int hello = 4701;
        var costumes = ResourceManager.Get().GetItemsByType(ResourceItem.Type.AVATAR).Where(static row => row.visible);
        Assert.All(costumes, static costume => Assert.True(ResourceItem.Get(hello)!.IsEmotionFor(costume)));
    }

    [Fact]
    public void ABoughtEmotionIsNotOfferedAgainNorNewsInTheLobby()
    {
        Do("bag, Emotes");
        var emotions = Find<Popup_Emotions>();
        var before = Offers().Count;
        // Offers looks for the buttons anew each time, because a purchase changes the list.
        Offers()[0].Press();
        Find<Popup_BuyItem>().buttonOk.Press();
        Do("wait:1");
        Assert.Equal(before - 1, Offers().Count);
        Assert.Equal("3 / 6", emotions.txtEmotions.Text);

        // The windows are closed from the top down: the reward, the emotes, then the bag. Only
        // then is the dot in the lobby looked at.
        Find<Popup_ItemReward>().Hide();
        emotions.OnCancel();
        Find<Popup_Inventory_New>().OnClickToCancel();
        Assert.False(Find<Lobby_BottomMenu>().objbadge_Inventory.ActiveSelf);

        List<Button> Offers() => emotions.table.GameObject.GetComponentsInChildren<Button>();
    }

    [Fact]
    public void TheColourPickerStaysUntilItsCallerAgrees()
    {
        List<uint> offered = [];
        var picker = Preview.Show<Popup_ChangeColor>();
        // The answer of this function decides whether the picker closes. It is false for the first
        // colour and true for the second, so the first OK must leave the picker open.
        picker.Initialize("", "Pip", color =>
        {
            offered.Add(Utility.ToColor(color));
            return offered.Count == 2;
        });
        Do("OK, prefabCell#2, OK");
        Assert.Equal([0xFFFFFFFF, 0xFFF4694C], offered);
        Assert.False(picker.IsAlive);
    }
}
