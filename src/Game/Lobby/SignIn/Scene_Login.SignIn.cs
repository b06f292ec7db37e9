using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// The plate with the ways to sign in. A guest needs nobody; the others are there where their service is.
public sealed partial class Scene_Login
{
    private const float PatienceSeconds = 7,
        SecondsBetweenProbes = 3;

    public Button btAccount = null!;
    public Button btWallet = null!;
    public Button btServer = null!;
    public Text txtServer = null!;
    public Text txtLatency = null!;
    public Dropdown language = null!;
    public Text txtTerms = null!;

    /// <summary>Gives up a sign-in that waits for another program.</summary>
    public Button btRetry = null!;

    public void LoginAsGuest()
    {
        GameManager.Get().Play_Open();
        var isKnown = Preferences.GetText(Constants.Key.GUEST_SNS_ID) != "";
        var hasOthers = OutsideServices.Accounts != null || OutsideServices.Wallet != null;
        if (isKnown || !hasOthers)
            SignIn(LoginType.GUEST);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("AlertLoginAsGuest"), answer =>
                {
                    if (answer == 1)
                        SignIn(LoginType.GUEST);
                });
    }

    public void LoginWithAccount() => SignIn(OutsideServices.Accounts!.Kind);

    public void LoginWithWallet() => SignIn(LoginType.ETH_ADDRESS);

    public void OnRetry() => SignOut();

    public void ChooseServer()
    {
        GameManager.Get().Play_Open();
        var servers = WorldServer.All;
        string[] names = [.. servers.Select(server => server.Name)];
        GameManager
            .Get()
            .ShowPopup<Popup_SelectChannel>()
            .Initialize(names, cancelable: true, choice =>
            {
                if (choice < 0)
                    return;
                ChooseServer(servers[choice].ID);
                ShowServer();
            });
    }

    public void ChooseLanguage(int choice)
    {
        Localizer.Get().SetLanguage(Localizer.Languages[choice].Name);
        Refresh();
    }

    /// <summary>One of the two pages that the line at the lower edge speaks of.</summary>
    public void OpenTerms(PointerEvent pointer)
    {
        if (txtTerms.LinkAt(pointer.Position) is not { } link)
            return;
        GameManager.Get().Play_Open();
        Device.Browse(LocalizerUtility.L(link + "URL"));
    }

    public override void Refresh()
    {
        txtTerms.Text = LocalizerUtility.L("SignIn_Accept", Link("Terms"), Link("Privacy"));
        ShowServer();

        static string Link(string name) => $"<link={name}><u>{LocalizerUtility.L($"SignIn_{name}")}</u></link>";
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.SIGNUP_SUCCESS)
            CheckAndConnectEdge();
        else if (e.type == GameEventType.ETH_ADDRESS_CONNECTED)
            Enter(LoginType.ETH_ADDRESS, Prefix(LoginType.ETH_ADDRESS) + PlatformManager.Get().ethAddress);
        else if (e.type == GameEventType.ETH_ADDRESS_CONNECT_FAILED)
            ShowSignIn();
    }

    private void PrepareSignIn()
    {
        btAccount.GameObject.SetActive(OutsideServices.Accounts != null);
        btWallet.GameObject.SetActive(OutsideServices.Wallet != null);
        btRetry.GameObject.SetActive(false);
        var languages = Localizer.Languages.ToList();
        language.Options = [.. languages.Select(known => known.OwnName)];
        language.SetWithoutNotify(languages.FindIndex(known => known.Name == Localizer.Get().GetLanguage())); // the first for any other
        Refresh();
    }

    private void ShowSignIn() => Show(panelSignIn);

    private void ShowServer()
    {
        txtServer.Text = WorldServer.Chosen.Name;
        btServer.Interactable = WorldServer.All.Count > 1;
        txtLatency.Text = "";
    }

    private IEnumerator<Wait?> MeasureLatency()
    {
        while (true)
        {
            yield return Wait.Until(() => panelSignIn.ActiveSelf);
            var probe = new ServerProbe(WorldServer.Chosen.Address);
            yield return probe;
            txtLatency.Text = probe.Milliseconds is { } milliseconds ? $"{milliseconds} ms" : "";
            yield return Wait.RealSeconds(SecondsBetweenProbes);
        }
    }

    /// <summary>An account that is known signs in at once; otherwise its service says who the player is.</summary>
    private void SignIn(LoginType kind)
    {
        ShowProgress("Start_SigningIn");
        if (kind == LoginType.GUEST)
        {
            Enter(kind, Preferences.GetText(Constants.Key.GUEST_SNS_ID)); // empty the first time: the server makes an account
            return;
        }
        var isSame = Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE) == (int)kind;
        if (isSame && GameManager.Get().GetSNSID() is not "" and var known)
            Enter(kind, known);
        else if (kind == LoginType.ETH_ADDRESS)
            PlatformManager.Get().ConnectWalletAddress();
        else if (OutsideServices.Accounts is { } accounts && accounts.Kind == kind)
        {
            Host.Current.Dispatcher.Post(() => btRetry.OrNull()?.GameObject.SetActive(panelProgress.ActiveSelf), PatienceSeconds);
            accounts.SignIn(
                (id, error) =>
                {
                    if (!IsAlive)
                        return;
                    if (id is not (null or ""))
                        Enter(kind, Prefix(kind) + id);
                    else
                        ShowSignIn();
                    if (error != "")
                        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, error);
                }
            );
        }
        else
            ShowSignIn();
    }

    /// <summary>Remembers who signs in, and connects.</summary>
    private void Enter(LoginType kind, string account)
    {
        if (Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE) == (int)LoginType.NONE)
            PlatformManager.Get().SendRegistrationEventLog((int)kind);
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)kind);
        Preferences.Set(Constants.Key.SNS_ID, account);
        Preferences.Set(Constants.Key.SNS_LEGACY_ID, kind == LoginType.GAME_CENTER ? account : "");
        Preferences.Flush();

        ShowProgress("Start_Connecting");
        WorldClient.Get().Connect(WorldServer.Chosen.Address, sameHost: "127.0.0.1");
    }

    /// <summary>Tells the accounts of different services apart.</summary>
    internal static string Prefix(LoginType kind) =>
        kind switch
        {
            LoginType.FACEBOOK => "FB_",
            LoginType.GAME_CENTER => "APPLE_",
            LoginType.APPLE2 => "APPLE2_",
            LoginType.ETH_ADDRESS => "ETH_",
            _ => "",
        };
}
