namespace Hubbub.Game.Network;

// Whether the server has let the player in, and reconnecting after a loss. Only a connection that was signed in for a while is opened
// again, and what is lost sooner counts as one more attempt: a server that drops everybody at the door, or right behind it, would otherwise
// be asked for ever.
public abstract partial class Client
{
    private const double SecondsToTrustASignIn = 5;

    private readonly Deadline _signInLimit = new();
    private long _signedInAt;

    /// <summary>The server has accepted the player on this connection.</summary>
    public bool signedIn => connected && wasSignedIn;

    /// <summary>The same, also after the connection is lost.</summary>
    public bool wasSignedIn { get; private set; }

    /// <summary>Sends a login, whose result comes as a push.</summary>
    /// <param name="onSilence">Runs when it gets neither a result nor a close in time.</param>
    public void SendLogin(Message login, bool withLoading, Action onSilence)
    {
        SendPacket(login, withLoading: withLoading);
        if (connected)
            _signInLimit.Start(onSilence);
    }

    /// <returns>Whether it was the first sign-in on this connection.</returns>
    public bool HandleSignedIn()
    {
        _signInLimit.Stop();
        Drop(TakeRequests(Packet.Type.LoginEdge)); // its time-out would hide a loading indicator that is somebody else's by then
        if (wasSignedIn)
            return false;
        wasSignedIn = true;
        _signedInAt = _time.GetTimestamp();
        return true;
    }

    /// <summary>
    /// Connects to the same server again; false, and nothing happens, when the player was hardly signed in on the lost connection, and the time
    /// for coming back from an earlier loss is over.
    /// </summary>
    public bool TryReconnect()
    {
        if (wasSignedIn && _time.GetElapsedTime(_signedInAt).TotalSeconds >= SecondsToTrustASignIn)
            (_isReconnecting, _connectingSince) = (true, _time.GetTimestamp());
        else if (!_isReconnecting || _time.GetElapsedTime(_connectingSince).TotalSeconds > SecondsToReconnect)
            return false;
        var isAwaited = _callbacks.Values.Any(static request => request.tellsOfSilence);
        BeginConnecting();
        if (isAwaited)
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertServerDisconnected")); // else only its cover would go
        return true;
    }
}
