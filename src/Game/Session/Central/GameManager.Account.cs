using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Who is signed in.
public sealed partial class GameManager
{
    /// <summary>None before the first sign-in and while a new one begins.</summary>
    public MyPlayer? myPlayer { get; private set; }

    /// <summary>Whose friends and chats are known.</summary>
    private long _accountID;

    /// <summary>The world server's last answer to a sign-in.</summary>
    public LoginResult? loginResult { get; private set; }

    /// <summary>The edge server's.</summary>
    public LoginEdge.Result? loginEdgeResult { get; set; }

    public void HandleLoginResult(LoginResult lr)
    {
        loginResult = lr;
        var isSameAccount = lr.player?.id == _accountID;
        _accountID = lr.player?.id ?? 0;
        if (!isSameAccount)
            FriendManager.Get().Clear();
        myPlayer?.Dispose();
        myPlayer = new MyPlayer(lr, lr.player ?? new TPlayer());
        if (FireBaseManager.IsCreated() && FireBaseManager.Instance._pushToken is { Length: > 0 } token)
            HandlePushToken(token);
        if (lr.didSignup)
            myPlayer.UpdatePremiumTier();
        ChatManager.Get().HandleSignedIn(isSameAccount, lr.hasNewMessages);
        FriendManager.Get().badgeNewFriends = lr.hasNewFriends;
        if (lr.didSignup)
            FriendManager.Get().GetFriends();
        DispatchEvent(GameEventType.MY_BADGES_UPDATED);
        PlatformManager.Get().LogUserInfo();
    }

    /// <summary>
    /// The player went on without the world server. What has changed there meanwhile came with the sign-in or is asked for now, and all that is
    /// open follows it.
    /// </summary>
    public void CatchUpWithAccount()
    {
        DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        DispatchEvent(GameEventType.MY_ACHIEVEMENT_UPDATED);
        DispatchEvent(GameEventType.CURRENCY_UPDATED, (int)CurrencyType.RED_SOUL); // the other balances stand in the player's record
        DispatchEvent(GameEventType.MY_CLAN_UPDATED);
        ChatManager.Get().RequestChatList(null, null);
    }

    /// <summary>Tells the world server where push messages reach this device.</summary>
    public void HandlePushToken(string pushToken) => WorldClient.Get().SendPacket(new UpdatePushToken { pushToken = pushToken });

    public void DestroyMyPlayer()
    {
        _joinLimit.Stop();
        DestroyRoom();
        myPlayer?.Dispose();
        myPlayer = null;
    }

    /// <summary>The account's id. It alone opens a guest's account, so it never goes into a log.</summary>
    public string GetSNSID() => Config.snsID is { Length: > 0 } id ? id : Preferences.GetText(Constants.Key.SNS_ID);
}
