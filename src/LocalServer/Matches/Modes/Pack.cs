using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Zombies who are after the same human. They know how it runs, also in circles, and go where they meet it; if it is too fast for that, the
/// nearest one follows, and the others cut off the way.
/// </summary>
internal sealed class Pack(Match match)
{
    // In blocks
    private const float DistanceToClose = 5,
        DistanceAhead = 7,
        DistanceAside = 3.5f,
        BlocksPerSecond = 4; // of the slower ones

    /// <summary>Who is slower than this stands, and is taken from behind.</summary>
    private const float SlowestRun = 1.5f;

    /// <summary>So far they look ahead, from moment to moment, and for so long they remember the turns that somebody took.</summary>
    private const float SecondsAhead = 6,
        SecondsPerGuess = 0.5f,
        SecondsOfHabit = 2;

    /// <summary>Of a turn in a second: anything less is a straight run.</summary>
    private const float LeastTurn = 0.05f;

    private readonly Dictionary<Fighter, (float Heading, float Turn)> _habits = [];

    /// <summary>To be called in each step.</summary>
    public void Watch(Fighter runner, float seconds)
    {
        if (runner.Velocity.Length() < SlowestRun || seconds == 0)
            return;
        var heading = MathF.Atan2(runner.Velocity.X, runner.Velocity.Z);
        var (before, turn) = _habits.GetValueOrDefault(runner, (heading, 0));
        _habits[runner] = (heading, turn + (MathF.IEEERemainder(heading - before, MathF.Tau) - turn * seconds) / SecondsOfHabit);
    }

    /// <summary>Where that zombie goes.</summary>
    public Vector3 ApproachTo(Fighter zombie, Fighter prey)
    {
        var way = Vector3.Distance(zombie.Place, prey.Place);
        if (way < DistanceToClose)
            return prey.Place;
        var run = prey.Velocity with { Y = 0 };
        if (run.Length() > SlowestRun && MeetingWith(prey, zombie) is { } meeting)
            return meeting;
        var (nearer, first) = (0, zombie);
        foreach (var other in match.Fighters)
            if (other != zombie && other.Foe == prey && !other.Unit.dead && Vector3.Distance(other.Place, prey.Place) < way)
            {
                nearer++;
                if (Vector3.Distance(other.Place, prey.Place) < Vector3.Distance(first.Place, prey.Place))
                    first = other;
            }
        if (nearer == 0)
            return prey.Place;
        var ahead = run.Length() > SlowestRun ? Vector3.Normalize(run) : first.WayTo(prey.Place);
        var aside = new Vector3(ahead.Z, 0, -ahead.X) * (nearer % 2 == 0 ? DistanceAside : -DistanceAside);
        return prey.Place + ahead * Math.Min(DistanceAhead, way) + aside;
    }

    /// <summary>The first place on the runner's way that the zombie reaches in time.</summary>
    private Vector3? MeetingWith(Fighter runner, Fighter zombie)
    {
        for (var seconds = SecondsPerGuess; seconds <= SecondsAhead; seconds += SecondsPerGuess)
            if (PlaceAfter(runner, seconds) is var place && Vector3.Distance(zombie.Place, place) < BlocksPerSecond * seconds)
                return place;
        return null;
    }

    /// <summary>Where somebody gets who goes on turning as before.</summary>
    private Vector3 PlaceAfter(Fighter runner, float seconds)
    {
        var (heading, turn) = _habits.GetValueOrDefault(runner);
        if (MathF.Abs(turn) < LeastTurn)
            return runner.Place + runner.Velocity * seconds;
        var ((sin, cos), (sinThen, cosThen)) = (MathF.SinCos(heading), MathF.SinCos(heading + turn * seconds));
        return runner.Place + new Vector3(cos - cosThen, 0, sinThen - sin) * (runner.Velocity.Length() / turn);
    }
}
