/*
 * Links the current account to an outside identity. The player picks a service, Login sends the
 * choice to the wallet path or the service path, and both end in Link, which asks the server
 * through RequestConnectSocial. A wallet without a known address answers later through
 * HandleEvent, and waitWalletConnected carries the wait between the two. The local sign-in data
 * changes only once the server has accepted.
 */
using Hubbub.Engine.Services;

namespace Hubbub.Game.Matches;

// Linking the account to a social or wallet sign-in, which opens it from then on.
public sealed partial class Popup_Menu
{
    /// <summary>
    /// The text keys double as the labels of the choices, and the order here is the order in which
    /// they are listed.
    /// </summary>
    private static readonly (LoginType Type, string Key)[] LinkChoices =
    [
        (LoginType.FACEBOOK, "Facebook"),
        (LoginType.GOOGLE_PLAY, "GooglePlay"),
        (LoginType.ETH_ADDRESS, "WalletConnect"),
    ];

    /// <summary>
    /// True only between asking for a wallet and its answer. Hide clears it as well, so an answer
    /// after the menu has closed links nothing.
    /// </summary>
    private bool waitWalletConnected;

    /// <summary>The choices whose service this build has.</summary>
    private static (LoginType Type, string Key)[] OfferedLinks =>
        Array.FindAll(LinkChoices, static choice => OutsideServices.CanSignInWith(choice.Type));

    public void OnConnectSocial()
    {
        Play_Sub();
        // Kept in a local, so that the index which comes back refers to the same list as the
        // labels.
        var offered = OfferedLinks;
        ShowPopup<Popup_Select>()
            .Initialize(
                LocalizerUtility.L("Popup_Menu_ConnectSocial"),
                "",
                Array.ConvertAll(offered, static choice => LocalizerUtility.L(choice.Key)),
                index =>
                {
                    // A negative index means that nothing was chosen.
                    if (index >= 0)
                        Login(offered[index].Type);
                }
            );
    }

    /// <summary>
    /// Types outside these two branches, such as a guest's, are ignored.
    /// </summary>
    public void Login(LoginType loginType)
    {
        if (loginType == LoginType.ETH_ADDRESS)
            LoginWithWallet();
        else if (loginType is LoginType.GOOGLE_PLAY or LoginType.FACEBOOK or LoginType.GAME_CENTER)
            LoginWithService(loginType);
    }

    public void RequestConnectSocial(LoginType loginType, string snsID) =>
        WorldClient
            .Get()
            .Ask<ConnectSocial.Result>(
                new ConnectSocial { snsID = snsID },
                _ =>
                {
                    // Reached only when the result is no refusal, so a refused link leaves the
                    // stored sign-in untouched. These writes come before the check for a living
                    // popup, because the account is linked even if the menu has gone meanwhile.
                    Preferences.Set(Constants.Key.LOGIN_TYPE, (int)loginType);
                    Preferences.Set(Constants.Key.SNS_ID, snsID);
                    Preferences.Set(Constants.Key.SNS_LEGACY_ID, "");
                    GameManager.Get().loginResult?.snsID = snsID;
                    Preferences.Flush();
                    if (this.IsAlive())
                        Hide();
                    GameManager.Get().ShowToast(LocalizerUtility.L("Popup_Menu_Linked"));
                },
                withLoading: true
            );

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && GameManager.Get().IsOpen(this))
            tabs.OfType<Panel_Menu_Game>().FirstOrDefault()?.RefreshFriendRequests();
        if (e.type == GameEventType.LANGUAGE_CHANGED)
            Refresh();
        // A refusal ends the wait, too: a wallet that connects later, for something else, must not link the account.
        if (!waitWalletConnected || e.type is not (GameEventType.ETH_ADDRESS_CONNECTED or GameEventType.ETH_ADDRESS_CONNECT_FAILED))
            return;
        // Cleared before linking, so that a second wallet event finds no wait and cannot send
        // another request.
        waitWalletConnected = false;
        HideLoading();
        if (e.type == GameEventType.ETH_ADDRESS_CONNECTED)
            Link(LoginType.ETH_ADDRESS, PlatformManager.Get().GetEthAddress());
    }

    private void LoginWithWallet()
    {
        // The platform's address goes first, then the one in the player's record. Only when both
        // are empty does the wallet have to connect, and linking then waits for the event.
        var address = PlatformManager.Get().GetEthAddress();
        if (address == "")
            address = MyPlayer.Get()?.@private.walletAddress ?? "";
        waitWalletConnected = address == "";
        if (waitWalletConnected)
            PlatformManager.Get().ConnectWalletAddress();
        else
            Link(LoginType.ETH_ADDRESS, address);
    }

    private void LoginWithService(LoginType loginType)
    {
        if (!OutsideServices.Accounts.TryGetValue(loginType, out var service))
            return;
        // A service that already has a user id is linked at once, without another sign-in.
        if (service.UserID != "")
        {
            Link(loginType, service.UserID);
            return;
        }
        // Facebook gets no loading cover; the same flag guards showing and hiding, so the two stay
        // paired.
        var hasOwnScreen = loginType == LoginType.FACEBOOK;
        if (!hasOwnScreen)
            ShowLoading();
        service.SignIn(answer =>
        {
            if (!hasOwnScreen)
                HideLoading();
            if (answer.Error != "")
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, answer.Error);
            else
                Link(loginType, answer.UserID);
        });
    }

    private void Link(LoginType loginType, string userID)
    {
        // An empty id ends the attempt without a request or a message.
        if (userID != "")
            RequestConnectSocial(loginType, loginType.AccountID(userID));
    }
}
