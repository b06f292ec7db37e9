using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Humans against zombies, evenly matched, and nobody is infected. The side that first knocks out enough of the other wins.</summary>
internal sealed class Brawl(Match match) : Rules(match)
{
    private const int Enough = 25,
        BotBlow = 12;
    private const float Camp = 12,
        Front = 8;

    private static readonly Text Aim = new("Server_Goal_Brawl");
    private static readonly Text Standing = new("Server_Goal_Brawl_Score");
    private static readonly Text Final = new("Server_End_Score");

    private readonly int[] _scores = new int[2];

    public override float Seconds => 180;

    /// <summary>Between the rounds it is a place to meet.</summary>
    public override bool IsPublic => true;

    /// <summary>Five duels. With more a player is surrounded before he has hit anybody.</summary>
    public override int Crowd => 10;

    public override int WinnerAtTheEnd => Leader(_scores[0], _scores[1]);

    public override void Prepare()
    {
        Array.Clear(_scores);
        foreach (var (i, fighter) in Match.People.OrderBy(static person => person.Owner == null).Index().ToArray())
            Join(fighter, i % 2 == 0 ? Humans : Zombies);
    }

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying)
            Join(fighter, SmallerTeam);
    }

    public override void HandleRisen(Fighter fighter)
    {
        if (fighter.Owner == null)
            PutInCamp(fighter);
        else
            base.HandleRisen(fighter);
    }

    /// <summary>The players decide the match; bots among themselves take their time.</summary>
    public override int DamageOf(Fighter attacker) => attacker.Owner == null ? BotBlow : base.DamageOf(attacker);

    /// <summary>Nobody leaves his camp before the start.</summary>
    public override bool Steer(Fighter fighter, float seconds) => !Match.IsIdle && !Match.IsPlaying && Hold(fighter);

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (target.Unit.dead)
            _scores[attacker.Game.team - 1]++;
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        Final.In(language, [_scores[reader.Game.team - 1], _scores[2 - reader.Game.team]]);

    public override (int, int, int) ColumnsOf(Fighter fighter) =>
        fighter.Game.team == Zombies ? base.ColumnsOf(fighter) : (fighter.Score.Kills, fighter.Score.Hits, fighter.Score.Rescues);

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var ours = reader.Game.team - 1;
        goal.Headline(Aim, Enough);
        goal.Objective(isDone: false, Standing, _scores[ours], _scores[1 - ours]);
    }

    public override int? FindWinner() => _scores.Max() >= Enough ? WinnerAtTheEnd : null;

    public override bool Hunts(Fighter fighter, Fighter foe) => true;

    public override Fighter? HunterOf(Fighter fighter) => null;

    private void Join(Fighter fighter, int team)
    {
        if (team == Zombies)
            fighter.Become(ZombieOf(fighter));
        fighter.Unit.teamTag = (uint)team;
        fighter.Game.team = team;
        PutInCamp(fighter);
    }

    /// <summary>The humans' is at the red flags of a map that has some.</summary>
    private void PutInCamp(Fighter fighter)
    {
        var middle = Match.Plan.Starts.Aggregate(Vector3.Add) / Match.Plan.Starts.Count;
        var (red, blue) = Match.Plan.Flags ?? (middle - Vector3.UnitX, middle + Vector3.UnitX);
        var half = (blue - red) with { Y = 0 } / 2;
        var side = Vector3.Normalize(half) * (fighter.Game.team == Humans ? -1 : 1);
        var along = fighter.Owner == null ? (ServerRandom.Current.NextSingle() * 2 - 1) * Front : 0;
        var camp = (red + blue) / 2 + side * Math.Max(Camp, half.Length());
        fighter.PutAt(Match.FindRoomNear(camp + new Vector3(-side.Z, 0, side.X) * along), -side);
    }
}
