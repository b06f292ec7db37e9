/*
 * Starts the desktop game through a Launcher, which gets the options and the callbacks. Prepare
 * turns options and environment variables into the static settings of Client, Config and
 * ServerAddresses. When no world server is named and the game is really played, it also has
 * StartServer make one in this process, which starts in the background and is awaited when a scene
 * has loaded. Whatever way the run ends, that server is disposed of last.
 */
using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;
using Hubbub.LocalServer;

// Declared outside the try so that the finally block can reach it; stays null when no own server
// is made.
HostedServer? ownServer = null;
try
{
    return new Launcher
    {
        Title = "Hubbub",
        Version = CurrentBundleVersion.version,
        Icon = ReadIcon(),
        StartScene = GameSetup.StartScene,
        IsForDevelopers = Debug.isDebugBuild,
        ComponentAssemblies = GameSetup.ComponentAssemblies,
        OwnOptions =
        [
            new("--server", "HOST:PORT", "plays on this server instead of one of its own; also HUBBUB_SERVER") { IsForPlayers = true },
            new("--formerly", "HOST:PORT", "takes the account along that you had there before the server moved") { IsForPlayers = true },
            new("--key", "BYTE", "scrambles the connections, as that server does; also HUBBUB_KEY"),
            new("--project-key", "BYTE", "unscrambles player-made games, as that server wants; also HUBBUB_PROJECT_KEY"),
            new("--game", "HOST:PORT", "runs player-made games there instead of on their own servers"),
            new("--web", "ADDRESS", "the web API, which takes players' pictures; also HUBBUB_WEB"),
            new("--images", "ADDRESS", "gets portraits and clan logos from there instead of from the web API; also HUBBUB_IMAGES"),
            new("--content", "ADDRESS", "gets the newest content from there; also HUBBUB_CONTENT"),
            new("--location", "ADDRESS", "asks there in which country this machine is; also HUBBUB_LOCATION"),
            new(
                "--review-server",
                "HOST:PORT",
                "the default server of a client that is newer than the live one; also HUBBUB_REVIEW_SERVER"
            ),
            new("--review-web", "ADDRESS", "the web host of such a client; also HUBBUB_REVIEW_WEB"),
            new("--language", "NAME", "speaks English, Korean or Japanese for once, whatever the settings say")
            {
                IsForPlayers = true,
                Choices = [.. Localizer.Languages.Select(language => language.Name)],
            },
            new("--map", "NAME", "plays every match on the map of that file"),
            .. Scene_Creator.Options,
            new("--account", "ID", "signs in with this account for once; only in a build for developers"),
        ],
        Prepare = Prepare,
        ReadContent = GameSetup.Prepare,
    }.Run(args);
}
finally
{
    ownServer?.Dispose();
}

// Throws a CommandLineException for a value that can't be used. The order matters: the keys must
// be set before StartServer takes them over, and the web host before the pictures fall back on it.
void Prepare(Host host, CommandLine line)
{
    (Config.defaultLanguage, Config.startMap, Config.snsID) = (line["--language"], line["--map"], line["--account"]);
    Scene_Creator.ReadOptions(line);
    GameSetup.Prepare(host);
    // Without a given key the present one stays. The own server gets the same value below, so both
    // ends agree.
    Client.Key = GivenKey("--key", "HUBBUB_KEY") ?? Client.Key;
    Config.projectKey = GivenKey("--project-key", "HUBBUB_PROJECT_KEY") ?? Config.projectKey;
    ServerAddresses.Content = GivenAddress("--content", "HUBBUB_CONTENT");
    Config.fixWebHost = GivenAddress("--web", "HUBBUB_WEB");
    Config.fixHost = line["--game"];
    ServerAddresses.World = GivenServer("--server", "HUBBUB_SERVER");
    ServerAddresses.FormerWorld = GivenServer("--formerly");
    if (ServerAddresses.FormerWorld != null && ServerAddresses.World == null)
        throw new CommandLineException("--formerly needs --server, too, which says where the server is now.");
    ServerAddresses.Location = GivenAddress("--location", "HUBBUB_LOCATION");
    ServerAddresses.ReviewWorld = GivenServer("--review-server", "HUBBUB_REVIEW_SERVER");
    ServerAddresses.ReviewWeb = GivenAddress("--review-web", "HUBBUB_REVIEW_WEB");
    // Taking a picture or checking needs no server; with a pipe name, only a run that also plays
    // does.
    var isPlayed = !line.Has("--picture") && !line.Has("--check") && (Scene_Creator.pipeName == null || Scene_Creator.plays);
    // The given addresses are kept in locals, since the handler below runs later and must let them
    // win over those of the own server.
    if (ServerAddresses.World == null && isPlayed)
    {
        // A downloaded string table may still name another world server.
        var (location, web, images) = (ServerAddresses.Location, Config.fixWebHost, GivenAddress("--images", "HUBBUB_IMAGES"));
        var server = StartServer(Client.Key, Config.projectKey);

        // It comes up while the first scene is built, whose first request may be for it.
        var starting = Task.Run(server.TryStart);
        // Waits for the start to finish, because WebAddress is read only after it, and rethrows
        // what went wrong there. On later scenes the task is already done, so the same addresses
        // are just set again. Images comes last, as it may fall back on the web host set just
        // before.
        host.Scenes.Loaded += _ =>
        {
            starting.GetAwaiter().GetResult();
            ServerAddresses.Location = location ?? server.WebAddress;
            Config.fixWebHost = web ?? server.WebAddress;
            ServerAddresses.Images = images ?? Config.fixWebHost;
        };
    }
    // With an own server and no address given, this stays null until the first scene has loaded.
    ServerAddresses.Images = GivenAddress("--images", "HUBBUB_IMAGES") ?? Config.fixWebHost;

    // Null means not given, so the caller's default holds. 0 and 255 pass; 256, -1 or a word
    // throw.
    byte? GivenKey(string option, string variable)
    {
        if (Given(option, variable) is not { } key)
            return null;
        return byte.TryParse(key, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new CommandLineException($"{option} needs a number from 0 to 255, not '{key}'.");
    }

    // The colon is looked for before the text is split. Ports from 1 to 65535 pass, and the text
    // is returned unchanged. Without a variable, only the command line counts.
    string? GivenServer(string option, string? variable = null)
    {
        if (Given(option, variable) is not { } server)
            return null;
        return server.Contains(':') && Client.Split(server).Port is > 0 and <= ushort.MaxValue
            ? server
            : throw new CommandLineException($"{option} needs a server and its port, such as example.org:20001, not '{server}'.");
    }

    // Makes the address end in exactly one slash: endings of api, api/ and api// all become api/.
    string? GivenAddress(string option, string variable)
    {
        if (Given(option, variable) is not { } address)
            return null;
        return WebAddress.TryParse(address, out _)
            ? address.TrimEnd('/') + "/"
            : throw new CommandLineException($"{option} needs a web address, not '{address}'.");
    }

    // The option beats the environment variable, and an empty variable counts as not set.
    string? Given(string option, string? variable) =>
        line[option] ?? (variable != null && Environment.GetEnvironmentVariable(variable) is { Length: > 0 } value ? value : null);
}

static byte[] ReadIcon()
{
    using var file = typeof(Program).Assembly.GetManifestResourceStream("Icon.png")!;
    var bytes = new byte[file.Length];
    // Fills the whole array or throws, whereas a plain Read may stop early.
    file.ReadExactly(bytes);
    return bytes;
}

// Only builds the server; Prepare starts it.
HostedServer StartServer(byte key, byte projectKey)
{
    var options = new ServerOptions
    {
        DataFolder = ServerOptions.UsualDataFolder,
        Key = key,
        ProjectKey = projectKey,
        Log = Console.WriteLine,
        Warning = Log.Warning,
        Fault = static text => Log.Error(text),
    };
    // Remembered before the start, so that it is disposed of even when starting fails.
    Client.Connector = ownServer = new HostedServer(options);
    return ownServer;
}
