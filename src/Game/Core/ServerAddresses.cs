namespace Hubbub.Game.Core;

/// <summary>Where the servers are. The start-up sets them. Those that speak HTTP end in "/", and one that is missing is not used.</summary>
public static class ServerAddresses
{
    private static readonly HostLocal<string?> WorldServer = new(),
        FormerWorldServer = new(),
        ReviewWorldServer = new(),
        ReviewWebServer = new(),
        ContentServer = new(),
        ImageServer = new(),
        LocationServer = new();

    /// <summary>The game server, "HOST:PORT". Without it players choose one that the string table lists.</summary>
    public static string? World
    {
        get => WorldServer.Value;
        set => WorldServer.Value = value;
    }

    /// <summary>Where that server was before it moved, if the player says so.</summary>
    public static string? FormerWorld
    {
        get => FormerWorldServer.Value;
        set => FormerWorldServer.Value = value;
    }

    /// <summary>Has the newest content.</summary>
    public static string? Content
    {
        get => ContentServer.Value;
        set => ContentServer.Value = value;
    }

    /// <summary>Serves the portraits of players and the logos of clans.</summary>
    public static string? Images
    {
        get => ImageServer.Value;
        set => ImageServer.Value = value;
    }

    /// <summary>Tells in which country this machine is.</summary>
    public static string? Location
    {
        get => LocationServer.Value;
        set => LocationServer.Value = value;
    }

    /// <summary>Takes the place of the default game server while this client is under review.</summary>
    public static string? ReviewWorld
    {
        get => ReviewWorldServer.Value;
        set => ReviewWorldServer.Value = value;
    }

    /// <summary>Takes the place of the web host while this client is under review.</summary>
    public static string? ReviewWeb
    {
        get => ReviewWebServer.Value;
        set => ReviewWebServer.Value = value;
    }
}
