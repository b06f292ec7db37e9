using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The first scene: it brings the content up to date, signs the player in and waits for a tap that opens the lobby. Whatever fails on the
/// way, the player reads it and the scene begins anew.
/// </summary>
public sealed partial class Scene_Login : Scene_Base
{
    /// <summary>Larger downloads ask first.</summary>
    private const long SmallDownload = 1 << 20;

    // One of these three is shown
    public GameObject panelProgress = null!;
    public GameObject panelSignIn = null!;
    public GameObject panelStart = null!;

    /// <summary>Lies behind everything, as large as the screen.</summary>
    public Button btStart = null!;

    public Text txtDetails = null!;
    public Text txtProgress = null!;
    public Bar barProgress = null!;
    public GameObject dots = null!;

    /// <summary>The player is signed in, and a tap opens the lobby.</summary>
    public bool Complete => panelStart.ActiveSelf;

    /// <summary>There is nothing behind this scene.</summary>
    public override bool OnBackPressed() => true;

    public void OpenLobby()
    {
        PlayClick();
        GoScene(Scenes.Home);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameManager.Get().DestroyMyPlayer();
        PrepareSignIn();
        Show(null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        PlayMusic("bgm");
        Run(StartUp());
        Run(MeasureLatency());
    }

    /// <summary>Signed in on both servers.</summary>
    protected override void SetEtc()
    {
        PlatformManager.Get().SendLoginEventLog();
        Show(panelStart);
    }

    private IEnumerator<Wait?> StartUp()
    {
        var setback = LastSetback.Value;
        LastSetback.Value = null;
        if (setback is { SignsIn: true })
            GameManager.Get().ShowToast(setback.Reason);
        else if (setback != null)
            yield return Tell(setback.Reason);

        while (true)
        {
            var failure = "";
            yield return Wait.For(UpdateContent(error => failure = error));
            if (failure == "")
                break;
            yield return Tell(failure); // and try again when the player has read it
        }

        var kind = (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE);
        if (kind == LoginType.NONE || setback is { SignsIn: false })
            ShowSignIn();
        else
            SignIn(kind);
    }

    /// <summary>Downloads what is new, and reads texts and tables.</summary>
    private IEnumerator<Wait?> UpdateContent(Action<string> failed)
    {
        var bundles = AssetBundleManager.Get();
        var (isOver, error, size, isNew) = (false, (string?)null, 0L, false);

        ShowProgress("Start_Downloading");
        bundles.FetchStatus((_, reason, bytes) => (isOver, error, size) = (true, reason, bytes));
        yield return Wait.Until(() => isOver);

        while (error == null && size >= SmallDownload)
        {
            var answer = -1;
            var question = LocalizerUtility.L("Start_Update", Utility.GetSizeString(size));
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, chosen => answer = chosen);
            yield return Wait.Until(() => answer >= 0);
            if (answer == 1)
                break;
        }
        if (error == null)
        {
            isOver = false;
            bundles.DownloadAll(share => ShowProgress("Start_Downloading", share), (_, _, reason) => (isOver, error) = (true, reason));
            yield return Wait.Until(() => isOver);
        }
        if (error == null)
        {
            ShowProgress("Start_Loading");
            yield return null; // the text is seen while the tables load
            bundles.LoadAll((_, forceReload, reason) => (isNew, error) = (forceReload, reason));
        }
        if (error == null && (isNew || !ResourceManager.Get().loaded) && !ReadTables(isNew))
            error = LocalizerUtility.L("AlertPatchFailed");
        if (error != null)
            failed(error);
    }

    private static bool ReadTables(bool areTextsNew)
    {
        try
        {
            if (areTextsNew)
                Localizer.Get().Initialize();
            BadWordFilter.Init();
            ResourceManager.Get().Reload();
            AdvertisementManager.Get().Init();
            return true;
        }
        catch (Exception exception) // whatever it is, the player must not be left waiting
        {
            Log.Error("The game's data cannot be read.", exception);
            return false;
        }
    }

    /// <summary>Shows an alert and waits until it is closed.</summary>
    private static Wait Tell(string text)
    {
        var isRead = false;
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, text, _ => isRead = true);
        return Wait.Until(() => isRead);
    }

    private void ShowProgress(string key, float? share = null)
    {
        Show(panelProgress);
        txtDetails.Text = LocalizerUtility.L(key);
        barProgress.GameObject.SetActive(share != null);
        txtProgress.GameObject.SetActive(share != null);
        dots.SetActive(share == null);
        if (share is not { } done)
            return;
        barProgress.Value = done;
        txtProgress.Text = $"{done * 100:0.0}%";
    }

    private void Show(GameObject? panel)
    {
        btStart.Interactable = panel == panelStart;
        foreach (var each in (ReadOnlySpan<GameObject>)[panelProgress, panelSignIn, panelStart])
            each.SetActive(each == panel);
    }
}
