/*
 * Follows a signed-in player from the lobby towards a room, through refusals, timeouts, lost
 * connections and maps that fail to load. The constructor signs up and taps through to the lobby,
 * where the tests call GameManager directly or dispatch packets as if a server had sent them.
 * Results are read from the alert on screen, the current scene and the packets sent. Time passes
 * just when a test steps the host, so limits in seconds are measured in stepped time.
 */
using network;

namespace Hubbub.Game.Tests.Session;

/// <summary>In the lobby: what servers answer, and the way to a room and back.</summary>
public sealed class RoomDoorTests : IDisposable
{
    private readonly SignInWorld _world = new();

    public RoomDoorTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
    }

    private static GameManager Game => GameManager.Get();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EveryAnswerIsJudgedAndTheServersWordsAreShownWhereTheyHelp()
    {
        // Negative statuses are failures, the others successes. Status 2 succeeds without showing
        // its message, and -2 puts the client's own localized text in place of the server's.
        foreach (
            var (status, message, shown, isSuccess) in new[]
            {
                (0, "Well done.", "Well done.", true),
                (2, "Nothing new.", null, true),
                (-3, "", null, false),
                (-5, "No.", "No.", false),
                (-2, "No money.", LocalizerUtility.L("-2_Extended"), false),
            }
        )
        {
            // The tuple is evaluated from left to right, so the alert is read after
            // HandleCommonStatus has had its chance to show one.
            Assert.Equal((status, isSuccess, shown), (status, Game.HandleCommonStatus(status, message), SignInWorld.Alert));
            // An alert left open would be taken for the answer to the next status.
            Game.HideAllPopups<Popup_Alert>();
        }
        var heard = new List<object?>();
        Game.AddListener(
            new Core.Listener(e =>
            {
                if (e.type == GameEventType.SHOW_SHOP)
                    heard.Add(e.args[0]);
            })
        );
        Game.HandleCommonStatus(-2, "No money.", alertCallback: status => heard.Add(status));
        _world.Click("Yes");
        // The callback gets the status first; the shop is then asked for with argument 4.
        Assert.Equal([-2, 4], heard);
    }

    [Fact]
    public void AModeIsExplainedBeforeAJoinUntilThePlayerHasSaidYes()
    {
        var joins = 0;
        // Counts join requests as the client sends them, so no room needs to exist.
        EdgeClient.Get().sendCallback = packet => joins += packet.type == Packet.Type.JoinRoom ? 1 : 0;
        var listed = new TRoomStub { id = 987654, mode = RoomMode.ZOMBIE_INFECTION };
        // A "No" sends nothing and is not remembered, so the second round asks again. After "Yes"
        // the last join goes out without a question, bringing the count to 2.
        foreach (var (answer, expected) in new[] { ("No", 0), ("Yes", 1) })
        {
            Game.JoinRoom(listed, "");
            Assert.StartsWith("<Zombie Infection>\n", SignInWorld.Alert);
            _world.Click(answer);
            Assert.Equal(expected, joins);
        }
        Game.JoinRoom(listed, "");
        Assert.Equal(2, joins);
    }

    /// <summary>
    /// The stored purchase is dated from midnight UTC of the host's clock. Sixty seconds after it
    /// counts as today and leaves 0 of 1; sixty seconds before it belongs to yesterday and leaves 1
    /// of 1.
    /// </summary>
    [Theory]
    [InlineData(60, "0 of 1"), InlineData(-60, "1 of 1")]
    public void OnlyTodaysPurchasesOfStaminaCount(int secondsAfterMidnight, string left)
    {
        Game.myPlayer!.bag.Add(
            new TItem
            {
                dataID = ItemIDs.DAILY_BUY_ITEM_STAMINA,
                param2 = 2,
                untilAt = (uint)(
                    Utility.ToSeconds(_world.Host.Host.Options.TimeProvider.GetUtcNow().UtcDateTime.Date) + secondsAfterMidnight
                ),
            }
        );
        Game.ShowPopupCheckCurrency(ItemIDs.DAILY_BUY_ITEM_STAMINA);
        Assert.EndsWith(left, Game.GetPopup<Popup_BuyItem>()!.txtDesc2.Text);

        Game.myPlayer!.bag[^1].untilAt = 0; // as after midnight
        // The popup is still open, so this checks that it rewrites its text on the event and not
        // just when it is shown.
        Game.DispatchEvent(GameEventType.CHANGE_DAY);
        Assert.EndsWith("1 of 1", Game.GetPopup<Popup_BuyItem>()!.txtDesc2.Text);
    }

    [Fact]
    public void APacketWithoutItsPayloadDoesNothing()
    {
        // Goes through the whole enum, so a newly added packet type is covered without a change
        // here.
        foreach (var type in Enum.GetValues<Packet.Type>())
            WorldClient.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, new Packet { type = type });
        _world.Host.StepSeconds(1);
        Assert.Null(SignInWorld.Alert);
        Assert.True(Game.scene is Core.BareScene && WorldClient.Get().signedIn);
    }

    [Fact]
    public void AJoinTimesOutOnlyWhileItHasNoAnswer()
    {
        Game.JoinRoom(123456);
        _world.Click("OK"); // there is no such room
        _world.Host.StepSeconds(10);

        // This peer answers whatever it gets with a Ping, so the connection stays lively while the
        // join itself gets no answer.
        _world.Network.Listen(1, () => new Network.Peer { Got = (peer, _) => peer.Send(new Ping { time = 1 }) });
        EdgeClient.Get().Connect("server", 1);
        _world.Host.StepUntil(() => EdgeClient.Get().connected, "the silent server was there");
        // The silent server will not answer a login, so the client is told by hand that it is
        // signed in.
        EdgeClient.Get().HandleSignedIn();
        Game.JoinRoom(123456);
        _world.Host.StepSeconds(10);
        Assert.Null(SignInWorld.Alert); // the limit of the first join has passed
        // Sixteen seconds after the second join the alert is there, and after ten it was not, so
        // the limit lies between the two.
        _world.Host.StepSeconds(6);
        Assert.Equal(LocalizerUtility.L("AlertJoinFailed"), SignInWorld.Alert);
    }

    /// <summary>The player is back at the start by then, or signed in anew, and thinks of something else.</summary>
    [Fact]
    public void AMapThatComesAfterALossLeadsToNoRoom()
    {
        var (knowsServer, isOver) = (false, false);
        using var web = new TestWebServer { Files = { ["live/status.json"] = """{"version":1}"""u8.ToArray() } };
        ServerAddresses.Content = web.Address;
        AssetBundleManager.Get().FetchStatus((_, _, _) => knowsServer = true);
        _world.Host.Await(() => knowsServer, "the client knew the server");
        web.Pause();
        // Drops the status request, so that the wait below ends with the request for the map.
        web.Requests.Clear();
        Game.JoinRoom(new TRoomStub { id = 5, mapID = 1 }, "");
        // Its callback is the sign that the room's own download has ended too, which the test
        // could not see otherwise.
        AssetBundleManager.Get().DownloadAndLoad("Map_town", (_, _, _) => isOver = true); // waits for the first one
        _world.Host.Await(() => !web.Requests.IsEmpty, "the map was asked for");
        ServerAddresses.Content = null;
        _world.Network.Break();
        _world.Host.StepUntil(() => Game.scene is Scene_Login && EdgeClient.Get().signedIn, "the player was signed in again", 30);
        web.Resume();
        _world.Host.Await(() => isOver, "the map had failed to come");
        Assert.Null(SignInWorld.Alert);
    }

    /// <summary>A map that is not there, and a field that never comes.</summary>
    [Theory]
    [InlineData(123456)]
    [InlineData(1)]
    public void ARoomThatCannotBeEnteredLeadsBackToTheLobby(int map)
    {
        // Puts the loading popup up as a real join would, so the last assertion shows that it is
        // taken down again.
        Game.ShowLoading_F();
        EdgeClient
            .Get()
            .DispatchEvent(
                GameEventType.SOCKET_GOT_PACKET,
                Packet.For(
                    new JoinRoom.Result
                    {
                        room = new TRoom { id = 5, mapID = map },
                    },
                    0
                )
            );
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player read why", 30);
        Assert.StartsWith("Failed to download map.", SignInWorld.Alert);
        _world.Click("OK");
        _world.Host.StepUntil(() => Game.room == null && Game.scene is Core.BareScene, "the player was back in the lobby");
        _world.Host.StepSeconds(1);
        Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Loading>());
    }
}
