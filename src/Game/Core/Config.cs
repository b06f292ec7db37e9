namespace Hubbub.Game.Core;

/// <summary>
/// What a developer wants to be different, given at the start of the program. Players have none of it. Other servers are
/// <see cref="ServerAddresses"/>.
/// </summary>
public static class Config
{
    private static readonly HostLocal<string?> StartMap = new(),
        Account = new(),
        Language = new();

    /// <summary>The file of a map that every match is played on.</summary>
    public static string? startMap
    {
        get => StartMap.Value;
        set => StartMap.Value = value;
    }

    /// <summary>The account to sign in with, for this run only. A release build does not look at it: an id opens the account it names.</summary>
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
