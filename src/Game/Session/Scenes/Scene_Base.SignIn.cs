using System.Text.Json.Serialization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Signing in: to the world server, which knows the account, then to one of its edge servers, which has the rooms. The start-up scene
// begins it and a match that lost a connection repeats it. Every step ends: with the next one, or with a new start and the reason.
public abstract partial class Scene_Base
{
    private const float LocationLimit = 3;

    private Routine? _worldLogin;
    private Action? _onEdgeConnected;

    private static int ClientVersion => Utility.GetVersionInt(CurrentBundleVersion.version);

    /// <summary>Connects to another edge server of the same world.</summary>
    /// <param name="onEdgeConnected">Runs once the player is signed in there.</param>
    public void ConnectEdge(int id, Action? onEdgeConnected = null)
    {
        if (GameManager.Get().loginResult?.edgeServers.Find(server => server.id == id) is not { } server)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertJoinFailed"));
            return;
        }
        ShowLoading();
        Connect(server);
        _onEdgeConnected = onEdgeConnected;
    }

    public void LoginEdge(bool withLoading)
    {
        var login = new LoginEdge
        {
            snsID = GameManager.Get().GetSNSID(),
            language = Localizer.Get().GetLanguage(),
            deviceOS = Utility.GetOS(),
            clientVersion = ClientVersion,
        };
        EdgeClient.Get().SendPacket(login, EndIfSilent(EdgeClient.Get()), withLoading);
    }

    /// <summary>Signs the player out, so that the start-up scene asks again how to sign in. A guest's account is kept for him.</summary>
    public void SignOut()
    {
        ForgetSignIn();
        CloseConnections();
        GoScene(Scenes.Login, forced: true);
    }

    /// <summary>The account is no more: nothing on this machine leads back to it.</summary>
    /// <param name="farewell">What the player reads at the start.</param>
    public void ForgetAccount(string farewell)
    {
        foreach (var key in (string[])[Constants.Key.SNS_ID, Constants.Key.SNS_LEGACY_ID, Constants.Key.GUEST_SNS_ID])
            Preferences.Delete(key);
        ForgetSignIn();
        StartAgain(farewell);
    }

    /// <summary>The player is signed in on both servers.</summary>
    protected virtual void SetEtc() { }

    /// <summary>Takes the chosen edge server or the only one, or asks.</summary>
    protected void CheckAndConnectEdge()
    {
        var servers = GameManager.Get().loginResult?.edgeServers ?? [];
        var chosen = Preferences.GetInt(Constants.Key.SELECTED_SERVER_ID, -1);
        if (servers.Find(server => server.id == chosen) is { } server)
            Connect(server);
        else if (servers.Count == 1)
            Connect(servers[0]);
        else if (servers.Count == 0)
            StartAgain(LocalizerUtility.L("AlertLoginFailed"));
        else
        {
            var names = servers.ConvertAll(each => each.name);
            GameManager
                .Get()
                .ShowPopup<Popup_SelectChannel>()
                .Initialize(names, cancelable: false, choice =>
                {
                    ChooseServer(servers[choice].id);
                    CheckAndConnectEdge();
                });
        }
    }

    /// <summary>Remembers a server for the next time; -1 for none.</summary>
    protected static void ChooseServer(int id)
    {
        Preferences.Set(Constants.Key.SELECTED_SERVER_ID, id);
        Preferences.Flush();
    }

    private static void ForgetSignIn()
    {
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE);
        Preferences.Flush();
        OutsideServices.Accounts?.SignOut();
    }

    private void Connect(TEdgeServer server)
    {
        _onEdgeConnected = null;
        EdgeClient.Get().Connect(server.host, sameHost: WorldClient.Get().address);
    }

    private void LoginWorld()
    {
        _worldLogin?.Stop();
        _worldLogin = Run(SendWorldLogin());
    }

    private IEnumerator<Wait?> SendWorldLogin()
    {
        var game = GameManager.Get();
        if (game.countryCode == "" && ServerAddresses.Location is { } service)
            yield return Wait.For(RequestCountryCode(service));
        var account = game.GetSNSID();
        var login = new Login
        {
            snsID = account,
            snsName = account,
            snsLegacyID = Preferences.GetText(Constants.Key.SNS_LEGACY_ID),
            loginType = Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE),
            deviceOS = Utility.GetOS(),
            deviceOSDetail = Device.OperatingSystem,
            deviceModel = Device.Model,
            deviceID = Device.Id,
            market = Utility.GetMarketType("google"),
            clientVersion = ClientVersion,
            clientVersion2 = ClientVersion,
            language = Localizer.Get().GetLanguage(),
            countryCode = game.countryCode,
        };
        WorldClient.Get().SendPacket(login, EndIfSilent(WorldClient.Get()));
    }

    private static IEnumerator<Wait?> RequestCountryCode(string service)
    {
        var request = new HttpRequest(service + "json") { TimeLimit = LocationLimit };
        yield return request;
        if (request.Error == null)
            GameManager.Get().countryCode = ServerJson.Read<Location>(request.Text)?.CountryCode ?? "";
    }

    private void HandleWorldLogin(LoginResult result)
    {
        if (!StatusCode.IsSuccess(result.status))
        {
            if (result.status == StatusCode.LOW_VERSION)
                Device.Browse(PlatformManager.GetMarketURL());
            StartAgain(result.message == "" ? LocalizerUtility.L("AlertLoginFailed") : result.message);
            return;
        }
        WorldClient.Get().HandleSignedIn();
        WorldClient.Get().moveForm = EdgeClient.Get().moveForm =
            result.enableFlatBuffer ? MoveForm.Table
            : result.enableFlatBuffer2 ? MoveForm.ShortTable
            : MoveForm.Message;
        KeepAccount(result.snsID);
        GameManager.Get().HandleLoginResult(result);
        if (isMatch)
        {
            // It goes on where it was. An edge server that was lost, too, only lets in who is known in the world.
            if (EdgeClient.Get() is { connected: true, signedIn: false })
                LoginEdge(withLoading: false);
        }
        else if (result.didSignup)
            CheckAndConnectEdge();
        else
            GameManager.Get().ShowPopup<Popup_CreateAccount>();
    }

    /// <summary>The id opens the account from now on. A guest has no other key to it, so nothing empty ever takes its place.</summary>
    private static void KeepAccount(string id)
    {
        if (id == "" || Config.snsID != null)
            return;
        if (Preferences.GetInt(Constants.Key.LOGIN_TYPE) == (int)LoginType.GUEST)
            Preferences.Set(Constants.Key.GUEST_SNS_ID, id);
        if (id != Preferences.GetText(Constants.Key.SNS_ID))
            Preferences.Set(Constants.Key.SNS_LEGACY_ID, "");
        Preferences.Set(Constants.Key.SNS_ID, id);
        Preferences.Flush();
    }

    private void HandleEdgeLogin(LoginEdge.Result result)
    {
        HideLoading();
        if (!StatusCode.IsSuccess(result.status))
        {
            StartAgain(result.message == "" ? LocalizerUtility.L("AlertLoginFailed") : result.message);
            return;
        }
        EdgeClient.Get().HandleSignedIn();
        var game = GameManager.Get();
        game.loginEdgeResult = result;
        Log.Info($"Signed in on {result.serverName}");
        SetEtc();
        game.DispatchEvent(GameEventType.EDGE_LOGINED);
        game.DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        var next = _onEdgeConnected;
        _onEdgeConnected = null;
        next?.Invoke();
        if (isMatch)
            EdgeClient.Get().SendPacket(new JoinLastRoom());
    }

    /// <summary>A server that takes the sign-in and says nothing more is as good as gone.</summary>
    private static Client.PacketCallback EndIfSilent(Client client) =>
        reply =>
        {
            if (reply == null && !client.signedIn)
                GameManager.Get().scene.OrNull()?.StartAgain(LocalizerUtility.L("AlertLoginFailed"));
        };

    /// <summary>What a geolocation service says of this machine.</summary>
    private sealed record Location
    {
        [JsonPropertyName("countryCode")]
        public string? CountryCode { get; init; }
    }
}
