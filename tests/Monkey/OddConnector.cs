using network;

namespace Hubbub.Monkey;

/// <summary>Stands between the client and an honest server: spoils some of what that says, and says odd things in its name.</summary>
internal sealed class OddConnector(IConnector honest, Random random, Report report) : IConnector
{
    /// <summary>One in so many is spoilt. Most answers must be sound, or the screens behind them are never reached.</summary>
    private const int RarityOfAnswers = 6,
        RarityOfNews = 60,
        RarityOfLessons = 20;

    private readonly OddMessages _messages = new(random);
    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    private readonly List<Tap> _open = [];

    /// <summary>What the honest server has said somewhere, to be said again where it does not belong.</summary>
    private readonly SortedDictionary<Packet.Type, Packet> _heard = [];

    public bool IsOn { get; set; }

    public ILink Connect(string address, int port, ILinkUser user) => honest.Connect(address, port, new Tap(this, user));

    public void MaybePush()
    {
        if (_open.Count == 0 || random.Next(2) == 0)
            return;
        var message =
            random.Next(3) == 0 && _heard.Count > 0 ? _heard.Values.ElementAt(random.Next(_heard.Count)).Open()! : _messages.Any();
        Note("push", message);
        _open[random.Next(_open.Count)].User.OnReceived(_writer.Write(message));
    }

    private ReadOnlySpan<byte> Pass(Packet packet)
    {
        if ((!_heard.ContainsKey(packet.type) || random.Next(RarityOfLessons) == 0) && packet.Open() is { } lesson)
        {
            _heard[packet.type] = packet;
            _messages.Learn(lesson);
        }
        if (!IsOn || random.Next(packet.id != 0 ? RarityOfAnswers : RarityOfNews) != 0 || packet.Open() is not { } sound)
            return _writer.Write(packet);
        var message = _messages.Spoil(sound);
        Note("spoil", message);
        return _writer.Write(message, packet.id);
    }

    private void Note(string how, Message message)
    {
        report.OddMessages++;
        report.Did($"{how} {Packet.TypeOf(message)}");
    }

    private sealed class Tap(OddConnector connector, ILinkUser user) : ILinkUser
    {
        private readonly FrameReader _frames = new(Frame.DefaultKey);

        public ILinkUser User => user;

        public void OnOpened(ILink link)
        {
            connector._open.Add(this);
            user.OnOpened(link);
        }

        public void OnReceived(ReadOnlySpan<byte> bytes)
        {
            _frames.Append(bytes);
            while (_frames.TryRead(out var frame))
                user.OnReceived(connector.Pass(networkSerializer.Decode<Packet>(frame)));
        }

        public void OnClosed(string? reason)
        {
            connector._open.Remove(this);
            user.OnClosed(reason);
        }
    }
}
