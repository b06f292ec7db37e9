using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Who the player is to the servers, and what he can do about it.</summary>
public sealed class Panel_Menu_Info : UIPanel_New, EventListener
{
    private const string Hidden = "••••••••";

    public Text txtLoginType = null!,
        txtSNSID = null!,
        txtId = null!,
        txtVersion = null!;

    /// <summary>There only where some service can say who the player is.</summary>
    public Button btConnect = null!;

    /// <summary>Out of the way until the player asks for it.</summary>
    public Button btnWithdrawal = null!,
        btWithdrawalShown = null!;

    private bool _waitWalletConnected;

    /// <summary>A guest's id is all that opens his account.</summary>
    internal static bool IsGuest => LoginKind is LoginType.GUEST or LoginType.NONE;

    private static LoginType LoginKind => (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE);

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        _waitWalletConnected = false;
        ShowWithdrawal(false);
        Refresh();
    }

    public override void Refresh()
    {
        txtLoginType.Text = LocalizerUtility.L($"LoginType_{(IsGuest ? LoginType.GUEST : LoginKind)}");
        txtSNSID.Text = IsGuest ? Hidden : GameManager.Get().GetSNSID();
        txtId.Text = PlayerID;
        txtVersion.Text = CurrentBundleVersion.version;
        btConnect.SetActive(LinkableKinds.Count > 0);
    }

    public void HandleEvent(GameEvent e)
    {
        if (!_waitWalletConnected || e.type is not (GameEventType.ETH_ADDRESS_CONNECTED or GameEventType.ETH_ADDRESS_CONNECT_FAILED))
            return;
        _waitWalletConnected = false;
        if (e.type == GameEventType.ETH_ADDRESS_CONNECTED)
            RequestConnectSocial(LoginType.ETH_ADDRESS, PlatformManager.Get().GetEthAddress());
    }

    public void OnClickToCopySnSID() => Copy(GameManager.Get().GetSNSID());

    public void OnClickToCopyPlayerID() => Copy(PlayerID);

    /// <param name="page">The text that holds the address.</param>
    public void OnClickToPage(string page)
    {
        GameManager.Get().PlayClick_Default();
        Device.Browse(LocalizerUtility.L(page));
    }

    /// <summary>Offers the services that are there to open the player's account from now on.</summary>
    public void OnConnectSocial()
    {
        GameManager.Get().Play_Sub();
        var kinds = LinkableKinds;
        GameManager
            .Get()
            .ShowPopup<Popup_Select>()
            .Initialize(
                LocalizerUtility.L("Popup_Menu_ConnectSocial"),
                "",
                kinds.ConvertAll(static kind => LocalizerUtility.L($"LoginType_{kind}")),
                choice =>
                {
                    if (choice >= 0)
                        Login(kinds[choice]);
                }
            );
    }

    public void OnClickLogout()
    {
        GameManager.Get().PlayClick_Default();
        ObjectPoolManager.Bankrupt();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Logout"), static answer =>
            {
                if (answer == 1)
                    GameManager.Get().scene.OrNull()?.SignOut();
            });
    }

    public void OnShowWithdrawal()
    {
        GameManager.Get().PlayClick_Default();
        ShowWithdrawal(true);
    }

    public void OnClickToWithdrawal()
    {
        GameManager.Get().PlayClick_Default();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_DeleteAccount_1"), static answer =>
            {
                if (answer == 1)
                    GameManager.Get().SpawnPopup_Withdrawal(LocalizerUtility.L("Popup_DeleteAccount_2"));
            });
    }

    protected override void OnCreate() => GameManager.Get().AddListener(this);

    protected override void OnDestroy() => GameManager.Get().RemoveListener(this);

    private static List<LoginType> LinkableKinds =>
        [.. new[] { LoginType.FACEBOOK, LoginType.GOOGLE_PLAY, LoginType.ETH_ADDRESS }.Where(OutsideServices.CanSignInWith)];

    private static string PlayerID => MyPlayer.Get()?.id.ToString(CultureInfo.InvariantCulture) ?? "";

    private static void Copy(string text)
    {
        GameManager.Get().PlayClick_Default();
        Device.Clipboard = text;
        GameManager.Get().ShowToast(LocalizerUtility.L("Popup_Menu_Copied"));
    }

    private void ShowWithdrawal(bool isShown)
    {
        btnWithdrawal.SetActive(isShown);
        btWithdrawalShown.SetActive(!isShown);
    }

    /// <summary>Only an id that a service has just confirmed ever goes to the server.</summary>
    private void Login(LoginType kind)
    {
        if (kind != LoginType.ETH_ADDRESS)
            OutsideServices
                .Accounts[kind]
                .SignIn(answer =>
                {
                    if (answer.Error != "")
                        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, answer.Error);
                    else if (answer.UserID != "")
                        RequestConnectSocial(kind, answer.UserID);
                });
        else if (PlatformManager.Get().GetEthAddress() is not "" and var address)
            RequestConnectSocial(kind, address);
        else
        {
            _waitWalletConnected = true;
            PlatformManager.Get().ConnectWalletAddress();
        }
    }

    private void RequestConnectSocial(LoginType kind, string id)
    {
        var account = kind.AccountID(id);
        WorldClient
            .Get()
            .Ask<ConnectSocial.Result>(
                new ConnectSocial { snsID = account },
                _ =>
                {
                    Preferences.Set(Constants.Key.LOGIN_TYPE, (int)kind);
                    Preferences.Set(Constants.Key.SNS_ID, account);
                    Preferences.Set(Constants.Key.SNS_LEGACY_ID, "");
                    Preferences.Delete(Constants.Key.GUEST_SNS_ID); // it opens nothing any more
                    Preferences.Flush();
                    if (this.IsAlive())
                        Refresh();
                },
                withLoading: true
            );
    }
}
