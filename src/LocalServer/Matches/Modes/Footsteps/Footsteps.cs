using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Reach Grandma to win: run while she counts, and stand still while she looks. She cannot see you behind the washing.</summary>
/// <param name="isStrict">If she sees you move, you are out, and not only back at the start.</param>
internal sealed class Footsteps(Match match, bool isStrict) : Race(match)
{
    private const int SpeedOfRunners = 310; // at 380, a run or two is enough

    // Along the lawn, in blocks
    private const float StartLine = -15,
        FinishLine = 14.4f, // toes are on the chequers
        DistanceBetweenRows = 2,
        DistanceBehindFinish = 2.6f, // more than bots keep from a place that is taken: who waits for one is past the line
        DistanceAhead = 4;

    /// <summary>In blocks a second; a runner who is slower stands still for her.</summary>
    private const float SpeedThatShows = 0.6f;

    /// <summary>Somebody so near may have pushed a runner, who is then spared.</summary>
    private const float DistanceToPush = 0.9f;

    private const double SecondsToReact = 0.6, // a runner hears of it later than she turns
        SecondsOfShame = 1.1; // to show whom she means, and for the others to laugh

    /// <summary>
    /// The runners' places across the lawn, so far apart that nobody's name covers the next one's. The first player has the middle.
    /// </summary>
    private static readonly float[] Lanes = [-3, 3, -7, 7, -5, 5];

    private static readonly Vector3[] Washing =
    [
        new(0, 0, -7),
        new(3.5f, 0, -2),
        new(-3.5f, 0, -2),
        new(0, 0, 3),
        new(3.5f, 0, 8),
        new(-3.5f, 0, 8),
    ];

    /// <summary>Across the whole lawn, with a gap through which everybody sees Grandma.</summary>
    private static readonly Vector3[] Banners = [new(-4.9f, 0, 15), new(4.9f, 0, 15)];

    private static readonly Text TimesCaught = new("Server_End_Footsteps_Caught");

    private readonly Grandma _grandma = new(match);
    private readonly List<TUnit> _hangings = [];

    /// <summary>Runners whom Grandma has just seen, and until when they stand there.</summary>
    private readonly Dictionary<Fighter, double> _caught = [];

    /// <summary>Since when each runner has been in the open, not behind the washing.</summary>
    private readonly Dictionary<Fighter, double> _openSince = [];

    public override MatchSettings Settings { get; } = Usual with { Seconds = 150, IsQuiet = true }; // balloons would hide Grandma

    protected override bool HasTimes => false;

    protected override int WayBehind(Vector3 position) =>
        (int)Math.Clamp(100 * (position.Z - StartLine) / (FinishLine - StartLine), 0, 100);

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        [new Freeze(() => _grandma.IsLooking && bot.Score.Rank == 0), new GoTo(() => NextPositionOf(bot)), new Wait(static () => true)];

    public override void Prepare()
    {
        _grandma.Come();
        _hangings.AddRange(Banners.Select(position => Match.Scenery.Put(UnitRows.FinishBanner, position, -Vector3.UnitZ)));
        _hangings.AddRange(Washing.Select(position => Match.Scenery.Put(UnitRows.Sheet, position, -Vector3.UnitZ)));
        foreach (var position in Washing)
            for (var x = MathF.Ceiling(position.X - 1); x <= position.X + 1; x++)
                Match.Plan.Block(position with { X = x });
    }

    public override void HandleJoined(Fighter fighter)
    {
        base.HandleJoined(fighter);
        fighter.Unit.moveSpeed = SpeedOfRunners;
        Match.Things.Buffs.Give(fighter, BuffRows.Unarmed);
        PutAtStart(fighter);
    }

    /// <summary>Puts everybody at the start again: who came late may have changed the lanes.</summary>
    public override void Begin()
    {
        foreach (var runner in Match.People)
        {
            PutAtStart(runner);
            Match.Update(runner, isCarried: true);
        }
        _grandma.Turn(isLooking: false);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        _grandma.Step();
        foreach (var runner in Runners.ToArray())
            if (_caught.TryGetValue(runner, out var until))
            {
                if (Match.Now >= until)
                    Punish(runner);
            }
            else if (runner.Position.Z >= FinishLine)
                Arrive(runner);
            else if (IsSeen(runner))
                Catch(runner);
    }

    protected override void Arrive(Fighter runner)
    {
        base.Arrive(runner);
        Match.Scenery.Flash(UnitRows.Confetti, runner.Position);
        Match.TellScore();
    }

    /// <summary>
    /// Whether Grandma sees that runner move. Whoever has just come out from behind the washing first has time to read that.
    /// </summary>
    private bool IsSeen(Fighter runner)
    {
        if (IsHidden(runner) ? _openSince.Remove(runner) : _openSince.TryAdd(runner, Match.Now))
            Match.TellScore();
        return _grandma.IsLooking
            && _openSince.TryGetValue(runner, out var since)
            && Match.Now > Math.Max(since, _grandma.TurnedAt) + SecondsToReact
            && IsMoving(runner);
    }

    private static bool IsHidden(Fighter runner) =>
        Array.Exists(Washing, line => MathF.Abs(line.X - runner.Position.X) < 1.1f && line.Z - runner.Position.Z is > 0 and < 2);

    private bool IsMoving(Fighter runner) =>
        !runner.IsCarried
        && runner.Velocity.Length() > SpeedThatShows
        && !Match.People.Any(other => other != runner && Vector3.Distance(other.Position, runner.Position) < DistanceToPush);

    private void Catch(Fighter runner)
    {
        _caught[runner] = Match.Now + SecondsOfShame;
        runner.Score.Falls++;
        runner.Freeze();
        Match.Things.Buffs.Give(runner, BuffRows.Caught);
        Match.Update(runner);
        _grandma.PointAt(runner, SecondsOfShame);
        Tell([runner], new(isStrict ? "Server_Footsteps_Out" : "Server_Footsteps_Seen"), "place_lost");
    }

    /// <summary>In a puff the runner is back at the start, or out.</summary>
    private void Punish(Fighter runner)
    {
        _caught.Remove(runner);
        Match.Things.Buffs.End(runner, BuffRows.Caught);
        Match.Scenery.Flash(UnitRows.Puff, runner.Position);
        runner.Unfreeze();
        if (isStrict)
        {
            (runner.Game.endGameState, runner.Game.observing) = (Lost, true);
            Match.Combat.KnockOut(runner, double.PositiveInfinity);
            Match.Tell(new RoomPlayerUpdated { player = runner.RoomRecord });
            Match.TellScore();
        }
        else
            PutAtStart(runner);
        _openSince[runner] = Match.Now; // there is time to let go of the key
        Match.Update(runner, isCarried: !isStrict);
    }

    private void PutAtStart(Fighter fighter) => fighter.PutAt(PositionInRow(fighter, StartLine), Vector3.UnitZ);

    /// <summary>
    /// Where a runner goes next: along the own lane, to which one comes back behind the washing, and far enough past the line to be in
    /// nobody's way.
    /// </summary>
    private Vector3 NextPositionOf(Fighter runner)
    {
        var end = PositionInRow(runner, FinishLine + DistanceBehindFinish);
        return end with { Z = Math.Min(end.Z, runner.Position.Z + DistanceAhead) };
    }

    private Vector3 PositionInRow(Fighter fighter, float line)
    {
        var number = Match.People.OrderBy(static person => !person.IsPlayer).TakeWhile(person => person != fighter).Count() - 1;
        return number < 0
            ? new Vector3(0, 0, line)
            : new Vector3(Lanes[number % Lanes.Length], 0, line + number / Lanes.Length * DistanceBetweenRows);
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Score.Rank == 0)
            goal.Headline(
                new(
                    reader.Unit.dead ? "Server_Footsteps_Out"
                    : !_grandma.IsLooking ? "Server_Goal_Footsteps" + (_grandma.HasWarned ? "_Careful" : "_Run")
                    : "Server_Goal_Footsteps" + (IsHidden(reader) ? "_Hidden" : "_Freeze")
                )
            );
    }

    /// <summary>In the last scene nothing hangs before the winners' faces, and Grandma does not stand there either.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        _hangings.ForEach(Match.Scenery.TakeAway);
        foreach (var winner in Match.PlayersIn(Humans).Where(static player => player.Score.Rank > 0).ToArray())
        {
            winner.PutAt(winner.Position with { Z = FinishLine }, -Vector3.UnitZ);
            Match.Update(winner, isCarried: true);
        }
    }

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        if (fighter.HasWon && !isStrict)
            fighter.Game.rewards.Add(new TItem { dataID = ItemIDs.SQUID_GAME_HARD_TICKET, count = 1 });
    }

    public override IEnumerable<string> TellDeeds(Fighter reader, string language) =>
        reader.Score.Falls > 0 ? [TimesCaught.With(reader.Score.Falls).In(language)] : [];
}
