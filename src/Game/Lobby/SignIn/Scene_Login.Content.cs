namespace Hubbub.Game.Lobby;

// Before the sign-in: download what is new, then read texts and tables. The downloads outlive a scene, so each answer first looks whether
// this one is still there.
public sealed partial class Scene_Login
{
    /// <summary>From this size on the player is asked before a download.</summary>
    private const long LargeDownload = 1 << 20;

    /// <summary>A failure without a word is tried again by itself, but not as fast as the content server can say no.</summary>
    private const float SecondsBeforeRetry = 3;

    /// <summary>
    /// These win over any string table. The address of the rate tables is the operator's, so that one is left to the table.
    /// </summary>
    private static readonly (string Key, string English, string Korean, string Japanese)[] BuiltInStrings =
    [
        (
            "AlertLoginAsMetaMask",
            "If you're logging in with a wallet, you'll need to install and run MetaMask.",
            "지갑으로 로그인할 경우 MetaMask 설치 후 실행이 필요합니다.",
            "ウォレットでログインする場合、MetaMaskのインストール後に実行が必要です。"
        ),
        (
            "Panel_Inventory_AddOptions_Change_Job_3",
            "You may keep your current role, the odds are all the same",
            "기존 직업이 유지될 수 있으며 확률은 모두 동일합니다",
            "現在の職業を維持することができ、確率はすべて同じです"
        ),
        ("Probability_View", "View rates", "확률보기", "確率を見る"),
    ];

    /// <summary>The key of the question before a large download.</summary>
    public string alertUpdates = "";

    public string alertUpdatesKorean = "";
    public string alertUpdatesJapanese = "";

    private string UpdateQuestionKey =>
        PlatformManager.GetLanguage() switch
        {
            "Korean" => alertUpdatesKorean,
            "Japanese" => alertUpdatesJapanese,
            _ => alertUpdates,
        };

    private void FetchStatus()
    {
        _logining = true;
        ShowStatus("Downloading...");
        AssetBundleManager.Get().FetchStatus(HandleStatus);
    }

    private void HandleStatus(bool success, string? error, long size)
    {
        if (!IsAlive)
            return;
        if (!success && string.IsNullOrEmpty(error))
            Run(ReloadLater());
        else if (!success)
            AlertAndRestart(error!);
        else if (size < LargeDownload)
            Download();
        else
            AskToDownload(size);
    }

    private IEnumerator<Wait?> ReloadLater()
    {
        yield return Wait.RealSeconds(SecondsBeforeRetry);
        yield return Wait.Until(() => !DialogKeys.Get().IsAnyOpen); // an alert about it stays until it is read
        Reload();
    }

    private void AskToDownload(long size)
    {
        var question = LocalizerUtility.L(UpdateQuestionKey, Utility.GetSizeString(size));
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    Download();
                else
                    Reload();
            });
    }

    private void Download()
    {
        Report("StartUpdate");
        AssetBundleManager.Get().DownloadAll(progress => this.OrNull()?.ShowStatus("Downloading...", progress), HandleDownloaded);
    }

    private void HandleDownloaded(bool success, bool forceReload, string? error)
    {
        if (!IsAlive)
            return;
        if (!success)
        {
            FailPatch("FailedUpdate");
            return;
        }
        ShowStatus("Loading...");
        Report("StartLoad");
        this.RunAfterFrame(() => AssetBundleManager.Get().LoadAll(HandleLoaded)); // the text is seen while the tables load
    }

    private void HandleLoaded(bool success, bool forceReload, string? error)
    {
        if (!IsAlive)
            return;
        if (success && (forceReload || !ResourceManager.Get().loaded))
            success = ReadTables();
        if (!success)
        {
            FailPatch("FailedLoad");
            return;
        }
        Report("SuccessLoad");
        Run(LoginAutomatically());
    }

    private static bool ReadTables()
    {
        try
        {
            Localizer.Get().Initialize();
            AddBuiltInStrings();
            BadWordFilter.Init();
            ResourceManager.Get().Reload();
            AdvertisementManager.Get().Init();
            return true;
        }
        catch (Exception exception) // whatever it is, the player must not be left waiting
        {
            Log.Warning($"The game's data cannot be read: {exception}");
            return false;
        }
    }

    private static void AddBuiltInStrings()
    {
        foreach (var (key, english, korean, japanese) in BuiltInStrings)
        {
            Localizer.Get().AddString(key, english);
            Localizer.Get().AddString(key + "_Korean", korean);
            Localizer.Get().AddString(key + "_Japanese", japanese);
        }
    }

    private static void FailPatch(string action)
    {
        Report(action);
        Log.Error("FailedLoad");
        GameManager.Get().HideAllPopups<Popup_Alert>();
        ObjectPoolManager.Bankrupt(); // it may hold a broken alert
        AssetBundleManager.LeaveAll();
        AssetBundleManager.AlertPatchFailed();
    }

    private IEnumerator<Wait?> LoginAutomatically()
    {
        yield return Wait.EndOfFrame;
        _logining = false;
        if (StoredKind >= 0)
            Login((int)StoredKind);
        else
        {
            ShowStatus("");
            ShowPanelLogin(true);
        }
    }
}
