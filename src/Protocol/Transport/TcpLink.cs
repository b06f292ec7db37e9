using System.Net;
using System.Net.Sockets;

namespace network;

/// <param name="findPort">
/// Runs in the background before each connect, until it is done or the attempt is given up. It gets the port that is asked for, and says
/// which one to take.
/// </param>
public sealed class TcpConnector(Func<int, CancellationToken, Task<int>>? findPort = null) : IConnector
{
    public ILink Connect(string address, int port, ILinkUser user)
    {
        var link = new TcpLink(new Socket(SocketType.Stream, ProtocolType.Tcp), user);
        Task.Run(() => link.Run(Open));
        return link;

        async ValueTask Open(Socket socket, CancellationToken stop)
        {
            if (findPort != null)
                port = await findPort(port, stop);
            var addresses = await Dns.GetHostAddressesAsync(address, stop);
            // IPv4 first: many networks have an IPv6 that leads nowhere, and the system waits minutes for that.
            await socket.ConnectAsync([.. addresses.OrderBy(static each => each.AddressFamily)], port, stop);
        }
    }
}

/// <summary>A link over a socket. Nobody waits for the network: what the other side does not take yet is kept for it.</summary>
public sealed class TcpLink : ILink
{
    private const int ReadSize = 81920;

    /// <summary>A peer that lets so much pile up has stopped reading.</summary>
    private const int LongestBacklog = Frame.MaxLength;

    /// <summary>How long the other side may take to close its end, too.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan BusyPause = TimeSpan.FromMilliseconds(5);

    private readonly Socket _socket;
    private readonly ILinkUser _user;
    private readonly CancellationTokenSource _stop = new();
    private readonly Lock _gate = new();
    private byte[] _waiting = new byte[1024],
        _leaving = new byte[1024];
    private int _waitingLength;
    private bool _isOpen,
        _isSending;
    private volatile bool _isClosed;

    internal TcpLink(Socket socket, ILinkUser user)
    {
        _socket = socket;
        _user = user;
    }

    /// <summary>Takes over a socket that a server has accepted.</summary>
    public static void Accept(Socket socket, ILinkUser user) => Task.Run(() => new TcpLink(socket, user).Run(null));

    public void Send(ReadOnlySpan<byte> bytes)
    {
        lock (_gate)
        {
            if (!_isOpen || _isClosed)
                return;
            if (_waitingLength + bytes.Length > LongestBacklog)
            {
                _stop.Cancel();
                return;
            }
            if (_waiting.Length - _waitingLength < bytes.Length)
                Array.Resize(ref _waiting, Math.Max(_waitingLength + bytes.Length, _waiting.Length * 2));
            bytes.CopyTo(_waiting.AsSpan(_waitingLength));
            _waitingLength += bytes.Length;
            if (_isSending)
                return;
            _isSending = true;
        }
        _ = SendWaiting();
    }

    public void Close()
    {
        lock (_gate)
        {
            if (_isClosed)
                return;
            _isClosed = true;
            // Closing a socket that still has something to read would also destroy what is on its way to the other side. So this end
            // only says that it is done, and reads on until the other one closes, too.
            if (!_isOpen)
                _stop.Cancel();
            else
            {
                try
                {
                    _socket.Shutdown(SocketShutdown.Send);
                }
                catch (SocketException) { } // the other side was faster
                _stop.CancelAfter(Farewell);
            }
        }
    }

    internal async Task Run(Func<Socket, CancellationToken, ValueTask>? connect)
    {
        string? reason = null;
        try
        {
            if (connect != null)
                await connect(_socket, _stop.Token);
            _socket.NoDelay = true;
            lock (_gate)
                _isOpen = true;
            _user.OnOpened(this);

            var buffer = new byte[ReadSize];
            for (int count; (count = await _socket.ReceiveAsync(buffer, _stop.Token)) > 0; )
            {
                if (!_isClosed)
                    _user.OnReceived(buffer.AsSpan(0, count));
                while (_user.IsBusy && !_isClosed)
                    await Task.Delay(BusyPause, _stop.Token);
            }
        }
        catch (Exception exception)
        {
            if (!_isClosed)
                reason = exception is OperationCanceledException ? "The other side has stopped reading." : exception.Message;
        }
        lock (_gate)
        {
            _isClosed = true;
            _socket.Dispose();
        }
        _user.OnClosed(reason);
    }

    /// <summary>Usually the system takes everything at once and this ends before it returns.</summary>
    private async Task SendWaiting()
    {
        try
        {
            for (var left = TakeWaiting(); !left.IsEmpty; left = TakeWaiting())
                while (!left.IsEmpty)
                    left = left[await _socket.SendAsync(left).ConfigureAwait(false)..];
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException) { } // reading ends, too, and says why
    }

    private ReadOnlyMemory<byte> TakeWaiting()
    {
        lock (_gate)
        {
            (_waiting, _leaving) = (_leaving, _waiting);
            var length = _waitingLength;
            _waitingLength = 0;
            _isSending = length > 0;
            return _leaving.AsMemory(0, length);
        }
    }
}
