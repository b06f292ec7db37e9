using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Hiders who were found and are to seek nobody. Here the fallen are solid, so each lies there only until everybody has seen it.
/// </summary>
internal sealed class Remains(Match match)
{
    private const double SecondsToSee = 3;

    /// <summary>Below the lowest ground. Who is much deeper counts as fallen out of the world.</summary>
    private const float Depth = 4;

    private readonly Queue<(Fighter Found, double Until)> _lying = [];

    public void Clear() => _lying.Clear();

    public void Add(Fighter found) => _lying.Enqueue((found, match.Now + SecondsToSee));

    public void Step()
    {
        while (_lying.TryPeek(out var first) && match.Now >= first.Until)
            PutAside(_lying.Dequeue().Found);
    }

    private void PutAside(Fighter found)
    {
        match.Flash(UnitRows.Puff, found.Place);
        found.Unit.buffs!.buffs.Add(new TBuff { dataID = BuffRows.Gone, untilAt = (uint)(match.Now + match.Rules.Seconds) });
        found.PutAt(found.Place with { Y = match.Plan.Bottom - Depth }, default);
        match.Update(found, isCarried: true);
    }
}
