using System.Globalization;
using System.Numerics;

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

    private static readonly Text HumansGoal = new("Server_Goal_Infection");
    private static readonly Text Found = new("Server_Infection_Found");
    private static readonly Text AllFound = new("Server_Infection_AllFound");
    private static readonly Text FirstCatch = new("Server_Goal_Infection_Bitten");
    private static readonly Text ZombiesGoal = new("Server_Goal_Infection_Zombie");

    private readonly Finds _parts = new(match, UnitIDs.PART_BOX, botPause: 24);
    private readonly Dictionary<Fighter, double> _rested = [];
    private int _found;

    protected override int FirstBite => BiteOf(90, Last);

    protected override double Starving => 60;

    protected override double Stunned => 8;

    protected override bool CountsBittenAsHumans => false;

    protected override double Chewing => 4;

    protected override Vector3? Spot => _parts.Next;

    protected override int Guards => 1 + _found / 3;

    /// <summary>After his first catch a player has to bite three times, so that it stays a hunt.</summary>
    public override int DamageOf(Fighter attacker) =>
        attacker is { Owner: not null, Unit.teamTag: Zombies, Score.Kills: > 0 } ? LaterBite : base.DamageOf(attacker);

    public override void Prepare()
    {
        base.Prepare();
        _parts.Clear();
        _rested.Clear();
        _found = 0;
        Match.Record.scoreText2 = "0";
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        foreach (var human in Living(Humans))
            if (human.Owner == null && Match.Now >= _rested.GetValueOrDefault(human) && IsFrightened(human))
                RunFrom(human);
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

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        winnerTeam == Humans && _found >= Parts ? AllFound.In(language) : base.WhyEnded(reader, winnerTeam, language);

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Hits, fighter.Score.Progress);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (fighter.Game.endGameState == 0 && fighter.Game.team == winnerTeam)
            fighter.Game.endGameState = Escaped; // the only state that the result of this mode greets as a win
        base.Reward(fighter, winnerTeam);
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
        return Living(Humans).Where(static human => human.Owner == null).Take(Companions).Contains(fighter)
            ? Match.Nearest(Living(Humans).Where(static human => human.Owner != null), fighter.Place)?.Place
            : null;
    }

    protected override void HandleHunger() => _parts.Scatter(Parts, atOnce: 1);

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
