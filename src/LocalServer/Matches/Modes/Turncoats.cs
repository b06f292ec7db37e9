using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Players who were found and are about to seek. They know where the others hide, so these change places first, and the new seekers keep
/// their eyes shut meanwhile.
/// </summary>
internal sealed class Turncoats(Match match, Blindfolds blindfolds)
{
    private const double SecondsToCount = 7;

    private static readonly Text SeeksNow = new("Server_HideAndSeek_SeeksNow");

    private readonly Dictionary<Fighter, (double SeeksAt, int Told)> _counting = [];

    public void Clear() => _counting.Clear();

    public void Add(Fighter seeker, float mostSeconds)
    {
        _counting[seeker] = (match.Now + SecondsToCount, 0);
        blindfolds.PutOn(seeker);
        seeker.Unit.buffs!.buffs.Add(new TBuff { dataID = BuffIDs.HIDEANDSEEK_FREEZE, untilAt = (uint)(match.Now + mostSeconds) });
    }

    /// <summary>Seconds until that one may look; 0 for all others.</summary>
    public int SecondsLeft(Fighter fighter) =>
        _counting.TryGetValue(fighter, out var count) ? (int)Math.Ceiling(Math.Max(0, count.SeeksAt - match.Now)) : 0;

    public void Step(float mostSeconds)
    {
        foreach (var (seeker, (seeksAt, told)) in _counting.ToArray())
        {
            var left = SecondsLeft(seeker);
            if (left == told)
                continue;
            _counting[seeker] = (seeksAt, left);
            if (left > 0)
                blindfolds.TurnPage(left, mostSeconds, seeker);
            else
                Open(seeker);
            match.TellScore();
        }
    }

    private void Open(Fighter seeker)
    {
        _counting.Remove(seeker);
        blindfolds.TakeOff(seeker);
        seeker.Unit.buffs!.buffs.Clear();
        match.Update(seeker);
        match.Talk.Announce(SeeksNow, "danger", only: seeker);
    }
}
