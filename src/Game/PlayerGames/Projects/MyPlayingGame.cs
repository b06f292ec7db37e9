using System.Text.Json;
using System.Text.Json.Nodes;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>The player-made game that the player is in: its project, and its scripts. It lives on a server of its own.</summary>
public sealed partial class MyPlayingGame : ZimoProject
{
    private const string FontName = "NanumGothic";

    /// <summary>Panels of scripts that hold the input while they are open.</summary>
    private readonly List<ScriptPanel> _panels = [];

    private bool _locked;

    public MyPlayingGame() => scriptManager = new ScriptClient(this);

    public ScriptClient scriptManager { get; }

    /// <summary>The typeface of the scripts' controls; none where it is not installed, and the house's own takes its place.</summary>
    public string? font { get; } = InterfaceSystem.HasFont(FontName) ? FontName : null;

    public bool isPanelOpening => _panels.Count > 0;

    // Names of sounds, once they are loaded
    public string? buttonSE { get; private set; }
    public string? damageSE { get; private set; }
    public string? criticalDamageSE { get; private set; }

    /// <summary>The player's hands are not on the game.</summary>
    public bool locked
    {
        get => _locked || GameManager.Get().isPopupOpening || isPanelOpening;
        set => _locked = value;
    }

    public static new MyPlayingGame? Get() => GameManager.Get().myGame;

    /// <summary>Goes to the game's server. The rest begins when that lets the player in.</summary>
    /// <exception cref="FormatException">Nobody says where the server is.</exception>
    public void Run(Scene_Base scene)
    {
        scriptManager.Reset();
        resources!.GetFile(data.buttonSE)?.GetAudioClip(sound => buttonSE = sound);
        resources.GetFile(data.damageSE)?.GetAudioClip(sound => damageSE = sound);
        resources.GetFile(data.criticalDamageSE)?.GetAudioClip(sound => criticalDamageSE = sound);
        var server = FindServer(); // first: a failure would leave the loading sign standing
        scene.ShowLoading();
        WorldClient.Get().Connect(server, sameHost: WorldClient.Get().address);
    }

    public void Update() => scriptManager.Update(Time.Delta);

    /// <summary>Only the game's server changes the map.</summary>
    public void LoadMap(int dataID) => throw new NotImplementedException();

    public override void HandleEvent(GameEvent e)
    {
        if (e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            return;
        if (packet.type == Packet.Type.ReloadScript)
            scriptManager.ReloadScript();
        else if (
            packet.type == Packet.Type.JoinRoomResult
            && packet.Get<JoinRoom.Result>() is { status: >= 0 } joined
            && Scene_World.Get() is { } scene
        )
        {
            latestName = joined.gameName;
            latestDesc = joined.gameDesc;
            scriptManager.LoadAutoRunPages();
            scriptManager.runScripts.Clear();
            scriptManager.runScripts.AddRange(joined.runScripts);
            scriptManager.Run(scene);
            scene.Refresh();
        }
    }

    public override void Destroy()
    {
        base.Destroy();
        scriptManager.Destroy();
    }

    /// <summary>A developer's own server, or what the record of the launch says: "host", or better one of "servers".</summary>
    private static string FindServer()
    {
        if (Config.fixHost is { Length: > 0 } fixedServer)
            return fixedServer;
        var launched = GameManager.Get().lastLaunchedGame;
        var server = launched?["servers"] is JsonArray { Count: > 0 } servers
            ? TextOf(servers[0] is JsonObject entry ? entry["host"] : servers[0])
            : null;
        server ??= TextOf(launched?["host"]) ?? throw new FormatException("The game does not say where its server is.");
        // The sign-in that follows opens the player's account: it is for the servers that the player trusts already.
        var (host, port) = Client.Split(server);
        if (port <= 0)
            throw new FormatException($"'{server}' is no server.");
        if (host != "" && !IsTrusted(host))
            throw new FormatException($"{host} is not one of the game's own servers.");
        return server;
    }

    /// <summary>The machine that the player is signed in on, or one that the string table lists as a server.</summary>
    private static bool IsTrusted(string host) =>
        Localizer
            .Get()
            .GetList("ServerHost")
            .Select(listed => Client.Split(listed).Item1)
            .Append(WorldClient.Get().address)
            .Contains(host, StringComparer.OrdinalIgnoreCase);

    private static string? TextOf(JsonNode? node) => node?.GetValueKind() == JsonValueKind.String ? node.GetValue<string>() : null;
}
