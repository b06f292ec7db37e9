/*
 * Runs a server inside the process and plays a match on it as a single player. Login, room, start
 * and pings pass through the session as framed messages, while moves, strikes and work are called
 * on the match directly. What the server sends comes back through ILink.Send and keeps the tables
 * of units and spoken lines up to date. PlayRound decides in each step where to go and then calls
 * Advance, which moves the virtual clock and the server together. The constructor has to finish
 * first, since it logs in and waits for the room.
 */
using System.Numerics;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Players;
using Hubbub.Shared;
using Hubbub.Testing;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Bench;

/// <summary>
/// A player without a client, who plays a room's mode as most people do: runs to what the map marks, works or strikes there, and hits the
/// foe at hand.
/// </summary>
internal sealed class Guest : ILink, IDisposable
{
    /// <summary>
    /// Step is in seconds of the virtual clock, so one second of a match takes 20 steps, however
    /// fast they run.
    /// </summary>
    private const float Step = 0.05f,
        BlocksPerSecond = 5,
        DistanceToStrike = 2.2f,
        DistanceToWork = 1.5f;

    private const double SecondsBetweenStrikes = 0.6,
        SecondsOfWork = 6, // with those until the player has looked around
        SecondsOfReaction = 0.3,
        SecondsToSetOut = 0.4; // once Grandma looks away

    /// <summary>What humans run to, and zombies: hiders who hum.</summary>
    private static readonly int[] Marks = [UnitIDs.PART_BOX, UnitRows.Gear, UnitRows.Key, UnitRows.Light],
        MarksForZombies = [UnitRows.Note];

    /// <summary>
    /// Time passes for the server when Advance moves this clock, which lets a match run faster than
    /// real time.
    /// </summary>
    private readonly VirtualCalendar _calendar = new();
    private readonly Server _server;
    private readonly Player _player;
    private readonly ILinkUser _session;
    private readonly FrameReader _frames = new(Frame.DefaultKey);
    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    /// <summary>
    /// Messages for the server wait here until the next Advance, as Take may answer a ping while
    /// the server is still sending.
    /// </summary>
    private readonly Queue<byte[]> _answers = [];
    private readonly Dictionary<long, TUnit> _units = [];
    private readonly Dictionary<string, int> _lines = [];
    /// <summary>
    /// Moments on the match's clock. Infinity in _worksSince means that no work is under way.
    /// </summary>
    private double _strikesAt,
        _worksSince = double.PositiveInfinity,
        _unseenSince,
        _seenSince;
    private Vector3 _stroll;

    public Guest(int mode, int seed)
    {
        _server = new Server(
            new ServerOptions
            {
                TimeProvider = _calendar,
                Seed = seed,
                BotRooms = 0,
                Fault = static line => Console.Error.WriteLine(line),
            }
        );
        _player = _server.Players.Create("GUEST_COMPANY");
        _player.Record.didSignup = true;
        _player.Public.name = "You";
        _player.Public.level = 50; // let into every room
        _session = _server.Welcome(Place.Edge);
        _session.OnOpened(this);
        // This is just queued. The Advance after it delivers the login, so the server has handled
        // it before the request for a room arrives.
        Send(new LoginEdge { snsID = _player.Record.snsID, language = "English" });
        Advance();
        Send(new CreateRoom { name = "Company", mode = mode });
        while (Match == null)
            Advance();
    }

    /// <summary>Runs into the arms of the zombies, to see how it goes on as one of them.</summary>
    public bool IsReckless { get; init; }

    private Match? Match => _server.Hall.FindOf(_player)?.Match;

    /// <summary>Plays from the start of the next match to its end.</summary>
    public Round PlayRound()
    {
        var match = Match!;
        if (match.IsIdle)
            Send(new StartGame());
        while (!match.IsPlaying)
            Advance();
        // Cleared once the match is running, so that lines spoken while waiting for it do not
        // count.
        _lines.Clear();
        var me = match.Find(_player)!;
        var conducts = match.People.Select(person => new Conduct(person, me)).ToArray();
        while (match.IsPlaying)
        {
            // A dead player makes no more moves, but the match goes on to its end and the bots are
            // watched with a null aim.
            var aim = me.Unit.dead ? null : Play(match, me);
            Advance();
            // The step may have ended the match, in which case it is not counted for anybody.
            if (match.IsPlaying)
                foreach (var conduct in conducts)
                    conduct.Watch(match, aim, Step);
        }
        return new Round(match.SecondsPlayed, conducts, _lines);
    }

    public void Dispose() => _server.Dispose();

    /// <returns>Where the player wants to go.</returns>
    private Vector3? Play(Match match, Fighter me)
    {
        // Team tags are sets of bits, and fighters are foes when they share none: 1 and 2 are
        // foes, 1 and 3 are not.
        var foes = match.Fighters.Where(other => !other.Unit.dead && (other.Unit.teamTag & me.Unit.teamTag) == 0).ToArray();
        var foe = Match.Nearest(foes, me.Place);
        var mark = IsReckless && me.Unit.teamTag == Rules.Humans ? foe?.Place : NearestMark(me);
        // The first that exists wins: a mark, what the mode's rules name, the nearest foe, then a
        // random walk.
        var aim = mark ?? match.Rules.AimOf(me) ?? foe?.Place ?? Stroll(match, me);
        if (
            foe != null
            && (!IsReckless || me.Unit.teamTag == Rules.Zombies)
            && Vector3.Distance(foe.Place, me.Place) < DistanceToStrike
            && match.Now >= _strikesAt
        )
        {
            _strikesAt = match.Now + SecondsBetweenStrikes;
            match.Strike(me, new UnitAttacked { targetID = foe.Unit.id });
        }
        // Leaving the mark drops the progress made there, so the work starts anew on return.
        if (mark is { } task && Vector3.Distance(task, me.Place) < DistanceToWork)
            Work(match, me);
        else
            _worksSince = double.PositiveInfinity;
        if (MindsGrandma(match))
            Move(match, me, me.Place);
        else if (Vector3.Distance(aim, me.Place) > 1)
            Move(match, me, match.Plan.To(aim).Next(me.Place));
        else
            Move(match, me, me.Place);
        return aim;
    }

    /// <summary>
    /// Looks through the units the server has told of, not through the match itself. The cast to a
    /// nullable makes MinBy return null when there is no mark, where a plain Vector3 would make it
    /// throw.
    /// </summary>
    private Vector3? NearestMark(Fighter me)
    {
        var marks = me.Unit.teamTag == Rules.Humans ? Marks : MarksForZombies;
        return _units
            .Values.Where(unit => marks.Contains(unit.dataID))
            .Select(static unit => (Vector3?)Fighter.PlaceOf(unit))
            .MinBy(place => Vector3.Distance(place!.Value, me.Place));
    }

    private Vector3 Stroll(Match match, Fighter me)
    {
        // The zero vector stands for no goal yet. A goal is kept until the player is within 2
        // blocks of it, or the walk would change direction in each step.
        if (_stroll == default || Vector3.Distance(_stroll, me.Place) < 2)
            _stroll = match.Pick(match.Plan.Free);
        return _stroll;
    }

    /// <summary>A bite interrupts it.</summary>
    private void Work(Match match, Fighter me)
    {
        // While the player is spared, the start moves along with the clock, so the full 6 seconds
        // count from the end of that time.
        if (match.Now < me.SparedUntil)
            _worksSince = match.Now;
        // The first call turns infinity into the present moment, and later calls keep the earlier
        // one. Work begun at 10 s touches the object at 16 s.
        _worksSince = Math.Min(_worksSince, match.Now);
        if (match.Now < _worksSince + SecondsOfWork)
            return;
        match.Touch(me, new ObjectTouched { name = "find" });
        _worksSince = double.PositiveInfinity;
    }

    /// <summary>The player stands still for Grandma, and takes a moment to notice what she does.</summary>
    private bool MindsGrandma(Match match)
    {
        if (_units.Values.FirstOrDefault(static unit => unit.dataID == UnitRows.Grandma) is not { } grandma)
            return false;
        if (grandma.dirZ < 0.5f)
            _unseenSince = match.Now;
        else
            _seenSince = match.Now;
        // _unseenSince holds the last moment at which dirZ was below 0.5. If that was at 10.0 s,
        // the player still stands at 10.3 s and may set out at about 10.4 s.
        return match.Now > _seenSince + SecondsOfReaction || match.Now < _unseenSince + SecondsToSetOut;
    }

    private static void Move(Match match, Fighter me, Vector3 next)
    {
        var way = (next - me.Place) with { Y = 0 };
        // At a moveSpeed of 1000 this is 5 * 0.05 = 0.25 blocks a step, and less on the last bit
        // of the way, so that the player does not run past the goal.
        var stride = Math.Min(way.Length(), BlocksPerSecond * me.Unit.moveSpeed / 1000f * Step);
        // Normalizing a way of length zero would give NaN. Without a direction the player stays in
        // place and keeps facing as before.
        var direction = way.Length() > 0.01f ? Vector3.Normalize(way) : default;
        var place = (me.Place + direction * stride) with { Y = next.Y };
        match.Move(
            me,
            new UnitMove
            {
                posX = place.X,
                posY = place.Y,
                posZ = place.Z,
                velX = direction.X * stride / Step,
                velZ = direction.Z * stride / Step,
                dirX = direction == default ? me.Facing.X : direction.X,
                dirZ = direction == default ? me.Facing.Z : direction.Z,
                fixPosition = true,
            }
        );
    }

    private void Advance()
    {
        // Answers go first, so that the server's step already works with them.
        while (_answers.TryDequeue(out var answer))
            _session.OnReceived(answer);
        _calendar.Advance(Step);
        _server.Step();
    }

    private void Send(Message message) => _answers.Enqueue(_writer.Write(message).ToArray());

    void ILink.Close() { }

    void ILink.Send(ReadOnlySpan<byte> bytes)
    {
        _frames.Append(bytes);
        // The bytes need not match the bounds of frames: a part waits in the reader for the rest,
        // and several frames are taken in turn.
        while (_frames.TryRead(out var frame))
        {
            var packet = networkSerializer.Decode<Packet>(frame);
            // Moves are dropped unopened, so the places in _units are those of the last join,
            // update or welcome. A case for UnitMove in Take would not be reached.
            if (packet.type != Packet.Type.UnitMove)
                Take(packet.Open());
        }
    }

    private void Take(Message? message)
    {
        switch (message)
        {
            case Ping ping:
                Send(ping);
                break;
            case WelcomeField welcome:
                // A welcome lists the units of a new field, and those of the previous one must not
                // remain as marks.
                _units.Clear();
                foreach (var unit in welcome.units)
                    _units[unit.id] = unit;
                break;
            case UnitJoined joined:
                _units[joined.unit!.id] = joined.unit;
                break;
            case UnitUpdated update:
                _units[update.unit!.id] = update.unit;
                break;
            case UnitLeft left:
                _units.Remove(left.unitID);
                break;
            case Say { text: not "" and not null } said:
                _lines[said.text] = _lines.GetValueOrDefault(said.text) + 1;
                break;
        }
    }
}

/// <summary>What there is to tell of a match.</summary>
/// <param name="Lines">How often each was said.</param>
internal sealed record Round(double Seconds, IReadOnlyList<Conduct> Conducts, IReadOnlyDictionary<string, int> Lines);
