using network;

namespace Hubbub.Testing;

/// <summary>
/// Stands before the servers of a network and lets through no more than one has to send; <see cref="KnownMatch"/> says what that is. What a
/// step answers comes before all that it tells, or after it.
/// </summary>
public sealed class SparingServer(bool repliesFirst)
{
    private readonly List<Wire> _wires = [];

    public ILinkUser Cover(ILinkUser server) => new Guest(this, server);

    /// <summary>The servers have done a step of so many seconds.</summary>
    public void EndStep(float seconds)
    {
        lock (_wires) // real connections come and go on other threads
            foreach (var wire in _wires)
                wire.EndStep(seconds);
    }

    private Wire Wrap(ILink link)
    {
        var wire = new Wire(link, repliesFirst);
        lock (_wires)
            _wires.Add(wire);
        return wire;
    }

    private sealed class Guest(SparingServer server, ILinkUser user) : ILinkUser
    {
        private Wire? _wire;

        public bool IsBusy => user.IsBusy;

        public void OnOpened(ILink link) => user.OnOpened(_wire = server.Wrap(link));

        public void OnReceived(ReadOnlySpan<byte> bytes) => user.OnReceived(bytes);

        public void OnClosed(string? reason)
        {
            lock (server._wires)
                server._wires.Remove(_wire!);
            user.OnClosed(reason);
        }
    }

    private sealed class Wire(ILink link, bool repliesFirst) : ILink
    {
        private readonly FrameReader _reader = new(Frame.DefaultKey);
        private readonly FrameWriter _writer = new(Frame.DefaultKey);
        private readonly KnownMatch _known = new();
        private readonly List<Packet> _step = [];

        public void Send(ReadOnlySpan<byte> bytes)
        {
            _reader.Append(bytes);
            while (_reader.TryRead(out var frame))
                _step.Add(networkSerializer.Decode<Packet>(frame));
        }

        public void EndStep(float seconds)
        {
            _known.Pass(seconds);
            Flush();
        }

        public void Close()
        {
            Flush();
            link.Close();
        }

        private void Flush()
        {
            foreach (var packet in _step.OrderBy(packet => (packet.id != 0) == repliesFirst ? 0 : 1))
                if (packet.type == Packet.Type.DataChanged)
                    continue; // a client asks for the list when it needs it
                else if (packet.id != 0 || !KnownMatch.Concerns(packet.type))
                    link.Send(_writer.Write(packet));
                else if (_known.Shorten(packet.Open()!) is { } rest)
                    link.Send(_writer.Write(rest));
            _step.Clear();
        }
    }
}
