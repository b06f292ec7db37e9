using System.Globalization;
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Humans win if one is not infected when time is up, or once they have found all parts of the machine that brings them home.</summary>
internal sealed class Infection(Match match) : Hunt(match)
{
    private const int Parts = 7,
        Appetite = 45;

    private static readonly Text HumansGoal = new("Server_Goal_Infection");
    private static readonly Text WaitingGoal = new("Server_Goal_Infection_Waiting");
    private static readonly Text Found = new("Server_Infection_Found");
    private static readonly Text FirstCatch = new("Server_Goal_Infection_Bitten");
    private static readonly Text ZombiesGoal = new("Server_Goal_Infection_Zombie");

    private readonly Finds _parts = new(match, UnitIDs.PART_BOX, botPause: 60, pause: 36, soon: 25);
    private int _found;

    /// <summary>The first few are dangerous at once, and a large pack does not end it in a moment.</summary>
    protected override int FirstBite => Appetite / Math.Max(1, Living(Zombies).Count());

    protected override double Starving => 60;

    protected override double Stunned => 8;

    protected override bool WinsAsTeam => false;

    protected override double Chewing => 4;

    public override void Prepare()
    {
        base.Prepare();
        _parts.Clear();
        _found = 0;
        Match.Record.scoreText2 = "0";
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (_parts.Step())
            Match.TellScore();
        if (_parts.Take(Living(Humans)) == null)
            return;
        Match.Record.scoreText2 = (++_found).ToString(CultureInfo.InvariantCulture);
        Match.Announce(Found, only: null, _found, Parts);
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag == Humans && _parts.Wait > 0)
            goal.Headline(WaitingGoal, Parts - _found, TimeSpan.FromSeconds(Match.Record.stateTimer - _parts.Wait).ToString(@"m\:ss"));
        else if (reader.Unit.teamTag == Humans)
            goal.Headline(HumansGoal, Parts - _found);
        else
            goal.Headline(HasEarnedIt(reader) ? ZombiesGoal : FirstCatch, Living(Humans).Count());
    }

    public override int? FindWinner() => _found == Parts ? Humans : base.FindWinner();

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Hits, fighter.Score.Progress);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (fighter.Game.endGameState == 0 && fighter.Game.team == winnerTeam)
            fighter.Game.endGameState = Escaped; // the only state that the result of this mode greets as a win
        base.Reward(fighter, winnerTeam);
    }

    public override Vector3? AimOf(Fighter fighter) => fighter.Unit.teamTag == Humans ? _parts.NearestTo(fighter.Place) : null;

    protected override void HandleHunger() => _parts.Scatter(Parts, atOnce: 2);
}
