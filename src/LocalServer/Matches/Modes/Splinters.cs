namespace Hubbub.LocalServer.Matches;

/// <summary>A seeker who swings at a real thing is hurt, once the swing is over.</summary>
internal sealed class Splinters(Match match)
{
    private const int Damage = 5;
    private const double SecondsFromSwing = 0.15;

    private static readonly Text Missed = new("Server_HideAndSeek_Missed");

    private readonly Dictionary<Fighter, double> _swings = [];

    /// <summary>The swing of that seeker has just ended at a thing, so it hits nobody behind that.</summary>
    public bool Stop(Fighter seeker) => _swings.ContainsKey(seeker);

    public void Add(Fighter seeker) => _swings.TryAdd(seeker, match.Now);

    public void Clear() => _swings.Clear();

    public void Step()
    {
        foreach (var (seeker, _) in _swings.Where(swing => match.Now >= swing.Value + SecondsFromSwing).ToArray())
        {
            _swings.Remove(seeker);
            match.Hurt(seeker, Damage);
            match.Talk.Announce(Missed, seeker, Damage);
            if (seeker.Unit.hp == 0)
                match.KnockOut(seeker);
            match.Update(seeker);
        }
    }
}
