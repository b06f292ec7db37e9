namespace Hubbub.Game.Core;

/// <summary>
/// Settings and overrides that are given at the start of the program. The other servers are in <see cref="ServerAddresses"/>.
/// </summary>
public static class Config
{
    private static readonly HostLocal<string?> StartMap = new(),
        Account = new(),
        Language = new(),
        GameHost = new(),
        WebHost = new();

    private static readonly HostLocal<byte> ProjectKey = new(() => ProjectScrambler.DefaultKey);

    /// <summary>Where a developer runs a player-made game, "HOST:PORT". It takes the place of the game's own server.</summary>
    public static string? fixHost
    {
        get => GameHost.Value;
        set => GameHost.Value = value;
    }

    /// <summary>The base address of the web API, ending in "/".</summary>
    public static string? fixWebHost
    {
        get => WebHost.Value;
        set => WebHost.Value = value;
    }

    /// <summary>Unscrambles project files and scripts. The server and the creator tools must use the same.</summary>
    public static byte projectKey
    {
        get => ProjectKey.Value;
        set => ProjectKey.Value = value;
    }

    /// <summary>The file of a map that every match is played on.</summary>
    public static string? startMap
    {
        get => StartMap.Value;
        set => StartMap.Value = value;
    }

    /// <summary>
    /// The account to sign in with, for this run only. A release build does not look at it: an id opens the account it names.
    /// </summary>
    public static string? snsID
    {
        get => Debug.isDebugBuild ? Account.Value : null;
        set => Account.Value = value;
    }

    /// <summary>The language to begin with, in English, whatever the machine speaks and the player chose.</summary>
    public static string? defaultLanguage
    {
        get => Language.Value;
        set => Language.Value = value;
    }
}
