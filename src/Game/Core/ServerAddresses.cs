namespace Hubbub.Game.Core;

/// <summary>Where the servers are that speak HTTP. The start-up sets them; each address ends in "/", and one that is missing is not used.</summary>
public static class ServerAddresses
{
    private static readonly HostLocal<string?> ContentServer = new(), WebServer = new();

    /// <summary>Has the newest content.</summary>
    public static string? Content
    {
        get => ContentServer.Value;
        set => ContentServer.Value = value;
    }

    /// <summary>Takes and shows players' own pictures.</summary>
    public static string? Web
    {
        get => WebServer.Value;
        set => WebServer.Value = value;
    }
}
