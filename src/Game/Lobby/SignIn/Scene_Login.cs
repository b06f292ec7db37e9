using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The first scene: it brings the content up to date, signs the player in and waits for a tap that opens the lobby. Whatever fails on the
/// way, the player reads it and the scene begins anew.
/// </summary>
public sealed partial class Scene_Login : Scene_Base
{
    /// <summary>Between the invitation to tap and the moment from which a tap counts.</summary>
    private const float SecondsBeforeTap = 1;

    public GameObject panelProgress = null!;
    public Text txtDetails = null!;
    public Bar barProgress = null!;
    public GameObject dots = null!;

    /// <summary>Invites the player to tap.</summary>
    public GameObject panelStart = null!;

    /// <summary>Lies behind everything, as large as the screen.</summary>
    public Button btStart = null!;

    /// <summary>Below the name of the game.</summary>
    public Transform toastLayer = null!;

    public Dropdown language = null!;
    public Text txtTerms = null!;

    /// <summary>Escape answers no to it. The other alerts here want to be read.</summary>
    private Popup_Alert? _question;

    /// <summary>The player is signed in, and a tap opens the lobby.</summary>
    public bool Complete { get; private set; }

    protected override bool isStartUp => true;

    /// <summary>There is nothing behind this scene.</summary>
    public override bool OnBackPressed() => true;

    public void OpenLobby()
    {
        PlayClick();
        GoScene(Scenes.Lobby);
    }

    public void OnTerms() => OpenPage("TermsURL");

    public void OnPrivacyPolicy() => OpenPage("PrivacyURL");

    /// <summary>The line at the lower edge has a link to each of the two pages.</summary>
    public void OnClickToLinks(PointerEvent pointer)
    {
        var link = txtTerms.LinkAt(pointer.Position);
        if (link == "Terms")
            OnTerms();
        else if (link == "Privacy")
            OnPrivacyPolicy();
    }

    public void ChooseLanguage(int choice)
    {
        GameManager.Get().SetLanguage(Localizer.Languages[choice].Name);
        Refresh();
    }

    public override void Refresh()
    {
        txtTerms.Text = LocalizerUtility.L("SignIn_Accept", Link("Terms"), Link("Privacy"));
        txtTerms.Transform.Parent!.GameObject.SetActive(Links.Has("TermsURL") || Links.Has("PrivacyURL"));

        static string Link(string name) => $"<link={name}><u>{LocalizerUtility.L($"SignIn_{name}")}</u></link>";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ToastRoot = toastLayer;
        btRetry.SetActive(false);
        btStart.Interactable = false;
        panelStart.SetActive(false);
        ShowPanelLogin(false);
        ShowStatus("");
        ListLanguages();
        GameManager.Get().DestroyMyPlayer();
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var service in OutsideServices.Accounts.Values)
            service.Activate();
        PlayMusic("bgm");
        if (GameManager.Get().hasLostConnection)
            GameManager.Get().ShowToast(LocalizerUtility.L("AlertServerDisconnected"));
        GameManager.Get().hasLostConnection = false;
        FetchStatus();
        PlatformManager.ShowAD(false);
    }

    protected override void OnUpdate()
    {
        if (Complete && Host.Current.Input.IsTyped(Key.Space) && !DialogKeys.Get().IsAnyOpen)
            OpenLobby();
    }

    /// <summary>
    /// A window in full screen has no other way out. An alert must not close it, either: when a server refuses the player, it comes again
    /// and again.
    /// </summary>
    protected override void OnEscapePressed()
    {
        if (_question != null)
            _question.OnNo();
        else if (!DialogKeys.Get().IsAnyOpen || DialogKeys.Get().Top is Popup_Alert)
            Ask("AlertExitGame", Host.Current.Quit).PreferNo();
    }

    protected override void OnReturnPressed()
    {
        if (Complete)
            OpenLobby();
        else
            base.OnReturnPressed();
    }

    protected override void SetEtc()
    {
        Debug.Log("set etc");
        ShowStatus("");
        panelStart.SetActive(true);
        this.Run(() => btStart.Interactable = Complete = true, SecondsBeforeTap);
        Host.Current.RunInSpareTime(LobbyAvatar.Rehearse);
    }

    private Popup_Alert Ask(string key, Action onYes) =>
        _question = GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L(key), answer =>
            {
                _question = null;
                if (answer == 1)
                    onYes();
            });

    private static void OpenPage(string key)
    {
        GameManager.Get().Play_Open();
        PlatformManager.OpenURL(LocalizerUtility.L(key));
    }

    private static void Report(string action) => PlatformManager.Get().LogEvent(nameof(Scene_Login), action, "", 0);

    private void Reload() => GoScene(Scenes.Login, forced: true);

    private void ListLanguages()
    {
        var languages = Localizer.Languages.ToList();
        language.Options = [.. languages.Select(known => known.OwnName)];
        language.SetWithoutNotify(languages.FindIndex(known => known.Name == PlatformManager.GetLanguage())); // the first for any other
    }

    /// <summary>Says what is going on; an empty text hides the plate.</summary>
    /// <param name="text">In English. The string table may have a translation under the same words.</param>
    /// <param name="progress">From 0 to 1, where it is known.</param>
    private void ShowStatus(string text, float? progress = null)
    {
        panelProgress.SetActive(text != "");
        txtDetails.Text = LocalizerUtility.LRaw(text, text);
        barProgress.SetActive(progress != null);
        dots.SetActive(progress == null);
        if (progress is not { } share)
            return;
        barProgress.Value = share;
        txtDetails.Text += FormattableString.Invariant($" {share * 100:0.0}%");
    }
}
