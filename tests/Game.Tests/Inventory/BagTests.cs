using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What players do with the things they own, clicked through in the lobby against the real server.</summary>
public sealed class BagTests : IDisposable
{
    private const int Cap = 51007,
        Cone = 51004,
        Specs = 52001,
        TeaTowel = 53008,
        ButtonPin = 4811,
        StarPin = 4812,
        DyeTicket = 58000;

    private readonly SignInWorld _world = new(withLobby: true);

    public BagTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
        _world.Click("Bag");
    }

    public void Dispose() => _world.Dispose();

    private static MyPlayer Player => MyPlayer.Get()!;

    [Fact]
    public void WhatIsPutOnIsWornAtOnceAndInTheNextMatch()
    {
        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cap);
        _world.Click("Put on");
        _world.Host.StepUntil(() => Skin.HasAccessory(Skin.hatTarget), "the avatar wore it");
        Assert.True(Player.IsEquippedByDataID(Cap));

        _world.Click("Take off");
        _world.Host.StepUntil(() => !Skin.HasAccessory(Skin.hatTarget), "it was off again");
        _world.Click("Put on");
        _world.Host.StepUntil(() => Player.IsEquippedByDataID(Cap), "it was on again");
        _world.Host.StepSeconds(1); // the edge login covers the screen for a moment

        _world.Host.Press(Engine.Input.Key.Escape); // what the side says of the hat
        _world.Host.Press(Engine.Input.Key.Escape);
        _world.Click("Play");
        _world.Click("Zombie Infection");
        _world.Click("Create room");
        _world.Click("Open it");
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the match had begun", 20);
        var inRoom = MyPlayerUnit.Get()!.unitSkin!;
        Assert.True(inRoom.HasAccessory(inRoom.hatTarget));
    }

    [Fact]
    public void TheStallTakesWhatIsNeitherLockedNorWorn()
    {
        var (gold, cones) = (Player.wallet.gold, Count(Cone));
        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cone);
        Find<Popup_Inventory_Info>().buttonLock.Press();
        _world.Click("Sell");
        var sale = Find<Popup_Inventory_SellItem>();
        sale.toggleTabs[2].Press();
        sale.sub_TogglTabs[2].Press();
        sale.OnClickToAuto(0);
        _world.Click("Sell");
        _world.Click("Yes");
        _world.Click("OK");
        Assert.Equal("0/50", sale.text_sell_Counts.Text);
        Assert.Equal((gold + 2 * 60, 1), (Player.wallet.gold, Count(Cone)));
        Assert.Equal(3, cones);
    }

    [Fact]
    public void LockingAChosenItemTakesItOutOfTheSale()
    {
        _world.Click("Sell");
        var sale = Find<Popup_Inventory_SellItem>();
        sale.toggleTabs[2].Press();
        sale.sub_TogglTabs[2].Press();
        _world.Host.Step(2);
        var cone = sale.card_Item_Cell.GetCard(Item(Cone).id)!;
        cone.OnClickToCard();
        Assert.Equal((true, "1/50", "60"), (cone.isSelected, sale.text_sell_Counts.Text, sale.text_Sell_Result_Gold.Text));

        var padlock = cone.imageButton_Lock!.GameObject.Rectangle!;
        _world.Host.Click(padlock.ToScreen(padlock.Rect.Center));
        cone.OnClickToCard();
        Assert.Equal((false, "0/50", cone.spriteLock), (cone.isSelected, sale.text_sell_Counts.Text, cone.imageButton_Lock.Icon));
        _world.Host.StepSeconds(1);
        var confirmed = Player.bag.Single(item => item.id == cone.Data!.id);
        Assert.NotSame(cone.Data, confirmed); // the server's own record has come
        Assert.True(confirmed.locked);
    }

    [Fact]
    public void TheStatSheetAddsTheShareToTraitsAndOptionsAndListsEveryLine()
    {
        var sheet = Find<Popup_Inventory_New>().inventory_Character_Stat;
        var hat = new TItem { dataID = Cone };
        hat.options.Add(new TItemOption { statID = (int)ZimoStatType.ATTACK, value = 117 });
        hat.options.Add(new TItemOption { statID = (int)ZimoStatType.ADD_ATTACK_PERCENT, value = 15 });
        hat.options.Add(new TItemOption { statID = (int)ZimoStatType.DAMAGE_REDUCTION, value = -3 });
        hat.options.Add(new TItemOption { statID = (int)ZimoStatType.DEC_SKILL_COOL_PERCENT, value = 2.5f });
        Player.tplayer.clothes = new TUnitClothes { hat = hat };
        Player.tplayer.privateBag!.items.Insert(0, new TItem { dataID = ItemIDs.PVE_ATTACKUP, level = 1 }); // worth 3
        sheet.Init();
        sheet.Init();
        Text?[] lines =
        [
            sheet.txt_attack,
            sheet.txt_attackSpeed,
            sheet.txt_criticalPercent,
            sheet.txt_criticalAmountPercent,
            sheet.txt_damageReduction,
            sheet.txt_skillCoolTime,
            sheet.txt_getGold,
        ];
        Assert.Equal("138 100% 10% 150% -3% +2.5% 0%", string.Join(' ', lines.Select(static line => line!.Text)));
    }

    [Fact]
    public void ADyeCostsATicketAndGivesAnotherColour()
    {
        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cap);
        _world.Click("Upgrade");
        _world.Click("Colours");
        for (var tickets = 2; tickets > 0; tickets--)
        {
            var before = Item(Cap).color1;
            _world.Click("Dye it");
            _world.Click("Yes");
            _world.Host.StepUntil(() => Item(Cap).color1 != before, "it had another colour");
            Assert.Equal(tickets - 1, Player.GetItemCountByDataID(DyeTicket, checkUntilAt: false, checkCount: false));
            _world.Host.StepUntil(() => Find<Panel_Inventory_Dye>().canvasGroup.Interactable, "the strip stood still", 30);
        }
        var color = Item(Cap).color1;
        Assert.Contains(color, ResourceItem.Get(Cap)!.dyeColors1.Select(Utility.ToColor));

        _world.Click("Dye it");
        _world.Click("Yes");
        _world.Host.StepUntil(() => SignInWorld.Alert == "You are out of tickets for this.", "the player read why not");
        _world.Click("OK");
        Assert.Equal(color, Item(Cap).color1);
        _world.Click("Wash out");
        _world.Click("Yes");
        _world.Host.StepUntil(() => Item(Cap).color1 == 0, "it was clean");
    }

    [Fact]
    public void ThreeEqualPinsMakeABetterOneForTheHat()
    {
        ClickCard(100);
        _world.Click("Upgrade");
        _world.Click("Pins");
        _world.Click("Melt pins");
        ClickPins(Find<Popup_Inventory_Merger>().badges, ButtonPin);
        _world.Click("Melt");
        _world.Click("Yes");
        _world.Click("OK");
        Assert.Equal((0, 1), (Count(ButtonPin), Count(StarPin)));

        _world.Host.Press(Engine.Input.Key.Escape);
        ClickPins(Find<Panel_Inventory_Badge>().freeBadges, StarPin);
        _world.Host.StepUntil(
            () => Skin.hatTarget!.Transform.Children.Any(worn => worn.Name.StartsWith("BH_", StringComparison.Ordinal)),
            "the avatar wore the pin"
        );
    }

    [Fact]
    public void AThingGrowsOnFoodAndGold()
    {
        var gold = Player.wallet.gold;
        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cone);
        var id = Find<Popup_Inventory_New>().Selected!.id;
        _world.Click("Upgrade");
        foreach (var food in new[] { Specs, TeaTowel, Cone })
            ClickCard(food);
        ClickCard(Cap); // it has had enough
        Assert.Equal("60 / 60", Find<Panel_Inventory_Enhance>().txtEXP.Text);
        _world.Click("Feed it");
        _world.Host.StepUntil(() => Player.GetItem(id, checkUntilAt: false, checkCount: false)!.level == 1, "it had grown");
        Assert.Equal((gold - 60 * 3, 0, 0, 2), (Player.wallet.gold, Count(Specs), Count(TeaTowel), Count(Cone)));
    }

    [Fact]
    public void TicketsDrawQualitiesAndPracticeMakesStronger()
    {
        var gold = Player.wallet.gold;
        ClickCard(100);
        _world.Click("Upgrade");
        _world.Click("Practice");
        _world.Click("Practise");
        _world.Host.StepUntil(() => Find<Panel_Inventory_LevelUp>().txtLevel.Text == "Lv. 2", "the character was stronger");
        Assert.Equal(gold - 300, Player.wallet.gold);
        _world.Host.Press(Engine.Input.Key.Escape);

        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cap);
        _world.Click("Upgrade");
        _world.Click("Qualities");
        _world.Click("Draw");
        _world.Host.StepUntil(() => Item(Cap).options.Count == 1, "a quality had come");
        var possible = ResourceItem.Get(ResourceItem.Get(Cap)!.optionListID)!.addStats.Select(stat => ((uint)stat.stat, stat.value));
        Assert.Contains((Item(Cap).options[0].statID, Item(Cap).options[0].value), possible);
        Assert.Equal(1, Player.GetItemCountByDataID(ItemIDs.SCROLL_OPTION, checkUntilAt: false, checkCount: false));
        _world.Host.Press(Engine.Input.Key.Escape);

        Find<Popup_Inventory_New>().toggleTabs[0].Press();
        ClickCard(100);
        _world.Click("Upgrade");
        _world.Click("Qualities");
        Find<Panel_Inventory_Option>().btn_changeJob.Press();
        _world.Click("Yes");
        _world.Host.StepUntil(() => ResourceSkill.Get((int)Item(100).avatar_weapon) != null, "the costume had a job");
        Assert.Equal(0, Player.GetItemCountByDataID(ItemIDs.SCROLL_OPTION, checkUntilAt: false, checkCount: false));
    }

    [Fact]
    public void LooksAreWornOverGearAndBothCanGo()
    {
        OpenHats(() => Find<Popup_Inventory_New>().toggleTabs);
        ClickCard(Cap);
        _world.Click("Put on");
        _world.Click("Show looks");
        ClickCard(Cone);
        _world.Click("Put on");
        _world.Host.StepUntil(() => Player.tplayer.clothes is { hat.dataID: Cap, hatSkin.dataID: Cone }, "the cone was over the cap");
        _world.Click("Take off");
        _world.Host.StepUntil(() => Player.tplayer.clothes is { hat.dataID: Cap, hatSkin: null }, "only the cap was left");
    }

    [Fact]
    public void ANewEmoteIsBoughtWhereItIsTried()
    {
        _world.Click("Emote");
        Assert.Equal("1 / 6", Find<Popup_Emotions>().txtEmotions.Text);
        Find<Popup_Emotions>().table.cells[1].Get<Button>("Buy")!.Press();
        Find<Popup_BuyItem>().buttonOk.Press();
        _world.Click("OK");
        Assert.Equal("2 / 6", Find<Popup_Emotions>().txtEmotions.Text);
    }

    [Fact]
    public void ANameIsPaintedWithPaintFromTheShop()
    {
        const int extras = 3,
            white = 6000,
            coral = 6001;
        Find<Popup_Inventory_New>().toggleTabs[extras].Press();
        _world.Click("Paints");
        ClickCard(white);
        _world.Click("Other colours");
        _world.Host.Host.Objects.FindFirst<Popup_ChangeColor>()!.GameObject.GetComponentsInChildren<Toggle>()[1].Press();
        Find<Popup_ChangeColor>().btOK.Press();
        Find<Popup_BuyItem>().buttonOk.Press();
        _world.Click("OK");
        _world.Host.StepUntil(() => Player.IsEquippedByDataID(coral), "his name was in that colour");
        Assert.Equal(ResourceItem.Get(coral)!.color, Player.@public.nameColor);
    }

    [Fact]
    public void ABoxIsOpenedInTheBag()
    {
        const int extras = 3,
            box = 7810,
            buttons = 61001;
        var (gold, before) = (Player.wallet.gold, Player.CountItems(buttons));
        Find<Popup_Inventory_New>().toggleTabs[extras].Press();
        _world.Click("Things");
        ClickCard(box);
        _world.Click("Use");
        _world.Host.StepUntil(() => Find<Popup_GotItems>().IsDone, "the box was open");
        _world.Click("OK");
        Assert.Equal((gold + 500, before + 3, 0), (Player.wallet.gold, Player.CountItems(buttons), Player.CountItems(box)));
    }

    private UnitSkin Skin => Scene_NewLobby.instance!.Map_Manager.TrUnitSpawnRoot.GameObject.GetComponentsInChildren<UnitSkin>()[0];

    private static int Count(int dataID) => Player.bag.Count(item => item.dataID == dataID && item.count > 0);

    private static TItem Item(int dataID) => Player.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false)!;

    private void OpenHats(Func<Toggle[]> tabs)
    {
        const int gear = 2;
        tabs()[gear].Press();
        _world.Click("Hats");
    }

    private void ClickCard(int dataID)
    {
        Card_Item? card = null;
        var objects = _world.Host.Host.Objects;
        _world.Host.StepUntil(
            () => (card = objects.FindAll<Card_Item>().Find(each => each.Data?.dataID == dataID)) != null,
            $"{dataID} was there"
        );
        card!.btn!.Press();
    }

    /// <summary>Touches all pins of a kind below an object; each touch changes what lies there.</summary>
    private static void ClickPins(Transform place, int dataID)
    {
        foreach (var id in Pins().Where(pin => pin.Data!.dataID == dataID).Select(pin => pin.Data!.id).ToArray())
            Pins().First(pin => pin.Data!.id == id).OnClickToCard();

        IEnumerable<Card_Item_small> Pins() => place.GameObject.GetComponentsInChildren<Card_Item_small>();
    }

    private T Find<T>()
        where T : Component
    {
        T? found = null;
        _world.Host.StepUntil(() => (found = _world.Host.Host.Objects.FindFirst<T>()) != null, $"{typeof(T).Name} was open");
        return found!;
    }
}
