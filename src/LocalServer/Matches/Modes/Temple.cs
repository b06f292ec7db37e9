using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Push the others off the top. Each second in which more of your team stand there is a point. 60 points win.</summary>
internal sealed class Temple(Match match) : Rules(match)
{
    public const float LowestOfTop = 2.2f;
    public static readonly Vector3 Top = new(0, 2.5f, 0);

    // In blocks. It is 7 from the middle to the rim
    private const float PushOfBot = 7,
        PushOfPlayersFriend = 5.3f, // or they would win without the player
        PushOfPlayer = 3, // who strikes much faster
        PushPerPointAhead = 1.014f; // for each point ahead, a bot flies farther by this factor
    private const double SecondsToFall = 2;

    // In blocks from the middle. Who has no place in front of the stairs begins farther away, and runs to their foot first
    private const float DistanceOfStart = 13.5f,
        DistanceOfOthers = 14.5f,
        DistanceOfStairs = 9;

    private const int PointsOfFinale = 10;

    private readonly HashSet<Fighter> _up = [];

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 240,
            PointsToWin = 60,
            Arena = IsOnTop,
            IsRace = true,
            WorthOfKill = 20, // the table lists first who has pushed off the most
            WorthOfStep = 1,
        };

    public override Behaviour[] BehavioursOf(Fighter bot) => [new Lunge(pause: 1.5), new Chase()];

    public override Vector3? DestinationOf(Fighter player) => IsOnTop(player.Position) ? null : Top;

    /// <summary>Each team begins in a row before stairs of its own: whoever only runs ahead gets to the top.</summary>
    public override void HandleJoined(Fighter fighter)
    {
        Teams.GiveCap(fighter);
        fighter.Unit.hp = fighter.Unit.maxHP = 1; // nobody is hurt here, and so little needs no bar
        var side = fighter.Game.team == Humans ? Vector3.UnitX : -Vector3.UnitX;
        var number = Match.Teams.NumberOf(fighter);
        var aside = (number + 1) / 2 * (number % 2 == 0 ? 2 : -2);
        var isBeside = Math.Abs(aside) > 2;
        FreePlaces.TakeOffPlace(fighter);
        fighter.PutAt(Match.Places.FindRoomNear(side * (isBeside ? DistanceOfOthers : DistanceOfStart) + Vector3.UnitZ * aside), -side);
        if (isBeside)
            fighter.TurnTo(side * DistanceOfStairs);
    }

    public override int DamageOf(Fighter attacker, Fighter target, int skill) => 0;

    /// <summary>Blows push only up there, or nobody would get back to the stairs. Bots of the team that is ahead fly a little farther.</summary>
    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (!IsOnTop(target.Position))
            return;
        var blocks =
            attacker.IsPlayer ? PushOfPlayer
            : Match.PlayersIn(attacker.Game.team).Any() ? PushOfPlayersFriend
            : PushOfBot;
        if (!target.IsPlayer)
            blocks *= MathF.Pow(PushPerPointAhead, Match.Teams.LeadOf(target.Game.team));
        Match.Push(target, attacker.WayTo(target.Position) * blocks);
    }

    public override void Step(float seconds)
    {
        foreach (var person in Match.People)
            if (IsOnTop(person.Position))
                _up.Add(person);
            else if (_up.Remove(person) && person.StruckBy is var (pusher, at) && Match.Now < at + SecondsToFall)
            {
                pusher.Score.Kills++;
                person.Score.Falls++;
                Match.Talk.ShowInKillFeed(pusher, person);
                Tell([person], new("Server_Temple_Fallen", pusher.Name), "place_lost");
            }
    }

    public override void HandleSecond(int second)
    {
        foreach (var person in _up)
            person.Score.Progress++;
        if (CountUp(Humans) != CountUp(Zombies))
            AddPoint(CountUp(Humans) > CountUp(Zombies) ? Humans : Zombies);
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var (ours, theirs) = (CountUp(reader.Game.team), CountUp(OpponentsOf(reader.Game.team)));
        var task =
            !IsOnTop(reader.Position) ? "Climb"
            : theirs > 0 ? "Push"
            : "Hold";
        Match.Teams.WriteGoal(reader, goal, new($"Server_Goal_Temple_{task}", ours, theirs));
    }

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Falls, fighter.Score.Progress);

    private void AddPoint(int team)
    {
        Match.Teams.AddPoint(team);
        if (Match.Teams.PointsOf(team) != Settings.PointsToWin - PointsOfFinale)
            return;
        Tell(Living(team), new("Server_Temple_NearlyWon", PointsOfFinale), "danger");
        Tell(Living(OpponentsOf(team)), new("Server_Temple_NearlyLost", PointsOfFinale), "danger");
    }

    private int CountUp(int team) => Living(team).Count(_up.Contains);

    /// <summary>
    /// Whether somebody there looks to be on top: also on the rim, with the feet beside it, and on the blocks beside the stairs.
    /// </summary>
    public static bool IsOnTop(Vector3 position) =>
        position.Y > LowestOfTop && MathF.Abs(position.X) < 8.2f && MathF.Abs(position.Z) < 8.2f;
}
