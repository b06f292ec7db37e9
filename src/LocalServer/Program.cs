/*
 * Runs the server from the command line until a signal ends it, or only packs content. Options are
 * read in pairs, and Take puts them into the variables from which the servers are then made. The
 * main thread waits on an event that the signal handler sets; leaving the block then disposes what
 * was opened, the last first. The exit code is 0 for a normal end, 1 for a failure that is handled
 * here and 2 for wrong arguments.
 */
using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Hubbub.LocalServer;

const string usage = """
    Runs the server by itself. Clients of this machine can connect to it.

      --port PORT         of the world server (20001)
      --edge-port PORT    of the edge server (20002)
      --web-port PORT     of the server for players' pictures (20003)
      --key BYTE          scrambles the connections; the clients need the same
      --project-key BYTE  scrambles the projects and scripts of player-made games; the clients need the same
      --seed NUMBER       repeats the chance of an earlier run; each run prints its seed
      --data FOLDER       keeps the players
      --content FOLDER    offers packed content; clients are started with the address that this prints

    pack FOLDER           packs the game's content into that folder, and ends
    """;

// Matches exactly two arguments. A lone "pack" falls through to the options and gets the usage
// text.
if (args is ["pack", var target])
    return Pack(target);

var (port, edgePort, webPort) = (TcpServer.UsualWorldPort, TcpServer.UsualEdgePort, TcpServer.UsualWebPort);
var options = new ServerOptions { DataFolder = ServerOptions.UsualDataFolder, Log = Print };
string? contentFolder = null;
// A name and its value are taken together, so an odd one left at the end fails. When an option is
// repeated, the later value wins.
for (var i = 0; i < args.Length; i += 2)
{
    if (i + 1 < args.Length && Take(args[i], args[i + 1]))
        continue;
    Console.Error.WriteLine(usage);
    return args[i] == "--help" ? 0 : 2;
}

try
{
    using var server = new TcpServer(options, port, edgePort, webPort);
    // Declared after the server, so it is disposed before it. Without a folder it stays null,
    // which a using declaration accepts.
    using var content = contentFolder == null ? null : new ContentServer(contentFolder);
    if (server.WebAddress != null)
        Console.WriteLine($"Pictures of players: --web {server.WebAddress}");
    if (content != null)
        Console.WriteLine($"Content: --content {content.Address}");
    using var stop = new ManualResetEventSlim();
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
    // The port is read back from the server, because 0 is accepted as an option and the number in
    // use may then differ.
    Console.WriteLine($"Listening on port {server.WorldPort}. Ctrl+C saves the players and ends.");
    stop.Wait();
    return 0;

    // Runs on another thread than the one that waits, so it only wakes that one and leaves the
    // disposing to it.
    void End(PosixSignalContext signal)
    {
        signal.Cancel = true; // the players are saved first
        stop.Set();
        // For Ctrl+C, Cancel is enough to keep the process alive. For the others this thread is
        // held until the main one has finished.
        if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
            Thread.Sleep(Timeout.Infinite); // Windows ends the process as soon as this returns
    }
}
catch (SocketException exception)
{
    Console.Error.WriteLine($"Port {port}, {edgePort} or {webPort} cannot be used: {exception.Message}");
    return 1;
}
catch (FolderInUseException exception)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

// False stands for an unknown name as well as for a bad value: "--key 256" does not fit a byte,
// fails its guard and ends up in the default case.
bool Take(string option, string value)
{
    switch (option)
    {
        case "--port":
            return TryReadPort(value, out port);
        case "--edge-port":
            return TryReadPort(value, out edgePort);
        case "--web-port":
            return TryReadPort(value, out webPort);
        case "--project-key" when byte.TryParse(value, CultureInfo.InvariantCulture, out var projectKey):
            options = options with { ProjectKey = projectKey };
            return true;
        case "--key" when byte.TryParse(value, CultureInfo.InvariantCulture, out var key):
            options = options with { Key = key };
            return true;
        case "--seed" when int.TryParse(value, CultureInfo.InvariantCulture, out var seed):
            options = options with { Seed = seed };
            return true;
        case "--data" when value != "":
            options = options with { DataFolder = value };
            return true;
        case "--content" when Directory.Exists(value):
            contentFolder = value;
            return true;
        default:
            return false;
    }
}

// The terminal may be closed, and the server goes on or still has to save.
static void Print(string line)
{
    // The server logs through this, so an exception from here would surface in the middle of its
    // work.
    try
    {
        Console.WriteLine(line);
    }
    catch (IOException) { }
}

static int Pack(string folder)
{
    try
    {
        foreach (var (bundle, size) in new ContentPacker(ContentPacker.FindContent()).Pack(folder))
            Console.WriteLine($"{bundle, -16} {size, 10:n0} bytes");
        return 0;
    }
    catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
    {
        Console.Error.WriteLine(exception.Message);
        return 1;
    }
}

// A number out of range, such as 70000, is still written to the variable; the caller has to heed
// the result, as the option loop does by ending.
static bool TryReadPort(string text, out int port) =>
    int.TryParse(text, CultureInfo.InvariantCulture, out port) && port is >= 0 and <= ushort.MaxValue;
