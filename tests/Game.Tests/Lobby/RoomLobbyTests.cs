/*
 * Drives the headless client through the lobby scene that holds the room list, and checks where
 * joining, the back key, the shop and the costume preview leave the player. xUnit builds a new
 * instance for each test, so the constructor signs up a player, waits for the square and moves on
 * to the rooms scene first. Tests click a label or call a handler of the scene, step the host, and
 * read the outcome from the live singletons.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The lobby with the list of rooms: what one does in it.</summary>
public sealed class RoomLobbyTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public RoomLobbyTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        WaitForSquare();
        GameManager.Get().scene!.GoScene(Scenes.Rooms, forced: true);
        _world.Host.StepUntil(() => Scene_Lobby.instance != null, "the list of rooms was the lobby");
        WaitForSquare();
    }

    /// <summary>
    /// Looked up on each use; the constructor has waited for the instance, so null is ruled out at
    /// the start of a test.
    /// </summary>
    private static Scene_Lobby Lobby => Scene_Lobby.instance!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void APlayerJoinsFromTheListAndComesBackToTheSquare()
    {
        Assert.Contains("Otter", Lobby.txtName.Text);
        OpenRoom("Melons", RoomMode.STORY1, secret: "coo");
        _world.Click("Melons");
        _world.Host.StepUntil(() => _world.Host.Host.Objects.FindFirst<Popup_Input>() != null, "the player was asked for the password");
        _world.Host.Host.Objects.FindFirst<Popup_Input>()!.input.Text = "coo";
        _world.Click("OK");
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        Assert.Equal("Melons", Room.Get()!.troom.name);

        // The player came in through Scene_Lobby, but leaving leads to Scene_NewLobby.
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => Scene_NewLobby.instance != null, "the player was on the square");
    }

    [Fact]
    public void TheBackKeyLeadsFromTheShopToTheRoomsFirst()
    {
        _world.Click("Shop");
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(Tab_Shop.TAB_SPAWN, Lobby.GameObject.GetComponentInChildren<Tab_Shop>()!.tabBar.selected);

        _world.Host.Press(Key.Escape);
        // The first Escape must change the tab and ask nothing; the question belongs to the second
        // one.
        Assert.Equal((Scene_Lobby.TAB_ROOMS, false), (Lobby.tabBar.selected, IsAskedToStay));
        _world.Host.StepSeconds(1); // the edge server is told what the player wears now
        _world.Host.Press(Key.Escape);
        _world.Host.Step();
        Assert.True(IsAskedToStay);
    }

    [Fact]
    public void AHatThatWasOnlyTriedOnStaysOnItsPageOfTheShop()
    {
        Lobby.OnSelectShop(Tab_Shop.TAB_ACCESSORY);
        _world.Host.StepSeconds(1);
        // With no hat of the player's own, a hat on the figure can come from trying on.
        MyPlayer.Get()!.tplayer.clothes!.hat = null;
        TryOn();
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED); // something else was bought
        Assert.True(Lobby.Skin!.HasAccessory(Lobby.Skin.hatTarget));
        // Turning to another page drops the tried hat, and so does creating a room further down.
        Lobby.OnSelectShop(Tab_Shop.TAB_STONE);
        Assert.False(Lobby.Skin.HasAccessory(Lobby.Skin.hatTarget));

        TryOn();
        Assert.True(Lobby.Skin.HasAccessory(Lobby.Skin.hatTarget));
        Lobby.OnCreateRoom();
        _world.Host.Step();
        Assert.False(Lobby.Skin.HasAccessory(Lobby.Skin.hatTarget));

        static void TryOn()
        {
            // The event is dispatched without the item, so the choice has to be in the static
            // field first.
            ShopPreview.selectedHatID = new TItem { dataID = ResourceManager.Get().GetItemsByType(ResourceItem.Type.HAT).First().id };
            GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        }
    }

    [Fact]
    public void ThePlayersZombieComesForwardAlsoInTheShop()
    {
        MyPlayer.Get()!.@public.zombieAvatar ??= new TItem
        {
            dataID = ResourceManager.Get().GetItemsByType(ResourceItem.Type.ZOMBIE_AVATAR).First().id,
        };
        Lobby.OnSelectShop(Tab_Shop.TAB_HUMAN);
        _world.Host.StepSeconds(1);
        // Kept to show that the second click brings back this very object and not a similar one.
        var person = Lobby.Costume;
        _world.Click("Change");
        Assert.Equal(ResourceItem.Type.ZOMBIE_AVATAR, Lobby.Costume!.type);
        _world.Click("Change");
        Assert.Same(person, Lobby.Costume);
    }

    [Fact]
    public void WithoutMenusTheBackdropStillDriftsTheWayTheAvatarFaces()
    {
        // A quarter turn about Y makes the drift run along X: at a speed of 0.5, two seconds would
        // add 1 to X and leave Z alone.
        Lobby.panelUnit.LocalEuler = new(0, 90, 0);
        var start = Lobby.preview.Position;
        Lobby.ChangeMainOrCapture(false);
        _world.Host.StepSeconds(2);
        Assert.False(Lobby.menus.GameObject.ActiveSelf);
        Assert.Equal(start.X + 2 * Lobby.previewSpeed, Lobby.preview.Position.X, 0.02f);
        Assert.Equal(start.Z, Lobby.preview.Position.Z, 0.02f);
    }

    [Fact]
    public void TheSeasonCounterOpensTheFrames()
    {
        Lobby.OnFrame();
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(Popup_Achievements.Frames, _world.Host.Host.Objects.FindFirst<Popup_Achievements>()!.tabBar.selected);
    }

    [Fact]
    public void AGardenTakesATicket()
    {
        OpenRoom("Garden", RoomMode.SQUIDGAME_HARD);
        _world.Click("Garden");
        Assert.Equal("Entry costs 1 Footsteps Ticket.\nYou have 1. Go in?", SignInWorld.Alert);
        _world.Click("No");

        // Taken out by hand and not spent, so the same click now ends in the refusal.
        MyPlayer.Get()!.bag.RemoveAll(item => item.dataID == ItemIDs.SQUID_GAME_HARD_TICKET);
        _world.Click("Garden");
        Assert.StartsWith("You have no Footsteps Ticket.", SignInWorld.Alert);
        Assert.Null(Room.Get());
    }

    private static bool IsAskedToStay => GameManager.Get().GetPopup<Popup_Alert>() != null;

    /// <summary>Somebody else opens it.</summary>
    private void OpenRoom(string name, int mode, string secret = "")
    {
        var host = _world.Servers.Join();
        host.EnterEdge(host.SignIn());
        host.Ask<JoinRoom.Result>(
            host.Edge,
            new CreateRoom
            {
                name = name,
                mode = mode,
                secret = secret,
            }
        );
        // The row is found by its name, so a test needs a different name for each room.
        _world.Host.StepUntil(() => Scene_Lobby.rooms.Exists(room => room.name == name), "the room was listed");
        _world.Host.Step(2);
    }

    /// <summary>
    /// The constructor calls this after the change to the rooms scene as well, so the square has to
    /// be loaded beside it.
    /// </summary>
    private void WaitForSquare()
    {
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
        // Notices are closed once the curtain has gone, so that they do not cover what a test
        // clicks.
        GameManager.Get().HideAllPopups<Popup_Notice>();
        _world.Host.StepSeconds(0.5f);
    }
}
