namespace network;

/// <summary>One end of a connection that carries bytes in order: a socket, or its stand-in within one process.</summary>
public interface ILink
{
    /// <summary>Returns at once, whether or not the other side is reading. On a closed link the bytes are lost.</summary>
    void Send(ReadOnlySpan<byte> bytes);

    /// <summary>What was sent still arrives; what comes in is thrown away.</summary>
    void Close();
}

/// <summary>
/// The one who uses a link. The calls come one after the other, but on any thread. A failure in one of them ends the link, and its
/// message is the reason.
/// </summary>
public interface ILinkUser
{
    void OnOpened(ILink link);
    void OnReceived(ReadOnlySpan<byte> bytes);

    /// <summary>The user has received more than it can handle for now, and gets nothing more until that has changed.</summary>
    bool IsBusy => false;

    /// <summary>The last call, and the only one when no connection came about.</summary>
    /// <param name="reason">What went wrong; none when one of the sides closed it.</param>
    void OnClosed(string? reason);
}

/// <summary>Opens links to servers.</summary>
public interface IConnector
{
    /// <summary>Returns at once; the user hears how it went. Closing the link gives the attempt up.</summary>
    ILink Connect(string address, int port, ILinkUser user);
}
