/*
 * Plays seeded random traffic against a Server object and collects what goes wrong in Faults. On
 * each turn of Run, Choose picks or opens a connection, SignIn or Send hands it one framed
 * message, and Step moves the virtual calendar and the server on and checks the players. The
 * server's fault callback and the siege's own checks both write to _complaints. Step moves the
 * serious lines from there to Faults, while Send uses another sort of line to tell whether a
 * message had an answer.
 */
using Hubbub.Engine.Services;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Players;
using Hubbub.Testing;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// Clients without manners beside an honest player. They send every kind of message on any connection and in any order, with impossible
/// numbers and with ids that belong to others; they sign in twice, before their time or not at all, and vanish. The server must not fail,
/// nobody may have less than nothing or get rich at a stroke, and the honest player loses nothing.
/// </summary>
public sealed class ServerSiege : IDisposable
{
    /// <summary>
    /// The limits on riches hold between two checks of the same player, so gold may rise from 5 to
    /// 1,000,005 but not to 1,000,006.
    /// </summary>
    private const int Connections = 8,
        MaxGoldAtOnce = 1_000_000,
        MaxSoulsAtOnce = 10_000,
        LongestStep = 1000; // in milliseconds
    private const string Honest = "GUEST_HONEST",
        Own = "Siege: ";

    /// <summary>
    /// Honest is left out, so SignIn never takes that account. Up to eight connections share these
    /// few names.
    /// </summary>
    private static readonly string[] Accounts = ["GUEST_A", "GUEST_B", ""];

    private readonly WorkClock _work = new();
    private readonly VirtualCalendar _calendar = new();
    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    private readonly List<string> _complaints = [];
    private readonly HashSet<(ServerKind, Packet.Type)> _unanswered = [],
        _answered = [];
    private readonly List<Intruder> _intruders = [];
    private readonly Random _random;
    private readonly OddMessages _messages;
    private readonly Server _server;
    private readonly Dictionary<long, (long Gold, long Souls)> _purses = [];
    private readonly List<(long ID, int Count)> _belongings;
    private string _last = "";

    public ServerSiege(int seed)
    {
        // OddMessages draws from this same generator, so one draw more or less anywhere shifts
        // everything that follows for a given seed.
        _random = new Random(seed);
        _messages = new OddMessages(_random);
        _server = new Server(
            new ServerOptions
            {
                TimeProvider = _calendar,
                Seed = seed,
                Fault = Complain,
            }
        );
        foreach (var account in Accounts.Append(Honest))
            if (account != "")
                Regular.Create(_server, account);
        _belongings = [.. _server.Players.Find(Honest)!.Bag.Select(static item => (item.id, item.count))];
    }

    /// <summary>How many messages the server had an answer for.</summary>
    public int Handled { get; private set; }

    /// <summary>How many kinds of messages those were.</summary>
    public int Kinds => _answered.Count;

    /// <summary>What the server did that it must not, each with the message before it.</summary>
    public List<string> Faults { get; } = [];

    public void Run(int messages)
    {
        while (Handled < messages)
        {
            // True at zero, so the numbers are known before the first message. An unanswered
            // message leaves Handled where it was, and then the numbers may be read again on the
            // next turn.
            if (Handled % 200 == 0)
                LearnNumbers();
            var intruder = Choose();
            if (!intruder.IsSignedIn || _random.Next(300) == 0)
                SignIn(intruder);
            else
                Send(intruder, _messages.Any(), (ulong)_random.Next(3));
            Step();
        }
    }

    public void Dispose() => _server.Dispose();

    private Intruder Choose()
    {
        if (_intruders.Count < Connections)
        {
            var kind = (ServerKind)_random.Next(3);
            var intruder = new Intruder(kind, _server.Welcome(kind), isSilent: _random.Next(10) == 0);
            ((ILinkUser)intruder.Session).OnOpened(intruder);
            _intruders.Add(intruder);
        }
        // The server may close a link while it opens or during a step, so closed ones go before
        // the draw. If none is left, the recursion opens another.
        _intruders.RemoveAll(static intruder => intruder.IsClosed);
        if (_intruders.Count == 0)
            return Choose();
        var chosen = _intruders[_random.Next(_intruders.Count)];
        if (_random.Next(500) == 0)
        {
            chosen.Session.OnClosed("gone");
            _intruders.Remove(chosen);
            return Choose();
        }
        return chosen;
    }

    private void SignIn(Intruder intruder)
    {
        // Set before the outcome is known: a refused login counts too, and the intruder goes on to
        // other messages.
        intruder.IsSignedIn = true;
        var account = Accounts[_random.Next(Accounts.Length)];
        Send(
            intruder,
            intruder.Kind == ServerKind.World ? new Login { snsID = account, language = "English" } : new LoginEdge { snsID = account },
            id: 0
        );
    }

    private void Send(Intruder intruder, Message message, ulong id)
    {
        var type = Packet.TypeOf(message);
        // Once a kind of connection is known to ignore a type, it is not sent there again, and the
        // turn adds nothing to Handled.
        if (_unanswered.Contains((intruder.Kind, type)))
            return;
        _last = $"{type} on the {intruder.Kind} connection";
        Handled++;
        intruder.Session.OnReceived(_writer.Write(message, id));
        // The message must be worked through before the complaints are read, as the server may
        // object on receipt or only in its step.
        Step();
        if (_complaints.RemoveAll(static line => line.StartsWith("Nobody answers", StringComparison.Ordinal)) > 0)
        {
            Handled--;
            _unanswered.Add((intruder.Kind, type));
        }
        else
            _answered.Add((intruder.Kind, type));
    }

    private void Step()
    {
        _calendar.Advance(_random.Next(100) == 0 ? 30 : 0.05);
        var started = _work.Milliseconds;
        _server.Step();
        // Measured by _work and not by the calendar, so a leap in virtual time is not taken for a
        // slow step.
        if (_work.Milliseconds - started is var taken && taken > LongestStep)
            Complain(Own + $"a step took {taken} ms.");
        foreach (var player in _server.Players.All)
            Check(player);
        // Two sorts of line get through: those of the server that begin with "Answering " and the
        // siege's own.
        Faults.AddRange(_complaints.Where(static line => !IsAboutManners(line)).Select(line => $"{_last}: {line}"));
        // Lines saying that nobody answers outlive the step, because Send counts them after it.
        // The rest are dropped, so that no later step reports them again.
        _complaints.RemoveAll(static line => !line.StartsWith("Nobody answers", StringComparison.Ordinal));
    }

    private void Check(Player player)
    {
        var (gold, souls) = (player.Balance(CurrencyType.GOLD), player.Balance(CurrencyType.RED_SOUL));
        if (
            gold < 0
            || player.Record.currencies.Exists(static entry => entry.amount < 0)
            || player.Bag.Exists(static item => item.count < 0)
        )
            Complain(Own + $"{player.Name} has less than nothing.");
        // On first sight there is no earlier purse: nothing counts as a gain, and before is (0,
        // 0), so the honest player does not seem to have lost money.
        if (_purses.TryGetValue(player.ID, out var before) && (gold - before.Gold > MaxGoldAtOnce || souls - before.Souls > MaxSoulsAtOnce))
            Complain(Own + $"{player.Name} got rich: {gold - before.Gold} gold, {souls - before.Souls} souls.");
        _purses[player.ID] = (gold, souls);
        if (
            player.Record.snsID == Honest
            && (gold < before.Gold || souls < before.Souls || _belongings.Exists(mine => player.Find(mine.ID)?.count < mine.Count))
        )
            Complain(Own + "the honest player has lost something.");
    }

    /// <summary>A line of the server's log that would only be a fault if the game's own client had caused it.</summary>
    private static bool IsAboutManners(string line) =>
        !line.StartsWith("Answering ", StringComparison.Ordinal) && !line.StartsWith(Own, StringComparison.Ordinal);

    private void Complain(string line) => _complaints.Add(line);

    private void LearnNumbers()
    {
        _messages.KnownNumbers.Clear();
        _messages.KnownNumbers.AddRange([
            .. _server.Players.Everybody.Select(static player => player.ID),
            .. _server
                .Players.All.SelectMany(static player => player.Bag.Take(40))
                .SelectMany(static item => new[] { item.id, item.dataID }),
            .. _server.SocialStore.Clans.Select(static clan => (long)clan.ID),
            .. _server.SocialStore.Chats.Select(static chat => chat.ID),
            .. _server.Hall.Rooms.Select(static room => room.Record.id),
            .. PreparedServer.Modes.Select(static mode => (long)mode),
        ]);
    }

    /// <summary>
    /// The client's end of a connection. What the server sends is thrown away, and Close only sets
    /// a flag that Choose acts on, so the list of intruders is not changed in the middle of a
    /// server step.
    /// </summary>
    private sealed class Intruder(ServerKind kind, ILinkUser session, bool isSilent) : ILink
    {
        public ServerKind Kind => kind;
        public ILinkUser Session => session;

        /// <summary>Also true of a silent client, which never signs in.</summary>
        public bool IsSignedIn { get; set; } = isSilent;

        public bool IsClosed { get; private set; }

        public void Send(ReadOnlySpan<byte> bytes) { }

        public void Close() => IsClosed = true;
    }
}
