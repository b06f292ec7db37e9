using System.Globalization;
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Humans win if one is not infected when time is up. Each part that they find of the machine that brings them home saves time.</summary>
internal sealed class Infection(Match match) : Hunt(match)
{
    private const int Parts = 7,
        Saved = 15,
        Last = 3,
        LaterBite = 34,
        Companions = 2;

    /// <summary>The buff of a bot who runs for his life, from how near a zombie on, and the seconds until he can do it again.</summary>
    private const int Fast = 1;
    private const float Fright = 3.5f,
        Sprint = 2.5f;
    private const double Breath = 12;

    /// <summary>Seconds until the zombies run faster.</summary>
    private const double Calm = 60;

    /// <summary>Within that of a player his companions look around.</summary>
    private const float Company = 5;

    /// <summary>From how near a zombie turns to whoever is there.</summary>
    private const float Temper = 5;

    /// <summary>How far a zombie leaps up to somebody who has stood above it for so many seconds, and how long it stays there.</summary>
    private const float Leap = 5,
        Above = 1.4f,
        Arm = 1.3f;
    private const double Patience = 4,
        Aloft = 0.6;

    private static readonly Text HumansGoal = new("Server_Goal_Infection");
    private static readonly Text Found = new("Server_Infection_Found");
    private static readonly Text FirstCatch = new("Server_Goal_Infection_Bitten");
    private static readonly Text ZombiesGoal = new("Server_Goal_Infection_Zombie");

    private readonly Finds _parts = new(match, UnitIDs.PART_BOX, botPause: 20);
    private readonly Dictionary<Fighter, double> _rested = [];

    /// <summary>When each player last had no zombie below him.</summary>
    private readonly Dictionary<Fighter, double> _wasSafe = [];

    /// <summary>Where each zombie comes down again that has leapt up, and when.</summary>
    private readonly Dictionary<Fighter, (Vector3 Place, double At)> _landings = [];
    private int _found;

    protected override int FirstBite => BiteOf(90, Last);

    protected override double Starving => 60;

    protected override double Stunned => 8;

    protected override bool CountsBittenAsHumans => false;

    protected override double Chewing => 4;

    protected override double Grace => 0;

    /// <summary>Whoever is new to it has time to learn.</summary>
    protected override int BiteOnPlayers => IsLate ? 25 : 20;

    protected override bool IsLate => Match.SecondsPlayed >= Calm || base.IsLate;

    /// <summary>After his first catch a player has to bite three times, so that it stays a hunt.</summary>
    public override int DamageOf(Fighter attacker) =>
        attacker is { Owner: not null, Unit.teamTag: Zombies, Score.Kills: > 0 } ? LaterBite : base.DamageOf(attacker);

    public override void Prepare()
    {
        base.Prepare();
        _parts.Clear();
        _rested.Clear();
        _landings.Clear();
        _wasSafe.Clear();
        _found = 0;
        Match.Record.scoreText2 = "0";
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        foreach (var human in Living(Humans))
            if (human.Owner == null && Match.Now >= _rested.GetValueOrDefault(human) && IsFrightened(human))
                RunFrom(human);
            else if (human.Owner != null && !Living(Zombies).Any(zombie => IsBelow(zombie, human)))
                _wasSafe[human] = Match.Now;
        if (_parts.Take(Living(Humans)) == null)
            return;
        Match.Record.scoreText2 = (++_found).ToString(CultureInfo.InvariantCulture);
        Match.Hasten(Saved);
        Match.Announce(Found, only: null, Saved);
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag == Humans)
            goal.Headline(HumansGoal, Saved);
        else
            goal.Headline(HasEarnedIt(reader) ? ZombiesGoal : FirstCatch, Living(Humans).Count());
    }

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Hits, fighter.Score.Progress);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (fighter.Game.endGameState == 0 && fighter.Game.team == winnerTeam)
            fighter.Game.endGameState = Escaped; // the only state that the result of this mode greets as a win
        base.Reward(fighter, winnerTeam);
    }

    /// <summary>They turn to everybody who comes close, and the one nearest to a player is after him.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        fighter.Unit.teamTag == Zombies && Vector3.Distance(fighter.Place, foe.Place) < Temper
        || (foe.Owner != null || !IsAfterPlayer(fighter)) && base.Hunts(fighter, foe);

    /// <summary>No roof is safe for long: they leap up, bite, and come down again.</summary>
    public override bool Steer(Fighter fighter, float seconds)
    {
        if (_landings.TryGetValue(fighter, out var landing))
        {
            if (Match.Now < landing.At)
                return Hold(fighter);
            fighter.PutAt(landing.Place, default);
            _landings.Remove(fighter);
        }
        if (
            fighter.Unit.teamTag != Zombies
            || Match.Now < fighter.ReadyAt
            || Living(Humans).FirstOrDefault(human => IsBelow(fighter, human) && IsDue(human)) is not { } prey
        )
            return false;
        _landings[fighter] = (fighter.Place, Match.Now + Aloft);
        var way = fighter.WayTo(prey.Place);
        fighter.PutAt(prey.Place - way * Arm, way);
        Match.Swing(fighter);
        Match.Strike(fighter, new UnitAttacked { targetID = prey.Unit.id });
        return Hold(fighter);
    }

    /// <summary>Who fetches a part runs past those who wait there, at his own risk.</summary>
    public override Fighter? HunterOf(Fighter fighter) => IsFetching(fighter) ? null : base.HunterOf(fighter);

    /// <summary>One human fetches the next part, and some keep a player company.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (fighter.Unit.teamTag != Humans)
            return base.AimOf(fighter);
        if (IsFetching(fighter))
            return _parts.NextForBots;
        if (!Living(Humans).Where(static human => human.Owner == null).Take(Companions).Contains(fighter))
            return null;
        var friend = Match.Nearest(Living(Humans).Where(static human => human.Owner != null), fighter.Place);
        return friend != null && Vector3.Distance(friend.Place, fighter.Place) > Company ? friend.Place : null;
    }

    protected override void HandleHunger() => _parts.Scatter(Parts, atOnce: 1);

    protected override bool Recovers(Fighter human) => base.Recovers(human) && !Living(Zombies).Any(zombie => IsBelow(zombie, human));

    private bool IsAfterPlayer(Fighter zombie) =>
        zombie.Unit.teamTag == Zombies
        && Living(Humans).Any(human => human.Owner != null && Match.Nearest(Living(Zombies), human.Place) == zombie);

    private static bool IsBelow(Fighter zombie, Fighter human)
    {
        var way = human.Place - zombie.Place;
        return way.Y > Above && (way with { Y = 0 }).Length() < Leap;
    }

    private bool IsDue(Fighter human) =>
        human.Owner != null && Match.Now >= human.SparedUntil && Match.Now >= _wasSafe.GetValueOrDefault(human, Match.Now) + Patience;

    private bool IsFrightened(Fighter human) =>
        Match.Nearest(Living(Zombies), human.Place) is { } zombie && Vector3.Distance(zombie.Place, human.Place) < Fright;

    private void RunFrom(Fighter human)
    {
        _rested[human] = Match.Now + Breath;
        Match.Things.Buffs.Give(human, Fast, Sprint);
        Match.Update(human);
    }

    private bool IsFetching(Fighter fighter) =>
        _parts.NextForBots is { } part && Match.Nearest(Living(Humans).Where(static human => human.Owner == null), part) == fighter;
}
