using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Whoever gets to the goal has won, and nobody strikes anybody. Those who do not make it are told how far they got.</summary>
internal abstract class Race(Match match) : Rules(match)
{
    /// <summary>How long the race goes on for the others once no player runs any more.</summary>
    private const float SecondsAfterPlayers = 10;

    /// <summary>EXP for the first place, and how much less each later one is worth: clients list the places by EXP.</summary>
    private const int WorthOfFirst = 60,
        LessForNext = 3;

    protected static readonly MatchSettings Usual = new()
    {
        IsRace = true,
        HasWeapons = false,
        WorthOfStep = 1, // for each hundredth of the way
    };

    private static readonly Text Goal = new("Server_Race_Goal");
    private static readonly Text GotTo = new("Server_End_Race_Way");
    private static readonly Text Times = new("Server_Result_Race_Times");
    private static readonly Text Ways = new("Server_Result_Race_Ways");

    public override int WinnerAtTheEnd => Arrived > 0 ? Humans : Zombies;

    protected int Arrived { get; private set; }

    /// <summary>Those who are still on their way.</summary>
    protected IEnumerable<Fighter> Runners => Living(Humans).Where(static person => person.Score.Rank == 0);

    /// <summary>The table of the result says how long the winners took.</summary>
    protected virtual bool HasTimes => true;

    /// <summary>How much of the way lies behind whoever is there, in percent.</summary>
    protected abstract int WayBehind(Vector3 position);

    public override Vector3 FacingAt(Vector3 start) => Vector3.UnitZ;

    public override void HandleJoined(Fighter fighter)
    {
        fighter.PutWeaponAway();
        fighter.Game.equipSkills.Clear();
        fighter.Unit.hp = fighter.Unit.maxHP = 1; // nobody is hurt, and so little needs no bar
    }

    public override void Step(float seconds)
    {
        if (Match.Record.stateTimer > SecondsAfterPlayers && !Runners.Any(static runner => runner.IsPlayer))
            Match.Hasten(Match.Record.stateTimer - SecondsAfterPlayers);
    }

    public override void HandleSecond(int second)
    {
        foreach (var runner in Runners)
            runner.Score.Progress = Math.Max(runner.Score.Progress, WayBehind(runner.Position));
    }

    protected virtual void Arrive(Fighter runner)
    {
        (runner.Score.Rank, runner.Score.Progress) = (++Arrived, 100);
        runner.Game.clearTime = (int)Match.SecondsPlayed;
        Match.Talk.ShowCaption(Goal.With(Arrived), to: runner, sound: "well_done");
    }

    public override int? FindWinner() => Runners.Any() ? null : WinnerAtTheEnd;

    protected override bool HasWon(Fighter fighter, int winnerTeam) => fighter.Score.Rank > 0;

    protected override int WorthOf(Score score) =>
        base.WorthOf(score) + (score.Rank > 0 ? WorthOfFirst - LessForNext * (score.Rank - 1) : 0);

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        reader.HasWon ? Goal.With(reader.Score.Rank).In(language) : GotTo.With(reader.Score.Progress).In(language);

    /// <summary>Tells players beside the result's tables what those leave out.</summary>
    public override void HandleResultShown()
    {
        var arrived = Match.People.Where(static person => person.HasWon).OrderBy(static person => person.Score.Rank);
        var others = Match.People.Where(static person => !person.HasWon).OrderByDescending(static person => person.Score.Progress);
        var times = arrived.Select(static person => (person, MatchTalk.Clock(person.Game.clearTime)));
        var ways = others.Select(static person => (person, $"{person.Score.Progress}%"));
        foreach (var reader in Match.People.Where(static person => person.IsPlayer))
            if (Text.Comma.In(reader.Owner!.Language) is var comma && HasTimes)
                Match.Talk.ShowBestInBriefing(reader, comma, hasRanks: false, (Ways, ways));
            else
                Match.Talk.ShowBestInBriefing(reader, comma, hasRanks: true, (Times, times), (Ways, ways));
    }
}
