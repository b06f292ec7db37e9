using System.Numerics;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Bots;
using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Players;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>
/// A player of the local server without a client. It sees what a client shows, and moves and strikes no faster than one.
/// </summary>
internal sealed class SurveyPlayer : ILink
{
    /// <summary>In blocks: a swing meets who is so near.</summary>
    public const float Reach = 3.4f;

    // In blocks a second, seconds, and what clients send with a move
    private const float UsualSpeed = 5;
    private const double SecondsBetweenSwings = 0.45,
        SecondsBetweenThrows = 1.4;
    private const float SlowingOfSlide = 30, // blocks a second, each second
        HeightOfStep = 0.7f,
        FramesPerSecond = 60;
    private const float DegreesPerSecond = 240,
        DistanceToLook = 6,
        DistanceToNote = 1.5f,
        CosineOfSwing = -0.35f,
        PartOfMisses = 0.25f;
    private const int Striking = 128,
        Charging = 512,
        Running = 1;

    /// <summary>A few words take that long at least.</summary>
    private const double SecondsToGlance = 0.9;

    /// <summary>For so long one sees that somebody has struck or growled.</summary>
    private const double SecondsOfGesture = 0.8;

    private static readonly float[] Turns = [0, 0.6f, -0.6f, 1.2f, -1.2f, 1.9f, -1.9f];

    private readonly FrameReader _reader = new(Frame.DefaultKey);
    private readonly Server _server;
    private readonly Action<Message> _send;
    private readonly Player _player;
    private readonly Dictionary<long, TUnit> _things = [];
    private readonly Dictionary<long, double> _gestures = [];
    private readonly Dictionary<WalkPlan, WalkPlan.Distances> _ways = [];
    private Vector3 _position,
        _velocity,
        _slide,
        _view = Vector3.UnitZ;
    private Vector3? _look;
    private (string Text, double At) _caption = ("", 0);
    private int _state;
    private double _swingsAt,
        _throwsAt;

    public SurveyPlayer(Server server, int seed, bool isRegular = false)
    {
        Chance = new Random(seed);
        const string account = "GUEST_SURVEY";
        _server = server;
        var writer = new FrameWriter(Frame.DefaultKey);
        Welcome(ServerKind.World).OnReceived(writer.Write(new Login { snsID = account, language = "English" }));
        server.Step();
        _player = server.Players.Find(account)!;
        if (isRegular)
            Regular.Equip(_player);
        var edge = Welcome(ServerKind.Edge);
        _send = message => edge.OnReceived(writer.Write(message));
        Send(new LoginEdge { snsID = account });
        server.Step();
    }

    /// <summary>Plays for somebody who is there already, and has to be told what that client hears.</summary>
    public SurveyPlayer(Server server, Player player, Action<Message> send, int seed) =>
        (Chance, _server, _player, _send) = (new Random(seed), server, player, send);

    public Random Chance { get; }
    public Match Match => _server.Hall.FindOf(_player)!.Match!;
    public Fighter Me => Match.Find(_player)!;
    public bool IsMoving => _velocity != default;

    /// <summary>The player is alone against monsters, seen from above.</summary>
    public bool IsStage => Match.Rules is KitchenWars;

    /// <summary>In this mode whoever is bitten down hunts the others.</summary>
    public bool IsHunt => Match.Rules.Settings.ShowsHunted;

    public float Health => (float)Me.Unit.hp / Me.Unit.maxHP;

    /// <summary>How often work at a find had to begin anew.</summary>
    public int Interruptions { get; set; }

    /// <summary>How many foes everybody has felled, by the unit.</summary>
    public Dictionary<long, int> Knockouts { get; } = [];

    /// <summary>How often each line was heard.</summary>
    public Dictionary<string, int> Lines { get; } = [];

    /// <summary>The last line across the screen.</summary>
    public string Caption => _caption.Text;

    /// <summary>The line at the top: how the match is won.</summary>
    public string Goal { get; private set; } = "";

    /// <summary>How often each line across the screen had to give way before anybody could read it.</summary>
    public Dictionary<string, int> Unread { get; } = [];

    /// <summary>What each unit has said last, when, and where the player heard it.</summary>
    public Dictionary<long, (string Text, double At, Vector3 Position)> LastWords { get; } = [];

    /// <summary>The unit that has hit the player last.</summary>
    public long LastAttacker { get; private set; }

    /// <summary>What lies or stands in the field and is nobody.</summary>
    public IEnumerable<TUnit> Things => _things.Values;

    public IEnumerable<Fighter> Foes =>
        Match.Fighters.Where(other => !other.Unit.dead && (other.Unit.teamTag & Me.Unit.teamTag) == 0 && !PassesForThing(other));

    /// <summary>The nearest foe in sight; null when there is none at all.</summary>
    public Fighter? NearestFoe => Foes.MinBy(DistanceTo);

    /// <summary>That fighter strikes, growls or crouches.</summary>
    public bool IsGesturing(Fighter other) => Match.Now < GesturedAt(other) + SecondsOfGesture;

    /// <summary>When that fighter was last seen to strike, growl or crouch.</summary>
    public double GesturedAt(Fighter other) => _gestures.GetValueOrDefault(other.Unit.id, double.NegativeInfinity);

    public void Send(Message message) => _send(message);

    public float DistanceTo(Fighter other) => Vector3.Distance(other.Position, Me.Position) - Me.GirthWith(other);

    /// <summary>Goes there by the shortest way.</summary>
    public void WalkTo(Vector3 aim, float seconds)
    {
        if (!_ways.TryGetValue(Match.Plan, out var way))
            _ways[Match.Plan] = way = new WalkPlan.Distances(Match.Plan);
        var next = way.LeadTo(aim).Next(Me.Position);
        var step = next - Me.Position;
        if ((step with { Y = 0 }).Length() < 0.1f)
            step = (aim - Me.Position) with { Y = 0 };
        if (step.Length() <= 0.1f)
            return;
        _look = Vector3.Normalize(step with { Y = 0 });
        Put(Me.Position + _look.Value * Math.Min(StrideIn(seconds), step.Length()), next.Y, seconds);
    }

    /// <summary>Runs that way, or beside what stands there.</summary>
    public void Run(Vector3 way, float seconds)
    {
        var level = way with { Y = 0 };
        if (level == default)
            return;
        foreach (var turn in Turns)
        {
            var ahead = Vector3.Transform(Vector3.Normalize(level), Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
            var position = Me.Position + ahead * StrideIn(seconds);
            if (!Match.Plan.IsLevel(Me.Position, position) || !Match.Plan.IsLevel(Me.Position, Me.Position + ahead * 0.7f))
                continue;
            Put(position, Me.Position.Y, seconds);
            return;
        }
    }

    /// <summary>Turns there instead of to the nearest foe.</summary>
    public void LookTo(Vector3 way) => _look = way;

    /// <summary>Strikes at the nearest of those ahead, as long as the button is held. Among monsters a blow meets several.</summary>
    public void Swing()
    {
        if (Match.Now < _swingsAt || Foes.All(foe => DistanceTo(foe) > Reach))
            return;
        _swingsAt = Match.Now + SecondsBetweenSwings;
        _state |= Striking;
        if (IsStage)
            _view = Me.WayTo(NearestFoe!.Position); // seen from above, each blow turns to the nearest by itself
        else if (Chance.NextSingle() < PartOfMisses)
            return;
        foreach (
            var foe in Foes.Where(foe => DistanceTo(foe) <= Reach && Vector3.Dot(Me.WayTo(foe.Position), _view) > CosineOfSwing)
                .OrderBy(DistanceTo)
                .ToArray()
        )
        {
            Send(new UnitAttacked { targetID = foe.Unit.id });
            if (foe.IsPerson)
                break;
        }
    }

    /// <summary>Throws a stone at somebody who is too far for a blow.</summary>
    public void Throw(Fighter foe)
    {
        if (Match.Now < _throwsAt || DistanceTo(foe) > 10)
            return;
        _throwsAt = Match.Now + SecondsBetweenThrows;
        Send(new UnitAttacked { targetID = foe.Unit.id, dataSkillID = SkillIDs.THROW_STONE });
    }

    /// <param name="act">What the player does with a step of the match in which it is on its feet.</param>
    public void Play(Action<SurveyPlayer, float> act, float seconds)
    {
        LookAround();
        if (Match.Rules is KitchenWars { AwaitsSteps: true })
            Run(Vector3.UnitX, seconds);
        else if (Match.IsPlaying && !Me.Unit.dead)
            act(this, seconds);
        Report(seconds);
    }

    /// <summary>Begins a step where the server has the player.</summary>
    private void LookAround()
    {
        if (Me.IsCarried)
            _view = Me.Facing;
        (_position, _velocity, _look, _state) = (Me.Position, default, null, 0);
    }

    /// <summary>Tells the server where the player has got to in this step.</summary>
    private void Report(float seconds)
    {
        Slide(seconds);
        if ((_look ?? (NearestFoe is { } foe && DistanceTo(foe) < DistanceToLook ? Me.WayTo(foe.Position) : null)) is { } look)
            Turn(look, seconds * float.DegreesToRadians(DegreesPerSecond));
        Send(
            new UnitMove
            {
                posX = _position.X,
                posY = _position.Y,
                posZ = _position.Z,
                velX = _velocity.X,
                velZ = _velocity.Z,
                dirX = _view.X,
                dirZ = _view.Z,
                state = _state,
                fixPosition = Me.IsCarried,
            }
        );
    }

    /// <summary>
    /// A push carries the player on over level ground and down steps, until it wears off or a wall stops it. On the temple there is none.
    /// </summary>
    private void Slide(float seconds)
    {
        if (_slide == default)
            return;
        var position = _position + _slide * seconds;
        var floor = Match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free with { Y = 0 }, position with { Y = 0 }));
        var isBlocked =
            Vector3.Distance(floor with { Y = 0 }, position with { Y = 0 }) > 1 && !(Match.Rules is Temple && Temple.IsOnTop(_position));
        if (isBlocked || floor.Y > _position.Y + HeightOfStep)
            _slide = default;
        else
            _position = position with { Y = floor.Y };
        _slide *= Math.Max(0, 1 - SlowingOfSlide * seconds / Math.Max(0.01f, _slide.Length()));
    }

    private void Turn(Vector3 look, float most)
    {
        var (from, to) = (MathF.Atan2(_view.X, _view.Z), MathF.Atan2(look.X, look.Z));
        var (sin, cos) = MathF.SinCos(from + Math.Clamp(MathF.IEEERemainder(to - from, MathF.Tau), -most, most));
        _view = new Vector3(sin, 0, cos);
    }

    void ILink.Send(ReadOnlySpan<byte> bytes)
    {
        _reader.Append(bytes);
        while (_reader.TryRead(out var frame))
            Take(networkSerializer.Decode<Packet>(frame));
    }

    void ILink.Close() { }

    private ILinkUser Welcome(ServerKind kind)
    {
        var user = _server.Welcome(kind);
        user.OnOpened(kind == ServerKind.Edge ? this : new Deaf());
        return user;
    }

    /// <summary>That hider looks like a thing: it keeps still, does not hum and was not hit just now.</summary>
    private bool PassesForThing(Fighter other) =>
        Match.Rules is HideAndSeek
        && other is { Unit.teamTag: Rules.Humans, Velocity: { X: 0, Z: 0 } }
        && other.Unit.hp == other.Unit.maxHP
        && !IsHumming(other);

    /// <summary>A note hangs over that hider.</summary>
    public bool IsHumming(Fighter hider) =>
        Things.Any(thing => thing.dataID == UnitRows.Note && Vector3.Distance(Fighter.PositionOf(thing), hider.Position) < DistanceToNote);

    private float StrideIn(float seconds) => UsualSpeed * Me.Unit.moveSpeed / 1000 * seconds;

    private void Put(Vector3 position, float height, float seconds)
    {
        (_velocity, _position) = ((position - Me.Position) with { Y = 0 } / seconds, position with { Y = height });
        _state |= Running;
    }

    public void Take(Packet packet)
    {
        switch (packet.type)
        {
            case Packet.Type.WelcomeField when packet.Open() is WelcomeField welcome:
                _things.Clear();
                foreach (var unit in welcome.units.Where(static unit => unit.type == UnitType.EVENT))
                    _things[unit.id] = unit;
                break;
            case Packet.Type.RoomUpdated when packet.Open() is RoomUpdated { room: { } room }:
                Goal = room.scoreText;
                break;
            case Packet.Type.UnitJoined when packet.Open() is UnitJoined { unit: { type: UnitType.EVENT } unit }:
                _things[unit.id] = unit;
                break;
            case Packet.Type.UnitUpdated when packet.Open() is UnitUpdated { unit: { type: UnitType.EVENT } unit }:
                _things[unit.id] = unit;
                break;
            case Packet.Type.UnitLeft when packet.Open() is UnitLeft left:
                _things.Remove(left.unitID);
                break;
            case Packet.Type.UnitMove when packet.Open() is UnitMove move && (move.command != 0 || (move.state & Charging) != 0):
                _gestures[move.unitID] = Match.Now;
                break;
            case Packet.Type.UnitAttacked when packet.Open() is UnitAttacked hit:
                if (hit.targetID == Me.Unit.id)
                    LastAttacker = hit.attackerID;
                if (hit.hp == 0)
                    Knockouts[hit.attackerID] = Knockouts.GetValueOrDefault(hit.attackerID) + 1;
                break;
            case Packet.Type.Say when packet.Open() is Say { text: not "" and not null } said:
                Lines[said.text] = Lines.GetValueOrDefault(said.text) + 1;
                LastWords[said.unitID] = (said.text, Match.Now, Me.Position);
                break;
            case Packet.Type.SendCenterLabel when packet.Open() is SendCenterLabel label:
                if (label.text != "" && label.text != _caption.Text && _caption.Text != "" && Match.Now < _caption.At + SecondsToGlance)
                    Unread[_caption.Text] = Unread.GetValueOrDefault(_caption.Text) + 1;
                _caption = (label.text, Match.Now);
                break;
            // The push is added in each frame, also in the one in which it runs out
            case Packet.Type.UnitKnockbacked3D when packet.Open() is UnitKnockbacked3D push && push.unitID == Me.Unit.id:
                _slide = new Vector3(push.velX, 0, push.velZ) * (FramesPerSecond * push.duration + 1);
                break;
            case Packet.Type.ShowSelectSkill when packet.Open() is ShowSelectSkill { dataIDs: [.., var last] } offer:
                Send(new SelectSkill { hashID = offer.hashID, dataID = last });
                break;
            case Packet.Type.ClearStage when packet.Open() is ClearStage { buff_1: > 0 } stage:
                int[] offered = [stage.buff_1, stage.buff_2, stage.buff_3];
                Send(new SetAddBuff { buffID = offered.Contains(BuffIDs.PVE_ATTACK_UP) ? BuffIDs.PVE_ATTACK_UP : offered.Max() });
                break;
        }
    }

    /// <summary>The lobby's connection, on which nothing matters here.</summary>
    private sealed class Deaf : ILink
    {
        public void Send(ReadOnlySpan<byte> bytes) { }

        public void Close() { }
    }
}
