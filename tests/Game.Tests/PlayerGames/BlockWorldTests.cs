/*
 * Plays a block world game through a preview that runs the client against a prepared server, and
 * checks what the player sees and what the client sends. Each test acts through posted keys, calls
 * on the scene, game scripts or messages pushed by the server, then steps the host so that the
 * effects arrive. Outgoing packets are collected by a sendCallback, which has to be attached
 * before the action it should witness. The scene and the player's unit are shared through static
 * lookups, so a test that outlives a scene must keep the old one itself.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using Hubbub.LocalServer;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>A game in a world of blocks, and a server that says more than ours does.</summary>
public sealed class BlockWorldTests : IDisposable
{
    /// <summary>
    /// Sand is compared with the blockId of a block, while Cone is the dataID of items, also when
    /// worn as a hat.
    /// </summary>
    private const int Sand = 5,
        Cone = 51004;

    private readonly Preview _preview = new();

    /// <summary>
    /// The test framework makes a new instance for each case, so each one enters the game afresh
    /// and begins only when the world panel is active.
    /// </summary>
    public BlockWorldTests()
    {
        _preview.EnterPlayerGame("Melon Island");
        Test.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
    }

    private Testing.TestHost Test => _preview.Test;
    /// <summary>
    /// Looked up at each use, because a lost server leads to another scene; a reference kept from
    /// before would still point to the old one.
    /// </summary>
    private static Scene_World Scene => Scene_World.Get()!;
    private static WorldMyPlayerUnit Me => Scene.myPlayerUnit;

    public void Dispose() => _preview.Dispose();

    [Fact]
    public void APlayerWalksAndJumpsAndReportsThePlaceAndTheSpeed()
    {
        var moves = new List<UnitMove>();
        EdgeClient.Get().sendCallback += packet =>
        {
            if (packet.Open() is UnitMove move)
                moves.Add(move);
        };
        var start = Me.Transform.Position;
        // No key up follows, so the walk goes on during the jump and the last report shows both
        // movements.
        Test.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Test.Host.Input.Post(InputEvent.KeyDown(Key.Space));
        // At 0.45 seconds the player must still be in the air, since the last move has to be more
        // than 0.5 above the start; a longer wait could catch the landing.
        Test.StepSeconds(0.45f);
        Assert.True(
            moves[^1].posZ > start.Z + 0.3f && moves[^1].posY > start.Y + 0.5f,
            $"The player only came to {Me.Transform.Position}."
        );
        // Several moves may be sent during the jump, but exactly one may carry the command.
        Assert.Single(moves, move => move.command == (int)Command.JUMP);
        Assert.InRange(moves[^1].velZ, 1, 10);
        Assert.Equal(0, moves[^1].velX, 0.1f);
    }

    [Fact]
    public void WhatIsCutDoesNotJumpWithThePlayer()
    {
        Test.StepSeconds(1);
        var (start, ground) = (Me.Transform.Position.Y, Cut());
        Test.Host.Input.Post(InputEvent.KeyDown(Key.Space));
        Test.StepSeconds(0.3f);
        Assert.True(Me.Transform.Position.Y > start + 0.5f);
        // The player has risen by more than 0.5 while the followed point may differ by only 0.1,
        // so the height of the cut can't come straight from the player's position.
        Assert.Equal(ground, Cut(), 0.1f);

        float Cut() => Test.Host.Objects.FindFirst<OpenSight>()!.GetComponent<Camera>()!.Followed!.Value.Y;
    }

    [Fact]
    public void AHeldKeyGoesOnJumping()
    {
        var jumps = 0;
        EdgeClient.Get().sendCallback += packet => jumps += packet.Open() is UnitMove { command: (int)Command.JUMP } ? 1 : 0;
        // Twenty key downs over 2 seconds must give only 2 to 4 jumps: a repeat in the air starts
        // none, yet the key works again after a landing.
        for (var i = 0; i < 20; i++) // the system repeats it
        {
            Test.Host.Input.Post(InputEvent.KeyDown(Key.Space));
            Test.StepSeconds(0.1f);
        }
        Assert.InRange(jumps, 2, 4);
    }

    [Fact]
    public void AJumpThatTheServerTellsIsNotReportedAgain()
    {
        var jumps = 0;
        EdgeClient.Get().sendCallback += packet => jumps += packet.Open() is UnitMove { command: (int)Command.JUMP } ? 1 : 0;
        // The push names the player's own unit, so the client handles a jump of its own that it
        // did not begin; the callback counts only what the client sends in return.
        _preview.Server.Push(new UnitMove { unitID = Me.tunit.id, command = (int)Command.JUMP });
        Test.StepSeconds(0.5f);
        Assert.Equal(0, jumps);
    }

    [Theory]
    [InlineData(Key.Return, 1)]
    [InlineData(Key.Escape, 0)]
    [InlineData(null, 0)] // an alert comes between
    public void OnlyReturnSaysALine(Key? key, int said)
    {
        var lines = new List<string>();
        EdgeClient.Get().sendCallback += packet =>
        {
            if (packet.Open() is Say say)
                lines.Add(say.text);
        };
        // The chat field has to be open before the text is typed, and the step lets the text
        // arrive before the key or the alert ends the editing.
        Scene.OnClickChat();
        Test.Host.Input.Post(InputEvent.Typed("my password is"));
        Test.Step();
        if (key is { } pressed)
            Test.Press(pressed);
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, "Time for a break");
        Test.StepSeconds(0.5f);
        // Editing must have ended in all three cases, but only Return may send the text: one line
        // for it, none for Escape or the alert.
        Assert.Equal((said, false), (lines.Count, Scene.txtChatInput.IsEditing));
    }

    [Fact]
    public void ReturnInAFieldOfTheGameDoesNotOpenTheChat()
    {
        Test.StepSeconds(1);
        // The script builds the field as a player's game would, and it can be found under
        // scriptRoot only after a step.
        MyPlayingGame.Get()!.scriptManager.DoString("InputField(Rect(0, 0, 300, 60))");
        Test.Step();
        var answer = Scene.scriptRoot.GetComponentInChildren<InputField>()!;
        answer.Focus();
        Test.Press(Key.Return);
        // Both must be false: Return ends the editing of the game's field, and the same key press
        // must not also open the chat.
        Assert.False(answer.IsEditing || Scene.txtChatInput.IsEditing);
    }

    [Fact]
    public void WithoutItsFieldThePlayerHearsSoAndGoesHome()
    {
        // Three bytes are no readable map, so loading the field fails and the alert is set instead
        // of a new world.
        _preview.Server.Push(
            new WelcomeField
            {
                field = new TField { id = 2 },
                mapData = [1, 2, 3],
            }
        );
        Test.StepSeconds(0.5f);
        Assert.Equal(GameManager.MapFailedText, Session.SignInWorld.Alert);
        // The way to the lobby begins when the alert is answered, so the key has to come before
        // the wait.
        Test.Press(Key.Return);
        Test.StepUntil(() => Scenes.IsInLobby, "the player was home");
    }

    [Fact]
    public void EachBlockThatThePlayerStepsOnIsReportedOnce()
    {
        var touched = new List<Vector3i>();
        EdgeClient.Get().sendCallback += packet =>
        {
            if (packet.Open() is MapTileTouched tile)
                touched.Add(new Vector3i(tile.posX, tile.posY, tile.posZ));
        };
        var start = Me.Transform.Position;
        Test.Host.Input.Post(InputEvent.KeyDown(Key.W));
        // Stopping at the first step beyond 2 units keeps the player from entering a third block,
        // which would spoil the exact count below.
        Test.StepUntil(() => Me.Transform.Position.Z > start.Z + 2, "the player had walked");
        // A block reported again in a later step would raise the count above 2.
        Assert.Equal(2, touched.Count);
        Assert.All(touched, static tile => Assert.False(Scene.terrain.GetMapBlock(tile).IsEmpty()));
    }

    [Fact]
    public void AChangeOfStateIsReportedAtOnceAndATouchOnlyOnceUntilItIsAnswered()
    {
        var sent = new List<object?>();
        EdgeClient.Get().sendCallback += packet => sent.Add(packet.Open());
        // No step is taken in this test, so whatever is found in the list was sent within these
        // calls themselves.
        Me.AddState(UnitState.RUNNING);
        Me.RemoveState(UnitState.RUNNING | UnitState.ATTACKING); // not all of them are set
        Me.AddState(UnitState.RUNNING | UnitState.ATTACKING);
        Me.HandleTouched(click: true);
        Me.HandleTouched(click: true);
        // The first call reports RUNNING, the removal reports nothing, and the last call reports
        // both flags together.
        Assert.Equal(
            [UnitState.RUNNING, UnitState.RUNNING | UnitState.ATTACKING],
            sent.OfType<UnitMove>().Select(static move => (UnitState)move.state)
        );
        // No answer from the server can arrive between the two clicks, so the second one must be
        // held back.
        Assert.Single(sent.OfType<UnitTouched>());
    }

    [Fact]
    public void ABubbleIsCutOrTypedAndGoesAfterItsTime()
    {
        var (bubble, words) = (Me.GetComponent<WorldUnitStarter>()!, new string('a', 52));
        Me.Say(null, words, Engine.Maths.Color.White, enableLongText: false, delay: 0);
        // Of the 52 letters the first 51 stay and three dots follow, because long text is not
        // enabled.
        Assert.Equal(words[..51] + "...", bubble.txtSay.Text);
        Me.SayTyping(words[..20], Engine.Maths.Color.White);
        Test.StepSeconds(0.5f);
        // Between 8 and 11 letters after half a second means some 16 to 22 a second, so all 20 are
        // there after about 1.25 seconds at the latest.
        Assert.InRange(bubble.txtSay.Text.Length, 8, 11);
        Test.StepSeconds(3);
        Assert.Equal((words[..20], true), (bubble.txtSay.Text, bubble.panelSay.IsActive()));
        // The full text still shows after 3.5 seconds in all and must be gone after 4.2, which
        // brackets the time a bubble stays.
        Test.StepSeconds(0.7f);
        Assert.False(bubble.panelSay.IsActive());
    }

    [Fact]
    public void TheServerPutsThePlayerAndTilesWhereItLikes()
    {
        _preview.Server.Push(
            new UnitMove
            {
                unitID = Me.tunit.id,
                fixPosition = true,
                posX = 1,
                posY = 2.5f,
                posZ = 1,
            }
        );
        // Tiles are told by the world server, so this push names its kind, unlike the move before
        // it.
        _preview.Server.Push(
            new UpdateMapTile
            {
                posX = 3,
                posY = 9,
                posZ = 3,
                tile = new TGameMapTile { tileID = Sand },
            },
            ServerKind.World
        );
        Test.StepSeconds(1.5f);
        // The player is put at height 2.5 but expected at 1.5, so the time stepped must be enough
        // to sink one unit and come to rest there.
        Assert.True(Vector3.Distance(new Vector3(1, 1.5f, 1), Me.Transform.Position) < 0.1f, "The water carries the player.");
        Assert.Equal(Sand, Scene.terrain.GetMapBlock(new Vector3i(3, 9, 3)).block?.blockId);
    }

    [Fact]
    public void ThePlayerStaysWhenTheUnitOfAnEarlierIdLeaves()
    {
        var before = Me.tunit.id;
        // The new unit has the player's own playerID, so the client must give id 71 to the
        // existing unit instead of making a stranger.
        _preview.Server.Push(
            new UnitJoined
            {
                unit = new TUnit { id = 71, playerID = Me.tunit.playerID },
            }
        );
        _preview.Server.Push(new UnitLeft { unitID = before });
        Test.StepSeconds(0.5f);
        Assert.True(Me.IsActiveAndEnabled);
        // The old id finds nothing and the new one finds the same object, so the late UnitLeft has
        // removed nobody.
        Assert.Equal((null, Me), (Scene.GetUnitByID(before), Scene.GetUnitByID(71)));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("7", true)]
    public void AStrangerOfAnyKindIsSeenAndNamedOnlyWithAnImage(string image, bool isNamed)
    {
        _preview.Server.Push(
            new UnitJoined
            {
                unit = new TUnit
                {
                    id = 70,
                    playerID = 7,
                    name = "Zed",
                    imageID = image,
                },
            }
        );
        // Lines are matched by playerID, not by unit id: 7 speaks through unit 70. The stranger
        // speaks last, which is why that bubble must lie above the player's.
        _preview.Server.Push(new Say { playerID = Me.tunit.playerID, text = "Who is that?" });
        _preview.Server.Push(new Say { playerID = 7, text = "!!!" });
        Test.StepSeconds(0.5f);
        var stranger = Scene.GetUnitByID(70)!;
        // A model is needed even when imageID is empty; only the name depends on the image.
        Assert.NotNull(stranger.modelObject);
        Assert.Equal(isNamed, Test.Host.Objects.FindAll<Text>().Exists(text => text.Text == "Zed"));
        Assert.Equal("!!!", stranger.GetComponent<WorldUnitStarter>()!.txtSay.Text);
        Assert.True(stranger.GetComponent<WorldUnitStarter>()!.panelSay.Order > Me.GetComponent<WorldUnitStarter>()!.panelSay.Order);
    }

    [Theory]
    [InlineData(GameEventType.SOCKET_DISCONNECTED, "AlertServerDisconnected")]
    [InlineData(GameEventType.SOCKET_CONNECT_FAILED, "AlertConnectFailed")]
    public void WithoutItsServerTheGameBeginsAgainAndStillKnowsTheWayHome(GameEventType loss, string text)
    {
        var first = Scene;
        // The count starts from nil, hence the "or 0". The same listener is added again after the
        // restart, so one event must leave exactly 1.
        MyPlayingGame.Get()!.scriptManager.DoString("Client.GetTopic('told').Add(function() told = (told or 0) + 1 end)");
        // The event is raised on the client directly, so the loss is simulated while the prepared
        // server itself keeps running.
        WorldClient.Get().DispatchEvent(loss);
        Test.StepSeconds(0.5f);
        Assert.Equal(LocalizerUtility.L(text), Session.SignInWorld.Alert);
        Test.Press(Key.Return);
        // The old scene may still be active for some steps, so the wait also asks for a different
        // one.
        Test.StepUntil(() => Scene_World.Get() is { panelWorld.ActiveSelf: true } again && again != first, "the island was there again");
        Assert.Equal("Melon Island", Scene.panelTop.txtName.Text);
        MyPlayingGame.Get()!.scriptManager.DoString("Client.GetTopic('told').Add(function() told = (told or 0) + 1 end)");
        _preview.Server.Push(new FireGameEvent { topic = "told" }, ServerKind.World);
        Test.StepSeconds(0.3f);
        Assert.Equal(1, MyPlayingGame.Get()!.scriptManager.DoString("return told").Number); // who listened before has gone

        WorldClient.Get().DispatchEvent(loss);
        // The menu is opened before any step handles the loss, so both compete; Single fails
        // unless exactly one alert offers an active Yes button.
        Scene.OnMenu();
        Test.StepSeconds(0.5f);
        Test.Host.Objects.FindAll<Popup_Alert>().Single(alert => alert.btYes.IsActiveAndEnabled).btYes.Press();
        Test.StepUntil(() => Scenes.IsInLobby, "the player was home");
        // The client must have gone back from the game's port to that of the world server, or the
        // lobby would talk to the wrong one.
        Assert.Equal(PreparedServer.WorldPort, WorldClient.Get().port);
        // One more second shows that no restart left over from the loss pulls the player out of
        // the lobby.
        Test.StepSeconds(1);
        Assert.True(Scenes.IsInLobby);
    }

    [Fact]
    public void WhoseGameStaysAwayIsLedHome()
    {
        var first = Scene;
        WorldClient.Get().DispatchEvent(GameEventType.SOCKET_DISCONNECTED);
        Test.StepSeconds(0.5f);
        Test.Press(Key.Return);
        Test.StepUntil(() => Scene_World.Get() is { panelWorld.ActiveSelf: true } again && again != first, "the game began again");
        // This second loss strikes the restarted game, and answering its alert must lead to the
        // lobby instead of another attempt.
        WorldClient.Get().DispatchEvent(GameEventType.SOCKET_CONNECT_FAILED);
        Test.StepSeconds(0.5f);
        Test.Press(Key.Return);
        Test.StepUntil(() => Scenes.IsInLobby, "the player was home");
    }

    [Fact]
    public void ADropOnAnEmptyEntryOfTheBagNamesThatVeryPlace()
    {
        var swaps = new List<(int, int)>();
        WorldClient.Get().sendCallback += packet =>
        {
            if (packet.Open() is SwapPrivateItem swap)
                swaps.Add((swap.srcIndex, swap.destIndex));
        };
        var bag = MyPlayer.Get()!.bag;
        // Entries 0 and 3 hold items and the two between are empty; these indices count on a bag
        // that was empty before.
        bag.AddRange([Owned(1), new TItem(), new TItem(), Owned(2)]);
        Scene.OnBag();
        Test.StepSeconds(1);
        var grid = Scene.panelBag.panelItems;
        foreach (var slot in (int[])[3, 0])
            grid.OnDropItem(new DraggingItem(1, bag[0], grid.GameObject, grid), slot);
        // Cells are numbered one above the bag, so cell 3 names the empty entry 2, and cell 0,
        // which stands before the first entry, gives -1.
        Assert.Equal([(0, 2), (0, -1)], swaps);

        // Once the entries are exchanged, the dragged item lies at 3, so the source must be looked
        // up at the drop and not remembered from the start of the drag.
        var dragged = bag[0];
        (bag[0], bag[3]) = (bag[3], bag[0]); // the server answers the drag before
        grid.OnDropItem(new DraggingItem(1, dragged, grid.GameObject, grid), 0);
        Assert.Equal((3, -1), swaps[^1]);
    }

    [Fact]
    public void TheNameHangsAboveATallHat()
    {
        var label = Me.GetComponentInChildren<WorldLabel>()!;
        var usual = label.Offset.Y;
        Me.tunit.clothes = new TUnitClothes { hat = new TItem { dataID = Cone } };
        // Changing the clothes only alters the data; handling the unit again applies them and
        // moves the label, so the usual offset is read before.
        Me.HandleTUnit(Me.tunit, fixPosition: false);
        Assert.InRange(label.Offset.Y - usual, 0.3f, 1);
    }

    [Fact]
    public void TheBagShowsNothingThatIsUsedUp()
    {
        var bag = MyPlayer.Get()!.bag;
        bag.AddRange([Owned(1), Owned(2), Owned(3)]);
        // A used up item keeps its entry with a count of 0, so the bag still has three entries.
        bag[1].count = 0;
        Scene.OnBag();
        Test.StepSeconds(1);
        Scene.panelQuickSlot.Refresh();
        foreach (var grid in new[] { Scene.panelBag.GameObject, Scene.panelQuickSlot.GameObject })
        {
            var cells = grid.GetComponentsInChildren<Panel_Items_Cell>();
            // Cells 1 to 3 show entries 0 to 2. The middle one must be empty, and the third item
            // must not move up into the gap.
            Assert.Equal([bag[0], null, bag[2]], cells.FindAll(static cell => cell.index is > 0 and < 4).Select(static cell => cell.titem));
        }
    }

    [Fact]
    public void TheMouseSteersUnlessThereIsSomethingToClick()
    {
        var input = Test.Host.Input;
        Test.Step();
        Assert.True(input.WantsPointer);
        Test.Press(Key.Digit3);
        // Key 3 selects the third cell, whose index is 2.
        Assert.True(Scene.panelQuickSlot.cells[2].selected);

        Test.Press(Key.I);
        Test.StepSeconds(1);
        Assert.False(input.WantsPointer);
        Test.Press(Key.I);
        // The scripts build on each other in this order: a visible button frees the pointer,
        // hiding that same button catches it again, and reading the mouse position frees it once
        // more.
        foreach (
            var (script, isCaught) in ((string, bool)[])
                [("b = Button('Go')", false), ("b.visible = false", true), ("p = Input.mousePosition", false)]
        )
        {
            MyPlayingGame.Get()!.scriptManager.DoString(script);
            Test.StepSeconds(1);
            Assert.Equal(isCaught, input.WantsPointer);
        }
    }

    [Fact]
    public void EscapeClosesTheBagAndNothingElse()
    {
        Scene.OnBag();
        Test.StepSeconds(1);
        Test.Press(Key.Escape);
        Test.StepSeconds(1);
        // Both must be false: the key closes the bag, and the same press must not open a popup as
        // well.
        Assert.False(Scene.panelBag.GameObject.ActiveSelf || GameManager.Get().isPopupOpening);
    }

    /// <summary>
    /// A count of 1 keeps the item from being taken for a used up one, and the id tells otherwise
    /// equal items apart.
    /// </summary>
    private static TItem Owned(long id) =>
        new()
        {
            id = id,
            dataID = Cone,
            count = 1,
        };
}
