namespace Hubbub.Game.Session;

// What becomes of the player when a connection opens, fails or is lost. Whenever one of them is given up, the other one is closed with it:
// its later loss would interrupt the next sign-in.
public abstract partial class Scene_Base
{
    private Popup_Alert? popupServerDisconnected;

    protected static void CloseConnections()
    {
        WorldClient.Get().CloseSilently();
        EdgeClient.Get().CloseSilently();
    }

    /// <summary>Shows an alert that leads to a new start, however it is closed. It repeats what would be lost on the way.</summary>
    protected Popup_Alert AlertAndRestart(string text) =>
        GameManager.Get().AlertThen(GameManager.Get().AddUnreadNews(text), () => this.OrNull()?.GoScene(Scenes.Login, forced: true));

    /// <summary>Closes both connections and tells the player why. Only the first reason is shown.</summary>
    private void EndSession(string reason)
    {
        CloseConnections();
        GameManager.Get().EndJoin();
        popupServerDisconnected ??= AlertAndRestart(reason);
    }

    /// <summary>The start-up scene signs in again by itself, and says so if that fails.</summary>
    protected void ReturnToLogin()
    {
        var reason = LocalizerUtility.L("AlertServerDisconnected");
        if (GameManager.Get().AddUnreadNews(reason) != reason) // it would be gone before it is read
        {
            EndSession(reason);
            return;
        }
        GameManager.Get().EndJoin();
        GameManager.Get().hasLostConnection = true;
        GoScene(Scenes.Login);
    }

    private void HandleConnection(GameEventType type)
    {
        switch (type)
        {
            case GameEventType.SOCKET_CONNECTED:
                LoginWorld();
                break;
            case GameEventType.EDGE_SOCKET_CONNECTED:
                LoginEdge(withLoading: false);
                break;
            case GameEventType.SOCKET_DISCONNECTED:
                HandleLoss(WorldClient.Get());
                break;
            case GameEventType.EDGE_SOCKET_DISCONNECTED when isStartUp && !EdgeClient.Get().wasSignedIn:
                FailEdgeLogin(LocalizerUtility.L("AlertServerDisconnected"));
                break;
            case GameEventType.EDGE_SOCKET_DISCONNECTED:
                _onEdgeConnected = null;
                HandleLoss(EdgeClient.Get());
                break;
            case GameEventType.SOCKET_CONNECT_FAILED:
                FailLogin();
                break;
            case GameEventType.EDGE_SOCKET_CONNECT_FAILED when isStartUp:
                FailEdgeLogin();
                break;
            case GameEventType.EDGE_SOCKET_CONNECT_FAILED:
                ReturnToLogin();
                break;
        }
    }

    private void HandleLoss(Client client)
    {
        if (HeldPackets.Any(static held => held.args is [Packet { Opened: Disconnected { reason: SignedInElsewhere } }, ..]))
            TellOfOtherLogin(); // the reason waits for a map, and a new sign-in would sign the other device out
        else if (isMatch && client.TryReconnect())
        {
            if (client == EdgeClient.Get())
            {
                ShowLoading(); // the match stands still without it
                GameManager.Get().ExplainLoading(LocalizerUtility.L("Reconnecting"));
            }
        }
        else if (isMatch || isStartUp)
            EndSession(LocalizerUtility.L("AlertServerDisconnected"));
        else
            ReturnToLogin();
    }
}
