using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// How a bot flies that is thrown back: in an arc, and over an edge down to the ground. Until it lands it can do nothing else, also when the
/// match is over meanwhile.
/// </summary>
internal sealed class Flight(Fighter fighter, Match match)
{
    /// <summary>In blocks; the rise is for each block of the way. Who falls deep lies there for a moment.</summary>
    private const float BlocksPerSecond = 9,
        Rise = 0.2f,
        DepthThatHurts = 1;
    private const double SecondsDown = 2;

    private (Vector3 From, Vector3 To, double At, double Until) _way;

    public void Begin(Vector3 way)
    {
        if (fighter.IsThrown)
            return; // who flies already flies no farther
        var (from, to) = (fighter.Position, match.Plan.FindLanding(fighter.Position, fighter.Position + way));
        _way = (from, to, match.Now, match.Now + 0.01 + Vector3.Distance(from, to) / BlocksPerSecond);
        fighter.IsThrown = true;
    }

    public void Step()
    {
        var (from, to, at, until) = _way;
        var part = (float)Math.Min(1, (match.Now - at) / (until - at));
        var height = from.Y + (to.Y - from.Y) * part * part + 4 * Rise * part * (1 - part) * Vector3.Distance(from, to);
        fighter.PutAt(Vector3.Lerp(from, to, part) with { Y = height }, default);
        fighter.IsThrown = part < 1;
        if (part < 1 || !match.IsPlaying || from.Y - to.Y < DepthThatHurts)
            return;
        match.KnockOut(fighter, SecondsDown);
        match.Update(fighter);
    }
}
