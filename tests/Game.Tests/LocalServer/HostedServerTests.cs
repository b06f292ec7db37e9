/*
 * Runs HostedServer and TcpServer over loopback sockets and signs in through the game's own
 * client. Client.Connector and WorldClient.Get() are static state, so each test sets the connector
 * before its first connect. After that, control alternates between a request and _host.Await,
 * which returns once its condition holds. The servers share one data folder, and that folder, not
 * the port number, is what links a second server to the first.
 */
using System.Net;
using System.Net.Sockets;
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer;
using network;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>With real sockets, since the ports are what two games compete for.</summary>
public sealed class HostedServerTests : IDisposable
{
    private readonly TestContent _data = new();
    private readonly TestHost _host = new();

    public HostedServerTests() => new GameObject("scene").AddComponent<Pump>();

    /// <summary>
    /// Each read builds a new value over the same folder, so servers made from it share their saves
    /// and compete for the folder. Bots are off in all of them.
    /// </summary>
    private ServerOptions Options =>
        new()
        {
            DataFolder = _data.Folder,
            BotRooms = 0,
            HasSocialBots = false,
        };

    public void Dispose()
    {
        _host.Dispose();
        _data.Dispose();
    }

    [Fact]
    public void TheSecondGameJoinsTheFirstAndTakesOverWithItsFirstReconnect()
    {
        var first = new TcpServer(Options, worldPort: 0, edgePort: 0, webPort: 0);
        // The first server let the system choose its port, and the second is given a different,
        // unused one. The equal web addresses below therefore show that the client was led to the
        // first server.
        var port = FreePort();
        using var second = new HostedServer(Options, port, edgePort: 0, webPort: 0);
        Client.Connector = second;
        var guest = SignIn(port, "");
        Assert.Equal(first.WebAddress, second.WebAddress);

        first.Dispose();
        // Without this wait, SignIn could find `connected` still true from the lost connection and
        // send its login there.
        _host.Await(() => !WorldClient.Get().connected, "the connection was lost");
        // The same player id under the same snsID shows that the second server has read what the
        // first one saved.
        Assert.Equal(guest.player!.id, SignIn(port, guest.snsID).player!.id);
    }

    /// <summary>The port may be another user's of this machine, and the sign-in holds the key to the account.</summary>
    [Fact]
    public void AStrangerOnThePortHearsNothing()
    {
        using var stranger = new TcpListener(IPAddress.Loopback, 0);
        stranger.Start();
        var port = ((IPEndPoint)stranger.LocalEndpoint).Port;
        using var own = new HostedServer(Options, port, edgePort: 0, webPort: 0);
        Client.Connector = own;
        Assert.NotEqual("", SignIn(port, "").snsID);
        // Pending is true as soon as a connection waits to be accepted, so even a connect that
        // sends no data would fail here.
        Assert.False(stranger.Pending());
    }

    /// <summary>It no longer listens, and somebody else may have its port by then.</summary>
    [Fact]
    public void AConnectWaitsForAServerThatIsStillSaving()
    {
        var listening = new TcpServer(Options, worldPort: 0, edgePort: 0, webPort: 0);
        listening.Dispose();
        using var stranger = new TcpListener(IPAddress.Loopback, listening.WorldPort);
        stranger.Start();
        // Holds the folder without any of the ports above, like a server that has closed its
        // sockets but is not done with its files.
        var ending = new Server(Options);
        var isBlocked = false;
        var port = FreePort();
        using var second = new HostedServer(
            Options with
            {
                Log = line => isBlocked |= line.Contains("Another server"),
            },
            port,
            edgePort: 0,
            webPort: 0
        );
        Client.Connector = second;
        WorldClient.Get().Connect("127.0.0.1", port);
        _host.Await(() => isBlocked, "the folder was in use");
        // This frees the folder. Connect is not called again, so the attempt made above has to go
        // through by itself.
        ending.Dispose();
        _host.Await(() => WorldClient.Get().connected, "the server was there");
        Assert.False(stranger.Pending());
    }

    /// <summary>
    /// Connects, sends the login and steps the host until the LoginResult has arrived. An empty
    /// account asks for a new one, and the returned snsID signs in to it later.
    /// </summary>
    private LoginResult SignIn(int port, string account)
    {
        var world = WorldClient.Get();
        world.Connect("127.0.0.1", port);
        _host.Await(() => world.connected, "the server was there");
        LoginResult? result = null;
        var listener = new Listener(e =>
        {
            if (e.args[0] is Packet { type: Packet.Type.LoginResult } packet)
                result = LoginResult.From(packet);
        });
        // Added before the login is sent, so that the answer cannot arrive unheard.
        world.AddListener(listener);
        world.SendPacket(new Login { snsID = account });
        _host.Await(() => result != null, "the player was signed in");
        world.RemoveListener(listener);
        return result!;
    }

    /// <summary>
    /// Binding to port 0 lets the system pick a port. The listener is closed on return, so the
    /// server under test can bind it.
    /// </summary>
    private static int FreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
