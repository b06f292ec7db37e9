using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Who is signed in.
public sealed partial class GameManager
{
    /// <summary>None before the first sign-in and while a new one begins.</summary>
    public MyPlayer? myPlayer { get; private set; }

    /// <summary>The world server's last answer to a sign-in.</summary>
    public LoginResult? loginResult { get; private set; }

    /// <summary>The edge server's.</summary>
    public LoginEdge.Result? loginEdgeResult { get; set; }

    public void HandleLoginResult(LoginResult lr)
    {
        loginResult = lr;
        myPlayer?.Dispose();
        myPlayer = new MyPlayer(lr);
        PlatformManager.Get().SendPushToken();
        ChatManager.Get().badgeNewMessages = lr.hasNewMessages;
        FriendManager.Get().badgeNewFriends = lr.hasNewFriends;
        DispatchEvent(GameEventType.MY_BADGES_UPDATED);
        PlatformManager.Get().LogUserInfo(myPlayer.id);
    }

    public void DestroyMyPlayer()
    {
        DestroyRoom();
        myPlayer?.Dispose();
        myPlayer = null;
    }

    /// <summary>The account's id. It alone opens a guest's account, so it never goes into a log.</summary>
    public string GetSNSID() => Config.snsID ?? Preferences.GetText(Constants.Key.SNS_ID);
}
