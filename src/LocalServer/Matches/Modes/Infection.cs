using System.Globalization;
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Humans win if one is not infected when time is up, or once they have found all parts of the machine that brings them home.</summary>
internal sealed class Infection(Match match) : Hunt(match)
{
    private const int Parts = 7;

    private static readonly Text HumansGoal = new("Server_Goal_Infection");
    private static readonly Text FirstCatch = new("Server_Goal_Infection_Bitten");
    private static readonly Text ZombiesGoal = new("Server_Goal_Infection_Zombie");

    private readonly Finds _parts = new(match, UnitIDs.PART_BOX, botPause: 60, pause: 36, soon: 36);
    private int _found;

    /// <summary>The last minutes are to be the worst.</summary>
    protected override double Starving => 20;

    protected override double Stunned => 8;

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
        _parts.Step();
        if (_parts.Take(Living(Humans)) == null)
            return;
        Match.Record.scoreText2 = (++_found).ToString(CultureInfo.InvariantCulture);
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag == Humans)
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
