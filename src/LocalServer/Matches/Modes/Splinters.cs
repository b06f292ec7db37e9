using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A seeker who swings at a real thing is hurt, once the swing is over, and the thing is gone: nobody looks there twice. Who looks more closely
/// for a while recovers.
/// </summary>
internal sealed class Splinters(Match match, Clutter clutter)
{
    private const int Damage = 5,
        HealthPerSecond = 2;
    private const double SecondsFromSwing = 0.15,
        SecondsToRecover = 4;

    private static readonly Text Missed = new("Server_HideAndSeek_Missed");

    private readonly Dictionary<Fighter, (TUnit Thing, double At)> _swings = [];

    /// <summary>When each who is hurt gets some health back.</summary>
    private readonly Dictionary<Fighter, double> _healsAt = [];

    /// <summary>The swing of that seeker has just ended at a thing, so it hits nobody behind that.</summary>
    public bool Stop(Fighter seeker) => _swings.ContainsKey(seeker);

    public void Add(Fighter seeker, TUnit thing) => _swings.TryAdd(seeker, (thing, match.Now));

    public void Step()
    {
        foreach (var (seeker, (thing, _)) in _swings.Where(swing => match.Now >= swing.Value.At + SecondsFromSwing).ToArray())
        {
            _swings.Remove(seeker);
            Break(thing);
            match.Hurt(seeker, Damage);
            match.Talk.Announce(Missed, seeker, Damage);
            if (seeker.Unit.hp == 0)
                match.KnockOut(seeker);
            match.Update(seeker);
            _healsAt[seeker] = match.Now + SecondsToRecover;
        }
        foreach (var (seeker, _) in _healsAt.Where(heal => match.Now >= heal.Value).ToArray())
        {
            if (!seeker.Unit.dead)
                match.Heal(seeker, HealthPerSecond);
            _healsAt[seeker] = match.Now + 1;
        }
    }

    private void Break(TUnit thing)
    {
        if (!clutter.Things.Remove(thing))
            return; // another seeker was there first
        match.TakeAway(thing);
        match.Flash(UnitRows.Puff, Fighter.PlaceOf(thing));
    }
}
