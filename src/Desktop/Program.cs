using System.Globalization;
using System.Net.Sockets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;
using Hubbub.Game.Core;
using Hubbub.Game.Network;
using Hubbub.LocalServer;

TcpServer? ownServer = null;
var isEnding = false;
try
{
    return new Launcher
    {
        Title = "Hubbub",
        StartScene = GameSetup.StartScene,
        ComponentAssemblies = GameSetup.ComponentAssemblies,
        OwnOptions =
        [
            new("--server", "HOST:PORT", "plays on this server instead of one of its own; also HUBBUB_SERVER"),
            new("--key", "BYTE", "scrambles the connections, as that server does; also HUBBUB_KEY"),
            new("--game", "HOST:PORT", "runs player-made games there instead of on their own servers"),
            new("--content", "ADDRESS", "gets the newest content from there; also HUBBUB_CONTENT"),
        ],
        Prepare = Prepare,
    }.Run(args);
}
finally
{
    isEnding = true;
    ownServer?.Dispose();
}

void Prepare(Host host, CommandLine line)
{
    GameSetup.Prepare(host);
    if (Given("--key", "HUBBUB_KEY") is { } key)
        Client.Key = byte.TryParse(key, CultureInfo.InvariantCulture, out var value) ? value
            : throw new CommandLineException($"--key needs a number from 0 to 255, not '{key}'.");
    if (Given("--content", "HUBBUB_CONTENT") is { } content)
        ServerAddresses.Content = WebAddress.TryParse(content, out _) ? content.TrimEnd('/') + "/"
            : throw new CommandLineException($"--content needs a web address, not '{content}'.");

    ServerAddresses.Game = line["--game"];
    ServerAddresses.World = Given("--server", "HUBBUB_SERVER");
    var isPlayed = !line.Has("--picture") && !line.Has("--check");
    if (ServerAddresses.World == null && isPlayed)
    {
        ServerAddresses.World = $"127.0.0.1:{TcpServer.UsualWorldPort}";
        ServerAddresses.Web = $"http://127.0.0.1:{TcpServer.UsualWebPort}/";
        _ = StartServer(Client.Key);
    }

    string? Given(string option, string variable) =>
        line[option] ?? (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } value ? value : null);
}

// The player's own server listens to this machine only. While another game here has one, this one plays there, and takes over when it ends.
async Task StartServer(byte key)
{
    var options = new ServerOptions { DataFolder = ServerOptions.UsualDataFolder, Key = key, Log = Console.WriteLine };
    while (!isEnding)
    {
        try
        {
            ownServer = new TcpServer(options, webPort: TcpServer.UsualWebPort);
            return;
        }
        catch (SocketException) { await Task.Delay(200); }
    }
}
