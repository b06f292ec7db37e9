using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// What the services around the game hear of it. The names are those that their reports are read by.
public sealed partial class PlatformManager
{
    private const string LastOpenedKey = "Appeopne_Days";

    public void LogEvent(string eventCategory, string eventAction, string eventLabel, long value) =>
        OutsideServices.Analytics?.Report($"{eventCategory}_{eventAction}", eventLabel, value);

    public void LogScreen(string title) => OutsideServices.Analytics?.Report(title, title, title);

    /// <summary>
    /// Tells the services who plays. They get the player's number, never the account id: that one alone signs a guest in.
    /// </summary>
    public void LogUserInfo(long playerID)
    {
        var id = playerID.ToString(CultureInfo.InvariantCulture);
        OutsideServices.Analytics?.SetUser(id);
        OutsideServices.Attribution?.SetUser(id);
    }

    public void SendLoginEventLog() => Report("af_login", "af_login", null);

    public void SendTutorialCompletionEventLog() => Report("af_tutorial_completion", "af_success", "true");

    /// <param name="type">The kind of sign-in that was stored for the first time.</param>
    public void SendRegistrationEventLog(int type) =>
        Report(
            "af_complete_registration",
            "af_registration_method",
            type switch
            {
                0 => "Google",
                1 => "Facebook",
                2 => "GameCenter",
                3 => "Guest",
                4 => "Apple",
                5 => "EthAddress",
                _ => "",
            }
        );

    /// <summary>Each of the first levels counts, later every fifth up to 50.</summary>
    public void SendPlayerLevelAchievedEventLog(int level)
    {
        if (level < 11 || level <= 50 && level % 5 == 0)
            Report("af_level_achieved", "af_level", Number(level));
    }

    public void SendChapterAchievedEventLog(int chapter) =>
        Report("af_Chapter_achieved_" + Number(chapter), "af_Chapter_achieved_", Number(chapter));

    public void SendStageAchievedEventLog(int stage) => Report("af_Stage_achieved_" + Number(stage), "af_Stage_achieved_", Number(stage));

    /// <summary>Counts once a day that the game was opened; the first day of all is the installation and does not count.</summary>
    public void SendAppOpenEventLog()
    {
        var today = Time.UtcNow.ToLocalTime().Day;
        var isFirst = !Preferences.Has(LastOpenedKey);
        if (!isFirst && Preferences.GetInt(LastOpenedKey) == today)
            return;
        if (!isFirst)
            Report("af_app_open", "af_app_open", null);
        Preferences.Set(LastOpenedKey, today);
    }

    private static void Report(string name, string key, string? value) => OutsideServices.Attribution?.Report(name, key, value);

    private static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);
}
