/*
 * Drives WorldClient and EdgeClient against Peers on a VirtualNetwork and checks what callbacks,
 * listeners and the GameFront get to hear. The network moves on the host's Stepping event, so
 * tests step the host until something has arrived; what they assert right after a call has
 * happened within that call. One listener on both clients writes their events into _events, in the
 * order they come. Connect empties that list, and KeepAlive lets time pass without the client
 * giving up a silent world server.
 */
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Network;

public sealed class ClientTests : IDisposable
{
    /// <summary>
    /// A test that needs a server of another kind listens on a port of its own, as the faults do on
    /// 3.
    /// </summary>
    private const int WorldPort = 1,
        EdgePort = 2;

    private readonly TestHost _host = new();
    private readonly VirtualNetwork _network = new();
    private readonly List<string> _events = [];
    private readonly WorldClient _world;
    private readonly EdgeClient _edge;
    /// <summary>
    /// These are not readonly because the factories given to Listen read the field when a
    /// connection is opened. A Peer put here before a reconnect is the one that the client meets.
    /// </summary>
    private Peer _server = new(),
        _edgeServer = new();

    /// <summary>
    /// xUnit makes a new instance for each test and each row of a theory, so all of this is set up
    /// anew before each of them.
    /// </summary>
    public ClientTests()
    {
        _host.Stepping += _network.Step;
        _network.Listen(WorldPort, () => _server);
        _network.Listen(EdgePort, () => _edgeServer);
        // The connector is static, so it must be replaced by this instance's network before a
        // client connects.
        Client.Connector = _network;
        _world = WorldClient.Get();
        _edge = EdgeClient.Get();
        // An event with a packet is noted as "SOCKET_GOT_PACKET RecommendNameResult", one without
        // by its type alone. The first argument is read in either case, so an event without
        // arguments would throw here.
        var listener = new Listener(e => _events.Add(e.args[0] is Packet packet ? $"{e.type} {packet.type}" : $"{e.type}"));
        _world.AddListener(listener);
        _edge.AddListener(listener);
        new GameObject("scene").AddComponent<Pump>();
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ARequestEndsWithItsReplyAndTheListenersHearItToo()
    {
        Connect();
        var front = new Front();
        GameFront.Current = front;
        var spinner = new GameObject("spinner");
        // It starts switched off, so that finding it active below proves that the request switched
        // it on.
        spinner.SetActive(false);
        Packet? reply = null;
        _world.SendPacket(
            new RecommendName(),
            packet =>
            {
                _events.Add("callback");
                reply = packet;
            },
            withLoading: true,
            spinner
        );
        // This one has no callback and goes out with id 0, while the request before it got id 1.
        _world.SendPacket(new TrackScene { name = "Scene_Lobby" });
        Assert.True(front.IsLoading && spinner.ActiveSelf);

        _host.StepUntil(() => _server.Received.Count == 2, "both packets arrived");
        Assert.Equal(
            [(1ul, Packet.Type.RecommendName), (0ul, Packet.Type.TrackScene)],
            _server.Received.Select(packet => (packet.id, packet.type))
        );
        Assert.Equal("Scene_Lobby", _server.Received[1].Get<TrackScene>()!.name);

        // The id ties the reply to the request; the callback, the loading cover and the spinner
        // all hang on it.
        _server.Send(new RecommendName.Result { name = "Pebble" }, id: 1);
        _host.StepUntil(() => reply != null, "the reply came");
        Assert.Equal("Pebble", reply!.Get<RecommendName.Result>()!.name);
        Assert.False(front.IsLoading || spinner.ActiveSelf);
        // The callback runs first, and the listeners get the same packet after it.
        Assert.Equal(["callback", "SOCKET_GOT_PACKET RecommendNameResult"], _events);
    }

    [Fact]
    public void ARequestWithoutAReplyEndsAfterFifteenRealSeconds()
    {
        // It starts as a packet, so that the null below can only come from the callback.
        Packet? reply = new();
        _world.SendPacket(new RecommendName(), packet => reply = packet);
        Assert.Null(reply); // at once, while there is no connection

        Connect();
        var replies = new List<Packet?>();
        _world.SendPacket(new RecommendName(), replies.Add);
        // With game time standing still, the request must still run out. The limit lies between
        // 14.9 and 15.1 seconds, and the pings in KeepAlive hold the connection open meanwhile, as
        // a silent server is given up after 15 seconds too.
        Hubbub.Engine.Hosting.Time.Scale = 0; // a paused match
        KeepAlive(14.9f);
        Assert.Empty(replies);
        KeepAlive(0.2f);
        Assert.Equal([null], replies);

        // The reply is too late for its callback, which has already had its null and must not run
        // twice. The listeners still hear it.
        _server.Send(new RecommendName.Result(), id: 2);
        KeepAlive(1);
        Assert.Single(replies);
        Assert.Contains("SOCKET_GOT_PACKET RecommendNameResult", _events);
    }

    /// <summary>The player may put the same hat on many times, also when the server has dropped that request once.</summary>
    [Fact]
    public void WhatTheServerNeverAnswersIsAskedAnewAfterAMinute()
    {
        Connect();
        // The tries fall at 0, 25 and 50 seconds. Each comes after the previous request has run
        // out at 15 seconds, yet only the first reaches the server.
        for (var tries = 0; tries < 3; tries++)
        {
            _world.SendPacket(new UseCashItem { itemID = 7 }, static _ => { });
            KeepAlive(25);
        }
        Assert.Single(_server.Received, static packet => packet.type == Packet.Type.UseCashItem);
        // This is second 75, more than a minute after the request that was sent but only 25
        // seconds after the last try. It goes out, so a try that was held back does not start the
        // minute anew.
        _world.SendPacket(new UseCashItem { itemID = 7 }, static _ => { });
        KeepAlive(1);
        Assert.Equal(2, _server.Received.Count(static packet => packet.type == Packet.Type.UseCashItem));
    }

    /// <summary>After another one, a hat is put on anew, whatever became of the first request. What was bought or made is not had twice.</summary>
    [Theory]
    [InlineData(Packet.Type.UseCashItem, false, 3), InlineData(Packet.Type.UseCashItem, true, 3)]
    [InlineData(Packet.Type.BuyCashItem, false, 2), InlineData(Packet.Type.BuyCashItem, true, 2)]
    [InlineData(Packet.Type.CreateCustomMap, false, 2), InlineData(Packet.Type.CreateCustomMap, true, 2)]
    public void AfterAnotherRequestOfItsKindOnlyAHatIsAskedForAgain(Packet.Type type, bool isLate, int sent)
    {
        Connect();
        Ask(7);
        // After 16 seconds the request has run out, and then its answer comes after all. The third
        // request still falls within the minute, and the expected counts are the same as without
        // this detour.
        if (isLate)
        {
            KeepAlive(16);
            _server.Send(new UseCashItem.Result(), id: 1);
            KeepAlive(1);
        }
        Ask(8);
        // This equals the first request, with another one in between. A hat is sent again, which
        // makes 3; a purchase or a new map is held back, which leaves 2.
        Ask(7);
        KeepAlive(1);
        Assert.Equal(sent, _server.Received.Count(packet => packet.type == type));

        // The item goes into the packet's content, so that two calls with the same number make
        // equal requests and 7 and 8 make different ones.
        void Ask(int item) =>
            _world.SendPacket(
                type switch
                {
                    Packet.Type.BuyCashItem => new BuyCashItem { itemID = item },
                    Packet.Type.CreateCustomMap => new CreateCustomMap { name = $"Attic {item}" },
                    _ => new UseCashItem { itemID = item },
                },
                static _ => { }
            );
    }

    [Fact]
    public void AGiftToTheClanMayBeAnsweredByTheHistoryThatAllMembersGet()
    {
        Connect();
        var replies = new List<Packet?>();
        for (var gifts = 1; gifts <= 2; gifts++)
        {
            _world.SendPacket(new ClanDonate { gameMoney = 500 }, replies.Add);
            _host.StepUntil(() => _server.Received.Count == gifts, "the gift arrived");
            // It is sent without the id of a request and must end the waiting one nonetheless.
            _server.Send(new ClanDonateHistory());
            // The second gift equals the first and follows at once. It is let through because the
            // first has been answered; otherwise the server would never count two.
            _host.StepUntil(() => replies.Count == gifts, "the answer came");
        }
        Assert.All(replies, Assert.NotNull);
    }

    /// <summary>Who asked always hears how it ended; a bare request is forgotten, but not what it shows.</summary>
    [Fact]
    public void AReconnectEndsWhatWasAskedFor()
    {
        Connect();
        var front = new Front();
        GameFront.Current = front;
        // A bare callback is dropped at the reconnect without a call, so "callback" must not turn
        // up in the events. Its loading cover has to go all the same.
        _world.SendPacket(new RecommendName(), _ => _events.Add("callback"), withLoading: true);
        // Ask promises more than SendPacket: at the reconnect onReply gets null, and then onEnd
        // runs.
        _world.Ask<RecommendName.Result>(
            new RecommendName(),
            onReply: reply => _events.Add(reply == null ? "no reply" : "reply"),
            onEnd: () =>
            {
                _events.Add("end");
                _world.SendPacket(new TrackScene()); // which nobody hears yet
            }
        );
        // The new peer must be in place before Connect, or the old one would be handed out again.
        _server = new Peer();
        _world.Connect("server", WorldPort);
        // No step lies between, so the requests are ended inside Connect itself.
        Assert.Equal(["no reply", "end"], _events);
        Assert.False(front.IsLoading);
        _host.StepUntil(() => _world.connected, "the world client connected");
        // This goes past the fifteen seconds of the old requests, to show that none of them ends a
        // second time.
        KeepAlive(16);
        Assert.Equal(["no reply", "end", "SOCKET_CONNECTED"], _events);
    }

    [Theory]
    [InlineData(true, "AlertServerDisconnected"), InlineData(false, "AlertLoginFailed")]
    public void WhoWaitsBehindACoverIsToldOnceThatNoReplyComes(bool reconnects, string word)
    {
        Connect();
        var front = new Front();
        GameFront.Current = front;
        _world.HandleSignedIn();
        KeepAlive(6);
        // Only this request has a cover, so only its end is told to the player. The one after it
        // ends without a word, which keeps the alerts at one.
        _world.Ask<AddFriend.Result>(new AddFriend(), withLoading: true, onReply: static _ => { });
        _world.Ask<GetFriends.Result>(new GetFriends());
        // After 16 seconds the request has run out by itself, with the alert for a failed request.
        // Without the wait it is the reconnect that ends it, with the alert for a lost server. The
        // reconnect that follows in the first case must not add a second alert.
        if (!reconnects)
            KeepAlive(16);
        _server = new Peer();
        Assert.True(_world.TryReconnect());
        Assert.Equal((false, word), (front.IsLoading, Assert.Single(front.Alerts)));
    }

    [Theory]
    [InlineData(8, "SOCKET_CONNECTED"), InlineData(21, "SOCKET_CONNECT_FAILED")]
    public void AServerThatStartsAgainIsWaitedFor(float seconds, string outcome)
    {
        Connect();
        _world.HandleSignedIn();
        KeepAlive(6);
        _events.Clear();
        // From here on attempts to connect are refused, until the port is listened on again.
        _network.Refuse(WorldPort);
        Assert.True(_world.TryReconnect());
        // After 8 seconds the client is still trying and finds the server within the next two.
        // After 21 it has given up, and the server's return changes nothing. The refusals in
        // between raise no event, so a single outcome is expected.
        _host.StepSeconds(seconds);
        // The factory stores the peer it makes, so that _server is the one of the latest
        // connection.
        _network.Listen(WorldPort, () => _server = new Peer());
        _host.StepSeconds(2);
        Assert.Equal([outcome], _events);
    }

    [Fact]
    public void ANetworkThatWasSilentIsNoticedWhenItIsBack()
    {
        Connect();
        _world.HandleSignedIn();
        KeepAlive(6);
        _events.Clear();
        var delay = _network.Delay;
        // Sixty seconds is longer than the whole test, so an attempt made now hangs without being
        // refused.
        _network.Delay = 60;
        Assert.True(_world.TryReconnect());
        // An attempt is given up after 10 seconds without an answer. By second 11 the hanging one
        // is over, and a later one, made with the short delay, connects within the next three
        // seconds. A client that clung to its first attempt would miss them.
        _host.StepSeconds(11);
        _network.Delay = delay;
        _host.StepSeconds(3);
        Assert.Equal(["SOCKET_CONNECTED"], _events);
    }

    [Fact]
    public void PingsComeBackAndSetTheClock()
    {
        _edge.Connect("server", EdgePort);
        _host.StepUntil(() => _edge.connected, "the edge client connected");
        Connect();
        // Until a ping has come, the client gives the machine's own clock and says that it does
        // not know the server's.
        var now = (_host.Calendar.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;
        Assert.Equal((now, false), (_world.serverTime, _world.knowsServerTime));

        _edgeServer.Send(new Ping { time = 1000, latency = 40 }); // far off: taken as it is
        _world.SendPacket(new TrackScene());
        _host.StepUntil(() => _edgeServer.Received.Count > 0, "the ping came back");
        // Rounding takes away the fraction of a second that has passed since the ping.
        Assert.Equal((40u, 1000), (_edge.latency, Math.Round(_edge.serverTime)));
        Assert.Equal(1000, _edgeServer.Received[0].Get<Ping>()!.time);
        Assert.Contains("EDGE_PING_UPDATED Ping", _events);

        var estimate = _edge.serverTime;
        // Only the first value is usable. With an estimate of 1000, the ping of 1004 gives the
        // mean, 1002; had one of the others been taken, the clock would be far from that. The
        // tolerance covers the ten steps.
        foreach (var time in new[] { estimate + 4, 0, double.NaN, double.PositiveInfinity, -1, 1e300 })
            _edgeServer.Send(new Ping { time = time });
        _host.Step(10);
        Assert.Equal(estimate + 2, _edge.serverTime, 0.2); // close by: the mean; and no number leaves it alone
        // Pings raise their own event and are not handed to listeners as packets.
        Assert.DoesNotContain(_events, e => e.Contains("SOCKET_GOT_PACKET"));
    }

    [Fact]
    public void AMatchsTimeStandsStillDuringAPause()
    {
        // The result tells whether the state has changed, so pausing a second time gives false.
        Assert.True(_edge.OnPauseServerTime(true, 0));
        Assert.False(_edge.OnPauseServerTime(true, 0));
        var paused = _edge.ServerTimeAndPause;
        _host.StepSeconds(3);
        Assert.Equal(paused, _edge.ServerTimeAndPause);
        // The 3 is the length of the pause, which is taken off the running time. Paused at 100 and
        // resumed at 103, the match goes on from 100.
        Assert.True(_edge.OnPauseServerTime(false, 3));
        Assert.Equal(paused, _edge.ServerTimeAndPause, 0.1);
        // This forgets the pauses, and both clocks agree again. They can be compared exactly
        // because no step lies between the two reads.
        _edge.ResetPauseData();
        Assert.Equal(_edge.serverTime, _edge.ServerTimeAndPause);
    }

    [Theory]
    [InlineData(MoveForm.Message)]
    [InlineData(MoveForm.Table)]
    [InlineData(MoveForm.ShortTable)]
    public void MovesReachOnlyTheirListenerAndLeaveNothingBehind(MoveForm form)
    {
        _edge.moveForm = form;
        _edge.Connect("server", EdgePort);
        _host.StepUntil(() => _edge.connected, "connected");
        _events.Clear();
        // The values are copied out because the client uses its UnitMove objects again; a listener
        // that kept the object would later find another move in it.
        var moves = new List<(long, float)>();
        var objects = new HashSet<UnitMove>();
        _edge.unitMoveListener += move =>
        {
            moves.Add((move.unitID, move.posX));
            objects.Add(move);
        };
        for (var i = 1; i <= 5; i++)
        {
            // The server sends back what the client sent, and one that would poison every position.
            _edge.SendUnitMove(new UnitMove { unitID = i, posX = i == 3 ? 0 : i * 0.5f });
            // The server gets this one and returns it, but the client drops it, so unit 9 must not
            // appear among the moves.
            _edge.SendUnitMove(new UnitMove { unitID = 9, posX = float.NaN });
            _host.StepUntil(() => _edgeServer.Received.Count == i * 2, "the move arrived");
            foreach (var packet in _edgeServer.Received[^2..])
                _edgeServer.Link!.Send(new FrameWriter(Frame.DefaultKey).Write(packet));
            _host.StepUntil(() => moves.Count == i, "the move came back");
        }
        // The third move has posX 0, after one with 1. Were anything left in a reused object, the
        // 1 would show up here.
        Assert.Equal([(1, 0.5f), (2, 1f), (3, 0f), (4, 2f), (5, 2.5f)], moves);
        // Five moves came in at most two objects.
        Assert.InRange(objects.Count, 1, 2);
        // Moves go to unitMoveListener alone and are not raised as general events as well.
        Assert.Empty(_events);
    }

    [Fact]
    public void ListenersMayCloseConnectAndSendFromInsideAnEvent()
    {
        Connect();
        // It speaks as soon as it is connected to, so the new connection has a sound of its own to
        // deliver.
        var second = new Peer { Opened = peer => peer.Send(new PlaySound { soundID = "second" }) };
        var heard = new List<string?>();
        _world.AddListener(
            new Listener(e =>
            {
                // Close in the branch below raises this event, so the new connection is begun
                // while the listener is still inside the first sound.
                if (e.type == GameEventType.SOCKET_DISCONNECTED)
                    _world.Connect("server", WorldPort);
                if (e.type == GameEventType.SOCKET_CONNECTED)
                    _world.SendPacket(new TrackScene { name = "again" });
                if (e.args[0] is not Packet { type: Packet.Type.PlaySound } packet)
                    return;
                heard.Add(packet.Get<PlaySound>()!.soundID);
                // Only the first sound closes the connection; otherwise the second would close the
                // new one too.
                if (heard.Count == 1)
                    _world.Close();
            })
        );
        // Both sounds are on their way before a step is made, so the second is still waiting when
        // the first closes the connection. It must be dropped and not be heard on the new one. The
        // second peer takes the field before the client comes back.
        foreach (var sound in new[] { "first", "of the old connection" })
            _server.Send(new PlaySound { soundID = sound });
        (_server, var first) = (second, _server);

        _host.StepUntil(() => second.Received.Count > 0, "the client was back");
        _host.Step(10);
        Assert.True(first.IsClosed);
        Assert.Equal("again", second.Received[0].Get<TrackScene>()!.name);
        Assert.Equal(["first", "second"], heard);
    }

    [Fact]
    public void TheServerIsNotToBlameWhenTheMachineHasSlept()
    {
        Connect();
        // The clock jumps an hour without a step being made. That hour must not count as silence:
        // the client holds on for 10 seconds more and gives up only by 16, past its limit of 15.
        _host.Calendar.Advance(3600);
        _host.StepSeconds(10);
        Assert.True(_world.connected);
        _host.StepSeconds(6);
        Assert.False(_world.connected);
    }

    /// <summary>What a server can do wrong; what the game hears of it, in which time, and what the log says.</summary>
    public static TheoryData<string, Action<Peer>?, string, float, string> Faults =>
        new()
        {
            { "refuses", null, "SOCKET_CONNECT_FAILED", 1, "Connection refused" },
            { "never answers", peer => { }, "SOCKET_CONNECT_FAILED", 11, "no answer within 10 seconds" },
            { "accepts and closes", peer => peer.Link!.Close(), "SOCKET_CONNECTED, SOCKET_DISCONNECTED", 1, "the server closed it" },
            {
                "falls silent",
                peer => peer.Send(new Ping { time = 5 }),
                "SOCKET_CONNECTED, SOCKET_DISCONNECTED",
                16,
                "no ping for 15 seconds"
            },
            {
                "sends a negative length",
                peer => peer.SendRaw("FFFFFFFF00"),
                "SOCKET_CONNECTED, SOCKET_DISCONNECTED",
                1,
                "A frame cannot have -1 bytes"
            },
            {
                "sends another protocol",
                peer => peer.SendRaw("485454502F312E31"),
                "SOCKET_CONNECTED, SOCKET_DISCONNECTED",
                1,
                "A frame cannot have"
            },
            { "stops within a frame", peer => peer.SendRaw("0000100000"), "SOCKET_CONNECTED, SOCKET_DISCONNECTED", 16, "no ping" },
            {
                "closes within a frame",
                peer =>
                {
                    // More bytes are announced than follow, so the client is still waiting for the
                    // rest when the connection ends.
                    peer.SendRaw("0000100000");
                    peer.Link!.Close();
                },
                "SOCKET_CONNECTED, SOCKET_DISCONNECTED",
                1,
                "the server closed it"
            },
            {
                "says why and closes",
                peer =>
                {
                    // The close follows at once, yet the alert must be heard before the
                    // disconnect, or the player would not learn the reason.
                    peer.Send(new Alert { text = "Maintenance until 10:00" });
                    peer.Link!.Close();
                },
                "SOCKET_CONNECTED, SOCKET_GOT_PACKET Alert, SOCKET_DISCONNECTED",
                1,
                "the server closed it"
            },
            {
                "sends nothing but garbage",
                peer =>
                {
                    // One unreadable frame is skipped, as the last fault shows, but a hundred with
                    // nothing readable among them end the connection.
                    for (var i = 0; i < 100; i++)
                        peer.SendRaw("00000003FFFFFF");
                },
                "SOCKET_CONNECTED, SOCKET_DISCONNECTED",
                1,
                "The server sends what nobody can read."
            },
            {
                "sends numbers that are none",
                peer =>
                {
                    // These can be read but hold no usable number. They are dropped one by one
                    // and, unlike garbage, do not end the connection.
                    for (var i = 0; i < 100; i++)
                        peer.Send(new UnitKnockbacked3D { velX = float.NaN });
                    // Hearing this sound proves that the connection has outlived what came before
                    // it.
                    peer.Send(new PlaySound());
                },
                "SOCKET_CONNECTED, SOCKET_GOT_PACKET PlaySound",
                1,
                "A UnitKnockbacked3D was dropped"
            },
            {
                "says what only newer games know",
                peer =>
                {
                    // A type this game does not know is skipped without counting as garbage, so
                    // even a hundred of them leave the connection open.
                    for (var i = 0; i < 100; i++)
                        peer.SendRaw("000000034DA95E"); // 500
                    peer.Send(new PlaySound());
                },
                "SOCKET_CONNECTED, SOCKET_GOT_PACKET PlaySound",
                1,
                "500 is no member of Packet.Type."
            },
            {
                "sends a frame of garbage",
                peer =>
                {
                    // The client finds the start of the next frame again after both of these,
                    // since the sound behind them is heard.
                    peer.SendRaw("00000003FFFFFF" + "00000000");
                    peer.Send(new PlaySound());
                },
                "SOCKET_CONNECTED, SOCKET_GOT_PACKET PlaySound",
                1,
                "Failed to deserialize packet."
            },
        };

    [Theory, MemberData(nameof(Faults))]
    public void WhateverAServerDoesThereIsAWayOn(string fault, Action<Peer>? act, string events, float seconds, string line)
    {
        const int faultyPort = 3;
        // Where there is no act, nobody listens on the port and the connection is refused.
        if (act != null)
            _network.Listen(faultyPort, () => new Peer { Opened = act });
        // This lies far beyond the 10 seconds that the client waits for an answer.
        if (fault == "never answers")
            _network.Delay = 100;
        _world.Connect("server", faultyPort);
        // The events must match in full and in order before the time given in the row is up, such
        // as 16 seconds for a silence that is noticed after 15.
        _host.StepUntil(() => string.Join(", ", _events) == events, $"the game heard: {events}", seconds);
        _host.StepSeconds(1);
        Assert.Equal(events, string.Join(", ", _events)); // and nothing more
        Assert.Contains(_host.Lines, entry => entry.Contains(line));

        // The short delay must be back before Connect, which then proves that the client is usable
        // after each of the faults.
        _network.Delay = 0.03;
        Connect();
    }

    [Fact]
    public void ABrokenConnectionIsNoticedAtOnce()
    {
        Connect();
        _server.Send(new PlaySound());
        // The sound sent just before is lost with the connection, and the client needs two steps
        // to notice, not the 15 seconds of a silent server.
        _network.Break();
        _host.Step(2);
        Assert.Equal(["SOCKET_DISCONNECTED"], _events);
    }

    /// <summary>
    /// Connects the world client to the current _server and empties _events, so that a test sees
    /// only what comes afterwards. Events noted earlier, those of the edge client too, are gone.
    /// </summary>
    private void Connect()
    {
        _world.Connect("server", WorldPort);
        Assert.False(_world.connected); // in the background
        _host.StepUntil(() => _world.connected, "the world client connected");
        _events.Clear();
    }

    /// <summary>
    /// Lets the time pass in pieces of at most 5 seconds with a ping before each, well under the 15
    /// seconds of silence that end a connection. For 16 seconds that makes 5, 5, 5 and 1, with four
    /// pings. It serves the world client only.
    /// </summary>
    private void KeepAlive(float seconds)
    {
        for (; seconds > 0; seconds -= 5)
        {
            _server.Send(new Ping { time = 1 });
            _host.StepSeconds(Math.Min(seconds, 5));
        }
    }
}
