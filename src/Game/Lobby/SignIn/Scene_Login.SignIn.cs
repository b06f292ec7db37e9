using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// Who signs in, and on which world server. A guest needs no service; the other kinds are offered where theirs is.
public sealed partial class Scene_Login
{
    private const float GooglePlaySeconds = 7;

    /// <summary>For the other services.</summary>
    private const float AccountSeconds = 10;

    public GameObject panelLoginAndroid = null!;

    /// <summary>A layout may bring a second panel; it is never shown.</summary>
    public GameObject? panelLoginIOS;

    public Button btLoginGuest = null!;

    /// <summary>The buttons of the other kinds, each at the place of its <see cref="LoginType"/>.</summary>
    public Button?[] btLogins = [];

    /// <summary>Gives up a sign-in that has come to a halt.</summary>
    public Button btRetry = null!;

    private bool _logining;
    private LoginType _loginType = LoginType.NONE;

    private static bool IsGuestOnlyWay => !Enum.GetValues<LoginType>().Any(OutsideServices.CanSignInWith);

    private static LoginType StoredKind => (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE);

    public void ShowPanelLogin(bool visible)
    {
        panelLoginIOS?.SetActive(false);
        panelLoginAndroid.SetActive(visible);
        for (var kind = 0; kind < btLogins.Length; kind++)
            btLogins[kind].SetActive(OutsideServices.CanSignInWith((LoginType)kind));
        btLoginGuest.SetActive(visible && (PlatformManager.isChinese || IsGuestOnlyWay));
    }

    /// <summary>Without another way to sign in there is nothing to ask: the name dialog says what a guest has to know.</summary>
    public void LoginAsGuest()
    {
        if (IsGuestOnlyWay)
            Login((int)LoginType.GUEST);
        else
            Ask("AlertLoginAsGuest", () => Login((int)LoginType.GUEST));
    }

    /// <summary>An account that is stored connects at once; otherwise its service says who the player is.</summary>
    public void Login(int loginType)
    {
        GameManager.Get().Play_Open();
        if (_logining)
            return;
        if (StoredKind != (LoginType)loginType)
        {
            Preferences.Delete(Constants.Key.SNS_ID);
            Preferences.Delete(Constants.Key.EMAIL);
        }
        else if (Preferences.GetText(Constants.Key.SNS_ID) != "")
        {
            ConnectNow();
            return;
        }
        _loginType = (LoginType)loginType;
        ShowStatus("Signing...");
        ShowPanelLogin(false);
        if (_loginType == LoginType.GUEST)
            Enter(Preferences.GetText(Constants.Key.GUEST_SNS_ID)); // empty the first time: the server makes an account
        else if (!OutsideServices.CanSignInWith(_loginType))
            StoreKindAndConnect();
        else if (_loginType == LoginType.ETH_ADDRESS)
            AskWallet();
        else
            AskService(OutsideServices.Accounts[_loginType]);
    }

    /// <summary>Forgets how the player wanted to sign in, and begins anew.</summary>
    public void OnRetry()
    {
        PlayClick();
        _logining = false;
        RestartSignIn();
    }

    public void ConnectNow()
    {
        ShowPanelLogin(false);
        Report("Connecting");
        var usual = FindUsualServer();
        var server = ServerAddresses.World ?? usual;
        GuestAccounts.TurnTo(usual, ServerAddresses.FormerWorld);
        PlatformManager.Get().SendUserID();
        ShowStatus("Connecting...");
        WorldClient.Get().Connect(server, sameHost: "127.0.0.1");
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        switch (e.type)
        {
            case GameEventType.SOCKET_CONNECTED:
                ShowStatus("Connected");
                _logining = true;
                Report("Connected");
                break;
            case GameEventType.SOCKET_DISCONNECTED or GameEventType.SOCKET_CONNECT_FAILED:
                _logining = false;
                break;
            case GameEventType.SOCKET_GOT_PACKET when e.args[0] is Packet { type: Packet.Type.LoginResult }:
                ShowRetry(false);
                if (GameManager.Get().loginResult is { didSignup: false })
                    Run(WaitForName());
                break;
            case GameEventType.SIGNUP_SUCCESS:
                ShowStatus("Connected");
                GuestAccounts.Keep(GameManager.Get().loginResult?.snsID ?? "", hasName: true);
                CheckAndConnectEdge();
                break;
            case GameEventType.ETH_ADDRESS_CONNECTED when _logining:
                HandleAnswer(new AccountAnswer(PlatformManager.Get().GetEthAddress()));
                break;
            case GameEventType.ETH_ADDRESS_CONNECT_FAILED when _logining:
                OnRetry();
                break;
        }
    }

    /// <summary>Who closes the dialog without a name reads why nothing goes on.</summary>
    private IEnumerator<Wait?> WaitForName()
    {
        ShowStatus("");
        yield return Wait.Until(() => txtDetails.Text != "" || !DialogKeys.Get().IsAnyOpen);
        if (txtDetails.Text != "")
            yield break;
        ShowStatus("SignIn_NeedsName");
        ShowRetry(true);
    }

    /// <summary>
    /// "HOST:PORT" of the world server, unless the program was told another: the string table's for the stored id or the usual one, or the
    /// built-in one. The stored id may be that of an edge server, which the table does not list.
    /// </summary>
    private static string FindUsualServer()
    {
        const string key = Constants.Key.SELECTED_SERVER_ID;
        var usual = LocalizerUtility.LRaw("DefaultServerID", "");
        if (!Preferences.Has(key) && int.TryParse(usual, CultureInfo.InvariantCulture, out var id))
        {
            Preferences.Set(key, id);
            Preferences.Flush();
        }
        var stored = Preferences.GetInt(key).ToString(CultureInfo.InvariantCulture);
        return Array.Find([Listed(stored), Listed(usual)], static host => host != "") ?? AssetBundleManager.Get().GetServerHost();

        static string Listed(string id) => LocalizerUtility.LRaw($"ServerHost_{id}", "");
    }

    private void AskWallet()
    {
        _logining = true;
        PlatformManager.Get().ConnectWalletAddress();
    }

    private void AskService(IAccounts service)
    {
        if (_loginType != LoginType.APPLE2 && service.UserID != "")
        {
            Enter(service.UserID);
            return;
        }
        _logining = true;
        this.Run(CheckLate, _loginType == LoginType.GOOGLE_PLAY ? GooglePlaySeconds : AccountSeconds);
        service.SignIn(answer => this.OrNull()?.HandleAnswer(answer));
    }

    /// <summary>The service may still answer, or never: its window may have been closed without a word.</summary>
    private void CheckLate()
    {
        if (WorldClient.Get().connected)
            return;
        if (_loginType == LoginType.GOOGLE_PLAY)
            ShowStatus("Google play login error");
        else if (_loginType == LoginType.GAME_CENTER)
            ShowStatus("Game center login error");
        ShowRetry(true);
    }

    /// <summary>The scene then waits for the player, so it no longer looks busy.</summary>
    private void ShowRetry(bool visible)
    {
        btRetry.SetActive(visible);
        dots.SetActive(!visible);
    }

    private void HandleAnswer(AccountAnswer answer)
    {
        _logining = false;
        if (answer.Error != "" && _loginType is LoginType.FACEBOOK or LoginType.APPLE2)
            AlertAndRestart(answer.Error);
        else if (answer.UserID == "")
            OnRetry();
        else if (!WorldClient.Get().connected)
        {
            if (_loginType == LoginType.APPLE2)
                Preferences.Set(Constants.Key.EMAIL, answer.Email);
            Enter(answer.UserID);
        }
    }

    /// <summary>Remembers who signs in, and connects.</summary>
    private void Enter(string userID)
    {
        var account = _loginType.AccountID(userID);
        Preferences.Set(Constants.Key.SNS_ID, account);
        Preferences.Set(Constants.Key.SNS_LEGACY_ID, _loginType == LoginType.GAME_CENTER ? account : "");
        if (StoredKind == LoginType.NONE)
            PlatformManager.Get().SendRegistrationEventLog((int)_loginType);
        StoreKindAndConnect();
    }

    private void StoreKindAndConnect()
    {
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)_loginType);
        Preferences.Flush();
        ConnectNow();
    }
}
