using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Signing in: to the world server, which knows the account, then to one of its edge servers, which has the rooms. The start-up scene
// begins it and a match that lost a connection repeats it. Every step ends: with the next one, or with an alert.
public abstract partial class Scene_Base
{
    private const float LocationLimit = 3;

    private static readonly HostLocal<Routine?> WorldLogin = new();

    private Action? _onEdgeConnected;

    /// <summary>The player has gone to another server to join a room there, so nobody can stay in the one that is shown.</summary>
    private bool _isRoomElsewhere;

    private static int ClientVersion => Utility.GetVersionInt(CurrentBundleVersion.version);

    /// <summary>Connects to another edge server of the same world.</summary>
    /// <param name="onEdgeConnected">Runs once the player is signed in there.</param>
    public void ConnectEdge(int id, Action? onEdgeConnected = null)
    {
        if (GameManager.Get().loginResult?.edgeServers.Find(server => server.id == id) is not { } server)
        {
            HandleJoinRoomResult(roomID: 0, StatusCode.FAILED, message: "");
            return;
        }
        ShowLoading();
        Connect(server);
        _onEdgeConnected = onEdgeConnected;
    }

    /// <summary>Goes on at the edge server where a friend plays, which has to know how the player looks by now.</summary>
    public void GoToEdge(int id, Action onArrival)
    {
        if (id != GameManager.Get().loginEdgeResult?.serverID)
            ConnectEdge(id, onArrival);
        else if (isMatch || MyPlayer.Get() is not { isNewToEdge: true })
            onArrival();
        else
        {
            _onEdgeConnected = onArrival; // the lobby would have signed in anew only later, as when the closet closes
            LoginEdge(withLoading: true);
        }
    }

    public void LoginEdge(bool withLoading)
    {
        var login = new LoginEdge
        {
            snsID = GameManager.Get().loginResult is { snsID: { Length: > 0 } id } ? id : GameManager.Get().GetSNSID(),
            language = PlatformManager.GetLanguage(),
            deviceOS = Utility.GetOS(),
            clientVersion = ClientVersion,
        };
        EdgeClient.Get().SendLogin(login, withLoading, HandleEdgeSilence);
    }

    /// <summary>Signs the player out and removes the account's ids from this machine. A guest's account cannot be reached again.</summary>
    public void SignOut()
    {
        GuestAccounts.Forget();
        Preferences.Delete(Constants.Key.LOGIN_TYPE);
        Preferences.Flush();
        CloseConnections();
        Host.Current.Interface.Focus.Clear();
        GameManager.Get().ClearPopups();
        AssetBundleManager.LeaveAll();
        Host.Current.Scenes.Load(Scenes.Login);
    }

    /// <summary>Makes the start-up scene ask again how to sign in. A guest's account is kept.</summary>
    public void RestartSignIn()
    {
        ForgetSignIn();
        GoScene(Scenes.Login, forced: true);
    }

    /// <summary>The account is no more: nothing on this machine leads back to it.</summary>
    /// <param name="farewell">What the player reads before the way back to the start.</param>
    public void ForgetAccount(string farewell)
    {
        GuestAccounts.Forget();
        Preferences.Delete(Constants.Key.SNS_LEGACY_ID);
        ForgetSignIn();
        EndSession(farewell);
    }

    /// <summary>The edge login has succeeded: the player is signed in on both servers.</summary>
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
            FailLogin();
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
        Preferences.Delete(Constants.Key.LOGIN_TYPE);
        Preferences.Flush();
        foreach (var kind in (ReadOnlySpan<LoginType>)[LoginType.FACEBOOK, LoginType.GOOGLE_PLAY])
            if (OutsideServices.Accounts.TryGetValue(kind, out var service))
                Guarded.Run(service.SignOut);
    }

    private void Connect(TEdgeServer server)
    {
        _onEdgeConnected = null;
        EdgeClient.Get().Connect(server.host, sameHost: WorldClient.Get().address);
    }

    /// <summary>It may wait for the country, and a match may end meanwhile: the login outlives the scene that began it.</summary>
    private static void LoginWorld()
    {
        WorldLogin.Value?.Stop();
        WorldLogin.Value = PlatformManager.Get().Run(SendWorldLogin());
    }

    private static IEnumerator<Wait?> SendWorldLogin()
    {
        var game = GameManager.Get();
        if (game.countryCode == "" && ServerAddresses.Location is { } service)
            yield return Wait.For(RequestCountryCode(service));
        var account = game.GetSNSID();
        Log.Conceal(account);
        var login = new Login
        {
            snsID = account,
            snsName = account,
            snsLegacyID = Preferences.GetText(Constants.Key.SNS_LEGACY_ID),
            loginType = Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE),
            deviceOS = Utility.GetOS(),
            deviceOSDetail = Device.OperatingSystem,
            deviceModel = Device.Model,
            deviceID = PlatformManager.GetDeviceID(),
            market = Utility.GetMarketType("google"),
            clientVersion = ClientVersion,
            clientVersion2 = ClientVersion,
            language = PlatformManager.GetLanguage(),
            countryCode = game.countryCode,
            appsFlyerID = OutsideServices.Attribution?.InstallID ?? "",
        };
        WorldClient.Get().SendLogin(login, withLoading: false, HandleSilence);
    }

    private static IEnumerator<Wait?> RequestCountryCode(string service)
    {
        var request = new HttpRequest(service + "json") { TimeLimit = LocationLimit };
        yield return request;
        if (request.Error != null)
            Log.Warning($"The country is unknown: {request.Error}");
        else
            GameManager.Get().countryCode = ServerJson.ReadObject(request.Text)?.Text("countryCode") ?? "";
    }

    private void HandleWorldLogin(Packet packet)
    {
        if (ReadLoginResult(packet) is not { } result)
            return;
        if (!StatusCode.IsSuccess(result.status))
        {
            var isTooOld = result.status == StatusCode.LOW_VERSION;
            if (isTooOld)
                PlatformManager.OpenURL(PlatformManager.GetMarketURL());
            FailLogin(isTooOld && result.message == "" ? LocalizerUtility.L("AlertLowVersion") : result.message);
            return;
        }
        if (!WorldClient.Get().HandleSignedIn())
            return; // nobody asked for a second answer, and every id stays in the player's file
        Log.Conceal(result.snsID);
        GuestAccounts.Keep(result.snsID, hasName: result.didSignup);
        WorldClient.Get().moveForm = EdgeClient.Get().moveForm = MoveFormOf(result);
        GameManager.Get().HandleLoginResult(result);
        if (isMatch)
        {
            GameManager.Get().CatchUpWithAccount();
            AssetBundleManager.Get().LookForNews();
        }
        else if (result.didSignup)
            CheckAndConnectEdge();
        else
            GameManager.Get().ShowPopup<Popup_CreateAccount>();
    }

    /// <summary>What cannot be unpacked counts as a refusal.</summary>
    private static LoginResult? ReadLoginResult(Packet packet)
    {
        try
        {
            return LoginResult.From(packet);
        }
        catch (Exception exception) when (exception is InvalidDataException or NotFiniteNumberException)
        {
            Log.Warning($"The login result is unreadable: {exception.Message}");
            return new LoginResult { status = StatusCode.FAILED };
        }
    }

    private static MoveForm MoveFormOf(LoginResult result) =>
        result switch
        {
            { enableFlatBuffer: true } => MoveForm.Table,
            { enableFlatBuffer2: true } => MoveForm.ShortTable,
            _ => MoveForm.Message,
        };

    private void HandleEdgeLogin(LoginEdge.Result result)
    {
        HideLoading();
        if (!StatusCode.IsSuccess(result.status))
        {
            FailEdgeLogin(result.message); // without the disconnect events: a match would reconnect and be refused for ever
            return;
        }
        var game = GameManager.Get();
        game.HandleCommonStatus(result);
        var isFirst = EdgeClient.Get().HandleSignedIn();
        game.loginEdgeResult = result;
        Log.Info($"Signed in as player {game.myPlayer?.id}");
        if (isStartUp)
            PlatformManager.Get().SendLoginEventLog();
        SetEtc();
        game.DispatchEvent(GameEventType.EDGE_LOGINED);
        game.DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        var next = _onEdgeConnected;
        _onEdgeConnected = null;
        if (next != null)
        {
            _isRoomElsewhere = isMatch;
            next(); // into another room: the last one is left behind
        }
        else if (isMatch && isFirst) // else the player is in the room, and has only changed the language
            EdgeClient.Get().SendPacket(new JoinLastRoom());
    }

    /// <summary>A server that takes a login and says nothing more is as good as gone. The scene may be another one by then.</summary>
    private static void HandleSilence() => GameManager.Get().scene.OrNull()?.FailLogin();

    /// <summary>Who was let in before is still there. Only what had to wait for another login is not done any more.</summary>
    private static void HandleEdgeSilence()
    {
        if (!EdgeClient.Get().signedIn)
            GameManager.Get().scene.OrNull()?.FailEdgeLogin();
        else if (GameManager.Get().scene.OrNull() is { _onEdgeConnected: not null } scene)
        {
            scene._onEdgeConnected = null;
            Prompts.ShowNoAnswer();
        }
    }

    /// <summary>The start-up asks for a server again: others may have room for who would never come past this one.</summary>
    private void FailEdgeLogin(string message = "")
    {
        if (isStartUp)
            ChooseServer(-1);
        FailLogin(message);
    }

    /// <param name="message">The server's own words, if it gave any.</param>
    private void FailLogin(string message = "") => EndSession(message == "" ? DescribeSilence() : message);

    /// <summary>Names a server that the player asked for: its address may be the mistake.</summary>
    private static string DescribeSilence()
    {
        var text = LocalizerUtility.L("AlertLoginFailed");
        return ServerAddresses.World is { } server ? $"{text}\n{LocalizerUtility.L("AlertLoginFailed_Server", server)}" : text;
    }
}
