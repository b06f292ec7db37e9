using network;

namespace Hubbub.Game.Network;

/// <summary>Finds out how far away a server is: how long it takes to open a connection, which is closed again at once.</summary>
public sealed class ServerProbe : ILinkUser
{
    private readonly TimeProvider _time = Host.Current.Options.TimeProvider;
    private readonly long _started;
    private volatile int _milliseconds = -1;

    public ServerProbe(string server)
    {
        _started = _time.GetTimestamp();
        var (host, port) = Client.Split(server);
        Client.Connector.Connect(host, port, this);
    }

    /// <summary>None while nobody has answered.</summary>
    public int? Milliseconds => _milliseconds < 0 ? null : _milliseconds;

    void ILinkUser.OnOpened(ILink link)
    {
        _milliseconds = (int)Math.Ceiling(_time.GetElapsedTime(_started).TotalMilliseconds);
        link.Close();
    }

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes) { }
    void ILinkUser.OnClosed(string? reason) { }
}
