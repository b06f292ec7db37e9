using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>25 knockouts win. Leave the red circle before the blow comes down, then strike whoever sees stars.</summary>
internal sealed class Playground(Match match) : Rules(match)
{
    // Of everybody's health, which is 100
    private const int BlowAmongBots = 7,
        BlowAtPlayer = 50,
        BlowOfPlayer = 2, // who strikes much faster
        HardBlowOfPlayer = 10, // at another player, or at a bot that has just missed
        BlowFromSpot = 1; // one has to go after somebody

    /// <summary>From the middle, in blocks.</summary>
    private const float DistanceOfCamp = 12;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 240,
            PointsToWin = 25,
            IsPublic = true, // between the rounds it is a place to meet
            ChasersPerPlayer = 1,
            HealthPerSecond = 5,
            SecondsToRecover = 8,
        };

    public override Behaviour[] BehavioursOf(Fighter bot) => [new Chase(circle: Spot.Small)];

    /// <summary>Humans against zombies, but nobody is infected.</summary>
    public override void HandleJoined(Fighter fighter)
    {
        if (fighter.Game.team == Zombies)
            fighter.Become(ZombieOf(fighter));
        PutInCamp(fighter);
    }

    public override void Begin() => Tell(Living(Zombies), new("Server_Playground_Zombie"), "danger");

    /// <summary>Foes see a red line round all who stand.</summary>
    public override void HandleSecond(int second)
    {
        foreach (var person in Match.People.Where(static person => !person.Unit.dead))
            Match.Things.Buffs.Switch(person, BuffRows.Stench, isOn: true);
    }

    public override void HandleRisen(Fighter fighter)
    {
        if (!fighter.IsPlayer)
            PutInCamp(fighter);
        else
            base.HandleRisen(fighter);
    }

    public override int DamageOf(Fighter attacker, Fighter target, int skill) =>
        !attacker.IsPlayer ? (!target.IsPlayer ? BlowAmongBots : BlowAtPlayer)
        : Match.Targets.StaysOnSpot(attacker) ? BlowFromSpot
        : target.IsPlayer || Match.Things.Buffs.Has(target, BuffRows.Dizzy) ? Armoury.DamageOf(attacker, HardBlowOfPlayer)
        : BlowOfPlayer;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (!target.Unit.dead)
            return;
        target.Unit.hp = -1; // clients draw an empty bar for 0, and none for less
        Match.Teams.AddPoint(attacker.Game.team);
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(new("Server_Goal_Playground", Settings.PointsToWin));
        // The humans' number stands on the left, as in the count of those who are up
        var text = reader.Game.team == Humans ? "Server_Goal_Playground_Score" : "Server_Goal_Playground_ScoreOfZombies";
        goal.Objective(new Text(text, Match.Teams.PointsOf(Humans), Match.Teams.PointsOf(Zombies)));
    }

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) => (fighter.Score.Kills, fighter.Score.Falls, fighter.Score.Hits);

    /// <summary>Puts a fighter at the flags of the own side. Where there are none, the sides begin opposite each other.</summary>
    private void PutInCamp(Fighter fighter)
    {
        var middle = Match.Plan.Starts.Aggregate(Vector3.Add) / Match.Plan.Starts.Count;
        var side = fighter.Game.team == Humans ? -Vector3.UnitX : Vector3.UnitX;
        FreePlaces.TakeOffPlace(fighter);
        fighter.PutAt(
            Match.Plan.Camps is var (red, blue)
                ? Match.Places.PickStart(fighter.IsPlayer, (fighter.Game.team == Humans ? red : blue).Starts)
                : Match.Places.FindRoomNear(middle + side * DistanceOfCamp),
            default
        );
        fighter.TurnTo(middle);
    }
}
