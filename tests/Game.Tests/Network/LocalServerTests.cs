/*
 * Runs the local server from the outside, through clients that sign in, choose names and keep
 * connections open. All tests but the last play against a TestWorld, whose network and time the
 * test drives itself; the last opens a TcpServer and waits on real sockets. A client signs in at
 * the world server first, and the LoginResult that it gets there is what it then shows to the edge
 * server. Raw Peer connections stand in for clients that misbehave, beside a normal player who
 * must not notice them.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.LocalServer;
using network;

namespace Hubbub.Game.Tests.Network;

public sealed class LocalServerTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so no two tests share this folder. Dispose
    /// deletes it after the test method has returned, when the servers that the method holds in
    /// using variables are already disposed.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("hubbub-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ANewPlayerChoosesANameAndFindsEverythingAgainAfterARestart()
    {
        using var world = new TestWorld(_folder);
        var player = world.Join();
        var guest = player.SignIn();
        Assert.Equal((0, false), (guest.status, guest.didSignup));
        var suggested = player.Ask<RecommendName.Result>(player.World, new RecommendName()).name;
        // The spaces around the name must not survive: the answer has to carry the name exactly as
        // it was suggested.
        Assert.Equal(suggested, player.Ask<Signup.Result>(player.World, new Signup { name = $" {suggested} " }).player!.@public!.name);
        Assert.Equal((0, 1), (player.EnterEdge(guest).status, player.EnterEdge(guest).serverID));

        var item = guest.player!.privateBag!.items[0];
        player.World.SendPacket(new LockCashItem { itemID = item.id, locked = true });
        Assert.True(player.Await<CashItemUpdated>().titem!.locked);

        // What follows can only come from what was saved in _folder: the chosen name, the player's
        // id, the lock on the item, the gold and the currencies.
        world.RestartServer();
        var known = player.SignIn(guest.snsID);
        Assert.Equal((true, suggested, guest.player.id), (known.didSignup, known.player!.@public!.name, known.player.id));
        Assert.True(known.player.privateBag!.items[0].locked);
        Assert.Equal(guest.player.@private!.gameMoney, known.player.@private!.gameMoney);
        Assert.Equivalent(guest.currencies, known.currencies);
    }

    [Fact]
    public void TwoPlayersAreSignedInAtOnceAndNamesAreUnique()
    {
        using var world = new TestWorld();
        var (first, second) = (world.Join(), world.Join());
        Assert.NotEqual(first.SignIn().player!.id, second.SignIn().player!.id);
        Assert.Equal(0, first.Ask<Signup.Result>(first.World, new Signup { name = "Otter" }).status);

        // The order matters, since one player asks for all of these. "otter" is refused because
        // "Otter" is taken and case does not count; "Again" is refused only because "Newt" was
        // granted just before it.
        foreach (
            var (name, status) in new[]
            {
                ("otter", -24),
                ("moss", -24),
                ("", -1),
                ("AnOtterWithALongName", -21),
                ("Newt", 0),
                ("Again", -1),
            }
        )
        {
            var refused = second.Ask<Signup.Result>(second.World, new Signup { name = name });
            // The name stands on both sides so that a failure shows which row it was. A message
            // must come with each refusal and be empty on success.
            Assert.Equal((name, status, status == 0), (name, refused.status, refused.message == ""));
        }
    }

    [Fact]
    public void AnAccountPlaysInOnePlaceAndAnUnknownOneOpensNoEdgeServer()
    {
        using var world = new TestWorld();
        var (first, second) = (world.Join(), world.Join());
        var signedIn = first.SignIn();
        // The second client signs in with the first one's snsID. The first is told the reason in a
        // packet and only then loses its connection, hence the separate wait.
        second.SignIn(signedIn.snsID);
        Assert.Equal(1, first.Await<Disconnected>().reason);
        world.StepUntil(() => !first.World.connected, "the first one was out");

        // Only the client's own copy of the sign-in is changed, so the edge server is shown an
        // snsID that never signed in.
        signedIn.snsID = "nobody's";
        Assert.True(second.EnterEdge(signedIn).status < 0);
    }

    [Theory]
    [InlineData("FFFFFFFF")] // no length
    [InlineData("00000003FFFFFF")] // no packet
    [InlineData("000000055D5D5D5D5D")] // zeros
    public void GarbageClosesOnlyTheConnectionThatItCameFrom(string bytes)
    {
        using var world = new TestWorld();
        var player = world.Join();
        var signedIn = player.SignIn();
        // SendRaw bypasses the FrameWriter, so the server gets these bytes exactly as they are, as
        // the first thing on the connection.
        var stranger = new Peer { Opened = peer => peer.SendRaw(bytes) };
        world.Network.Connect("server", 20001, stranger);
        world.StepUntil(() => stranger.IsClosed, "the stranger was out");
        Assert.Equal(0, player.EnterEdge(signedIn).status);
    }

    [Fact]
    public void AClientThatAsksWithoutAPauseHoldsNobodyUp()
    {
        const int Requests = 5000;
        using var world = new TestWorld();
        var player = world.Join();
        player.SignIn();
        var glutton = new Peer
        {
            Opened = static peer =>
            {
                peer.Send(new Login());
                // The ids start at 1 because Send uses 0 when none is given, as for the Login
                // above.
                for (var id = 1u; id <= Requests; id++)
                    peer.Send(new GetNotices(), id);
            },
        };
        world.Network.Connect("server", TestWorld.WorldPort, glutton);
        // The player may ask only once the glutton is being served; otherwise the answer could
        // come before there was any queue to wait behind.
        world.StepUntil(() => glutton.Received.Count > 0, "the glutton was served");
        player.Ask<GetNotices.Result>(player.World, new GetNotices());
        // At most 2500 packets may have reached the glutton when the player's answer is there. A
        // server that worked through one connection's queue first would have sent it all 5000.
        Assert.InRange(glutton.Received.Count, 1, Requests / 2);
        world.StepUntil(() => glutton.Received.Count >= Requests, "the glutton had everything, too");
    }

    [Fact]
    public void ConnectionsStayOpenAndFollowTheServersClock()
    {
        using var world = new TestWorld();
        var player = world.Join();
        player.EnterEdge(player.SignIn());
        // The test sends nothing during these 40 seconds, so whatever keeps both connections open
        // has to happen by itself.
        player.Host.StepSeconds(40);
        Assert.True(player.World.connected && player.Edge.connected);
        Assert.True(player.Edge.knowsServerTime);
        Assert.InRange(player.Edge.latency, 60u, 150u);
    }

    /// <summary>The one test with real sockets, threads and time.</summary>
    [Fact]
    public void ItWorksOverTcp()
    {
        // Port 0 lets the system pick a free port, so the real one has to be read from
        // server.WorldPort; the edge server's address comes with the sign-in.
        using var server = new TcpServer(new ServerOptions { DataFolder = _folder }, worldPort: 0, edgePort: 0, webPort: 0);
        using var host = new TestHost();
        new GameObject("scene").AddComponent<Pump>();
        var (world, edge) = (WorldClient.Get(), EdgeClient.Get());

        world.Connect("localhost", server.WorldPort);
        host.Await(() => world.connected, "the world server was there");
        LoginResult? signedIn = null;
        var answers = 0;
        // One listener serves both clients and tells the answers apart by packet type.
        var listener = new Core.Listener(e =>
        {
            if (e.args[0] is Packet { type: Packet.Type.LoginResult } packet)
                signedIn = LoginResult.From(packet);
            else if (e.args[0] is Packet { type: Packet.Type.LoginEdgeResult })
                answers++;
        });
        world.AddListener(listener);
        edge.AddListener(listener);
        world.SendPacket(new Login());
        host.Await(() => signedIn != null, "the player was signed in");

        edge.Connect(signedIn!.edgeServers[0].host, "127.0.0.1");
        host.Await(() => edge.connected, "the edge server was there");
        // The secrets grow from 0 to 19,900 characters, nearly two million in all, sent without
        // waiting. TCP keeps no packet borders, so both ends have to put frames together from
        // pieces and split those that arrive joined.
        for (var i = 0; i < 200; i++)
            edge.SendPacket(new LoginEdge { snsID = signedIn.snsID, roomSecret = new string('x', i * 100) });
        host.Await(() => answers == 200, "the edge server had answered all");

        world.Close();
        // A missing port and one that is no number both become -1. The three expected lines
        // differ, so a line left from an earlier address cannot satisfy a later wait.
        foreach (
            var (address, place) in new[]
            {
                ("localhost:1", "host=localhost, port=1"),
                ("localhost", "host=localhost, port=-1"),
                (":x", "host=, port=-1"),
            }
        )
        {
            edge.Connect(address, "");
            host.Await(() => host.Lines.Exists(line => line.Contains($"Cannot connect to server. ({place})")), "nobody was there");
        }
    }
}
