namespace Hubbub.Game.Session;

// What becomes of the player when a connection opens, fails or is lost.
public abstract partial class Scene_Base
{
    /// <summary>A match comes back after a loss and stays where it is. Every other scene leads to a new sign-in.</summary>
    protected virtual bool isMatch => false;

    /// <summary>Why the player is back at the start; the start-up scene takes it.</summary>
    private protected static readonly HostLocal<Setback?> LastSetback = new();

    /// <summary>Ends what there is of both connections and goes to the start-up scene, where the player reads why.</summary>
    /// <param name="signsIn">The account is fine: the start-up signs in by itself instead of waiting for the player.</param>
    protected void StartAgain(string reason, bool signsIn = false)
    {
        CloseConnections();
        HideLoading();
        LastSetback.Value = new Setback(reason, signsIn);
        GoScene(Scenes.Login, forced: true);
    }

    protected static void CloseConnections()
    {
        WorldClient.Get().CloseSilently();
        EdgeClient.Get().CloseSilently();
    }

    private void HandleConnection(GameEventType type)
    {
        switch (type)
        {
            case GameEventType.SOCKET_CONNECTED:
                LoginWorld();
                break;
            case GameEventType.EDGE_SOCKET_CONNECTED when WorldClient.Get().signedIn:
                LoginEdge(withLoading: false);
                break;
            case GameEventType.SOCKET_DISCONNECTED:
                HandleLoss(WorldClient.Get());
                break;
            case GameEventType.EDGE_SOCKET_DISCONNECTED:
                HandleLoss(EdgeClient.Get());
                break;
            case GameEventType.SOCKET_CONNECT_FAILED:
                StartAgain(LocalizerUtility.L("AlertLoginFailed"));
                break;
            case GameEventType.EDGE_SOCKET_CONNECT_FAILED:
                ChooseServer(-1); // the next time takes another one
                StartAgain(LocalizerUtility.L("AlertLoginFailed"));
                break;
        }
    }

    private void HandleLoss(Client client)
    {
        _onEdgeConnected = null;
        if (isMatch && client.TryReturn())
        {
            if (client == EdgeClient.Get())
                ShowLoading(); // the match stands still without it
        }
        else
            StartAgain(LocalizerUtility.L("AlertServerDisconnected"), signsIn: !Host.Current.Scenes.IsLoaded(Scenes.Login));
    }

    private protected sealed record Setback(string Reason, bool SignsIn);
}
