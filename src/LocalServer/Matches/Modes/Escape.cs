using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Fetch 6 parts and 3 keys: hit each, and hold still. Then run through the exit, or the first zombies win. Bitten? Hunt the others for
/// EXP. At night: Lamplight protects you.
/// </summary>
internal sealed class Escape(Match match) : Rules(match), IWorkRules
{
    /// <summary>What clients call parts and keys.</summary>
    private const string Find = "find";

    private const int Gears = 6,
        Keys = 3,
        GearsAtOnce = 2,
        PeoplePerZombie = 4;

    /// <summary>How long after a bot's find the bots set out for the next one.</summary>
    private const double SecondsBetweenFetches = 30;

    // In blocks
    private const float DistanceToHinder = 2.5f,
        DistanceFromGate = 6; // a lamp nearer to the gate does not protect, or all who wait there would get out

    private static readonly Text ZombieNear = new("Server_Find_ZombieNear");
    private static readonly Text InLight = new("Server_Escape_InLight");

    private readonly Outbreak _outbreak = new(match, PeoplePerZombie);
    private readonly WayOut _wayOut = new(match);
    private readonly Collectibles _gears = new(match, UnitRows.Gear, SecondsBetweenFetches, sparesLast: false);
    private readonly Collectibles _keys = new(match, UnitRows.Key, SecondsBetweenFetches, sparesLast: false);
    private int _found;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 420,
            HealthPerSecond = 2,
            WorthOfKill = 30,
            WorthOfStep = 40,
            ShowsHunted = true,
            CrownsEachSide = true, // the best hunter has one, too
        };

    private Collectibles Wanted => _found < Gears ? _gears : _keys;

    /// <summary>The way out: the map's own goal, or else a place at its southern edge.</summary>
    private Vector3 Gate =>
        Match.Plan.Goal ?? Match.Plan.Free.MinBy(position => position.Z * 2 + MathF.Abs(position.X - Match.Plan.Starts[0].X));

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot.IsZombie
            ? [new Lunge(pause: 8), new Chase()]
            :
            [
                new GoTo(() => _wayOut.Position),
                new Defend(),
                new Work(this, Find, () => Wanted.NextForBots),
                new Flee(from: 9),
                new KeepCompany(max: 2),
            ];

    public override Vector3? DestinationOf(Fighter player) =>
        player.IsZombie ? Match.Nearest(Living(Humans), player.Position)?.Position : _wayOut.Position ?? Wanted.Next;

    public override void HandleJoined(Fighter fighter) => _outbreak.HandleJoined(fighter);

    public override void Begin()
    {
        _gears.Scatter(Gears, GearsAtOnce);
        foreach (var lamp in Match.Plan.Lamps.Where(Protects))
            Match.Scenery.Put(UnitRows.LampRing, lamp);
    }

    public override void HandleSecond(int second)
    {
        _outbreak.HandleSecond(second);
        Match.TellScore(); // the goal counts down
    }

    /// <summary>A human who stands in the lamplight is hidden from zombies, so they look for others.</summary>
    public override void Step(float seconds)
    {
        foreach (var human in Living(Humans))
            if (IsLit(human) != (human.SeenFrom == 0))
                human.SeenFrom = IsLit(human) ? 0 : Fighter.Far;
        _wayOut.Step();
    }

    public Text? FindObstacle(Fighter fighter, string name) =>
        name == Find
        && !fighter.IsZombie
        && Living(Zombies)
            .Any(zombie =>
                Vector3.Distance(zombie.Position, fighter.Position) < DistanceToHinder
                && Match.Plan.LeadsStraight(fighter.Position, zombie.Position)
            )
            ? ZombieNear
            : null;

    /// <summary>Whoever would work at a find in vain hears so at once.</summary>
    public bool MayTouch(Fighter fighter, string name) => name != Find || !Match.IsPlaying || Wanted.MayTakeNearest(fighter);

    public void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (
            touched.name != Find
            || !Match.IsPlaying
            || fighter.Unit is not { teamTag: Humans, dead: false }
            || !Wanted.TakeNearest(fighter)
        )
            return;
        _found++;
        var (gears, keys) = (Math.Min(_found, Gears), Math.Max(0, _found - Gears));
        Match.Record.objectiveParam2 = gears;
        Match.Record.objectiveParam1 = (1 << keys) - 1; // a bit for each
        if (keys == 0)
            Tell(Living(Humans), new("Server_Escape_GotGear", gears, Gears), Collectibles.Sound);
        else
            Tell(Living(Humans), new("Server_Escape_GotKey", keys, Keys), Collectibles.Sound);
        if (_found == Gears)
            _keys.Scatter(Keys, atOnce: 1, from: fighter.Position);
        else if (_found == Gears + Keys)
            _wayOut.Open(Gate);
    }

    /// <summary>No bite reaches anybody in the lamplight.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill)
    {
        if (!base.CanReach(attacker, target, skill))
            return false;
        if (!IsLit(target) || target.IsZombie)
            return true;
        Match.Talk.ShowCaption(InLight, to: attacker);
        return false;
    }

    public override int DamageOf(Fighter attacker, Fighter target, int skill) => _outbreak.DamageOf(attacker, target);

    /// <summary>Whoever strikes stops working at a find: clients show no blow of busy hands.</summary>
    public override void HandleHit(Fighter attacker, Fighter target)
    {
        _outbreak.HandleHit(attacker, target);
        if (!attacker.IsZombie)
            attacker.Edge?.Send(new ObjectTouchBlocked());
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (WayOut.IsOut(reader))
            goal.Headline(new("Server_Goal_Escape_Out"));
        else if (!_outbreak.WriteGoal(reader, goal))
            goal.Headline(
                new(
                    _wayOut.Position != null ? "Server_Goal_Escape_Open"
                    : _found < Gears ? "Server_Goal_Escape_Gear"
                    : "Server_Goal_Escape_Key"
                )
            );
    }

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        side == Zombies ? (fighter.Score.Kills, fighter.Score.Bites, fighter.Score.Progress) : base.ColumnsOf(fighter, side);

    public override int? FindWinner() => _outbreak.HasBegun && _wayOut.IsOver ? _wayOut.Winner : null;

    public override int WinnerAtTheEnd => _wayOut.Winner;

    protected override bool HasWon(Fighter fighter, int winnerTeam) =>
        WayOut.IsOut(fighter) || winnerTeam == Zombies && _outbreak.IsFirst(fighter);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        if (WayOut.IsOut(fighter))
            fighter.Game.endGameState = Escaped;
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) => _wayOut.WhyEnded(reader, language);

    public override void HandleDecided(int winnerTeam) => _wayOut.HandleDecided();

    private bool IsLit(Fighter fighter) => Match.Plan.LampAt(fighter.Position) is { } lamp && Protects(lamp);

    private bool Protects(Vector3 lamp) => Vector3.Distance(lamp, Gate) > DistanceFromGate;
}
