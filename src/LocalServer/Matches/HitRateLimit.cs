namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Limits how fast a fighter hurts others. Clients report each victim of a swing, a piercing shot or a splash by itself, so all hits
/// within one pause count as one strike.
/// </summary>
internal sealed class HitRateLimit
{
    /// <summary>How many one strike can hit, whatever a client says.</summary>
    private const int MaxVictims = 8;

    private readonly Dictionary<Fighter, int> _hits = [];
    private double _endsAt;

    /// <param name="repeats">How often one strike may hit the same victim: a volley has several shots.</param>
    public bool TryHit(Fighter victim, double now, double pause, int repeats)
    {
        if (now >= _endsAt)
        {
            _hits.Clear();
            _endsAt = now + pause;
        }
        var hits = _hits.GetValueOrDefault(victim);
        if (hits >= repeats || hits == 0 && _hits.Count == MaxVictims)
            return false;
        _hits[victim] = hits + 1;
        return true;
    }
}
