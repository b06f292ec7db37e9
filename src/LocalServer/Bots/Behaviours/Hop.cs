using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Jumps from step to step of a course and thinks before each jump, so that it arrives about in time. Now and then it misses a step, and the
/// more often, the earlier it is.
/// </summary>
/// <param name="secondsToGoal">When the bot is to arrive, from the start of the match.</param>
internal sealed class Hop(Course course, float secondsToGoal, Action<Fighter> arrive) : Behaviour
{
    private const float SecondsToLoad = 2, // the players' maps are still loading
        SecondsInAir = 0.9f,
        LongestBreak = 1.8f,
        LongestWait = 1.5f; // for a player on the next step

    private const float BlocksPerSecond = 4.4f,
        FallSpeed = 16,
        DepthOfFall = 6,
        JumpHeight = 1.2f,
        SpringHeight = 3,
        HighestJump = 2, // only a spring throws higher
        RoomForPlayer = 3;

    private const float ChanceToMiss = 0.03f,
        ChanceToMissEarly = 0.15f,
        PartBeforeFall = 0.6f; // of the way

    /// <summary>Near a corner of each step, so that others find room beside the bot.</summary>
    private readonly Vector3 _aside = new(Corner(), 0, Corner());

    private int _next;
    private Vector3? _from;
    private float _share;
    private bool _misses;
    private double? _jumpsAt;

    public override bool Act(Bot bot, float seconds)
    {
        bot.StandFirm();
        _jumpsAt ??= bot.Now + SecondsToLoad + BreakFor(bot);
        if (_from is { } from)
            Fly(bot, from, seconds);
        else if (_next < course.Steps.Count && bot.Now >= _jumpsAt && !IsTaken(bot))
        {
            (_from, _share) = (bot.Me.Position, 0);
            _misses =
                ServerRandom.Current.NextSingle() < (SecondsPerStep(bot) > SecondsInAir + LongestBreak ? ChanceToMissEarly : ChanceToMiss);
        }
        return true;
    }

    /// <summary>Lands at once: it would hang in the air in the last scene.</summary>
    public override void Halt(Bot bot)
    {
        if (_from == null)
            return;
        bot.Me.PutAt(PositionOn(_next), default);
        bot.Match.Update(bot.Me, isCarried: true);
    }

    private void Fly(Bot bot, Vector3 from, float seconds)
    {
        if (_misses && _share > PartBeforeFall)
        {
            bot.Me.PutAt(bot.Me.Position - new Vector3(0, FallSpeed * seconds, 0), default);
            if (bot.Me.Position.Y > course.Steps[_next].Y - DepthOfFall)
                return;
            _next = course.SaveBefore(Math.Max(0, _next - 1));
            Land(bot);
            return;
        }
        var way = PositionOn(_next) - from;
        _share += seconds * BlocksPerSecond / Math.Max(1, way.Length());
        if (_share >= 1)
        {
            Land(bot);
            return;
        }
        var isThrown = way.Y > HighestJump;
        var position = from + way * (isThrown ? _share * _share : _share); // a spring throws up first, past the edge of the stage above
        position.Y = from.Y + way.Y * _share + 4 * (isThrown ? SpringHeight : JumpHeight) * _share * (1 - _share);
        bot.Me.PutAt(position, Vector3.Normalize(way with { Y = 0 }));
    }

    private void Land(Bot bot)
    {
        bot.Me.PutAt(PositionOn(_next++), default);
        (_from, _jumpsAt) = (null, bot.Now + BreakFor(bot));
        if (_next == course.Steps.Count)
            arrive(bot.Me);
    }

    private float BreakFor(Bot bot) =>
        Math.Clamp(SecondsPerStep(bot) - SecondsInAir, 0, LongestBreak) * (0.5f + ServerRandom.Current.NextSingle());

    private float SecondsPerStep(Bot bot) => (secondsToGoal - (float)bot.Match.SecondsPlayed) / Math.Max(1, course.Steps.Count - _next);

    /// <summary>
    /// A player stands on the next step, and would see nothing but the bot. Whoever stays there does not hold it up for ever.
    /// </summary>
    private bool IsTaken(Bot bot) =>
        bot.Now < _jumpsAt + LongestWait
        && bot.Match.People.Any(person => person.IsPlayer && Vector3.Distance(person.Position, course.Steps[_next]) < RoomForPlayer);

    /// <summary>The last step is wide, and the player stands in its middle.</summary>
    private Vector3 PositionOn(int step) =>
        course.Steps[step] + (step == course.Steps.Count - 1 ? _aside with { Z = _aside.Z * 4 } : _aside);

    private static float Corner() => (0.55f + ServerRandom.Current.NextSingle() * 0.2f) * (ServerRandom.Current.Next(2) * 2 - 1);
}
