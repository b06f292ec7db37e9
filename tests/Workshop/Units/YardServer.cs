/*
 * Holds the state of the fight and spreads each change to the connected players. A YardPlayer
 * turns received bytes into messages and gives them to Handle, which passes them on through Tell
 * or lets Judge decide a hit. Step does what depends on time: pings, revivals and the moves of the
 * bots. Players and bots share _units, while _players holds only those with a link. The
 * collections have no locks, so Step and the link's callbacks need to come from one thread.
 */
using System.Numerics;
using network;

namespace Hubbub.Workshop.Units;

/// <summary>
/// The other side of a small fight: it lets everybody in, passes on what they do, judges their hits and lets the fallen rise again. Its own
/// people run about as messages only, like players far away.
/// </summary>
public sealed class YardServer(TimeProvider time)
{
    private const float MoveInterval = 0.1f,
        PingInterval = 3,
        RiseAfter = 3;
    /// <summary>
    /// Taken off at each hit, whatever damage the client reports: a unit with 100 hp falls at the
    /// fifth.
    /// </summary>
    private const int Damage = 20;

    private readonly List<YardPlayer> _players = [];
    private readonly Dictionary<long, TUnit> _units = [];
    private readonly List<YardBot> _bots = [];
    /// <summary>
    /// At is the moment to rise, on the same clock as Now.
    /// </summary>
    private readonly List<(TUnit Unit, double At)> _fallen = [];
    /// <summary>
    /// Both start at 0, far behind Now, so the first Step sends a ping and the moves at once.
    /// </summary>
    private double _nextMove,
        _nextPing;

    private double Now => (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public IEnumerable<TUnit> Units => _units.Values;

    /// <summary>Makes the unit of the next player who comes.</summary>
    public Func<long, TUnit> MakePlayer { get; init; } = static id => new TUnit { name = $"Pip {id}", dataID = 100 };

    /// <summary>
    /// The new player is not in the game yet; it enters when its link opens.
    /// </summary>
    public ILinkUser Welcome() => new YardPlayer(this);

    /// <summary>Adds somebody of the server's own, who goes along a path: its place at each second.</summary>
    public void Add(TUnit unit, Func<double, Vector3> path)
    {
        Complete(unit);
        _bots.Add(new YardBot(unit, path));
    }

    public void Step()
    {
        if (Now >= _nextPing)
        {
            _nextPing = Now + PingInterval;
            Tell(new Ping { time = Now });
        }
        // Goes backwards because RemoveAt shifts the later entries down, and a forward loop would
        // skip one.
        for (var i = _fallen.Count - 1; i >= 0; i--)
            if (Now >= _fallen[i].At)
            {
                Revive(_fallen[i].Unit);
                _fallen.RemoveAt(i);
            }
        if (Now < _nextMove)
            return;
        // Counted from Now and not from the missed moment, so a late step sends one move for each
        // bot instead of catching up.
        _nextMove = Now + MoveInterval;
        foreach (var bot in _bots)
            if (!bot.Unit.dead)
                Tell(bot.Move(Now, MoveInterval));
    }

    internal void Enter(YardPlayer player)
    {
        // The number passed here only counts players; Complete overwrites the unit's id.
        player.Unit = MakePlayer(_players.Count + 1);
        Complete(player.Unit);
        // The player joins _players at the end, so this reaches the others only. His own unit
        // comes to him with the welcome, where it is also among the units.
        Tell(new UnitJoined { unit = player.Unit });
        var welcome = new WelcomeField { me = player.Unit };
        welcome.units.AddRange(_units.Values);
        player.Send(new Ping { time = Now });
        player.Send(welcome);
        _players.Add(player);
    }

    internal void Leave(YardPlayer player)
    {
        // Gone from the list before Tell, so nothing is sent over the closed link.
        _players.Remove(player);
        _units.Remove(player.Unit.id);
        Tell(new UnitLeft { unitID = player.Unit.id });
    }

    internal void Handle(YardPlayer sender, Message? message)
    {
        switch (message)
        {
            case UnitMove move:
                // The sender's own id replaces whatever the message says, so a client moves only
                // its own unit. The place is kept for the welcome of those who come later.
                move.unitID = sender.Unit.id;
                (sender.Unit.posX, sender.Unit.posY, sender.Unit.posZ) = (move.posX, move.posY, move.posZ);
                Tell(move, sender);
                break;
            case UnitShotSkill shot:
                shot.unitID = sender.Unit.id;
                Tell(shot, sender);
                break;
            case UnitComponentMessage call:
                call.unitID = sender.Unit.id;
                Tell(call, sender);
                break;
            // A hit on a dead unit is dropped, or it would stand in _fallen twice. An unknown
            // attacker counts as the sender.
            case UnitAttacked hit when _units.TryGetValue(hit.targetID, out var target) && !target.dead:
                Judge(_units.GetValueOrDefault(hit.attackerID, sender.Unit), target, hit);
                break;
            case GetObjectState:
                sender.Reply(new GetObjectState.Result()); // nothing is locked
                break;
        }
    }

    private void Judge(TUnit attacker, TUnit target, UnitAttacked hit)
    {
        // Stops at 0, so that the test for exactly 0 below catches a blow larger than what was
        // left.
        target.hp = Math.Max(0, target.hp - Damage);
        target.dead = target.hp == 0;
        if (target.dead)
            _fallen.Add((target, Now + RiseAfter));
        // Goes to the sender too, who learns the judged damage and hp this way.
        Tell(
            new UnitAttacked
            {
                attackerID = attacker.id,
                targetID = target.id,
                dataSkillID = hit.dataSkillID,
                damage = Damage,
                hp = target.hp,
                showHit = hit.showHit,
            }
        );
        Tell(new UnitUpdated { unit = target });
    }

    private void Revive(TUnit unit)
    {
        (unit.dead, unit.hp) = (false, unit.maxHP);
        Tell(new UnitUpdated { unit = unit, fixPosition = true });
    }

    /// <summary>
    /// Has to run before anybody hears of the unit, since it gives the id. A maxHP or moveSpeed of
    /// 0 counts as not set and gets a default; a unit with its own maxHP keeps its hp as it is.
    /// </summary>
    private void Complete(TUnit unit)
    {
        unit.id = _units.Count + 1;
        if (unit.maxHP == 0)
            unit.hp = unit.maxHP = 100;
        if (unit.moveSpeed == 0)
            unit.moveSpeed = 900;
        _units.Add(unit.id, unit);
    }

    private void Tell(Message message, YardPlayer? except = null)
    {
        foreach (var player in _players)
            if (player != except)
                player.Send(message);
    }
}

/// <summary>A client's end at the server.</summary>
internal sealed class YardPlayer(YardServer server) : ILinkUser
{
    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    private readonly FrameReader _reader = new(Frame.DefaultKey);
    private ILink _link = null!;
    /// <summary>
    /// The id of the packet being handled, which Reply sends back so the client can match the
    /// answer. Reply therefore belongs within Handle, before the next packet replaces it.
    /// </summary>
    private ulong _request;

    public TUnit Unit { get; set; } = null!;

    public void Send(Message message) => _link.Send(_writer.Write(message));

    /// <summary>Answers what the client has just asked.</summary>
    public void Reply(Message message) => _link.Send(_writer.Write(message, _request));

    public void OnOpened(ILink link)
    {
        // Comes before Enter, which already sends over the link.
        _link = link;
        server.Enter(this);
    }

    public void OnReceived(ReadOnlySpan<byte> bytes)
    {
        _reader.Append(bytes);
        // The bytes may hold several frames or only part of one, so this reads until no whole
        // frame is left.
        while (_reader.TryRead(out var frame))
        {
            var packet = networkSerializer.Decode<Packet>(frame);
            _request = packet.id;
            server.Handle(this, packet.Open());
        }
    }

    public void OnClosed(string? reason) => server.Leave(this);
}

/// <summary>Somebody who exists as moves only.</summary>
internal sealed class YardBot(TUnit unit, Func<double, Vector3> path)
{
    private Vector3 _last = path(0);

    public TUnit Unit => unit;

    public UnitMove Move(double now, float seconds)
    {
        var place = path(now);
        var velocity = (place - _last) / seconds;
        // True only in the step that leaves the ground, so a hop spread over several moves sends
        // one JUMP.
        var jumps = place.Y > 0 && _last.Y <= 0;
        _last = place;
        (unit.posX, unit.posY, unit.posZ) = (place.X, place.Y, place.Z);
        // Somebody who stands or only hops keeps the last direction instead of getting one of zero
        // length.
        if (velocity.X != 0 || velocity.Z != 0)
            (unit.dirX, unit.dirZ) = (velocity.X, velocity.Z);
        return new UnitMove
        {
            unitID = unit.id,
            timestamp = now,
            posX = place.X,
            posY = place.Y,
            posZ = place.Z,
            velX = velocity.X,
            velY = velocity.Y,
            velZ = velocity.Z,
            dirX = unit.dirX,
            dirZ = unit.dirZ,
            command = (int)(jumps ? Command.JUMP : Command.NONE),
        };
    }
}
