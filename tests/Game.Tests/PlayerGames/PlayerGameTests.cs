/*
 * Plays player-made games from end to end: the constructor starts a web server beside the game
 * server and signs a player up, and Play picks a game from the list and waits until its scene is
 * there. That scene comes before its contents, so tests go on to wait for the cards, the melons or
 * the world panel. Input goes in through posted events or direct calls, and results are read from
 * the live objects, the script engine or sent packets. Scene and All look at the host that is
 * entered at the moment, which matters once a second client has joined.
 */
using System.IO.Compression;
using System.Numerics;
using System.Text.Json.Nodes;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Web;
using network;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>
/// Player-made games as a player finds them: from the list through the game and back, with the real client and the real server.
/// </summary>
public sealed class PlayerGameTests : IDisposable
{
    private readonly SignInWorld _world = new();
    private readonly TestContent _logos = new();
    private readonly LogoServer _web;
    private int _webRequests;

    public PlayerGameTests()
    {
        _web = new LogoServer(_logos.Folder, _world.Servers.Server);
        // Counts requests for games. The increment is interlocked because a request may be served
        // on another thread than the one that reads the number.
        _web.Asked += request => Interlocked.Add(ref _webRequests, request.Path.Contains("games") ? 1 : 0);
        // Set before signing up, so that the client asks this server from the start.
        Config.fixWebHost = _web.Address;
        _world.SignUp("Pip");
        _world.Tap();
    }

    public void Dispose()
    {
        _web.Dispose();
        _logos.Dispose();
        _world.Dispose();
    }

    /// <summary>
    /// Fetched anew at each use, so it follows the player from game to game and follows a change of
    /// the entered host.
    /// </summary>
    private static Scene_World Scene => Scene_World.Get()!;

    /// <summary>The cards that lie face down.</summary>
    private List<Button> Cards =>
        All<Button>()
            .FindAll(button =>
                button is TintedButton && button.GetComponentInChildren<Text>()?.Text == "" && !FaceOf(button).IsActiveAndEnabled
            );

    [Fact]
    public void AGameOfPagesAndScripts()
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        // The cards are grouped by the picture on their faces before the first is pressed, so
        // turning cards over does not disturb the pairs. Sixteen cards make eight pairs, hence the
        // 8 tries in the message below.
        foreach (var pair in Cards.GroupBy(card => FaceOf(card).Sprite))
        {
            foreach (var card in pair)
                card.Press();
            // Gives the game time to settle a pair before the next two cards are turned.
            _world.Host.StepSeconds(0.3f);
        }
        Assert.Empty(Cards);
        _world.Host.StepSeconds(0.5f);
        Assert.Equal("You found all pairs in 8 tries!", SignInWorld.Alert);
        // Return closes the message, and that is what has the cards dealt again.
        _world.Host.Press(Key.Return);
        _world.Host.StepUntil(() => Cards.Count == 16, "they were dealt again");
        _world.Host.Press(Key.Right);
        _world.Host.Press(Key.Return);
        Assert.Equal(15, Cards.Count); // and not the way out, far off

        Scene.OnMenu();
        _world.Click("Yes");
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
        Assert.Null(GameManager.Get().myGame);
    }

    [Fact]
    public void ALargeGameCanBeDownloaded()
    {
        using var web = new TestWebServer();
        using var project = new TestProject();
        project.Open().Destroy();
        // Two films of 40 MiB each. Packed without compression, the archive keeps its 80 MiB,
        // while zeros would otherwise shrink to almost nothing.
        foreach (var film in (string[])["Films/1", "Films/2"])
            project.Write(film, new byte[40 << 20]);
        using var archive = new MemoryStream();
        // Without the base directory the project's own files lie at the root of the archive.
        ZipFile.CreateFromDirectory(project.Folder, archive, CompressionLevel.NoCompression, includeBaseDirectory: false);
        web.Files["large.zip"] = archive.ToArray();
        Config.fixWebHost = web.Address;
        GameManager.Get().PlayGame(new JsonObject { ["id"] = "large", ["file"] = "large.zip" });
        _world.Host.Await(() => GameManager.Get().lastLaunchedGame != null, "the game had come");
    }

    [Fact]
    public void WhatPlayersSayIsReadWithoutAFieldToo()
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        _world.Host.StepSeconds(1);
        // No chat field is on show in this game, so Return has to bring it up and put the cursor
        // in it; the second Return sends the line.
        _world.Host.Press(Key.Return);
        Assert.True(Scene.txtChatInput is { IsActiveAndEnabled: true, IsEditing: true });
        Scene.txtChatInput.Text = "A duck!";
        _world.Host.Press(Key.Return);
        _world.Host.StepUntil(() => All<Text>().Exists(static text => text.Text == "<b>Pip: A duck!"), "the line could be read");
    }

    [Fact]
    public void WhereNobodyWalksTheArrowsGoFromCardToCard()
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        _world.Host.Press(Key.Down);
        _world.Host.Press(Key.Return);
        // One card fewer lies face down, so the arrow had reached a card and Return pressed it.
        Assert.Equal(15, Cards.Count);
    }

    [Fact]
    public void WhoHasGoneToAButtonWalksOnWithTheNextStep()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
        _world.Host.Step();
        var focus = _world.Host.Host.Interface.Focus;
        _world.Host.Press(Key.Tab);
        Assert.IsType<Button>(focus.Current);
        // A walking key takes the focus away from the button, so later keys move the player
        // instead of working the button.
        _world.Host.Press(Key.W);
        Assert.Null(focus.Current);
    }

    /// <summary>There is nothing to choose, so the mouse and the keys go on turning the view.</summary>
    [Fact]
    public void ThatThereAreNoEmotesIsOnlySaid()
    {
        Play("Melon Island");
        Scene.OnEmoticons();
        _world.Host.StepSeconds(0.5f);
        Assert.True(Scene.panelEmoticons.IsActiveAndEnabled);
        // The notice shows but does not count as an open dialog, which would hold back the keys.
        // It goes away by itself during the 3 seconds that follow.
        Assert.False(DialogKeys.Get().IsAnyOpen);
        _world.Host.StepSeconds(3);
        Assert.False(Scene.panelEmoticons.IsActiveAndEnabled);
    }

    [Fact]
    public void AGameInAWorldOfBlocks()
    {
        Play("Melon Island");
        var drops = new List<WorldDropItem>();
        _world.Host.StepUntil(() => (drops = All<WorldDropItem>()).Count == 8, "the melons lay about");
        _world.Host.StepSeconds(1.5f);
        // The player has had 1.5 seconds to come to rest, so this height is where the ground holds
        // them.
        Assert.True(Scene.myPlayerUnit.Transform.Position.Y is > 3.4f and < 3.6f, "The player stands on the grass.");
        Assert.Contains(All<Text>(), text => text.Text == "<b>Melons to pick up: 8");

        foreach (var melon in drops)
        {
            // The player is put straight onto the melon, and the pick-up is left to the game. The
            // list was taken beforehand, so melons that vanish do not upset the loop.
            Scene.myPlayerUnit.Transform.Position = melon.Transform.Position;
            _world.Host.StepUntil(() => !melon.IsAlive, "the melon was picked up");
        }
        _world.Host.StepUntil(() => All<Text>().Exists(text => text.Text.Contains("All in the bowl")), "the script had counted them");
        // Eight equal melons share one place in the bag, with a count of 8.
        Assert.Equal(8, Assert.Single(MyPlayer.Get()!.bag).count);

        // Half a block from the edge there is little room on one side, and yet the camera must not
        // be pushed close to the player.
        Scene.myPlayerUnit.Transform.Position = new Vector3(16, 3, 0.5f);
        _world.Host.StepSeconds(0.5f);
        var view = Vector3.Distance(Scene.tpsCamera.Transform.Position, Scene.myPlayerUnit.Transform.Position);
        Assert.True(view > 5, "The camera stays behind a player at the edge of the field.");

        Scene.orbit.SetView(70, 20);
        Scene.OnChangeCamera();
        // The direction of view survives the change of camera both ways: 70 degrees go from the
        // orbit to the player's eyes, and the 130 set on the player come back to the orbit.
        Assert.Equal(70, Scene.myPlayerUnit.fpsCamera.Transform.Euler.Y, 1f);
        Scene.myPlayerUnit.Transform.LocalRotation = Rotation.FromEuler(0, 130, 0);
        Scene.OnChangeCamera();
        Assert.Equal(130, Scene.orbit.rotationYAxis, 1f);

        Scene.OnClickChat();
        Scene.txtChatInput.Text = "  Who wants soup?  ";
        Scene.OnEndChat();
        // The spaces around the words are gone, and the text stands without the player's name,
        // unlike the line in the chat.
        _world.Host.StepUntil(() => All<Text>().Exists(text => text.Text == "Who wants soup?"), "the player had said it");
    }

    [Fact]
    public void WhoComesLaterStandsBesideTheOthersAndHearsHowManyMelonsAreLeft()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => All<WorldDropItem>().Count == 8, "the melons lay about");
        // Noted before anything moves: the first player returns to this place, and the friend's
        // distance is measured from it.
        var (start, melon) = (Scene.myPlayerUnit.Transform.Position, All<WorldDropItem>()[0]);
        Scene.myPlayerUnit.Transform.Position = melon.Transform.Position;
        _world.Host.StepUntil(() => !melon.IsAlive, "the melon was picked up");
        Scene.myPlayerUnit.Transform.Position = start;
        _world.Host.StepSeconds(1);

        using var friend = _world.AddClient();
        // A variable named _ and no discard, so the friend's host stays entered until it is
        // disposed. From here on Config, WorldClient, Scene and All act for the friend.
        using var _ = friend.Host.Host.Enter();
        Config.fixWebHost = _web.Address;
        friend.SignUp("Momo");
        WorldClient.Get().SendPacket(new CreateClan { name = "Ponders" });
        friend.Tap();
        Play("Melon Island");
        // One of the eight melons went before the friend came, so the script must learn 7 from the
        // running game instead of counting from the start.
        friend.Host.StepUntil(() => All<Text>().Exists(text => text.Text == "<b>Melons to pick up: 7"), "the script had heard of them");
        // Scene is now the friend's: its unit stands between 1 and 2 away from the first player,
        // neither on the same spot nor far off.
        Assert.InRange(Vector3.Distance(start, Scene.myPlayerUnit.Transform.Position), 1, 2);

        // Goes back to the first player's host, so that the next line looks at what the others
        // see.
        using var __ = _world.Host.Host.Enter();
        Assert.True(All<Text>().Exists(static text => text.Text == "Ponders"), "The others read whose friend has come.");
    }

    /// <summary>
    /// The first script doubles its calls with each round, 1024 after ten, and the second opens a
    /// message on each tick; both are stopped. The third reopens its message whenever that closes
    /// and covers the screen with a panel. It may run on, but the way out must still work.
    /// </summary>
    [Theory]
    [InlineData("local function f() Client.RunLater(f,0) Client.RunLater(f,0) end f()", true)]
    [InlineData("Client.onTick.Add(function() Client.ShowAlert('x') end)", true)]
    [InlineData("local function f() Client.ShowAlert('x', f) end f() Panel(Rect(0, 0, 9000, 9000))", false)]
    public void NoScriptKeepsThePlayerFromLeaving(string text, bool isStopped)
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        MyPlayingGame.Get()!.scriptManager.DoString(text);
        _world.Host.Step(30);
        // A toast tells the player that a script was stopped.
        Assert.Equal(isStopped, _world.Host.Host.Objects.FindFirst<Popup_Toast>() != null);

        // Pressed with the pointer, so the script's panel would catch the click if it lay above
        // the way out.
        Click(All<Icon>().Single(icon => icon.Shape == "leave"));
        _world.Host.StepSeconds(0.5f);
        // Among the open messages, the question about leaving is known by its Yes button.
        Click(All<Popup_Alert>().Single(alert => alert.btYes.IsActiveAndEnabled).btYes);
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
    }

    [Fact]
    public void AClickReachesAScriptOnceAndItsBarsCanBeDragged()
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        var client = MyPlayingGame.Get()!.scriptManager;
        client.DoString(
            """
            clicks = 0
            Button('Count', Rect(20, 200, 200, 70)).onClick.Add(function() clicks = clicks + 1 end)
            view = ScrollPanel(Rect(20, 300, 400, 200))
            view.content.width = 800
            view.showHorizontalScrollbar = true
            """
        );
        _world.Host.Step();
        // The click falls on the caption, which lies inside the button, and must still count once.
        Click(All<Text>().Single(text => text.Text == "Count"));
        Assert.Equal(1, client.DoString("return clicks").Number);

        var view = Scene.scriptRoot.GetComponentInChildren<ScrollView>()!.GameObject.Rectangle!;
        // Drags along the lower edge, 190 down in a view 200 high, where the horizontal bar lies.
        Drag(view.ToScreen(new Vector2(100, -190)), view.ToScreen(new Vector2(390, -190)));
        // The content is 800 wide in a view of 400, so x can go down to -400. Pulling the bar to
        // the right moves the content left; pulling the content itself would not have made x
        // negative.
        Assert.InRange(client.DoString("return view.content.x").Number, -400, -200);
    }

    [Fact]
    public void AFingerWalksBelowAButtonThatTakesTapsAnywhere()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
        MyPlayingGame.Get()!.scriptManager.DoString("Button('', Rect(0, 0, 9000, 9000))");
        _world.Host.Step();
        // The script's button covers the screen, yet a finger that comes down on the walking
        // control must still reach it.
        _world.Host.Host.Input.Post(InputEvent.TouchDown(1, MiddleOf(Scene.leftController)));
        _world.Host.Step(2);
        Assert.True(Scene.leftController.touched);
    }

    [Fact]
    public void ScriptsSeeUnitsAndHangControlsOnThem()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
        var client = MyPlayingGame.Get()!.scriptManager;
        var context = client.CreateTable();
        // The script finds the player's unit under the name me.
        context["me"] = new ScriptMyPlayerUnit(Scene.myPlayerUnit);
        var said = client.DoString(
            """
            me.dirX = 5 me.dirY = 5
            me.PlayOneShotAction('wave') me.Say('hi', Color(0, 0, 0, 255)) me.SayEmoticon(1, 2) me.StopMove() me.Go(1, 0) me.Stop()
            label = Text('over me', Rect(0, 0, 80, 60))
            label.AttachToUnit(Point(0, 2), me)
            Sprite('Pictures/Plate.png', Rect(0, 0, 1, 1)).AttachToUnit(Point(0, -3), me)
            return tostring(me.valid) .. tostring(me.HasBuff(1)) .. tostring(me.dirX <= 1) .. label.y
            """,
            context
        );
        // The unit is valid, has no buff 1, and its dirX of 5 was cut down to at most 1. The
        // label's y is -2, since scripts count y downwards while Point(0, 2) puts it 2 above the
        // unit.
        Assert.Equal("truefalsetrue-2", said.String);
        _world.Host.Step();
        var label = All<Text>().Single(text => text.Text == "over me").Transform.Parent!;
        Assert.Equal(Scene.myPlayerUnit.Transform.Position.Y + 2, label.Parent!.Position.Y, 0.01f);
        var picture = All<SpriteRenderer>().Single(sprite => sprite.Name == nameof(ScriptSprite)).Transform.Position;
        // The sprite hangs 3 below the unit, so its distance is 3.
        Assert.Equal(3, Vector3.Distance(Scene.myPlayerUnit.Transform.Position, picture), 0.01f);

        client.DoString("label.Destroy()");
        Assert.False(label.IsAlive);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("elsewhere/", false)]
    public void TheCardOfTheGamesShowsWhereTheWebServiceHasSome(string service, bool shows)
    {
        // With "elsewhere/" added, requests go to a path where the server has no games. That path
        // still contains "games", so the request is counted in both cases.
        Config.fixWebHost += service;
        var card = GameManager.Get().SpawnPopup_Normal<Popup_SelectMode>().GetComponent<GamesCard>()!.card;
        // The card stays hidden until an answer has come.
        Assert.False(card.ActiveSelf);
        _world.Host.Await(() => Volatile.Read(ref _webRequests) > 0, "the service was asked");
        if (!shows)
        {
            _world.Host.StepSeconds(1);
            Assert.False(card.ActiveSelf);
            // A missing service is passed over without a message as long as the player has not
            // asked for games.
            Assert.Null(GameManager.Get().GetPopup<Popup_Alert>());
            return;
        }
        _world.Host.Await(() => card.ActiveSelf, "the card showed");
        // Now the service is lost after the card has shown. The window finds no games, closes
        // itself and leaves a message, because this time the player did ask.
        Config.fixWebHost += "elsewhere/";
        card.GetComponent<Button>()!.Press();
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Games>());
        _world.Host.Await(() => GameManager.Get().GetPopup<Popup_Games>() == null, "the window without games had closed");
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Alert>());
    }

    [Fact]
    public void ThingsChangePlacesInTheBagByMouseAndByKeyboard()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
        var swaps = new List<(int, int)>();
        // Notes the swaps that the client sends, read from the packets themselves.
        WorldClient.Get().sendCallback += packet =>
        {
            if (packet.Open() is SwapPrivateItem swap)
                swaps.Add((swap.srcIndex, swap.destIndex));
        };
        const int melon = 3104;
        MyPlayer
            .Get()!
            .bag.AddRange(
                Enumerable
                    .Range(1, 12)
                    .Select(static id => new TItem
                    {
                        id = id,
                        dataID = melon,
                        count = 1,
                    })
            );
        Scene.OnBag();
        _world.Host.StepSeconds(1);
        // Cells count from 1 but packets from 0, so dragging cell 1 onto cell 3 is sent as (0, 2).
        Drag(MiddleOf(Slot(1)), MiddleOf(Slot(3)));
        // The arrows lead to the item at place 10, and the digit sends it to place 1.
        foreach (var key in (Key[])[Key.Down, Key.Down, Key.Right, Key.Digit3])
            _world.Host.Press(key);
        Assert.Equal([(0, 2), (10, 1)], swaps);

        Panel_Items_Cell Slot(int index) =>
            Scene.panelBag.GameObject.GetComponentsInChildren<Panel_Items_Cell>().Find(cell => cell.index == index)!;
    }

    /// <summary>
    /// The face is the card's last child, and its picture can be read even while the card lies face
    /// down.
    /// </summary>
    private static Image FaceOf(Button card) => card.Transform.Children[^1].GetComponent<Image>()!;

    /// <summary>
    /// Searches the host entered at the moment, which need not be the first player's.
    /// </summary>
    private List<T> All<T>()
        where T : class => Host.Current.Objects.FindAll<T>();

    private void Play(string name)
    {
        GameManager.Get().SpawnPopup_Normal<Popup_Games>();
        Cell_Game? cell = null;
        // The list is filled from the web service, so the game's cell appears some time after the
        // window.
        _world.Host.Await(() => (cell = All<Cell_Game>().Find(each => each.txtName.Text == name)) != null, "the game was listed");
        cell!.OnPlay();
        _world.Host.Await(() => Scene_World.Get() != null, "the game had come");
    }

    private void Drag(Vector2 start, Vector2 end)
    {
        var input = _world.Host.Host.Input;
        input.Post(InputEvent.MouseMove(start));
        input.Post(InputEvent.MouseDown(start));
        _world.Host.Step();
        // The halfway point gives the drag a frame of its own before the pointer reaches its goal,
        // and the release comes after two more frames there.
        input.Post(InputEvent.MouseMove((start + end) / 2));
        _world.Host.Step();
        input.Post(InputEvent.MouseMove(end));
        _world.Host.Step(2);
        input.Post(InputEvent.MouseUp(end));
        _world.Host.Step();
    }

    /// <summary>With the pointer, so that whatever lies above would get it instead.</summary>
    private void Click(Component target)
    {
        _world.Host.Host.Input.Post(InputEvent.MouseDown(MiddleOf(target)));
        _world.Host.Step();
        _world.Host.Host.Input.Post(InputEvent.MouseUp(MiddleOf(target)));
        _world.Host.Step();
    }

    /// <summary>
    /// Takes the middle of the part's own rectangle to the screen, so it needs a part that has one.
    /// </summary>
    private static Vector2 MiddleOf(Component part) => part.GameObject.Rectangle!.ToScreen(part.GameObject.Rectangle.Rect.Center);
}
