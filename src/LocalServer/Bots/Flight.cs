using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// How a bot flies that leaps or is thrown back: in an arc. Until it lands it can do nothing else, also when the match is over meanwhile.
/// </summary>
internal sealed class Flight(Fighter fighter, Match match)
{
    /// <summary>In blocks; the rise is for each block of the way. Who falls deep lies there for a moment.</summary>
    private const float BlocksPerSecond = 9,
        Rise = 0.2f,
        DepthThatHurts = 1;
    private const double SecondsDown = 2;

    private (Vector3 From, Vector3 To, double At, double Until) _way;
    private Action _land = static () => { };

    /// <summary>Throws the bot back, and over an edge down to the ground.</summary>
    public void Begin(Vector3 way)
    {
        var (from, to) = (fighter.Position, match.Plan.FindLanding(fighter.Position, fighter.Position + way));
        fighter.Foe = null;
        Begin(to, 0.01 + Vector3.Distance(from, to) / BlocksPerSecond, () =>
        {
            if (!match.IsPlaying || from.Y - to.Y < DepthThatHurts)
                return;
            match.Combat.KnockOut(fighter, SecondsDown);
            match.Update(fighter);
        });
    }

    /// <param name="land">What the bot does as soon as it is there.</param>
    /// <param name="wait">Seconds until it takes off.</param>
    public void Begin(Vector3 to, double seconds, Action land, double wait = 0)
    {
        if (fighter.IsFlying)
            return; // who flies already flies no farther
        (_way, _land) = ((fighter.Position, to, match.Now + wait, match.Now + wait + seconds), land);
        fighter.IsFlying = true;
    }

    public void Step()
    {
        var (from, to, at, until) = _way;
        var part = (float)Math.Clamp((match.Now - at) / (until - at), 0, 1);
        var rise = to.Y > from.Y ? part * (2 - part) : part * part; // round the edge between
        var height = from.Y + (to.Y - from.Y) * rise + 4 * Rise * part * (1 - part) * Vector3.Distance(from, to);
        fighter.PutAt(Vector3.Lerp(from, to, part) with { Y = height }, default);
        fighter.IsFlying = part < 1;
        if (part == 1)
            _land();
    }
}
