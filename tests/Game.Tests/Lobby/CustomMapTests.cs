/*
 * Plays through the browser of player-made maps against a running server: searching, creating,
 * editing, publishing and deleting maps, and entering rooms on them. xUnit builds the class anew
 * for each case, so the constructor signs a player up and opens the browser each time, and Dispose
 * ends that world. Tests act on the popups directly or by clicks and keys, then step the host
 * until the answer shows in the interface or in the room. Where the request itself matters, they
 * hook sendCallback on the world or edge client and look at the packets. Save and Network skip the
 * dialogs and send a map straight to the world server.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Web;
using SkiaSharp;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>Player-made maps, from the card in the lobby to a room on one of them, with the real server.</summary>
public sealed class CustomMapTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);
    private readonly Popup_CustomMode _browser;

    public CustomMapTests()
    {
        _world.SignUp("Pip");
        _world.Tap();
        _browser = GameManager.Get().SpawnPopup_Normal<Popup_CustomMode>();
        // The tests read bests and the tables without waiting themselves, so the list has to be
        // there before the constructor returns.
        _world.Host.StepUntil(() => _browser.CustomMaps.bests.Count > 0, "the maps were listed");
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AMapIsFoundAndPlayed()
    {
        // The server starts with three maps: two are listed as best and one as new.
        Assert.Equal(["Grandma’s Lawn", "Market Stroll"], Titles(_browser.Maps.tableBestMaps));
        Assert.Equal(["Cat Roofs"], Titles(_browser.Maps.tableNewMaps));
        _browser.inputKeyword.Focus();
        // The spaces around the word must not spoil the search: it still finds the lawn.
        _browser.inputKeyword.Text = " lawn ";
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.Return));
        _world.Host.StepUntil(() => _browser.CustomMaps.searchResults.Count > 0, "the search was answered");
        Assert.True(_browser.inputKeyword.IsEditing); // the next name can follow
        // The results take the place of the best maps in the same table, and the heading of the
        // new maps goes.
        Assert.Equal(["Grandma’s Lawn"], Titles(_browser.Maps.tableBestMaps));
        Assert.False(_browser.Maps.newCraftTitle.ActiveSelf);

        _browser.Maps.ShowPopupCustomMode(_browser.CustomMaps.searchResults[0]);
        _world.Host.Host.Objects.FindFirst<Popup_CustomMode_Details>()!.OnQuickJoin();
        _world.Host.StepUntil(() => Scene_Game.Get() is { units.Count: > 0 }, "the player stood on the map");
        Assert.Equal(("Grandma’s Lawn", true), (Room.Get()!.troom.customMapName, Room.Get()!.troom.playMode));
    }

    [Fact]
    public void LeavingTheSearchFieldAsksAgainOnlyAfterTyping()
    {
        // The callback is set after this second, so requests sent while the browser opened are not
        // in the count.
        _world.Host.StepSeconds(1);
        var requests = 0;
        WorldClient.Get().sendCallback = packet => requests += packet.type == network.Packet.Type.GetCustomMaps ? 1 : 0;
        _browser.inputKeyword.Focus();
        _browser.inputKeyword.Leave();
        Assert.Equal(0, requests);

        _browser.inputKeyword.Focus();
        // One space is enough to count as typing: leaving the field now sends one request, where
        // leaving it untouched sent none.
        _world.Host.Host.Input.Post(InputEvent.Typed(" "));
        _world.Host.Step();
        _browser.inputKeyword.Leave();
        Assert.Equal((1, 0), (requests, _browser.TypeInputKeyword));
    }

    /// <summary>The search that follows covers the screen.</summary>
    [Fact]
    public void AClickThatLeavesTheSearchFieldCounts()
    {
        _world.Host.StepSeconds(1);
        _browser.inputKeyword.Focus();
        _world.Host.Host.Input.Post(InputEvent.Typed("lawn"));
        _world.Host.Step();
        // This one click does two things. It takes the focus from the field, which starts the
        // search, and it must still reach the tab beneath the pointer.
        _world.Click("My maps");
        Assert.Equal(Popup_CustomMode.TAB_CREATE, _browser.tab.selected);
        _world.Host.StepUntil(() => _browser.CustomMaps.searchResults.Count > 0, "the search was answered");
    }

    /// <summary>
    /// An empty level becomes 1, a typed 0 stays 0, and full-width digits are read like ordinary
    /// ones. With "x" no room may be asked for: the list stays empty, SingleOrDefault gives null,
    /// and null is what is expected.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("0", 0)]
    [InlineData("１２", 12)]
    [InlineData("x", null)]
    public void ARoomIsCreatedAsTyped(string level, int? expected)
    {
        var sent = new List<network.CreateRoom>();
        // Runs while the packet is being sent, so the list can be read right after OnCreateRoom
        // without a step.
        EdgeClient.Get().sendCallback = packet =>
            sent.AddRange(packet.type == network.Packet.Type.CreateRoom ? [packet.Get<network.CreateRoom>()!] : []);
        var map = _browser.CustomMaps.bests[0];
        _browser.Maps.ShowPopupCustomMode(map);
        var dialog = GameManager.Get().GetPopup<Popup_CustomMode_Details>()!;
        dialog.inputName.Text = " Lawn ";
        dialog.inputSecret.Text = " coo ";
        dialog.inputLevel.Text = level;
        dialog.OnCreateRoom();
        // SingleOrDefault also throws if the dialog sent two requests.
        Assert.Equal(expected, sent.SingleOrDefault()?.levelLimit);
        // The name keeps its spaces while the secret loses them. For "x" there is nothing to check
        // here, and an empty list passes.
        Assert.All(sent, room =>
            Assert.Equal(
                (" Lawn ", "coo", RoomMode.CUSTOM, map.id, true),
                (room.name, room.secret, room.mode, room.customMapID, room.playMode)
            )
        );
    }

    [Fact]
    public void ARoomStaysSelectedAcrossPollsAndAsksForItsSecret()
    {
        // A second player, who talks to the server without any interface, opens the room that the
        // browser has to list.
        var other = _world.Servers.Join();
        other.EnterEdge(other.SignIn());
        other.Ask<network.JoinRoom.Result>(
            other.Edge,
            new network.CreateRoom
            {
                name = "Psst",
                secret = "coo",
                mode = RoomMode.CUSTOM,
                customMapID = _browser.CustomMaps.bests[0].id,
                playMode = true,
            }
        );
        _world.Host.StepUntil(() => Scene_NewLobby.rooms.Count == 1, "the room was listed");
        _browser.tab.selected = Popup_CustomMode.TAB_ROOMS;
        _world.Click("Psst");
        // Stands for a poll: the table is filled again, and the row clicked before must still be
        // marked as selected. The room was created without a level limit, so that text has to be
        // hidden.
        _browser.Refresh();
        _world.Host.Step(2);
        var cell = _browser.Rooms.tableRooms.GetComponentInChildren<Cell_CustomMode_Room>()!;
        Assert.Equal((true, false), (cell.selectImage!.ActiveSelf, cell.textlevelLimit!.GameObject.ActiveSelf));

        // The room has a secret, so joining leads to a question first; the player is let in after
        // the right answer.
        _world.Click("Join");
        var question = _world.Host.Host.Objects.FindFirst<Popup_Input>()!;
        Assert.Equal("Psst's Secret", question.txtTitle.Text);
        question.input.Text = "coo";
        question.OnOK();
        _world.Host.StepUntil(() => Room.Get() != null, "the player was let in");
    }

    [Fact]
    public void AMapIsMadeAndOpensToBuildOnIt()
    {
        _browser.tab.selected = Popup_CustomMode.TAB_CREATE;
        _world.Host.StepSeconds(0.5f);
        Assert.True(_browser.Create.emptyTextUI.ActiveSelf);
        _browser.Create.OnClickToCreateMap();
        var dialog = _world.Host.Host.Objects.FindFirst<Popup_CustomMode_Create>()!;
        // The name is still empty, so this must end in the alert and not in a new map.
        dialog.OnOK();
        Assert.Equal("Please enter a name for the map.", SignInWorld.Alert);
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();
        _world.Host.Step();
        // The test sets no focus here. The text arrives only if closing the alert has put the
        // cursor into the name field; otherwise the second OnOK would fail for want of a name.
        _world.Host.Host.Input.Post(InputEvent.Typed("Sock Mountain")); // where the name is missing
        _world.Host.Step();

        dialog.dropSize.Value = 1;
        dialog.OnOK();
        // Units alone are not enough: the terrain must have its map too before the room is looked
        // at.
        _world.Host.StepUntil(
            () => Scene_Game.Get() is { units.Count: > 0 } scene && scene.terrain.map != null,
            "the player stood on the meadow"
        );
        var room = Room.Get()!;
        Assert.True(room.isBuilding);
        // The test never touched the list of modes, so ESCAPE_EASY is what the dialog offers by
        // itself.
        Assert.Equal(("Sock Mountain", RoomMode.ESCAPE_EASY), (room.troom.customMapName, room.troom.customMapMode));
    }

    /// <summary>As after a room that could not be entered.</summary>
    [Fact]
    public void AMapThatIsSavedAgainIsStillTheSame()
    {
        var saved = new List<long>();
        var rooms = new List<long>();
        var lists = 0;
        // Both callbacks open the outgoing packets: the ids of saved maps go into one list and the
        // map ids of requested rooms into the other, so that the two can be compared at the end.
        WorldClient.Get().sendCallback = packet =>
        {
            saved.AddRange(packet.Open() is network.CreateCustomMap { id: var id } ? [id] : []);
            lists += packet.type == network.Packet.Type.GetCustomMaps ? 1 : 0;
        };
        EdgeClient.Get().sendCallback = packet => rooms.AddRange(packet.Open() is network.CreateRoom { customMapID: var id } ? [id] : []);
        _browser.Create.OnClickToCreateMap();
        var dialog = _world.Host.Host.Objects.FindFirst<Popup_CustomMode_Create>()!;
        dialog.inputName.Text = "Sock Mountain";
        dialog.OnOK();
        _world.Host.StepUntil(() => rooms.Count == 1, "its room was asked for");
        Assert.Equal(1, lists); // where the room cannot be entered, the map is seen
        dialog.OnOK();
        // The first save carries id 0, for a map that does not exist yet. The server's answer
        // gives it an id, which the request for the room uses. The second save must carry that id,
        // or pressing OK again would make a second map.
        Assert.Equal([0, rooms[0]], saved);
    }

    [Fact]
    public void AMapWithoutAPictureNeverShowsThatOfAnother()
    {
        using var web = new TestWebServer();
        using (var canvas = SKSurface.Create(new SKImageInfo(30, 20)))
        using (var picture = canvas.Snapshot())
            web.Files["sock.png"] = picture.Encode().ToArray();
        var row = _browser.Maps.tableBestMaps.GetComponentInChildren<Cell_CustomMode_Map>()!;
        var usual = row.imageLogo.Sprite;
        // Holds the answer back, so that the row can be given an empty address while its first
        // picture is still on the way.
        web.Pause();
        row.SetImageLogo(web.Address + "sock.png");
        _world.Host.Await(() => !web.Requests.IsEmpty, "it was asked for");
        row.SetImageLogo("");
        var isThere = false;
        // Asks for the same address without an image to fill. Its callback is the sign that the
        // picture has arrived; without it the last check could pass simply because nothing had
        // come yet.
        TextureManager.Get().LoadImage(web.Address + "sock.png", (Image?)null, callback: _ => isThere = true);
        web.Resume();
        _world.Host.Await(() => isThere, "the picture came");
        // The late picture must not land in the row, which has meanwhile gone back to its usual
        // one.
        Assert.Equal(usual, row.imageLogo.Sprite);
    }

    [Fact]
    public void AMapOfOnesOwnIsDescribedPublishedAndDeleted()
    {
        var create = _browser.Create;
        // Two maps are made, so that one remains to be selected after the other is deleted.
        Save(name: "Sock Hill", id: 0);
        Save(name: "Other Hill", id: 0);
        _browser.tab.selected = Popup_CustomMode.TAB_CREATE;
        _world.Click("Sock Hill");
        _world.Host.StepUntil(() => create.textSelectedMapName.Text == "Sock Hill", "the map was chosen");
        // A map that has not been published is missing from the list that everybody sees.
        Assert.DoesNotContain(_browser.CustomMaps.latests, map => map.name == "Sock Hill");

        create.OnClickEditMapInfo();
        var dialog = _world.Host.Host.Objects.FindFirst<Popup_CustomMode_Create>()!;
        // The mode of a map that exists can no longer be changed, while its name can.
        Assert.False(dialog.dropModes.Interactable);
        dialog.inputName.Text = "Sock Mountain";
        dialog.OnOK();
        _world.Host.StepUntil(() => create.textSelectedMapName.Text == "Sock Mountain", "it had the new name");
        _world.Click("Close");

        create.OnClickPublishMap();
        _world.Click("Yes");
        _world.Host.StepUntil(() => _browser.CustomMaps.latests.Exists(map => map.name == "Sock Mountain"), "everybody saw it");
        _world.Click("OK"); // of the good news
        create.OnClickDeleteMap();
        Assert.StartsWith("Delete “Sock Mountain”?", SignInWorld.Alert);
        _world.Click("Yes");
        _world.Host.StepUntil(() => _browser.CustomMaps.mines.Count == 1, "it was gone");
        // With the selected map gone, the selection moves to the one that is left.
        Assert.Equal("Other Hill", create.textSelectedMapName.Text);
    }

    [Fact]
    public void AMatchLastsAsLongAsItsMapSays()
    {
        // The duration is in seconds: the match that runs on this map has to start with about 600
        // on its timer. The range below leaves ten seconds for what passes until the state is
        // seen.
        Save(name: "Sock Hill", id: 0, duration: 600);
        _browser.tab.selected = Popup_CustomMode.TAB_CREATE;
        _world.Host.StepUntil(() => _browser.Create.textSelectedMapName.Text == "Sock Hill", "the map was chosen");
        _browser.Create.OnClickQuickJoin();
        _world.Host.StepUntil(() => Scene_Game.Get() is { units.Count: > 0 }, "the player stood on it");
        Game.Network.EdgeClient.Get().SendPacket(new network.StartGame());
        _world.Host.StepUntil(() => Room.Get()!.state == Room.State.PLAYING, "the match ran");
        Assert.InRange(Room.Get()!.troom.stateTimer, 590, 600);
    }

    [Fact]
    public void EscapeClosesAnOpenListBeforeItsDialog()
    {
        _browser.Create.OnClickToCreateMap();
        var dialog = _world.Host.Host.Objects.FindFirst<Popup_CustomMode_Create>()!;
        _world.Host.StepSeconds(0.5f);
        dialog.dropModes.Open();
        _world.Host.Press(Key.Escape);
        // The first Escape is used up by the open list, so the dialog beneath must still be there;
        // the second one closes it.
        Assert.Equal((false, true), (dialog.dropModes.IsOpen, dialog.GameObject.ActiveInHierarchy));
        _world.Host.Press(Key.Escape);
        // Closing may destroy the dialog or merely switch it off, and either will do. IsAlive is
        // asked first, so a destroyed object is not asked whether it is active.
        _world.Host.StepUntil(() => !dialog.GameObject.IsAlive || !dialog.GameObject.ActiveInHierarchy, "the dialog closed");
    }

    [Fact]
    public void AMapGetsAPictureOfItsOwn()
    {
        using var folder = new TestContent();
        // Declared after the folder and therefore disposed before it, so the service is gone when
        // the folder it works in goes.
        using var service = new LogoServer(folder.Folder, _world.Servers.Server);
        // The game and the server have to name the same host, or the game would look for the
        // picture somewhere else.
        Config.fixWebHost = _world.Servers.Server.WebAddress = service.Address;
        using (var canvas = SKSurface.Create(new SKImageInfo(30, 20)))
        using (var picture = canvas.Snapshot())
            File.WriteAllBytes(Path.Combine(folder.Folder, "sock.png"), picture.Encode().ToArray());
        Save(name: "Sock Hill", id: 0);
        var create = _browser.Create;
        _browser.tab.selected = Popup_CustomMode.TAB_CREATE;
        _world.Host.StepUntil(() => create.textSelectedMapName.Text == "Sock Hill", "the map was chosen");

        ((HeadlessDesktop)_world.Host.Host.Desktop).Choices.Enqueue(Path.Combine(folder.Folder, "sock.png"));
        // The path queued just above is the file that the player picks, so it has to be in the
        // queue before this call. The unusual size of 30 by 20 then tells the new picture from any
        // usual one.
        create.OnChangeMapLogo();
        _world.Host.Await(() => create.imageSelectedMap.Sprite?.Texture is { Width: 30, Height: 20 }, "the picture was there");
    }

    /// <summary>
    /// Makes a map without the dialog; id 0 asks for a new one. Returns after the server has
    /// answered, so two calls in a row keep their order.
    /// </summary>
    private void Save(string name, long id, int duration = -1) =>
        Network(
            new network.CreateCustomMap
            {
                id = id,
                name = name,
                mode = RoomMode.NO_RULE,
                size = -1,
                duration = duration,
            }
        );

    /// <summary>
    /// Sends a message and steps the host until the answer is in. What the answer says is not
    /// looked at, so a test has to check the effect itself.
    /// </summary>
    private void Network(network.Message message)
    {
        var isAnswered = false;
        Game.Network.WorldClient.Get().SendPacket(message, _ => isAnswered = true);
        _world.Host.StepUntil(() => isAnswered, "the server answered");
    }

    /// <summary>
    /// Leaves out the cells that are switched off, so the titles are those on show, in the order of
    /// the table's objects.
    /// </summary>
    private static IEnumerable<string> Titles(UITableView table) =>
        table
            .GameObject.GetComponentsInChildren<Cell_CustomMode_Map>()
            .Where(cell => cell.GameObject.ActiveInHierarchy)
            .Select(cell => cell.textTitle.Text);
}
