using network;

namespace Hubbub.Testing;

/// <summary>
/// Connections within the process, in virtual time: bytes arrive late, in order and in pieces of any size, the same ones for the same seed.
/// Everything runs inside <see cref="Step"/>, on the test's own thread.
/// </summary>
public sealed class VirtualNetwork(int seed = 1) : IConnector
{
    private readonly Random _random = new(seed);
    private readonly PriorityQueue<Action, (double Due, long Order)> _underWay = new();
    private readonly Dictionary<int, Func<ILinkUser>> _servers = [];
    private readonly List<End> _ends = [];
    private double _now;
    private long _order;

    /// <summary>Seconds that bytes are under way at least, and what comes on top by chance.</summary>
    public double Delay { get; set; } = 0.03;

    public double Jitter { get; set; } = 0.02;

    /// <summary>Stands before all servers to which connections are opened from now on.</summary>
    public SparingServer? Sparing { get; set; }

    public void Listen(int port, Func<ILinkUser> welcome) => _servers[port] = welcome;

    /// <summary>Nobody is there any more. Connections that are open stay.</summary>
    public void Refuse(int port) => _servers.Remove(port);

    public ILink Connect(string address, int port, ILinkUser user)
    {
        var near = Add(user, port);
        At(_now + Travel(), () =>
        {
            if (near.IsClosed)
                return;
            if (!_servers.TryGetValue(port, out var welcome))
            {
                near.Finish("Connection refused");
                return;
            }
            var server = welcome();
            var far = Add(Sparing?.Cover(server) ?? server, port);
            (near.Other, far.Other) = (far, near);
            far.Open();
            near.Open();
        });
        return near;
    }

    public void Step(float seconds)
    {
        Sparing?.EndStep(seconds);
        _now += seconds;
        while (_underWay.TryPeek(out var arrive, out var when) && when.Due <= _now)
        {
            _underWay.Dequeue();
            arrive();
        }
    }

    /// <summary>Cuts every connection. What is under way never arrives.</summary>
    public void Break() => Break(null);

    /// <param name="port">Cuts only the connections to it, if there is one.</param>
    public void Break(int? port)
    {
        foreach (var end in _ends.FindAll(end => port == null || end.Port == port))
            end.Finish("Connection reset by peer");
    }

    private End Add(ILinkUser user, int port)
    {
        var end = new End(this, user, port);
        _ends.Add(end);
        return end;
    }

    private double Travel() => Delay + _random.NextDouble() * Jitter;

    private void At(double due, Action arrive) => _underWay.Enqueue(arrive, (due, _order++));

    private sealed class End(VirtualNetwork network, ILinkUser user, int port) : ILink
    {
        private double _lastDue;
        private bool _hasEnded;

        public End? Other { get; set; }
        public int Port => port;
        public bool IsClosed { get; private set; }

        public void Open() => Guard(() => user.OnOpened(this));

        public void Send(ReadOnlySpan<byte> bytes)
        {
            if (IsClosed || Other is not { } other)
                return;
            while (!bytes.IsEmpty)
            {
                var piece = bytes[..network._random.Next(1, bytes.Length + 1)].ToArray();
                bytes = bytes[piece.Length..];
                Deliver(() => other.Receive(piece));
            }
        }

        public void Close()
        {
            if (IsClosed)
                return;
            IsClosed = true;
            if (Other is { } other)
                Deliver(() => other.Finish(null));
            network.At(network._now, () => Finish(null));
        }

        public void Finish(string? reason)
        {
            if (_hasEnded)
                return;
            _hasEnded = IsClosed = true;
            network._ends.Remove(this);
            user.OnClosed(reason);
        }

        private void Receive(byte[] bytes)
        {
            if (!IsClosed)
                Guard(() => user.OnReceived(bytes));
        }

        private void Guard(Action call)
        {
            try
            {
                call();
            }
            catch (Exception exception)
            {
                Close();
                Finish(exception.Message);
            }
        }

        private void Deliver(Action arrive)
        {
            _lastDue = Math.Max(_lastDue, network._now + network.Travel());
            network.At(_lastDue, arrive);
        }
    }
}
