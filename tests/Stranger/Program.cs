/*
 * Runs a server on two local ports, the given one for the world and the next for the edge, until
 * SIGINT or SIGTERM. Two Accept loops give each new socket a user covered by the SparingServer,
 * and for the world a Doorkeeper around that. The main loop steps the server, while another task
 * waits for Enter and cuts the sockets that Accept has queued; the queue is concurrent because
 * these run side by side.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Hubbub.LocalServer;
using Hubbub.Stranger;
using Hubbub.Testing;
using network;

// A server for the real game that owes it nothing: it says no more than it must, and whom it does not know gets another account.
if (args is not [var first, var folder] || !int.TryParse(first, CultureInfo.InvariantCulture, out var port))
{
    Console.Error.WriteLine(
        """
        Stranger PORT FOLDER
        The folder keeps its players. The edge server has the next port. The game comes with ./play --server 127.0.0.1:PORT
        Each Enter cuts all connections.
        """
    );
    return 2;
}

var options = new ServerOptions
{
    DataFolder = folder,
    EdgePort = port + 1,
    Log = Console.WriteLine,
};
using var server = new Server(options);
var sparing = new SparingServer(repliesFirst: true);
var sockets = new ConcurrentQueue<Socket>();
_ = Accept(port, () => new Doorkeeper(sparing.Cover(server.Welcome(ServerKind.World)), server));
_ = Accept(options.EdgePort, () => sparing.Cover(server.Welcome(ServerKind.Edge)));
_ = Task.Run(CutConnections);
Console.WriteLine($"Listening on port {port}. Enter cuts all connections, Ctrl+C ends.");

var isStopping = false;
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
for (var last = Stopwatch.GetTimestamp(); !Volatile.Read(ref isStopping); )
{
    server.Step();
    // The time runs from the last round to here, so it includes the wait below.
    sparing.EndStep((float)Stopwatch.GetElapsedTime(last).TotalSeconds);
    last = Stopwatch.GetTimestamp();
    server.WaitForWork(TimeSpan.FromMilliseconds(20));
}
return 0;

void End(PosixSignalContext signal)
{
    // Without this the signal would end the process at once; now the loop ends and the using on
    // server disposes it.
    signal.Cancel = true; // the players are saved first
    Volatile.Write(ref isStopping, true);
}

// A socket leaves the queue as it is cut, so a later Enter reaches only newer connections.
void CutConnections()
{
    while (Console.ReadLine() != null)
    while (sockets.TryDequeue(out var socket))
        try
        {
            socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException) { } // the game has left already
}

async Task Accept(int port, Func<ILinkUser> welcome)
{
    using var listener = new TcpListener(IPAddress.Loopback, port);
    listener.Start();
    while (true)
    {
        var socket = await listener.AcceptSocketAsync();
        sockets.Enqueue(socket);
        TcpLink.Accept(socket, welcome());
    }
}
