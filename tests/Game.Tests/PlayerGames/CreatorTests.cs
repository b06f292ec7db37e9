/*
 * Drives the map view from outside, as the program that started it would. A MapCreator sends
 * messages down a pipe, mouse and key events are posted to the test host, and results are read
 * from the view's blocks and markers or from the messages that come back. The constructor connects
 * the two and loads a meadow, so a test starts with a map in place. Tell returns once its message
 * was handled, whereas a plain Say needs a wait after it. AssertHeard and HeardPlace use up the
 * queue of reports, so reports must be asked for in the order they were sent.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using network;
using Newtonsoft.Json.Linq;
using static Hubbub.Game.PlayerGames.Scene_Creator;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>The view of a map, and the program that started it.</summary>
public sealed class CreatorTests : IDisposable
{
    private const int Grass = 1,
        Sand = 5,
        Side = 40;

    private readonly GameWorld _world = new();
    /// <summary>
    /// Field initialisers run before the constructor's body, so both pipes are being served before
    /// the view learns their name.
    /// </summary>
    private readonly MapCreator _creator = new();

    public CreatorTests()
    {
        // This is static and has to be set before the scene loads, or the view would look for its
        // creator under another name.
        pipeName = _creator.Name;
        Host.Host.Scenes.Load("Scene_Creator");
        // Writing to a named pipe that nobody has joined throws, so the first message waits for
        // both connections.
        Host.Await(() => _creator.IsConnected, "the view is there");
        _creator.Say(MessageType.LOAD_MAP, networkSerializer.Encode(Meadow()));
        Host.Await(() => BlockAt(10, 1, 0) == Grass, "the map is there");
    }

    private Testing.TestHost Host => _world.Host;
    /// <summary>
    /// Looked up anew at each use; the cast throws if another scene is running.
    /// </summary>
    private static Scene_Creator View => (Scene_Creator)GameManager.Get().scene!;

    public void Dispose()
    {
        _world.Dispose();
        _creator.Dispose();
    }

    [Fact]
    public void WhatIsBuiltIsReported()
    {
        // A posX of 3.7 lands in column 3: the fraction is cut off, where rounding would give 4.
        Tell(
            MessageType.UPDATE_TILE,
            new JObject
            {
                ["posX"] = 3.7,
                ["posY"] = 2,
                ["posZ"] = 4,
                ["tileID"] = Sand,
            }
        );
        Assert.Equal(Sand, BlockAt(3, 2, 4));

        Tell(MessageType.SET_BLOCK_ID, new JObject { ["blockID"] = Sand });
        // Blocks are centred on whole numbers, so 1.5 is the top face of the grass at height 1,
        // and the new block goes to height 2.
        ClickOn(new Vector3(10, 1.5f, 2));
        Assert.Equal(Sand, BlockAt(10, 2, 2));
        AssertHeard(
            MessageType.UPDATE_TILE,
            new JObject
            {
                ["tileID"] = Sand,
                ["posX"] = 10,
                ["posY"] = 2,
                ["posZ"] = 2,
            }
        );

        Host.Host.Input.Post(InputEvent.KeyDown(Key.LeftShift));
        // The top of the block just built is at 2.5. With Shift held the click removes that block,
        // which is reported as tile 0.
        ClickOn(new Vector3(10, 2.5f, 2));
        Assert.Equal(0, BlockAt(10, 2, 2));
        AssertHeard(
            MessageType.UPDATE_TILE,
            new JObject
            {
                ["tileID"] = 0,
                ["posX"] = 10,
                ["posY"] = 2,
                ["posZ"] = 2,
            }
        );
    }

    [Fact]
    public void AQuickCommandIsHeard()
    {
        Host.Host.Input.Post(InputEvent.KeyDown(Key.LeftControl));
        Host.Step();
        // S goes down and up and Control is released within one frame. Looking at what is held
        // when the frame ends would miss the command.
        foreach (var input in new[] { InputEvent.KeyDown(Key.S), InputEvent.KeyUp(Key.S), InputEvent.KeyUp(Key.LeftControl) })
            Host.Host.Input.Post(input);
        Host.Step();
        AssertHeard(MessageType.SAVE_PROJECT, []);
        Host.Step();
        Assert.False(Host.Host.Input.IsAnythingHeld);
    }

    [Fact]
    public void EventsAreChosenMadeAndTakenAway()
    {
        Tell(MessageType.SET_LAYER, new JObject { ["layerID"] = (int)Layer.EVENT });
        // No waiting for the pipe between the two clicks: the game's clock follows the real one meanwhile.
        ClickOn(new Vector3(6, 2, 4));
        // The first click selects the event and the second makes the pair a double click, so the
        // selection is asked for first below.
        ClickOn(new Vector3(6, 2, 4));
        AssertHeard(MessageType.SELECT_EVENT, new JObject { ["eventID"] = "well" });
        AssertHeard(MessageType.DOUBLE_CLICK_EVENT, new JObject { ["eventID"] = "well" });

        // Lets the time for a double click run out, so that the next click starts a new pair.
        Host.StepSeconds(0.3f);
        ClickOn(new Vector3(12, 1.5f, 4));
        ClickOn(new Vector3(12, 1.5f, 4));
        var asked = AssertHeard(
            MessageType.ADD_EVENT,
            new JObject
            {
                ["posX"] = 12,
                ["posY"] = 2,
                ["posZ"] = 4,
                ["@messageID"] = 1,
            }
        );
        ClickOn(new Vector3(2, 1.5f, 4)); // the answer takes its time
        AssertHeard(MessageType.SELECT_EVENT, new JObject { ["eventID"] = "" });
        Tell(
            MessageType.ADD_EVENT,
            new JObject { ["@messageID"] = asked["@messageID"], ["event"] = networkSerializer.Encode(new TGameMapEvent { id = "fresh" }) }
        );
        AssertHeard(MessageType.SELECT_EVENT, new JObject { ["eventID"] = "fresh" });
        // The answer carries no place. The event was asked for at column 12 but appears at column
        // 2, where the last click fell while the answer was under way.
        Assert.Equal(new Vector3(2, 2, 4), View.terrainEditor.GetEventObject("fresh")!.Transform.LocalPosition);

        Host.Press(Key.Delete);
        AssertHeard(MessageType.DELETE_EVENT, new JObject { ["eventID"] = "fresh" });
        Assert.Null(View.terrainEditor.GetEventObject("fresh"));
    }

    [Fact]
    public void AnotherMapEndsTheChoiceOfAnEventThatItLacks()
    {
        Tell(MessageType.SET_LAYER, new JObject { ["layerID"] = (int)Layer.EVENT });
        Tell(MessageType.SELECT_EVENT, new JObject { ["eventID"] = "well" });
        var other = new TGameMap { events = { new TGameMapEvent { id = "pond" } } };
        _creator.Say(MessageType.LOAD_MAP, networkSerializer.Encode(other));
        Host.Await(() => View.terrainEditor.GetEventObject("pond") != null, "the other map is there");
        // The chosen event went with the old map, so this press must report nothing. A report
        // about "well" would be the first DELETE_EVENT in the queue and would fail the comparison
        // with "pond" at the end.
        Host.Press(Key.Delete);

        Tell(MessageType.SELECT_EVENT, new JObject { ["eventID"] = "pond" });
        Host.Press(Key.Delete);
        AssertHeard(MessageType.DELETE_EVENT, new JObject { ["eventID"] = "pond" });
    }

    [Fact]
    public void AnEventIsMovedTurnedAndScaledByItsHandles()
    {
        Tell(MessageType.SET_LAYER, new JObject { ["layerID"] = (int)Layer.OBJECT });
        ClickOn(new Vector3(6, 2, 4));
        var length = View.gizmo.Transform.LocalScale.X;

        // The handle is gripped at 0.7 of its length and pulled 2 along X. The event goes from 6
        // to 8, so the distance between grip and event is kept.
        Drag(new Vector3(6 + length * 0.7f, 2, 4), new Vector3(8 + length * 0.7f, 2, 4));
        AssertNear(new Vector3(8, 2, 4), HeardPlace(MessageType.MOVE_EVENT));

        Tell(MessageType.SELECT_TOOL, new JObject { ["type"] = 2 });
        // With both legs this long the distance from the centre is exactly the handle length, so
        // the two ends of the drag lie on the ring, a quarter circle apart.
        var corner = length * MathF.Sqrt(0.5f); // elsewhere the rings cross
        Drag(new Vector3(8 - corner, 2, 4 - corner), new Vector3(8 + corner, 2, 4 - corner));
        // The marker starts unturned although the map says 45, so a quarter turn backwards gives 0
        // - 90, which reads as 270.
        AssertNear(new Vector3(0, 270, 0), HeardPlace(MessageType.ROTATE_EVENT));

        Tell(MessageType.SELECT_TOOL, new JObject { ["type"] = 1 });
        // Pulling by one handle length adds 1 to the scale, from 1 to 2. The ratio of the two
        // grips, 1.5 to 0.5, would have given 3.
        Drag(new Vector3(8, 2 + length / 2, 4), new Vector3(8, 2 + length * 1.5f, 4));
        AssertNear(new Vector3(1, 2, 1), HeardPlace(MessageType.SCALE_EVENT));
    }

    [Fact]
    public void ALightIsAddedOnlyByAWholeMessage()
    {
        Tell(MessageType.SHOW_MODEL, new JObject { ["id"] = "LIGHT", ["path"] = new JArray() });
        Assert.Null(View.map.GameObject.Find("LIGHT"));
        Tell(MessageType.SHOW_MODEL, new JObject { ["id"] = "LIGHT", ["path"] = "" });
        Assert.NotNull(View.map.GameObject.Find("LIGHT"));
    }

    [Fact]
    public void WhatMakesNoSenseIsSkipped()
    {
        // The BSON document claims 9 bytes, but the body has 5.
        _creator.Say(MessageType.SET_LAYER, [9, 0, 0, 0, 77]);
        _creator.Say(MessageType.SET_LAYER, [13, 0, 0, 0, 5, (byte)'a', 0, 255, 255, 255, 127, 0, 0]); // 2 GB of bytes
        _creator.Say(MessageType.SET_LAYER, new JObject());
        // A frame length of 2 is less than the 4 bytes that the type takes. The next message is
        // still understood, so the view stays in step with the stream.
        _creator.SayRaw([2, 0, 0, 0, 7, 7]);
        Tell(
            MessageType.UPDATE_TILE,
            new JObject
            {
                ["posX"] = int.MaxValue,
                ["posY"] = 0,
                ["posZ"] = 0,
                ["tileID"] = Sand,
            }
        );
        // Five senseless messages leave four warnings, so one of them is skipped without a word.
        // Tell has already taken its own lines out of the list.
        Assert.Equal(4, Warnings());
        Assert.Equal(Grass, BlockAt(10, 1, 0));

        _creator.Say(MessageType.LOAD_MAP, [255, 255]);
        // 2^30 times 4 is 4,294,967,296 cells, which wraps to 0 in a 32-bit int, so a limit
        // checked on the plain product would let it pass.
        _creator.Say(MessageType.LOAD_MAP, networkSerializer.Encode(new TGameMap { sizeX = 1 << 30, sizeZ = 4 }));
        Host.Await(() => Warnings() == 6, "both maps are refused");
        // After the refusals the blocks are gone but the markers stay. The empty body sent below
        // is what clears the markers.
        Assert.Equal(0, BlockAt(10, 1, 0));
        Assert.NotNull(View.terrainEditor.GetEventObject("well"));

        _creator.Say(MessageType.LOAD_MAP, Array.Empty<byte>());
        Host.Await(() => View.terrainEditor.GetEventObject("well") == null, "the markers are gone");

        int Warnings() => Host.Lines.Count(line => line.StartsWith("warning"));
    }

    [Fact]
    public void AMarkerTakesItsSizeFromAnUpdateButNeverItsTurn()
    {
        var marker = View.terrainEditor.GetEventObject("well")!.Transform;
        // The map gives this event a scaleY of 5, yet its marker starts at 1: loading does not
        // apply the size.
        Assert.Equal(Vector3.One, marker.LocalScale);
        var changed = new TGameMapEvent
        {
            id = "well",
            posX = 9,
            scaleX = 2,
            scaleY = 3,
            scaleZ = 4,
            rotationY = 90,
        };
        Tell(MessageType.UPDATE_EVENT, new JObject { ["event"] = networkSerializer.Encode(changed) });
        Assert.Equal((9, new Vector3(2, 3, 4), Vector3.Zero), (marker.LocalPosition.X, marker.LocalScale, marker.LocalEuler));
    }

    /// <summary>
    /// The pipe name chooses the scene, wherever it stands among the words and even beside one with
    /// two equals signs. Without it no scene is chosen.
    /// </summary>
    [Theory]
    [InlineData("Scene_Creator", "-pipeName=maps")]
    [InlineData("Scene_Creator", "-parentWindow", "4711", "-pipeName=maps", "-x=1=2")]
    [InlineData(null, "-logFile", "/play")]
    public void TheCreatorsWordsAloneChooseTheScene(string? scene, params string[] words) =>
        Assert.Equal(scene, new Engine.Hosting.CommandLine(Options, words).Scene);

    /// <summary>
    /// The pipe closes between two messages, in the middle of a length, and one byte after a length
    /// of -1.
    /// </summary>
    [Theory]
    [InlineData]
    [InlineData(1, 0, 0)]
    [InlineData(255, 255, 255, 255, 1)]
    public void TheViewEndsWithItsCreator(params int[] lastWords)
    {
        _creator.Hang([.. lastWords.Select(word => (byte)word)]);
        Host.Await(() => Host.Host.IsQuitting, "the view ends");
    }

    /// <summary>Two layers of grass, and an event on them.</summary>
    private static TGameMap Meadow()
    {
        var map = new TGameMap
        {
            sizeX = Side,
            sizeY = 20,
            sizeZ = Side,
            events =
            {
                new TGameMapEvent
                {
                    id = "well",
                    posX = 6,
                    posY = 2,
                    posZ = 4,
                    scaleY = 5,
                    rotationY = 45,
                },
            },
        };
        // 40 x 40 x 2 makes 3200 tiles, which fill heights 0 and 1; the event stands on them at
        // height 2.
        for (var cell = 0; cell < Side * Side * 2; cell++)
            map.tiles.Add(new TGameMapTile { tileID = Grass, noticeText = "Keep off the grass, please" });
        return map;
    }

    /// <summary>
    /// A cell without a block counts as 0, the same number that reports a removal.
    /// </summary>
    private static int BlockAt(int x, int y, int z) => View.map.GetBlock(x, y, z).block?.blockId ?? 0;

    private static Vector2 ScreenPlace(Vector3 place)
    {
        var at = View.camera.GetComponent<Camera>()!.WorldToScreen(place);
        return new Vector2(at.X, at.Y);
    }

    /// <summary>
    /// Places go to the screen and back on their way through the mouse, so results may be off by up
    /// to 0.1.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.1f, $"{actual} is not {expected}.");

    private void ClickOn(Vector3 place) => Host.Click(ScreenPlace(place));

    private void Drag(Vector3 from, Vector3 to)
    {
        var (start, end) = (ScreenPlace(from), ScreenPlace(to));
        Host.Host.Input.Post(InputEvent.MouseMove(start));
        Host.Host.Input.Post(InputEvent.MouseDown(start));
        Host.Step();
        Host.Host.Input.Post(InputEvent.MouseMove(end));
        Host.Step();
        Host.Host.Input.Post(InputEvent.MouseUp(end));
        Host.Step();
    }

    /// <summary>Says something, and waits until it was heard: a last word of no meaning comes after it.</summary>
    private void Tell(MessageType type, JObject data)
    {
        _creator.Say(type, data);
        // The pipe keeps its order, so the complaint about this word proves that the message
        // before it was handled. The tool stays as it was, which lets Tell send SELECT_TOOL
        // itself.
        _creator.Say(MessageType.SELECT_TOOL, new JObject { ["type"] = "heard" });
        var heard = Host.Lines.Count(IsHeard);
        Host.Await(() => Host.Lines.Count(IsHeard) > heard, $"{type} is heard");
        Host.Lines.RemoveAll(IsHeard);

        static bool IsHeard(string line) => line.Contains("'type' is no number");
    }

    private JObject AssertHeard(MessageType type, JObject expected)
    {
        JObject? heard = null;
        Host.Await(() => (heard = _creator.Heard(type)) != null, $"{type} is reported");
        // The order of the properties does not matter here, but an extra property or 2.0 in place
        // of 2 does.
        Assert.True(JToken.DeepEquals(expected, heard), $"{heard} is not {expected}.");
        return heard!;
    }

    private Vector3 HeardPlace(MessageType type)
    {
        JObject? heard = null;
        Host.Await(() => (heard = _creator.Heard(type)) != null, $"{type} is reported");
        return new Vector3((float)heard!["x"]!, (float)heard["y"]!, (float)heard["z"]!);
    }
}
