/*
 * Drives the bag, the sale popup, the item cards and the stat sheet of a signed-in player. The
 * constructor brings a new world as far as the open bag, so each test starts there with the items
 * of a new account. Tests press buttons or call handlers, step the host until the answer has
 * arrived, and compare what is shown with the player's records. Some change those records directly
 * on the client, and then have to refresh the popup or dispatch the update event themselves.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What players do with the things they own, clicked through in the lobby against the real server.</summary>
public sealed class BagTests : IDisposable
{
    /// <summary>
    /// Both are hats, so their cards are found under the tab that OpenHats chooses.
    /// </summary>
    private const int Cap = 51007,
        Cone = 51004;

    private readonly SignInWorld _world = new(withLobby: true);

    public BagTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        // Loading takes an unknown number of frames, so this waits for the scene instead of a
        // fixed time. Only then can the bag button be clicked.
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
        _world.Click("Bag");
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Looked up anew at each use, so that a test does not hold on to a player from before a server
    /// answer.
    /// </summary>
    private static MyPlayer Player => MyPlayer.Get()!;

    [Fact]
    public void ARentedThingLastsByTheServersClock()
    {
        // With the device ten days behind, a card that used the local clock would show about 12
        // days instead of 2.
        _world.Host.Calendar.SetBack(TimeSpan.FromDays(10));
        var card = Card_Item.Spawn(GameManager.Get().scene!.PopupRoot);
        // untilAt is in seconds. The extra 60 keep the rest above two full days while the test
        // runs, as the label rounds down.
        card.Initialize(new TItem { dataID = Cone, untilAt = (uint)WorldClient.Get().serverTime + 2 * 86400 + 60 });
        Assert.Equal("2 days", card.text_day!.GetComponent<Text>()!.Text);

        // 122 seconds are just over two minutes. Five seconds later 117 are left, which rounds
        // down to one, so the label has to change without a new Initialize.
        card.Initialize(new TItem { dataID = Cone, untilAt = (uint)WorldClient.Get().serverTime + 122 });
        _world.Host.StepSeconds(5); // while the player looks at it
        Assert.Equal("1 minute ", card.text_day.GetComponent<Text>()!.Text);

        card.Initialize(new TItem { dataID = Cone, untilAt = (uint)WorldClient.Get().serverTime + 3550 });
        // Sizes are valid only after a layout pass. 3550 seconds are 59 minutes, a long label that
        // must still be narrower than the card.
        card.GameObject.Rectangle!.LayoutNow();
        Assert.True(card.object_day!.Rectangle!.Size.X < card.GameObject.Rectangle.Size.X);
    }

    [Fact]
    public void WhatIsPutOnIsWornAtOnceAndInTheNextMatch()
    {
        OpenHats();
        ClickCard(Cap);
        _world.Click("Equip");
        // Waits for the avatar and not for the player's record, since the accessory appears on it
        // some frames later.
        _world.Host.StepUntil(() => Skin.HasAccessory(Skin.hatTarget), "the avatar wore it");
        Assert.True(Player.IsEquippedByDataID(Cap));

        ClickCard(Cap);
        _world.Click("Unequip");
        _world.Host.StepUntil(() => !Skin.HasAccessory(Skin.hatTarget), "it was off again");
        // Put on a second time, because the match that follows must start with the cap on.
        ClickCard(Cap);
        _world.Click("Equip");
        _world.Host.StepUntil(() => Player.IsEquippedByDataID(Cap), "it was on again");
        _world.Host.StepSeconds(1); // the edge login covers the screen for a moment

        _world.Host.Press(Engine.Input.Key.Escape);
        _world.Click("Play");
        _world.Click("Zombie Infection");
        _world.Click("Create room");
        _world.Click("Create");
        // Entering a room takes longer than a click in the lobby, hence the limit of 20.
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the match had begun", 20);
        var inRoom = MyPlayerUnit.Get()!.unitSkin!;
        Assert.True(inRoom.HasAccessory(inRoom.hatTarget));
    }

    [Fact]
    public void TheStallTakesWhatIsNeitherLockedNorWorn()
    {
        // Taken before anything is sold, to compare with afterwards. The account starts with three
        // cones, which the last assertion confirms.
        var (gold, cones) = (Player.wallet.gold, Count(Cone));
        OpenHats();
        ClickCard(Cone);
        // One cone is locked here, so that the automatic choice below may take just the other two.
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
        // Two cones at 60 gold each were sold, and the locked one is left.
        Assert.Equal((gold + 2 * 60, 1), (Player.wallet.gold, Count(Cone)));
        Assert.Equal(3, cones);
    }

    [Fact]
    public void PreciousThingsAreAddedToASaleOnlyAfterAQuestion()
    {
        _world.Click("Sell");
        var sale = Find<Popup_Inventory_SellItem>();
        sale.toggleTabs[2].Press();
        sale.sub_TogglTabs[2].Press();
        // The record is turned into a grade 3 hat on the client alone, so the popup does not know
        // until Refresh. The server still has a cone.
        var hat = Item(Cone);
        hat.dataID = ResourceManager.Get().items.Values.First(row => row is { type: ResourceItem.Type.HAT, grade: 3, visible: true }).id;
        sale.Refresh();
        _world.Click("Unique");
        Assert.Equal("Add Unique items to the sale?", SignInWorld.Alert);
        _world.Click("Yes");
        _world.Click("Unique"); // there is no further one to ask about
        _world.Click("Sell");
        // Return must not answer the question about precious items: the sale still holds its one
        // item afterwards.
        _world.Host.Press(Key.Return); // a quick one sells nothing precious
        Assert.Equal("1/50", sale.text_sell_Counts.Text);

        hat.count = 0; // it expired, or went in another way
        // The popup drops items that can no longer be sold when this event arrives, so changing
        // the count alone would not show.
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal("0/50", sale.text_sell_Counts.Text);
    }

    [Fact]
    public void LockingAChosenItemTakesItOutOfTheSale()
    {
        _world.Click("Sell");
        var sale = Find<Popup_Inventory_SellItem>();
        sale.toggleTabs[2].Press();
        sale.sub_TogglTabs[2].Press();
        _world.Host.Step(2);
        // The card is kept for the whole test, so it must exist by now; the two steps before let
        // the cells fill.
        var cone = sale.card_Item_Cell.GetCard(Item(Cone).id)!;
        Assert.False(sale.btSell.Interactable);
        cone.OnClickToCard();
        Assert.True(sale.btSell.Interactable);
        Assert.Equal((true, "1/50", "60"), (cone.isSelected, sale.text_sell_Counts.Text, sale.text_Sell_Result_Gold.Text));

        // Keeps the record from before the lock, to tell it from the one the server sends.
        var shown = cone.Data;
        var padlock = cone.imageButton_Lock!.GameObject.Rectangle!;
        // A real pointer click at the middle of the padlock, so that it also shows that the
        // padlock gets the click and not the card around it.
        _world.Host.Click(padlock.ToScreen(padlock.Rect.Center));
        // A click on a locked card must not choose it again. The padlock has already changed at
        // this point, before the server has answered.
        cone.OnClickToCard();
        Assert.Equal((false, "0/50", cone.spriteLock), (cone.isSelected, sale.text_sell_Counts.Text, cone.imageButton_Lock.Icon));
        _world.Host.StepSeconds(1);
        var confirmed = Player.bag.Single(item => item.id == shown!.id);
        Assert.NotSame(shown, confirmed); // the server's own record has come
        Assert.True(confirmed.locked);
    }

    /// <summary>
    /// Attack is the flat sum raised by the share: 117 from the hat and 3 from the trait make 120,
    /// and 15 percent more is 138. Raising the hat alone would give another number.
    /// </summary>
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
        // Called twice to show that the sums start afresh; adding to the old ones would double
        // them.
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
        // Lines without a bonus show their base value, such as 100% speed. A negative option keeps
        // its minus sign, and 2.5 keeps its fraction.
        Assert.Equal("138 100% 10% 150% -3% +2.5% 0%", string.Join(' ', lines.Select(static line => line!.Text)));
    }

    private static UnitSkin Skin => LobbyScene.Current!.Skin!;

    /// <summary>
    /// Records with a count of 0 stay out, since a used-up item can still be in the bag. This
    /// counts records, not pieces.
    /// </summary>
    private static int Count(int dataID) => Player.bag.Count(item => item.dataID == dataID && item.count > 0);

    /// <summary>
    /// Both checks are off so that a record is found even if expired or empty. It must exist, or
    /// the test fails on the null.
    /// </summary>
    private static TItem Item(int dataID) => Player.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false)!;

    /// <summary>
    /// Goes to the gear tab first, because ShownPanel is the panel of the chosen tab and its own
    /// tabs are pressed next.
    /// </summary>
    private void OpenHats()
    {
        var bag = Find<Popup_Inventory_New>();
        bag.toggleTabs[Popup_Inventory_New.GearIndex].Press();
        bag.ShownPanel!.toggleTabs[2].Press();
    }

    private void ClickCard(int dataID)
    {
        Card_Item? card = null;
        var objects = _world.Host.Host.Objects;
        // Cards are filled some frames after a tab opens, so this steps until one has the wanted
        // data ID. With several alike, the first one found is pressed.
        _world.Host.StepUntil(
            () => (card = objects.FindAll<Card_Item>().Find(each => each.Data?.dataID == dataID)) != null,
            $"{dataID} was there"
        );
        card!.btn!.Press();
    }

    private T Find<T>()
        where T : Component
    {
        T? found = null;
        // Popups may open only after an answer or a few frames, so the search is repeated on each
        // step and fails with the type's name.
        _world.Host.StepUntil(() => (found = _world.Host.Host.Objects.FindFirst<T>()) != null, $"{typeof(T).Name} was open");
        return found!;
    }
}
