namespace Hubbub.Game.Account;

/// <summary>
/// Services of others, which a build for a store may bring along. A desktop has none of them: each is null, and what needs it answers
/// that it is not available.
/// </summary>
public static class OutsideServices
{
    private static readonly HostLocal<IAnalytics?> CurrentAnalytics = new();
    private static readonly HostLocal<IAttribution?> CurrentAttribution = new();

    /// <summary>Counts how the game is used. A build for development leaves it out, so that it counts only players.</summary>
    public static IAnalytics? Analytics
    {
        get => CurrentAnalytics.Value;
        set => CurrentAnalytics.Value = value;
    }

    /// <summary>Learns what became of the players that an advertisement brought.</summary>
    public static IAttribution? Attribution
    {
        get => CurrentAttribution.Value;
        set => CurrentAttribution.Value = value;
    }
}

public interface IAnalytics
{
    void Report(string name, string parameter, long value);
    void Report(string name, string parameter, string value);
    void SetUser(string id);
}

public interface IAttribution
{
    void Report(string name, string key, string? value);
    void SetUser(string id);
}
