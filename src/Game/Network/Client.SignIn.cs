namespace Hubbub.Game.Network;

// Whether the server has let the player in, and reconnecting after a loss. That is tried once, and again only after a sign-in that has
// held for a while: a server that drops or refuses everybody would otherwise be asked for ever.
public abstract partial class Client
{
    private const double SteadySeconds = 30;

    private readonly Deadline _signInLimit = new();
    private bool _hasReconnected;
    private long? _signedInAt;

    /// <summary>The server has accepted the player on this connection.</summary>
    public bool signedIn => connected && _signedInAt != null;

    /// <summary>Sends a login, whose result comes as a push.</summary>
    /// <param name="onSilence">Runs when the first login on this connection gets neither a result nor a close in time.</param>
    public void SendLogin(Message login, bool withLoading, Action onSilence)
    {
        SendPacket(login, withLoading: withLoading);
        if (connected && !signedIn)
            _signInLimit.Start(onSilence);
    }

    public void HandleSignedIn()
    {
        _signInLimit.Stop();
        _signedInAt ??= _time.GetTimestamp();
        EndRequests(Packet.Type.LoginEdge); // its time-out would hide a loading indicator that is somebody else's by then
    }

    /// <summary>Connects to the same server again; false, and nothing happens, when that was tried already.</summary>
    public bool TryReconnect()
    {
        var wasSteady = _signedInAt is { } at && _time.GetElapsedTime(at).TotalSeconds > SteadySeconds;
        if (_hasReconnected && !wasSteady)
            return false;
        Connect(address, port);
        _hasReconnected = true;
        return true;
    }
}
