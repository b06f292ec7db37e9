using System.Numerics;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Rooms;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What goes on in a room: who stands in its field, and how far the game is. It passes on what players do and tells them what became of it;
/// who wins and who loses is the business of the <see cref="Rules"/>.
/// </summary>
internal sealed class Match
{
    private const float ReadySeconds = 4, EndingSeconds = 4, ResultSeconds = 6, PauseSeconds = 15, HurrySeconds = 3;
    private const double RiseAfter = 4;

    private readonly Room _room;
    private readonly Ground _ground;
    private readonly Rules? _rules;
    private readonly Action _fill;
    private readonly List<Fighter> _fighters = [];
    private readonly Dictionary<long, Bot> _bots = [];
    private readonly HashSet<long> _ready = [];
    private long _nextUnit = 1;
    private double _until = double.PositiveInfinity, _beganAt;

    /// <param name="fill">Brings more of the server's own people into the room, until it is worth playing.</param>
    public Match(Room room, double now, Action fill)
    {
        (_room, _fill) = (room, fill);
        _ground = Ground.Of(room.Record.mapID);
        _rules = Rules.For(room.Record.mode);
        Things = new Things(this, _ground.Things);
        foreach (var player in room.Record.players)
            if (player.id < 0) // the others come with their clients
                Add(player, owner: null);
        Now = now;
        // A player who opened the room begins when he likes. The server's own do not wait for long.
        if (_rules != null && room.Record.masterPlayerID < 0) _until = now + PauseSeconds;
    }

    public double Now { get; private set; }
    public WalkPlan Plan => _ground.Plan;

    /// <summary>What there is beside people.</summary>
    public Things Things { get; }

    public IReadOnlyList<Fighter> Fighters => _fighters;
    public TRoom Record => _room.Record;
    public bool IsPlaying => Record.state == (int)Stage.Playing;
    public double SecondsPlayed => Now - _beganAt;

    /// <summary>Lets a player in, or in again.</summary>
    public void Welcome(Player player)
    {
        var me = _fighters.Find(fighter => fighter.Owner == player) ?? Add(Record.players.Find(each => each.id == player.ID)!, player);
        me.IsCarried = true;
        var welcome = new WelcomeField { field = new TField { id = Record.id, dataID = Record.mapID }, me = me.Unit, mapData = _ground.MapData };
        foreach (var fighter in _fighters)
            if (fighter != me)
                welcome.units.Add(fighter.Unit);
        Things.Describe(welcome);
        player.Edge?.Send(welcome);
    }

    public Fighter Add(TPlayer player, Player? owner)
    {
        var unit = new TUnit
        {
            id = _nextUnit++, playerID = player.id, name = player.@public?.name ?? "", nameColor = player.@public?.nameColor ?? 0,
            level = player.@public?.level ?? 1, clothes = Armoury.Arm(player.clothes, player.id), dirZ = -1,
        };
        var fighter = new Fighter(unit, player, owner);
        fighter.PutAt(Pick(Plan.Starts), default);
        Rules.MakeHuman(fighter);
        _fighters.Add(fighter);
        if (owner == null) _bots.Add(unit.id, new Bot(fighter, this));
        _rules?.HandleJoined(this, fighter);
        Tell(new UnitJoined { unit = unit }, except: fighter);
        return fighter;
    }

    public void Remove(long playerID)
    {
        if (_fighters.Find(fighter => fighter.Player.id == playerID) is not { } gone) return;
        _fighters.Remove(gone);
        _bots.Remove(gone.Unit.id);
        _ready.Remove(playerID);
        Tell(new UnitLeft { unitID = gone.Unit.id });
    }

    public void Step(double now)
    {
        var seconds = (float)Math.Min(now - Now, 0.5);
        Now = now;
        if (Record.state <= (int)Stage.Playing)
            foreach (var bot in _bots.Values)
                bot.Step(seconds);
        foreach (var fighter in _fighters)
            if (fighter.Unit.dead && now >= fighter.RisesAt)
            {
                (fighter.Unit.dead, fighter.Unit.hp) = (false, fighter.Unit.maxHP);
                Update(fighter);
            }
        Things.Step();
        if (IsPlaying && _rules!.FindWinner(this) is { } winner) End(winner);
        else if (now >= _until) Advance();
    }

    /// <summary>The room's master does not want to wait.</summary>
    public void Start(Player player)
    {
        if (player.ID != Record.masterPlayerID || Record.state != (int)Stage.Idle) return;
        if (_rules == null) player.Edge?.Send(new SendCenterLabel { text = Topics.Texts.NoRules.In(player.Language) });
        else Advance();
    }

    /// <summary>Has seen the result. When all have, the next match need not wait.</summary>
    public void HandleReady(Player player)
    {
        _ready.Add(player.ID);
        if (Record.state == (int)Stage.Idle && _fighters.TrueForAll(fighter => fighter.Owner == null || _ready.Contains(fighter.Player.id)))
            _until = Math.Min(_until, Now + HurrySeconds);
    }

    public void Move(Fighter fighter, UnitMove move)
    {
        if (!float.IsFinite(move.posX + move.posY + move.posZ + move.velX + move.velY + move.velZ + move.dirX + move.dirZ)) return;
        fighter.IsCarried &= !move.fixPosition;
        if (fighter.IsCarried) return;
        fighter.PutAt(new Vector3(move.posX, move.posY, move.posZ), new Vector3(move.dirX, 0, move.dirZ));
        move.unitID = fighter.Unit.id;
        Tell(move, except: fighter);
    }

    /// <summary>Somebody says that he has hit somebody.</summary>
    public void Strike(Fighter attacker, UnitAttacked hit)
    {
        var target = _fighters.Find(fighter => fighter.Unit.id == hit.targetID);
        if (!IsPlaying || target == null || target.Unit.dead || attacker.Unit.dead || Now < attacker.ReadyAt || Things.Snacks.Protects(target)) return;
        if ((target.Unit.teamTag & attacker.Unit.teamTag) != 0 || !_rules!.CanReach(attacker, target, hit.dataSkillID)) return;
        attacker.ReadyAt = Now + Rules.StrikePause;
        var damage = _rules.DamageOf(attacker);
        target.Unit.hp = Math.Max(0, target.Unit.hp - damage);
        Tell(new UnitAttacked
        {
            attackerID = attacker.Unit.id, targetID = target.Unit.id, dataSkillID = hit.dataSkillID, damage = damage, hp = target.Unit.hp, showHit = hit.showHit,
        });
        _rules.HandleHit(this, attacker, target);
        Update(target);
    }

    /// <summary>Lies there for a while, and gets up again.</summary>
    public void KnockOut(Fighter fighter)
    {
        fighter.Unit.dead = true;
        fighter.RisesAt = Now + RiseAfter;
    }

    public void Report(Fighter attacker, Fighter target) =>
        Tell(new Say { type = 1, playerID = attacker.Player.id, unitID = attacker.Unit.id, name = attacker.Unit.name, targetName = target.Unit.name });

    public void Update(Fighter fighter, bool isCarried = false)
    {
        fighter.IsCarried |= isCarried && fighter.Owner != null;
        Tell(new UnitUpdated { unit = fighter.Unit, fixPosition = isCarried });
    }

    public void Tell(Message message, Fighter? except = null)
    {
        foreach (var fighter in _fighters)
            if (fighter != except)
                fighter.Owner?.Edge?.Send(message);
    }

    public Fighter? Find(Player player) => _fighters.Find(fighter => fighter.Owner == player);

    public T Pick<T>(IReadOnlyList<T> choices) => choices[Random.Shared.Next(choices.Count)];

    private void Advance()
    {
        switch ((Stage)Record.state)
        {
            case Stage.Idle:
                _fill();
                Things.BeginAnew();
                foreach (var fighter in _fighters) Prepare(fighter);
                Enter(Stage.Ready, ReadySeconds);
                break;
            case Stage.Ready:
                _beganAt = Now;
                Enter(Stage.Playing, _rules!.Seconds);
                break;
            case Stage.Playing: End(_rules!.WinnerAtTheEnd); break;
            case Stage.Ending: Enter(Stage.Ended, ResultSeconds); break;
            case Stage.Ended:
                _ready.Clear();
                foreach (var fighter in _fighters) Prepare(fighter);
                Enter(Stage.Idle, PauseSeconds);
                break;
        }
    }

    private void Prepare(Fighter fighter)
    {
        Rules.MakeHuman(fighter);
        fighter.Unit.dead = false;
        fighter.PutAt(Pick(Plan.Starts), new Vector3(0, 0, -1));
        Update(fighter, isCarried: true);
    }

    private void End(int winnerTeam)
    {
        (Record.winnerTeam, Record.completeTime) = (winnerTeam, (int)Math.Round(SecondsPlayed));
        foreach (var fighter in _fighters)
        {
            _rules!.Reward(fighter, winnerTeam);
            fighter.Owner?.Earn(Player.Gold, fighter.Game.gotGameMoney);
            fighter.Owner?.Learn(fighter.Game.gotEXP);
        }
        Enter(Stage.Ending, EndingSeconds);
    }

    private void Enter(Stage stage, float seconds)
    {
        (Record.state, Record.stateTimer, _until) = ((int)stage, seconds, Now + seconds);
        _room.TellChange();
        Tell(new TimerUpdated { timer = seconds });
    }

    private enum Stage { Idle = 0, Ready = 1, Playing = 2, Ending = 1000, Ended = 1001 }
}
