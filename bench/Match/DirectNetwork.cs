/*
 * Links clients and server by memory alone: Connect makes two ends, and Send copies bytes into the
 * buffer of the opposite end. Users hear of openings, bytes and closings only when Deliver is
 * called, on the caller's thread.
 */
using System.Buffers;
using network;

namespace Hubbub.Bench;

/// <summary>Connections within the process that allocate nothing, so that all garbage is the client's or the server's.</summary>
internal sealed class DirectNetwork(Func<int, ILinkUser> welcome) : IConnector
{
    private readonly List<End> _ends = [];

    /// <summary>What all clients were handed so far.</summary>
    public long BytesToClients { get; private set; }

    public ILink Connect(string address, int port, ILinkUser user)
    {
        var near = new End(user, isClient: true);
        var far = new End(welcome(port), isClient: false) { Other = near };
        near.Other = far;
        // The server's end comes first, so its answer to a client's bytes reaches that client
        // within the same round.
        _ends.AddRange(far, near);
        return near;
    }

    /// <summary>Does what the threads of sockets would do.</summary>
    public void Deliver()
    {
        foreach (var end in _ends)
        {
            // Counted before the delivery, which sets the count back to zero.
            if (end.IsClient)
                BytesToClients += end.Arrived.WrittenCount;
            end.Deliver();
        }
    }

    private sealed class End(ILinkUser user, bool isClient) : ILink
    {
        private bool _isOpen,
            _isClosed,
            _hasEnded;

        public bool IsClient => isClient;
        public End? Other { get; set; }
        /// <summary>
        /// Starts with 1 MiB and is reused after each delivery, so it grows only when more than
        /// that is waiting.
        /// </summary>
        public ArrayBufferWriter<byte> Arrived { get; } = new(1 << 20);

        public void Send(ReadOnlySpan<byte> bytes)
        {
            if (!_isClosed)
                Other!.Arrived.Write(bytes);
        }

        public void Close() => _isClosed = Other!._isClosed = true;

        public void Deliver()
        {
            if (_hasEnded)
                return;
            if (!_isOpen)
                user.OnOpened(this);
            _isOpen = true;
            if (Arrived.WrittenCount > 0)
                user.OnReceived(Arrived.WrittenSpan);
            Arrived.ResetWrittenCount();
            // Kept apart from _isClosed, so that bytes sent before the closing still arrive and
            // OnClosed comes once, after them.
            _hasEnded = _isClosed;
            if (_hasEnded)
                user.OnClosed(null);
        }
    }
}
