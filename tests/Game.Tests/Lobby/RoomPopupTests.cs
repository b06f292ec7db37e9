/*
 * Plays the way from the lobby into a room through the popups that choose a mode and create, edit
 * or list rooms, while TestPlayers act as other people on the same server. A test typically opens
 * rooms with Visit and Open, waits until the client's static room list shows them, clicks, and
 * ends in GoIn, which returns the room that was entered. Find, ReadAlert and Answer wait for their
 * popup themselves. These waits are needed because the client takes in the server's replies while
 * the host is being stepped.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>From the lobby into a room, clicked through against the real server.</summary>
public sealed class RoomPopupTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public RoomPopupTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AModeOpensARoomOfItsOwn()
    {
        _world.Click("Play");
        _world.Click("Zombie Infection");
        _world.Click("Create room");
        var form = Find<Popup_CreateRoom>().form;
        form.inputName.Text = "  ";
        _world.Click("Create");
        // A name made of blanks is refused in the form: no room is entered, the error is shown and
        // the caret is back in the field.
        Assert.Equal((null, true, true), (Room.Get(), form.inputName.Error != "", form.inputName.IsEditing));

        (form.inputName.Text, form.inputSecret.Text, form.inputLevel.Text) = (" Melons ", " coo ", "abc");
        _world.Click("Create");
        var joined = GoIn();
        // The blanks around name and password are cut off, and "abc", which is no number, becomes
        // a level limit of 1.
        Assert.Equal(("Melons", "coo", 1, RoomMode.ZOMBIE_INFECTION), (joined.name, joined.secret, joined.levelLimit, joined.mode));
    }

    [Fact]
    public void ARoomThatIsRenamedKeepsItsLevel()
    {
        var secret = new string('o', 100); // renaming the room must not cut it
        GameManager.Get().CreateRoom("Melons", RoomMode.STORY1, secret, 1, 0, playMode: true);
        GoIn();
        _world.Host.StepSeconds(1);
        var dialog = GameManager.Get().SpawnPopup_Normal<Popup_EditRoom>();
        var form = dialog.form;
        Assert.Equal(("Melons", secret, "1"), (form.inputName.Text, form.inputSecret.Text, form.inputLevel.Text));

        // The refused name must leave the dialog open, since the same form is filled again below.
        form.inputName.Text = "You BASTARD";
        dialog.OnOK();
        Assert.Equal(LocalizerUtility.L("AlertContainsBadWord"), SignInWorld.Alert);
        GameManager.Get().HideAllPopups<Popup_Alert>();

        // The form now says level 9, yet the server still lists 1 at the end: an edit does not
        // carry the level over.
        form.Fill("", "", 9);
        form.inputName.Focus();
        _world.Host.Click(Preview.MiddleOf(form.inputLevel.GameObject)); // nobody can write there, so the caret stays
        // Typed text goes to the field with the caret, so the name would stay empty if the click
        // had moved it.
        _world.Host.Host.Input.Post(InputEvent.Typed(" Pears "));
        _world.Host.Step();
        _world.Host.Press(Key.Return);
        _world.Host.StepUntil(() => !GameManager.Get().IsOpen(dialog), "the server had agreed");
        var visitor = Visit();
        // Another player asks the server itself, so the answer does not depend on what this client
        // believes. The emptied password field has also opened the room to everybody.
        var listed = Assert.Single(visitor.Ask<GetRooms.Result>(visitor.Edge, new GetRooms()).rooms);
        Assert.Equal(("Pears", false, 1), (listed.name, listed.hasSecret, listed.levelLimit));
    }

    [Fact]
    public void WhoStartsAgainIsPutBackIntoTheMatchOnce()
    {
        GameManager.Get().CreateRoom("Melons", RoomMode.ZOMBIE_INFECTION, "", 1, 0, playMode: true);
        GoIn();
        // The client starts anew while its room goes on at the server. No click follows, so GoIn
        // succeeds if the client is led back by itself.
        _world.Start();
        _world.Tap();
        GoIn();
        // Entering a second time would build another scene, which the comparison by reference
        // after five seconds would notice.
        var match = Scene_Game.Get();
        _world.Host.StepSeconds(5);
        Assert.Same(match, Scene_Game.Get()); // although the lobby has asked several times
    }

    [Fact]
    public void TheRoomListLobbyFollowsTheWalletAndMarksNewFriends()
    {
        GameManager.Get().scene!.GoScene(Scenes.Rooms, forced: true);
        _world.Host.StepSeconds(2);
        var bar = Find<Panel_Currency>();
        MyPlayer.Get()!.tplayer.@private!.gameMoney = 1_234_567;
        // The amount was changed inside the object, which the property cannot notice. Assigning
        // the object to itself runs the setter, and the bar follows.
        MyPlayer.Get()!.tplayer = MyPlayer.Get()!.tplayer;
        _world.Host.Step(2);
        Assert.Equal("1,234,567", bar.txtGameMoney!.Text);
        // The number of visible coin texts, 0 to 2, picks the expected width below: none gives
        // 360, one 450 and both 550.
        var coins = new[] { bar.txtBlockDayCoin!, bar.txtChristMasCoin! }.Count(text => text.GameObject.ActiveSelf);
        ((HeadlessDisplay)_world.Host.Host.Display).Size = new(1080, 1920);
        _world.Host.Step(2);
        Assert.Equal(new[] { 360f, 450, 550 }[coins], bar.GameObject.Rectangle!.SizeDelta.X);

        // The badge does not exist before the first new friend. Switching it off later hides the
        // object and does not destroy it.
        Assert.Null(_world.Host.Host.Objects.FindFirst<Badge>());
        FriendManager.Get().UpdateBadgeNewFriends(true);
        var badge = Find<Badge>();
        FriendManager.Get().UpdateBadgeNewFriends(false);
        Assert.False(badge.GameObject.ActiveSelf);
    }

    [Fact]
    public void TheListShowsRoomsOfOthersAndWhyADoorStaysShut()
    {
        GameManager.Get().SpawnPopup_Normal<Popup_RoomList>();
        _world.Host.StepSeconds(1);
        Assert.True(Find<Popup_RoomList>().emptyRoomListTextUI.ActiveSelf);

        // ToArray lets the five visitors sign in once and keeps them; a lazy sequence would sign
        // in new ones whenever it was read.
        var others = Enumerable.Range(0, 5).Select(_ => Visit()).ToArray();
        var full = Open(others[0], "Full house", "");
        // The host and visitors 1 to 3 make four, which fills the room; visitor 4 is left over for
        // the second one.
        for (var i = 1; i < 4; i++)
            others[i].Ask<JoinRoom.Result>(others[i].Edge, new JoinRoom { id = full.id });
        Open(others[4], "Psst", "coo");
        EdgeClient.Get().SendPacket(new GetRooms());

        var list = Find<Popup_RoomList>();
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 2, "both rooms were known");
        Assert.Contains("4 of 4 players", Texts(list));

        _world.Click("Full house");
        ReadAlert("This room is full.");

        _world.Click("Psst");
        // The capital letter alone makes the password wrong.
        Answer("Coo");
        ReadAlert("The password is wrong.");

        // The room outlives its host, because three players are still inside.
        others[0].Ask<LeaveRoomResult>(others[0].Edge, new LeaveRoom());
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Exists(room => room.players == 3), "the lobby had followed the server");
        // These connections close without a LeaveRoom, so the server has to find out by itself
        // that the players are lost. That is why the next wait is given a higher limit.
        for (var i = 1; i < 4; i++)
            others[i].Edge.Close();
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 1, "the places of the lost were given away", 70);

        Answer(" coo "); // the dialog is still open, and the first letter replaces the wrong password
        Assert.Equal("Psst", GoIn().name);
    }

    [Fact]
    public void ARoomThatHasClosedAsksForItsPasswordNoMore()
    {
        GameManager.Get().SpawnPopup_Normal<Popup_RoomList>();
        var host = Visit();
        Open(host, "Psst", "coo");
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 1, "the room was known");
        _world.Click("Psst");
        Find<Popup_Input>();
        // The id is noted now, because the entry may be gone from the list once the room has
        // closed.
        var room = Scene_NewLobby.rooms[0].id;
        // The host was alone, so this closes the room while the password dialog is still open.
        host.Ask<LeaveRoomResult>(host.Edge, new LeaveRoom());
        Answer("coo");
        ReadAlert("This room has closed, or its match has begun.");
        Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Input>());

        // This input has nothing to do with the room. A failed join may close the password dialog
        // of its own room, but not another one that happens to be open.
        var letter = GameManager.Get().ShowPopup<Popup_Input>();
        GameManager.Get().JoinRoom(room, ""); // a friend has invited the player in the middle of it
        ReadAlert("This room has closed, or its match has begun.");
        Assert.True(letter.IsAlive);
    }

    [Fact]
    public void ARoomThatMovesUnderThePointerIsNotEntered()
    {
        GameManager.Get().SpawnPopup_Normal<Popup_RoomList>();
        var other = Visit();
        Open(other, "Aimed at", "");
        Open(Visit(), "Next to it", "");
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 2, "both rooms were known");
        var row = Find<Popup_RoomList>().table.cells[0].Rectangle!;
        // The point on the screen is taken while "Aimed at" fills the first row; after the change
        // the other room lies under it.
        var aim = row.ToScreen(row.Rect.Center);

        other.Ask<LeaveRoomResult>(other.Edge, new LeaveRoom());
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 1, "the next room had moved up");
        _world.Host.Click(aim);
        // A second is enough for a mistaken entry to show, and it also lets the moved row accept
        // the next click.
        _world.Host.StepSeconds(1);
        Assert.Null(Room.Get());

        _world.Click("Next to it");
        Assert.Equal("Next to it", GoIn().name);
    }

    [Fact]
    public void TheModeCardsCountTheRoomsOfTheLastList()
    {
        var picker = GameManager.Get().SpawnPopup_Normal<Popup_SelectMode>();
        Assert.Equal("0", Count());
        Open(Visit(), "Rats", "", RoomMode.ZOMBIE_INFECTION);
        EdgeClient.Get().SendPacket(new GetRooms());
        _world.Host.StepUntil(() => Count() == "1", "the open picker counted the room");

        picker.Hide();
        // No picker is open now, so the next one must take its number from the list that arrived
        // in the meantime.
        Open(Visit(), "More rats", "", RoomMode.ZOMBIE_INFECTION);
        EdgeClient.Get().SendPacket(new GetRooms());
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 2, "both rooms were known");
        picker = GameManager.Get().SpawnPopup_Normal<Popup_SelectMode>();
        // Nothing is stepped after the spawn, so the card has to show the number from the start.
        Assert.Equal("2", Count());

        // The local function captures the variable and not the popup, so after the second spawn it
        // reads the new picker.
        string Count() =>
            picker
                .GameObject.GetComponentsInChildren<Popup_SelectMode_Cell>()
                .Single(cell => cell.Mode == RoomMode.ZOMBIE_INFECTION)
                .textRoomCount.Text;
    }

    [Fact]
    public void TheRoomListNeverHasAVideoAndTheHotTimeBonusComesOnceADay()
    {
        Videos.Offer();
        GameManager.Get().scene!.GoScene(Scenes.Rooms, forced: true);
        _world.Host.StepSeconds(2);
        GameManager.Get().HideAllPopups<Popup_Notice>();
        var player = MyPlayer.Get()!;
        var offers = Find<Tab_Rooms_Cell_VideoAD>();
        offers.objWatchBiggerStone.GetComponent<Button>()!.Press();
        ReadAlert(LocalizerUtility.L("Alert_VideoAD_NotReady"));
        // The refused offer must not have put the stone into the bag either.
        Assert.Null(player.GetItemByDataID(ItemIDs.BIGGER_STONE, checkUntilAt: true, checkCount: true));

        var gold = player.wallet.gold;
        var claim = new BuyCashItem { itemID = ItemIDs.GET_HOTTIME_REWARD };
        // The same claim is sent twice: the first adds 500 gold and hides the panel, the second
        // meets the limit.
        WorldClient.Get().Ask<BuyCashItem.Result>(claim);
        _world.Host.StepUntil(() => player.wallet.gold == gold + 500, "the bonus came");
        Assert.False(Find<Tab_Rooms_Cell_VideoAD>().panelHottimeReward.ActiveSelf);
        WorldClient.Get().Ask<BuyCashItem.Result>(claim);
        ReadAlert("You have reached the purchase limit for this offer.");
    }

    /// <summary>
    /// The first number is the expected index, the rest are pairs of players and places. In the
    /// first row 5 of 8 and 5 of 10 tie and 8 of 8 is full, so index 2 wins. With no pairs at all
    /// nothing is chosen, which the test writes as -1.
    /// </summary>
    [Theory]
    [InlineData(2, 3, 8, 5, 8, 5, 10, 8, 8)] // of two as lively ones the later
    [InlineData(0, 8, 8, 10, 10)] // all are full
    [InlineData(-1)]
    public void TheLiveliestTownHasRoomForOneMore(int expected, params int[] playersAndPlaces)
    {
        var towns = playersAndPlaces.Chunk(2).Select(town => new TRoomStub { players = town[0], maxPlayers = town[1] }).ToList();
        Assert.Equal(expected, Popup_SelectTown.ChooseLiveliest(towns) is { } town ? towns.IndexOf(town) : -1);
    }

    /// <summary>Waits until the player stands in the requested room.</summary>
    private TRoom GoIn()
    {
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        return Room.Get()!.troom;
    }

    private T Find<T>()
        where T : Component
    {
        T? found = null;
        // The condition also stores what it finds, so the object returned is the one that ended
        // the wait.
        _world.Host.StepUntil(() => (found = _world.Host.Host.Objects.FindFirst<T>()) != null, $"{typeof(T).Name} was open");
        return found!;
    }

    private void ReadAlert(string text)
    {
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player read something", 20);
        Assert.Equal(text, SignInWorld.Alert);
        // The alert is closed here, or the next ReadAlert would find the old text at once.
        _world.Click("OK");
    }

    private void Answer(string secret)
    {
        Find<Popup_Input>();
        // The dialog needs these steps to take the caret. The answer is typed and not assigned, so
        // it passes through the field as a player's keys would.
        _world.Host.Step(2);
        _world.Host.Host.Input.Post(InputEvent.Typed(secret));
        _world.Host.Step();
        _world.Click("OK");
    }

    /// <summary>
    /// The visitor is signed in and on the edge server, but in no room yet; the caller decides
    /// whether to open one, join one or just ask for the list.
    /// </summary>
    private TestPlayer Visit()
    {
        var visitor = _world.Servers.Join();
        visitor.EnterEdge(visitor.SignIn());
        return visitor;
    }

    // A story has four places and waits for its master.
    private static TRoom Open(TestPlayer host, string name, string secret, int mode = RoomMode.STORY1) =>
        host.Ask<JoinRoom.Result>(
            host.Edge,
            new CreateRoom
            {
                name = name,
                secret = secret,
                mode = mode,
            }
        ).room!;

    private static List<string> Texts(Component part) => part.GameObject.GetComponentsInChildren<Text>().ConvertAll(text => text.Text);
}
