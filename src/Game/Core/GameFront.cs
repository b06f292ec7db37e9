namespace Hubbub.Game.Core;

/// <summary>
/// What connections and services want from the central manager: that the player sees and the game hears how it goes with them.
/// </summary>
public interface IGameFront
{
    void ShowLoading();
    void HideLoading();

    /// <summary>Tells the player something, with an OK button.</summary>
    void ShowAlert(string text);

    /// <summary>The same, and OK begins again with the start-up scene.</summary>
    void ShowAlertAndRestart(string text);

    /// <summary>Shows a server's message, if there is one, and says whether the status is a success.</summary>
    bool HandleCommonStatus(int status, string? message, bool showAsCenterLabel, Action<int>? alertCallback);

    void DispatchEvent(GameEventType type, object? first = null, object? second = null);
}

/// <summary>The running game's <see cref="IGameFront"/>. It puts itself here; before it does, nothing is shown.</summary>
public static class GameFront
{
    private static readonly HostLocal<IGameFront?> Running = new();

    public static IGameFront? Current
    {
        get => Running.Value;
        set => Running.Value = value;
    }
}
