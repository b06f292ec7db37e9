namespace Hubbub.Game.Network;

// Coming back after a loss. It is tried once, and again only after a sign-in that has held for a while: a server that drops or refuses
// everybody would otherwise be asked for ever.
public abstract partial class Client
{
    private const double SteadySeconds = 30;

    private bool _hasReturned;
    private long? _signedInAt;

    /// <summary>The server has accepted the player on this connection.</summary>
    public bool signedIn => connected && _signedInAt != null;

    public void HandleSignedIn() => _signedInAt = _time.GetTimestamp();

    /// <summary>Connects to the same server again; false, and nothing happens, when that was tried already.</summary>
    public bool TryReturn()
    {
        var wasSteady = _signedInAt is { } at && _time.GetElapsedTime(at).TotalSeconds > SteadySeconds;
        if (_hasReturned && !wasSteady)
            return false;
        _hasReturned = true;
        Connect(address, port);
        return true;
    }
}
