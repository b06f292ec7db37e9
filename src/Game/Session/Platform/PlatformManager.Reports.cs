using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// What the services around the game hear of it. The names are those that their reports are read by.
public sealed partial class PlatformManager
{
    private const string LastOpenedKey = "Appeopne_Days";

    private static readonly string[] RegistrationMethods = ["Google", "Facebook", "GameCenter", "Guest", "Apple", "EthAddress"];
    private static readonly string[] PremiumRanks = ["normal", "family", "silver", "gold", "platinum", "vip"];

    /// <summary>Such a build reports nothing to analytics, so that only players are counted.</summary>
    public bool isDevelopmentBuild { get; set; } = Debug.isDebugBuild;

    private IAnalytics? Analytics => !isDevelopmentBuild && FireBaseManager.IsCreated() ? FireBaseManager.Instance.app : null;

    public void LogEvent(string eventCategory, string eventAction, string eventLabel, long value) =>
        Analytics?.Report($"{eventCategory}_{eventAction}", eventLabel, value);

    public void LogScreen(string title) => Analytics?.Report(title, title, title);

    public void LogUserInfo()
    {
        if (Analytics is not { } analytics)
            return;
        if (MyPlayer.Get() is { } player)
            analytics.SetUser(player.id.ToString(CultureInfo.InvariantCulture));
        else
            Log.Warning("There is no player to report.");
    }

    /// <summary>Names the account by a hash of its id: the id itself would sign anybody in who reads it.</summary>
    public void SendUserID()
    {
        if (GameManager.Get().GetSNSID() is not "" and var account)
            OutsideServices.Attribution?.SetUser(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(account))));
    }

    public void SendLoginEventLog() => Report("af_login", "af_login", null);

    public void SendTutorialCompletionEventLog() => Report("af_tutorial_completion", "af_success", "true");

    /// <param name="type">The kind of sign-in that was stored for the first time.</param>
    public void SendRegistrationEventLog(int type)
    {
        Report("af_complete_registration", "af_registration_method", RegistrationMethods.ElementAtOrDefault(type) ?? "");
        SendUserID();
    }

    /// <summary>Each of the first levels counts, later every fifth up to 50.</summary>
    public bool isCheckLevel(int level) => level < 11 || level <= 50 && level % 5 == 0;

    public void SendPlayerLevelAchievedEventLog(int level)
    {
        if (isCheckLevel(level))
            Report("af_level_achieved", "af_level", Number(level));
    }

    /// <summary>Watched videos are not reported: the advert service counts them itself.</summary>
    public void SendAdViewEventLog(string type) => Debug.Log($"Advert watched: {type}");

    public void Appsflyer_Event_ChpaterAchievend(int chapter) =>
        Report("af_Chapter_achieved_" + Number(chapter), "af_Chapter_achieved_", Number(chapter));

    public void Appsflyer_Event_StageAchievend(int stage) =>
        Report("af_Stage_achieved_" + Number(stage), "af_Stage_achieved_", Number(stage));

    public void Appsflyer_Event_PremiumRank(int level)
    {
        if (PremiumRanks.ElementAtOrDefault(level) is { } rank)
            Report("af_rank_" + rank, "af_rank_" + rank, rank);
    }

    /// <summary>Counts once a day that the game was opened; the first day of all is the installation and does not count.</summary>
    public void Appsflyer_Event_Appopen()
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
