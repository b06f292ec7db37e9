using Hubbub.Testing;
using network;

namespace Hubbub.Monkey;

/// <summary>Spoils some of what an honest server says, and says odd things in its name.</summary>
internal sealed class OddConnector(IConnector honest, Random random, Report report) : InterceptingConnector(honest)
{
    /// <summary>One in so many is spoilt. Most answers must be sound, or the screens behind them are never reached.</summary>
    private const int RarityOfAnswers = 6,
        RarityOfNews = 60,
        RarityOfLessons = 20;

    private readonly OddMessages _messages = new(random);

    /// <summary>What the honest server has said somewhere, to be said again where it does not belong.</summary>
    private readonly SortedDictionary<Packet.Type, Packet> _heard = [];

    public bool IsOn { get; set; }

    public void MaybePush()
    {
        if (Users.Count == 0 || random.Next(2) == 0)
            return;
        var message =
            random.Next(3) == 0 && _heard.Count > 0 ? _heard.Values.ElementAt(random.Next(_heard.Count)).Open()! : _messages.Any();
        Note("push", message);
        Users[random.Next(Users.Count)].OnReceived(Writer.Write(message));
    }

    protected override void Pass(Packet packet, ILinkUser user)
    {
        if ((!_heard.ContainsKey(packet.type) || random.Next(RarityOfLessons) == 0) && packet.Open() is { } lesson)
        {
            _heard[packet.type] = packet;
            _messages.Learn(lesson);
        }
        if (!IsOn || random.Next(packet.id != 0 ? RarityOfAnswers : RarityOfNews) != 0 || packet.Open() is not { } sound)
        {
            user.OnReceived(Writer.Write(packet));
            return;
        }
        var message = _messages.Spoil(sound);
        Note("spoil", message);
        user.OnReceived(Writer.Write(message, packet.id));
    }

    private void Note(string how, Message message)
    {
        report.OddMessages++;
        report.Did($"{how} {Packet.TypeOf(message)}");
    }
}
