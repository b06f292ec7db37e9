namespace Hubbub.Game.Network;

/// <summary>
/// Finds out how far away a server is: how long it takes to open a connection, which is closed again at once. A routine can wait for it.
/// </summary>
public sealed class ServerProbe : Wait, ILinkUser
{
    private readonly TimeProvider _time = Host.Current.Options.TimeProvider;
    private readonly long _started;
    private volatile bool _isOver;

    public ServerProbe(string server)
    {
        _started = _time.GetTimestamp();
        var (host, port) = Client.Split(server);
        Client.Connector.Connect(host, port, this);
    }

    public override bool IsOver => _isOver;

    /// <summary>None when nobody is there.</summary>
    public int? Milliseconds { get; private set; }

    void ILinkUser.OnOpened(ILink link)
    {
        Milliseconds = (int)Math.Ceiling(_time.GetElapsedTime(_started).TotalMilliseconds);
        link.Close();
    }

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes) { }

    void ILinkUser.OnClosed(string? reason) => _isOver = true;
}
