/*
 * Drives the lobby with clicks, keys, drags and pushed packets, and reads the result from the
 * scene, the open popups and the packets sent. xUnit builds the class anew for each case, so the
 * constructor has entered the lobby and let a second pass before a test begins, and Dispose ends
 * that world. Effects that take frames need a Step, StepSeconds or StepUntil before they are
 * checked. Tests that look at the lobby after entering it again read Scene_NewLobby.instance
 * afresh, because _lobby is the scene that the constructor found.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The real lobby with made-up data, touched like by a player.</summary>
public sealed class LobbyTests : IDisposable
{
    /// <summary>
    /// A point on the screen, in a window of 1280 by 720, where a click or a drag meets the avatar.
    /// </summary>
    private static readonly Vector2 OnAvatar = new(640, 340);

    private readonly Preview _world = new();
    private readonly Scene_NewLobby _lobby;

    public LobbyTests()
    {
        _world.EnterLobby();
        Test.StepSeconds(1);
        _lobby = Scene_NewLobby.instance!;
    }

    private TestHost Test => _world.Test;
    /// <summary>
    /// Searched for at every use, because a change of character or clothes can replace the figure.
    /// Tests that compare keep the earlier one in a variable.
    /// </summary>
    private UnitSkin Avatar => _lobby.Map_Manager.TrUnitSpawnRoot.GameObject.GetComponentInChildren<UnitSkin>()!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EveryButtonOpensSomethingThatCanBeClosed()
    {
        var names = new List<string>();
        foreach (var button in _lobby.Main_Manager.GameObject.GetComponentsInChildren<Button>())
        {
            if (button.Name == "More" || button == _lobby.Main_Manager.BottomMenu.btCharacter)
                continue; // they change the lobby itself
            var box = button.GameObject.Rectangle!;
            // Clicks halfway between the left edge and the middle: on a button 200 wide, 50 to the
            // left of its centre.
            Test.Click(box.ToScreen(box.Rect.Center - new Vector2(box.Rect.Width / 4, 0)));
            Assert.True(IsSomethingOpen, $"{button} opened nothing.");
            names.Add(button.Name);
            Test.StepSeconds(0.5f);
            // One button may open several screens on top of each other, so Escape is pressed until
            // nothing is left. The limit turns a screen that will not close into a failure with
            // the button's name.
            for (var presses = 0; IsSomethingOpen; presses++)
            {
                Assert.True(presses < 40, $"Escape does not close what {button} opened.");
                Test.Press(Engine.Input.Key.Escape);
                Test.StepSeconds(0.6f);
            }
        }
        // Guards against a search that finds hardly any buttons, with which the loop would pass
        // without having shown much.
        Assert.True(names.Count > 15, string.Join(", ", names));
    }

    [Fact]
    public void TheKeyboardReturnsToTheButtonFromWhichItOpenedAScreen()
    {
        var (focus, lost) = (Test.Host.Interface.Focus, new List<string>());
        Test.Press(Key.Tab);
        var first = focus.Current;
        var count = 0;
        // Goes round with Tab until the first button has its turn again. The count rises only when
        // Tab leads to another button than the first, so 17 stops end with 16 and are the fewest
        // that pass the check below.
        do
        {
            var button = (Button)focus.Current!;
            if (button.Name != "More" && button != _lobby.Main_Manager.BottomMenu.btCharacter)
            {
                Test.Press(Key.Return);
                Test.StepSeconds(0.5f);
                Assert.True(IsSomethingOpen, $"{button} opened nothing.");
                // Moves the focus into the screen that was opened, so that there is a way back to
                // be tested.
                Test.Press(Key.Tab);
                for (var presses = 0; IsSomethingOpen && presses < 40; presses++)
                {
                    Test.Press(Key.Escape);
                    Test.StepSeconds(0.6f);
                }
                // Lost buttons are collected rather than failed at once, so one run names them
                // all.
                if (focus.Reached != button)
                    lost.Add(button.Name);
                // Sets the focus on this button by hand, so the round goes on from here even if
                // the way back was lost.
                focus.Clear();
                focus.Return(button);
            }
            Test.Press(Key.Tab);
        } while (focus.Current != first && ++count < 40);
        Assert.True(count > 15, $"Tab reached only {count} buttons.");
        Assert.Empty(lost);
    }

    /// <summary>
    /// Either sign counts: what GameManager says, or any UIPopup that is found among the objects.
    /// </summary>
    private bool IsSomethingOpen => GameManager.Get().isPopupOpening || Test.Host.Objects.FindFirst<UIPopup>() != null;

    [Fact]
    public void TheViewGoesAroundTheAvatarAndAClickBringsItCloser()
    {
        var orbit = _lobby.Map_Manager.CameraDrag.target;
        var start = Camera.Main!.Transform.Position;
        // The drag goes equally far on both axes, yet the view turns by about 45 degrees sideways
        // and by just 15 in height.
        Drag(OnAvatar, OnAvatar + new Vector2(96, -96));
        Test.StepSeconds(2);
        Assert.Equal(45, orbit.LocalEuler.Y, 8f); // an inch
        Assert.Equal(15, orbit.LocalEuler.X, 0.1f);
        var moved = Camera.Main.Transform.Position;
        Assert.True(moved.Y > start.Y + 1);
        // The camera moves on a sphere: its place changes while its distance from the target stays
        // the same.
        Assert.Equal(Vector3.Distance(start, orbit.Position), Vector3.Distance(moved, orbit.Position), 0.01f);

        Test.Click(OnAvatar);
        Test.StepSeconds(1);
        Assert.False(Scene_NewLobby.showMainOrCapture);
        Assert.False(_lobby.Main_Manager.GameObject.ActiveSelf);
        Assert.Equal(15, orbit.LocalEuler.X, 0.1f); // only a screen beside the avatar undoes the drag

        Assert.False(_lobby.Map_Manager.emotions.GameObject.ActiveSelf);
        _lobby.Map_Manager.OnClickToEmotions();
        Test.Step(2);
        // The first button that is not the closing one stands for the first emotion, which has to
        // play as "Wave".
        var emotion = _lobby.Map_Manager.emotions.GameObject.GetComponentsInChildren<Button>().First(cell => cell.Icon != "close");
        Test.Click(Middle(emotion));
        Test.Step(10);
        Assert.Equal("Wave", Avatar.animator.CurrentState.Name);
        Assert.False(_lobby.Map_Manager.emotions.GameObject.ActiveSelf);

        _lobby.Map_Manager.OnClickToEmotions();
        Test.Press(Key.Escape); // closes only them
        Assert.Equal((false, false), (_lobby.Map_Manager.emotions.GameObject.ActiveSelf, Scene_NewLobby.showMainOrCapture));
        // With the emotions closed, the next Escape leaves the close view and brings the main menu
        // back.
        Test.Press(Key.Escape);
        Test.StepSeconds(1);
        Assert.Equal((true, false), (_lobby.Main_Manager.GameObject.ActiveSelf, _lobby.Map_Manager.canvasGroup.GameObject.ActiveSelf));
    }

    [Fact]
    public void TheAvatarsNameDoesNotShowBetweenTheCardsOfTheModes()
    {
        var name = _lobby.Map_Manager.txtAvatarName;
        _lobby.Main_Manager.BottomMenu.OnClickToPlayGame();
        Test.StepSeconds(1);
        Assert.False(name.IsActiveAndEnabled);
        Test.Press(Key.Escape);
        Test.StepSeconds(1);
        Assert.True(name.IsActiveAndEnabled);
    }

    [Fact]
    public void ThereIsRoomForATallHatAlsoAfterTheShopHadTheStage()
    {
        var map = _lobby.Map_Manager;
        var name = map.txtAvatarName.GetComponentInParent<WorldLabel>()!;
        var usual = name.Offset.Y;
        // The clothes are changed in place, so the test calls Refresh itself to have the hat put
        // on and the name raised above it.
        MyPlayer.Get()!.tplayer.clothes!.hat = new TItem { dataID = 51014 }; // a traffic light
        map.Refresh();
        Assert.InRange(name.Offset.Y - usual, 0.6f, 1);
        var above = name.Offset.Y;
        // A refresh while the figure is off the stage must keep the height that the hat needs, or
        // the name would sit inside the hat on its return.
        map.Unit_Off();
        map.Refresh();
        Assert.Equal(above, name.Offset.Y, 0.01f);
        map.Unit_On();

        _lobby.ChangeMainOrCapture(false);
        Test.StepSeconds(1);
        // The tip is the place of the hat plus its height straight up. In the view for photos it
        // has to lie between the upper and the lower edge of the screen.
        var tip = Avatar.hatTarget!.Transform.Position + Vector3.UnitY * Avatar.HatHeight;
        Assert.InRange(Camera.Main!.WorldToScreen(tip).Y, 0, Test.Host.Display.Size.Height); // a photo shows all of it
    }

    [Fact]
    public void FromBehindNobodyStandsBeforeTheAvatar()
    {
        Assert.Equal([1], VisibilityOfOthers());
        // Half a turn puts the camera behind the avatar, where the things listed in inTheWay would
        // stand between the two.
        _lobby.Map_Manager.CameraDrag.target.LocalEuler = new Vector3(0, 180, 0);
        Test.Step(2);
        Assert.Equal([0], VisibilityOfOthers());
        _lobby.Map_Manager.RefreshCamera();
        Test.Step(2);
        Assert.Equal([1], VisibilityOfOthers());

        // Gives the different alphas among the figures in the way. A single 1 means that all are
        // opaque and a single 0 that all are hidden; a mixture gives two values and fails, and so
        // does finding no figure.
        IEnumerable<float> VisibilityOfOthers() =>
            _lobby
                .Cameras_Manager.inTheWay.SelectMany(static thing => thing.GetComponentsInChildren<BlockFigure>())
                .Select(static other => other.Alpha)
                .Distinct();
    }

    [Fact]
    public void TheCharacterChangesAndTheMenuFolds()
    {
        var menus = _lobby.Main_Manager;
        // Kept to show below that the figure was replaced and not merely dressed anew.
        var person = Avatar;
        Test.Click(Middle(menus.BottomMenu.btCharacter));
        Test.Click(Middle(menus.GameObject.Find("More")!.GetComponent<Button>()!));
        Test.StepSeconds(0.5f);
        Assert.NotSame(person, Avatar);
        Assert.False(Avatar.HasAccessory(Avatar.hatTarget));
        Assert.Equal("Zombie", menus.BottomMenu.btCharacter.Label);
        Assert.False(menus.RightMenu.rectFrame.GameObject.ActiveSelf);
    }

    [Fact]
    public void BesideTheBagADragTurnsTheAvatarAndNotTheView()
    {
        var root = _lobby.Map_Manager.TrUnitSpawnRoot;
        _lobby.Cameras_Manager.OnInventory(true);
        Test.StepSeconds(1);
        var (view, facing) = (Camera.Main!.Transform.Position, root.LocalEuler.Y);
        // Moving 48 pixels to the left turns the avatar by about 50 degrees, while the camera must
        // not move at all.
        Drag(OnAvatar, OnAvatar + new Vector2(-48, 0));
        Assert.Equal(view, Camera.Main.Transform.Position);
        Assert.Equal(facing + 50, root.LocalEuler.Y, 10f);
        // Holding the key for a tenth of a second has to turn the avatar by about another 50
        // degrees, which makes 100 since the start.
        Test.Host.Input.Post(InputEvent.KeyDown(Key.U));
        Test.StepSeconds(0.1f);
        Test.Host.Input.Post(InputEvent.KeyUp(Key.U));
        Assert.Equal(view, Camera.Main.Transform.Position);
        Assert.Equal(facing + 100, root.LocalEuler.Y, 10f);

        _lobby.Cameras_Manager.OnInventory(false);
        Test.StepSeconds(1);
        // W is the cosine of half the angle: 1 for no turn, but about 0.64 if the 100 degrees were
        // still there. The sign is dropped because a quaternion and its negative mean the same
        // rotation.
        Assert.Equal(1, MathF.Abs(root.LocalRotation.W), 0.001f);
    }

    [Fact]
    public void AScreenOverTheBagLeadsBackToTheBagsView()
    {
        var menus = _lobby.Main_Manager;
        menus.BottomMenu.OnClickToInventory();
        Test.StepSeconds(1);
        // The bag stays open below the other screens, so its marker can be taken once and compared
        // after each of them has closed.
        var marker = GameManager.Get().GetPopup<Popup_Inventory_New>()!.modelPositionRect!;
        Action[] openers = [() => menus.BottomMenu.OnClickToShop_Tab(4), menus.RightMenu.OnClickToRanking];
        foreach (var open in openers)
        {
            open();
            Test.StepSeconds(1);
            Test.Press(Key.Escape);
            Test.StepSeconds(1);
            // The menu must stay hidden, since Escape closed the upper screen and led back to the
            // bag. The avatar has to stand at the bag's marker again, to within a pixel.
            Assert.False(menus.GameObject.ActiveSelf);
            Assert.Equal(marker.Position.X, Camera.Main!.WorldToScreen(Avatar.Transform.Position).X, 1f);
        }
        Test.Press(Key.Escape);
        Test.StepSeconds(1);
        Assert.Equal((true, false), (menus.GameObject.ActiveSelf, _lobby.Map_Manager.CameraDrag.IsLock));
        Assert.False(menus.BottomMenu.objbadge_Shop.ActiveSelf); // the player has been there today
    }

    [Fact]
    public void ADyePreviewOfAHatThatIsNotWornOutlastsNewsUntilItIsOver()
    {
        var (map, hats) = (_lobby.Map_Manager, ResourceManager.Get().GetItemsByType(ResourceItem.Type.HAT));
        var worn = MyPlayer.Get()!.tplayer.clothes!.hat = new TItem { dataID = hats.First().id };
        map.Refresh();
        var model = Hat();
        map.Refresh();
        // Nothing has changed, so the refresh must keep the model. A new colour, in contrast, has
        // to bring a new one.
        Assert.Same(model, Hat());
        worn.color1 = 0xFFFF0000;
        map.Refresh();
        Assert.NotSame(model, Hat());

        MyPlayer.Get()!.tplayer.clothes!.hat = null;
        // The player now wears no hat, so a hat on the figure can come from the preview alone. The
        // refresh after the event stands for news from the server, which must not take it off.
        Panel_Inventory_Dye.selectedItemID = new TItem { dataID = hats.Last().id };
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        map.Refresh();
        Assert.NotNull(Hat());
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_RESET);
        Assert.Null(Hat());

        // The selection is static and would outlive the scene, so entering the lobby has to clear
        // it.
        Panel_Inventory_Dye.selectedItemID = new TItem { dataID = hats.Last().id };
        _lobby.GoScene(Scenes.Lobby, forced: true);
        Test.StepSeconds(1);
        Assert.Null(Panel_Inventory_Dye.selectedItemID);

        // SingleOrDefault gives null for a bare head and throws if two hats hang there, so it also
        // shows that an old model is gone when a new one comes.
        Transform? Hat() =>
            map.Skin!.hatTarget!.Transform.Children.SingleOrDefault(child => child.Name.StartsWith("H_", StringComparison.Ordinal));
    }

    [Fact]
    public void ReturnIsPlayUnlessSomethingIsOpen()
    {
        _lobby.Main_Manager.LeftMenu.OnClickToNotice();
        Test.StepSeconds(0.5f);
        // With the notice open, Return closes it and must not start play as well. The next press,
        // with nothing open, does.
        Test.Press(Key.Return);
        Test.StepSeconds(0.5f);
        Assert.Null(GameManager.Get().GetPopup<Popup_SelectMode>());
        Assert.Null(GameManager.Get().GetPopup<Popup_Notice>());
        Test.Press(Key.Return);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_SelectMode>());
    }

    [Fact]
    public void ACounterSwellsWhenACoinArrives()
    {
        var flier = Bezier_Manager.Get()!;
        var counter = flier.trans_list[(int)BezierType_Lobby.Bezier_Coin];
        flier.Bezier_Coin(flier.Transform);
        // The swelling is brief, so the test steps until it is seen; half a second later the
        // counter has to be back at its own size.
        Test.StepUntil(() => counter.LocalScale.X > 1.05f, "the counter swelled");
        Test.StepSeconds(0.5f);
        Assert.Equal(1, counter.LocalScale.X, 0.001f);
    }

    [Fact]
    public void TheStartSignsInAtTheEdgeAgainAndAsksForTheLastRoom()
    {
        List<Packet.Type> sent = [];
        // Both clients write into one list, so the order of the packets across the two connections
        // can be checked.
        WorldClient.Get().sendCallback = EdgeClient.Get().sendCallback = packet => sent.Add(packet.type);
        _lobby.GoScene(Scenes.Lobby, forced: true);
        Test.StepSeconds(2);
        Assert.Equal(
            [Packet.Type.JoinLastRoom, Packet.Type.JoinLastRoom, Packet.Type.LoginEdge, Packet.Type.JoinLastRoom],
            sent.Where(type => type is Packet.Type.JoinLastRoom or Packet.Type.LoginEdge)
        );
    }

    [Fact]
    public void WhatThePlayerAskedForAfterAMatchOpensOnce()
    {
        // Two wishes are noted before the lobby is entered. The first visit must open both and use
        // them up, so that the second opens neither.
        GameManager.Get().lobbyStartVoidPopup.AddRange([GameManager.PopupIndex.Shop, GameManager.PopupIndex.Inventory]);
        foreach (var isOpen in new[] { true, false })
        {
            Scene_NewLobby.instance!.GoScene(Scenes.Lobby, forced: true);
            Test.StepSeconds(2);
            Assert.Equal(
                (isOpen, isOpen),
                (GameManager.Get().GetPopup<Popup_Shop>() != null, GameManager.Get().GetPopup<Popup_Inventory_New>() != null)
            );
        }
    }

    [Fact]
    public void AShopThatOpensWithTheLobbyStandsAtItsStall()
    {
        GameManager.Get().lobbyStartVoidPopup.Add(GameManager.PopupIndex.Shop);
        Scene_NewLobby.instance!.GoScene(Scenes.Lobby, forced: true);
        Test.StepSeconds(3);
        var lobby = Scene_NewLobby.instance!;
        // The shop opens while the lobby is still being set up, yet the camera and the shopkeeper
        // have to be as after a click on the shop.
        Assert.True(lobby.Cameras_Manager.IsAside);
        Assert.True(lobby.Map_Manager.objShopkeeper.ActiveSelf);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Shop>());
    }

    /// <summary>
    /// Two matches are too few, and without an address for the store there is nowhere to send the
    /// player. In the middle case the question comes on the first visit and not on the second,
    /// although the counter still says 3.
    /// </summary>
    [Theory]
    [InlineData(2, "https://example.org/store", false)]
    [InlineData(3, "https://example.org/store", true)]
    [InlineData(3, "", false)]
    public void ARatingIsAskedForOnceAfterThreeMatchesWhereThereIsAStore(int matches, string store, bool isAsked)
    {
        Localizer.Get().AddString("MarketURL_Android", store);
        Preferences.Set(Constants.Key.PLAY_COUNTER, matches);
        foreach (var expected in new[] { isAsked, false })
        {
            Scene_NewLobby.instance!.GoScene(Scenes.Lobby, forced: true);
            Test.StepSeconds(2);
            Assert.Equal(expected, GameManager.Get().GetPopup<Popup_Alert>() != null);
        }
    }

    [Fact]
    public void PacketsWaitWhileTheMapLoads()
    {
        // Starts loading the map anew, so the packet pushed next arrives while the lobby is not
        // ready.
        _lobby.Map_Manager.SpawnMap(Lobby_Map_Manager.MAP_ID);
        _world.Server.Push(new SayMegaphone { text = "Melons!", color = 0xFFFF0000 });
        Test.Step(5);
        Assert.DoesNotContain(ChatLines, line => line.Text == "Melons!");
        Test.StepUntil(() => !_lobby.Map_Manager.IsLoading, "the map was there");
        // Checks for exactly one line, so neither a lost packet nor one handled twice gets
        // through.
        Assert.Single(ChatLines, line => line.Text == "Melons!");
    }

    [Fact]
    public void AMegaphoneWithoutAColourCanBeRead()
    {
        _world.Server.Push(new SayMegaphone { text = "Melons!" });
        Test.Step(5);
        // The packet names no colour, so the line has to fall back on the usual colour of the
        // chat.
        Assert.Equal(Panel_LobbyChat.UserChatColor, Assert.Single(ChatLines, line => line.Text == "Melons!").Color);
    }

    [Fact]
    public void ALongMessageIsReadableUnderTheMouse()
    {
        var strip = Panel_LobbyChat.instance!;
        // Five sentences with spaces between them make 109 characters, too long for the strip, so
        // the whole text has to be in the hint. A short message must clear that hint again.
        var message = string.Join(' ', Enumerable.Repeat("Melons for everybody!", 5));
        strip.AddChat(message, Panel_LobbyChat.UserChatColor);
        Assert.Equal(message, strip.GetComponent<Button>()!.ShownHint);
        strip.AddChat("Thanks", Panel_LobbyChat.UserChatColor);
        Assert.Equal("", strip.GetComponent<Button>()!.ShownHint);
    }

    [Fact]
    public void TheChatKeepsItsLastTenLines()
    {
        for (var i = 1; i <= 12; i++)
            Panel_LobbyChat.instance!.AddChat($"{i}", Panel_LobbyChat.UserChatColor);
        // Of twelve lines the first two drop out; the range starts at 3 and has ten numbers, so it
        // ends at 12, with the oldest line first.
        Assert.Equal(Enumerable.Range(3, 10).Select(i => $"{i}"), ChatLines.Select(line => line.Text));
    }

    [Fact]
    public void TheLastLineStaysInViewWhenTheWindowTurns()
    {
        for (var i = 1; i <= 10; i++)
            Panel_LobbyChat.instance!.AddChat($"{i}", Panel_LobbyChat.UserChatColor);
        // Swaps width and height, which lays the chat out again and could leave it scrolled to an
        // older line.
        _world.WindowSize = new Size(_world.WindowSize.Height, _world.WindowSize.Width);
        Test.StepSeconds(0.5f);
        var view = Panel_LobbyChat.instance!.scrollRect.GameObject.Rectangle!;
        var last = ChatLines.Single(line => line.Text == "10").GameObject.Rectangle!;
        // The last line is in view when its middle is level with the middle of the strip, to
        // within a pixel.
        Assert.Equal(view.ToScreen(view.Rect.Center).Y, last.ToScreen(last.Rect.Center).Y, 1f);
    }

    [Fact]
    public void TheBagsListsLeaveOutWhatIsUsedUpOrOver()
    {
        var bag = MyPlayer.Get()!.bag;
        bag.Clear();
        bag.Add(new TItem { dataID = 100, count = 1 });
        bag.Add(new TItem { dataID = 101, count = 0 });
        bag.Add(new TItem { dataID = 102, count = 1 }); // of a higher grade
        bag.Add(
            new TItem
            {
                dataID = 103,
                count = 1,
                untilAt = 1,
            }
        );
        // Item 101 has a count of 0 and item 103 ran out long ago, so both are left out. Of the
        // other two, the one of the higher grade comes first although it was added later.
        Assert.Equal([102, 100], Lobby_BottomMenu.GetInventoryDatas().Costumes.Select(item => item.dataID));
    }

    [Fact]
    public void TicketsAreCountedWithoutSeparatorsAndAMissingTextIsSkipped()
    {
        MyPlayer.Get()!.bag.Insert(0, new TItem { dataID = ItemIDs.SCROLL_DYE, count = 1234 });
        var tickets = _lobby.Main_Manager.GameObject.AddComponent<Lobby_Tickets>();
        // Borrows a line of the chat as the text to fill. The component's other texts are left
        // unset, and Refresh has to get past them.
        tickets.textDyeRecipeCount = ChatLines[0];
        tickets.Refresh();
        Assert.Equal("1234", ChatLines[0].Text);
    }

    private static List<Text> ChatLines => Panel_LobbyChat.instance!.scrollRect.GameObject.GetComponentsInChildren<Text>();

    [Fact]
    public void TheMenusFollowTheAccount()
    {
        var player = MyPlayer.Get()!;
        // Setting the whole player is what tells the menus to change; the two steps below let them
        // do so.
        player.tplayer = new TPlayer
        {
            @public = new TPlayerPublic
            {
                name = "<b>Otter",
                level = 28,
                avatar = new TItem { dataID = 101 },
            },
            @private = new TPlayerPrivate { gameMoney = 1_234_567 }, // and nothing to reach: maxEXP is 0
            clothes = new TUnitClothes(),
        };
        player.wallet.UpdateCurrency(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = 7 });
        Test.Step(2);
        var texts = _lobby.Main_Manager.GameObject.GetComponentsInChildren<Text>().ConvertAll(text => text.Text);
        // Except leaves the expected texts that are nowhere on show, so a failure names them. The
        // name must appear with its tag as plain characters, and the money with separators.
        Assert.Equal([], new[] { "<b>Otter", "28", "1,234,567", "7" }.Except(texts));
        Assert.False(Avatar.HasAccessory(Avatar.hatTarget));

        var first = Avatar;
        // Sets the same player again, as news without a change would. The figure must stay and not
        // be built a second time.
        player.tplayer = player.tplayer;
        Assert.Same(first, Avatar);
        _lobby.ChangeUnitHumanOrZombie(); // the player has no zombie
        Assert.Same(first, Avatar);
    }

    [Fact]
    public void WhoLacksMoneyIsLedToWhereItIsSold()
    {
        _lobby.Main_Manager.BottomMenu.OnClickToShop();
        var shop = GameManager.Get().GetPopup<Popup_Shop>()!;
        _lobby.Main_Manager.BottomMenu.OnClickToShop_Tab(4);
        // Asking for a tab while the shop is open has to switch the tab in that same popup and not
        // open another.
        Assert.Same(shop, GameManager.Get().GetPopup<Popup_Shop>());
        // The tab's position is not the number of its panel; ShopTab_Index translates the one into
        // the other.
        Assert.Equal(5, GameData.Get().GetIntArray("ShopTab_Index")![shop.select_Tab]); // the panel with the money

        _world.Show<Popup_Traits>();
        // The status asks whether to go to the shop. After the yes, the shop must show the panel
        // with the money, and the screen that led there must be closed.
        GameManager.Get().HandleCommonStatus(StatusCode.NOT_ENOUGH_CASH_MONEY, "No souls.");
        _world.Do("yes");
        Test.StepSeconds(1);
        Assert.Equal(5, GameData.Get().GetIntArray("ShopTab_Index")![GameManager.Get().GetPopup<Popup_Shop>()!.select_Tab]);
        Assert.Null(Test.Host.Objects.FindFirst<Popup_Traits>());
    }

    [Theory]
    [InlineData(1280, 720), InlineData(720, 1280)]
    public void ALongTextLeavesTheButtonsOnTheScreen(int width, int height)
    {
        ((HeadlessDisplay)Test.Host.Display).Size = new Size(width, height);
        // The sentence has 20 characters, so 150 of them make a text of 3000, far more than fits
        // at once.
        var alert = GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, string.Concat(Enumerable.Repeat("The melon rolls on. ", 150)));
        Test.StepSeconds(0.5f);
        // Clicks where the button really is. If the text had pushed it off the screen, the click
        // would miss and the alert would still be open.
        Test.Click(Preview.MiddleOf(alert.btOK.GameObject));
        Test.StepSeconds(0.5f);
        Assert.False(GameManager.Get().IsOpen(alert));
    }

    [Fact]
    public void WithoutASquareThePlayerReadsWhyAndIsLedOut()
    {
        // There is no map with this number, so loading fails: the cover stays up, an alert gives
        // the reason, and its OK leads back to the sign-in.
        _lobby.Map_Manager.SpawnMap(-1);
        Test.StepSeconds(0.5f);
        Assert.True(_lobby.Map_Manager.imgTransition.GameObject.ActiveSelf);
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();
        Test.StepUntil(() => GameManager.Get().scene is Scene_Login, "the start was there");
    }

    /// <summary>
    /// 3725 seconds are 1 hour, 2 minutes and 5 seconds; 125 are shown without hours; a time
    /// already past stays at zero. With 60 in hand there is enough, and the timer has to be hidden.
    /// </summary>
    [Theory]
    [InlineData(3, 3725, "01:02:05")]
    [InlineData(3, 125, "02:05")]
    [InlineData(3, -5, "00:00")]
    [InlineData(60, 125, null)]
    public void StaminaCountsDownUntilThereIsEnough(int count, int seconds, string? expected)
    {
        GameManager.Get().SpawnPopup_Normal<Popup_PVEMode>();
        var timer = Test.Host.Objects.FindAll<Stamina_Timer>(includeInactive: true)[0];
        // Switches on the timer and all its parents, since one inactive parent would be enough to
        // keep it from running.
        for (var at = timer.Transform; at != null; at = at.Parent)
            at.GameObject.SetActive(true);
        Test.Step();
        // Both checks are off, so the item is found whatever its count and time are. The end is
        // then set from the whole second of the server's clock, so that the fraction of a second
        // does not shift the expected text.
        var stamina = MyPlayer.Get()!.GetItemByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false)!;
        (stamina.count, stamina.untilAt) = (count, (uint)(Math.Floor(WorldClient.Get().serverTime) + seconds));
        timer.Refresh();
        Assert.Equal(expected, timer.backGround.ActiveSelf ? timer.text.Text : null);
    }

    /// <summary>
    /// Drags with the mouse like a hand, in twelve moves with a frame before each: 96 pixels become
    /// twelve moves of 8. A single jump would put the whole way into one frame.
    /// </summary>
    private void Drag(Vector2 from, Vector2 to)
    {
        Test.Host.Input.Post(InputEvent.MouseMove(from));
        Test.Host.Input.Post(InputEvent.MouseDown(from));
        for (var i = 1; i <= 12; i++)
        {
            Test.Step();
            Test.Host.Input.Post(InputEvent.MouseMove(Vector2.Lerp(from, to, i / 12f)));
        }
        // The pointer rests for two frames before the button is let go, so the release comes
        // without movement.
        Test.Step(2);
        Test.Host.Input.Post(InputEvent.MouseUp(to));
        Test.Step();
    }

    private static Vector2 Middle(Button button) => button.GameObject.Rectangle!.ToScreen(button.GameObject.Rectangle.Rect.Center);
}
