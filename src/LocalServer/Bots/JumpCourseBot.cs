using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>A bot on a jump course. It hops from step to step, thinks about the next one, and now and then misses it.</summary>
/// <param name="rank">The place that it would take without a player, from 0.</param>
internal sealed class JumpCourseBot(Fighter fighter, Match match, Course course, Dictionary<Fighter, JumpCourseBot> runners, int rank)
{
    private const float BlocksPerSecond = 4.4f,
        BlocksPerSecondNearPlayers = 6.5f,
        FallSpeed = 16,
        JumpHeight = 1.2f,
        SpringHeight = 3;

    /// <summary>In a second of its jumps.</summary>
    private const float ChanceToFall = 0.05f;

    /// <summary>Seconds to think about the next jump: the more, the easier the race.</summary>
    private const float LongestPause = 0.9f;

    /// <summary>
    /// Seconds for which a bot leaves the next step to a player. With less it stands in the picture, with many more it falls back.
    /// </summary>
    private const float LongestWait = 1.5f;

    // The faster, the farther it is behind its place
    private const float PacePerStepBehind = 0.3f,
        LeastPace = 0.5f,
        LeastSpeed = 0.7f, // slower jumps look like floating
        MostPace = 2.2f;

    /// <summary>
    /// A bot that is so many steps too early loses the time by falls, as players do, and long before the goal: there it would seem to wait
    /// for somebody.
    /// </summary>
    private const int StepsEarly = 2,
        LastSteps = 7;
    private const float ChanceToFallEarly = 1.5f;

    /// <summary>For the last steps, at a pace that does not depend on the place.</summary>
    private const float SecondsForLastSteps = 9;

    private const float SecondsEarlyOrLate = 4;

    // In blocks
    private const float DistanceToPlayers = 5.5f,
        StepSize = 3,
        HighestJump = 2; // only a spring throws higher

    /// <summary>Steps between one place and the next, behind a player who is faster than all of them.</summary>
    private const int StepsBetweenPlaces = 2;

    /// <summary>
    /// After how many seconds each place arrives. The third leaves slow players time to be first, and those behind it do not run in a heap.
    /// </summary>
    private static readonly float[] Finishes = [45, 60, 140, 180, 230];

    /// <summary>Near a corner of each step, so that others find room beside the bot.</summary>
    private readonly Vector3 _aside = new(Corner(rank / 2 % 2), 0, Corner(rank % 2));

    private readonly float _finish =
        Finishes[Math.Min(rank, Finishes.Length - 1)] + (ServerRandom.Current.NextSingle() * 2 - 1) * SecondsEarlyOrLate;

    private Vector3 _from = fighter.Place;
    private int _next;
    private float _share,
        _doubt = rank * LongestPause; // the fast ones leave first
    private int _lastFall;
    private bool _falls,
        _isEarly,
        _hurries;
    private float _pace = 1;

    /// <summary>Steps that it has left behind.</summary>
    public int Progress => _next;

    public bool HasArrived => _next == course.Steps.Count;

    private bool IsLate => _pace > 1;

    private bool IsNearGoal => _next > course.Steps.Count - LastSteps;

    /// <summary>At the goal, which is wide, and where the player stands in the middle.</summary>
    private Vector3 BesideTheGate => _aside with { Z = _aside.Z * 4 };

    /// <summary>The step that it stands on or flies to.</summary>
    private int? Claim
    {
        get
        {
            if (_falls || HasArrived)
                return null;
            return _share > 0 ? _next : _next - 1;
        }
    }

    /// <param name="player">The step of the foremost player who still runs; none when all have arrived, and wait for the bots.</param>
    public void Step(float seconds, int? player)
    {
        var aim =
            player == null
                ? course.Steps.Count
                : Math.Max(PlannedStepAt((float)match.SecondsPlayed), player.Value - StepsBetweenPlaces * (rank + 1));
        _pace = Math.Clamp(1 + (aim - _next) * PacePerStepBehind, IsNearGoal ? 1 : LeastPace, MostPace);
        _isEarly = aim < _next - StepsEarly && !IsNearGoal;
        fighter.Velocity = default;
        _hurries = IsPlayerNear(fighter.Place, DistanceToPlayers); // a bot that dawdles there hides the edge
        if (_hurries)
            _doubt = Math.Min(_doubt, 0);
        if (_falls)
            Fall(seconds);
        else if (!HasArrived && (_doubt -= seconds) <= 0 && (_share > 0 || IsNextStepFree()))
            Hop(seconds);
    }

    /// <summary>A bot that has fallen far enough is put back.</summary>
    public void Return()
    {
        _falls = false;
        _share = 0;
        _next = course.SaveBefore(Math.Max(0, _next - 1));
        _from = course.Steps[_next++] + _aside;
        fighter.PutAt(_from, default);
    }

    /// <summary>Late places take their time before the last steps: once there, they would arrive half a minute early.</summary>
    private float PlannedStepAt(float seconds)
    {
        var before = course.Steps.Count - LastSteps;
        var left = _finish - seconds;
        return left > SecondsForLastSteps
            ? before * seconds / (_finish - SecondsForLastSteps)
            : course.Steps.Count - LastSteps * left / SecondsForLastSteps;
    }

    private static float Corner(int side) => (0.55f + ServerRandom.Current.NextSingle() * 0.2f) * (side * 2 - 1);

    /// <summary>
    /// A step has room for one, but a late bot overtakes. For a while it also keeps its distance from players, who would see nothing else.
    /// Only the start is left at once.
    /// </summary>
    private bool IsNextStepFree()
    {
        if (_doubt > -LongestWait && IsPlayerNear(course.Steps[_next], _next > 0 ? DistanceToPlayers : StepSize))
            return false;
        if ((_hurries || IsLate) && _next > 0)
            return true;
        foreach (var (_, other) in runners)
            if (other != this && other.Claim == _next)
                return false;
        return true;
    }

    private bool IsPlayerNear(Vector3 place, float distance) =>
        match.People.Any(person => person.Owner != null && Vector3.Distance(person.Place, place) < distance);

    private void Hop(float seconds)
    {
        var to = course.Steps[_next] + (_next == course.Steps.Count - 1 ? BesideTheGate : _aside);
        var way = to - _from;
        _share +=
            seconds * (_hurries ? BlocksPerSecondNearPlayers : BlocksPerSecond * Math.Max(LeastSpeed, _pace)) / Math.Max(1, way.Length());
        var losesTime = _isEarly && _next > _lastFall; // it has learnt how to jump the others
        _falls =
            _share > 0.6f
            && !IsLate
            && !IsNearGoal
            && ServerRandom.Current.NextSingle() < (losesTime ? ChanceToFallEarly : ChanceToFall) * seconds * 4;
        if (_falls)
            _lastFall = _next;
        if (_share >= 1 && !_falls)
        {
            var pace = Math.Max(1, _pace); // one that is early runs slower, rather than stand about
            (_from, _share, _doubt) = (to, 0, ServerRandom.Current.NextSingle() * LongestPause / (pace * pace));
            _next++;
            fighter.PutAt(to, default);
            return;
        }
        var isThrown = way.Y > HighestJump;
        var place = _from + way * (isThrown ? _share * _share : _share); // a spring throws up first, past the edge of the stage above
        place.Y = _from.Y + way.Y * _share + 4 * (isThrown ? SpringHeight : JumpHeight) * _share * (1 - _share);
        fighter.PutAt(place, Vector3.Normalize(way with { Y = 0 }));
        fighter.Velocity = Vector3.Normalize(way) * BlocksPerSecond;
    }

    private void Fall(float seconds)
    {
        fighter.Velocity = new Vector3(0, -FallSpeed, 0);
        fighter.PutAt(fighter.Place + fighter.Velocity * seconds, default);
    }
}
