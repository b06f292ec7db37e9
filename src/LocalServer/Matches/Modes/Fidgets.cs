using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Bots who hide near a player cannot keep quite still. A seeker who watches the things sees one of them turn. Now and then one runs off
/// behind the seeker's back, or from a blow beside it.
/// </summary>
/// <param name="runOff">Sends a hider to another place, if there is one.</param>
internal sealed class Fidgets(Match match, Snoops snoops, Hums hums, Func<Fighter, bool> runOff)
{
    private const double SecondsBetween = 2.5,
        SecondsBetweenDashes = 14,
        SecondsToTakeFright = 0.9,
        SecondsForPlayers = 8; // to catch it

    // In blocks
    private const float DistanceToPlayer = 9,
        DistanceToFear = 7,
        DistanceToBlow = 3.5f;

    /// <summary>Of the angle between where the seeker looks and the hider.</summary>
    private const float CosineOfBack = 0.2f;

    private const float DashChance = 0.5f,
        DashChanceAfterBlow = 0.6f;

    /// <summary>In radians.</summary>
    private const float Turn = 1.2f;

    private static readonly Text RunsOff = new("Server_HideAndSeek_RunsOff");

    private (Fighter Seeker, Fighter Hider, double At)? _fright;
    private double _nextAt,
        _dashesAt;

    private IEnumerable<Fighter> Bots => match.Living(Rules.Humans).Where(static hider => hider.Owner == null && hider.Velocity == default);

    /// <summary>At first all have the nerve to stay.</summary>
    public void Begin() => (_fright, _dashesAt) = (null, match.Now + SecondsBetweenDashes);

    public void Step()
    {
        if (_fright is var (frightener, frightened, at) && match.Now >= at)
        {
            _fright = null;
            if (Bots.Contains(frightened))
                Dash(frightener, frightened);
        }
        if (match.Now < _nextAt)
            return;
        _nextAt = match.Now + SecondsBetween;
        foreach (var seeker in match.PlayersIn(Rules.Zombies).ToArray())
        {
            var near = Bots.Where(hider => Vector3.Distance(hider.Place, seeker.Place) < DistanceToPlayer).ToArray();
            if ((Match.Nearest(near.Where(hums.IsHumming), seeker.Place) ?? Match.Nearest(near, seeker.Place)) is not { } hider)
                continue;
            if (IsBehind(seeker, hider) && ServerRandom.Current.NextSingle() < DashChance)
                Dash(seeker, hider);
            else
                hider.PutAt(hider.Place, Vector3.Transform(hider.Facing, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turn)));
        }
    }

    /// <summary>Who stands beside a thing that was struck takes fright, once the seeker has read that it was only a thing.</summary>
    public void HandleBlow(Fighter seeker, TUnit thing)
    {
        if (
            seeker.Owner != null
            && Match.Nearest(Bots, Fighter.PlaceOf(thing)) is { } hider
            && Vector3.Distance(hider.Place, Fighter.PlaceOf(thing)) < DistanceToBlow
            && ServerRandom.Current.NextSingle() < DashChanceAfterBlow
        )
            _fright = (seeker, hider, match.Now + SecondsToTakeFright);
    }

    private static bool IsBehind(Fighter seeker, Fighter hider) =>
        Vector3.Distance(hider.Place, seeker.Place) < DistanceToFear && Vector3.Dot(seeker.View, seeker.WayTo(hider.Place)) < CosineOfBack;

    private void Dash(Fighter seeker, Fighter hider)
    {
        if (match.Now < _dashesAt || !runOff(hider))
            return;
        _dashesAt = match.Now + SecondsBetweenDashes;
        snoops.Spare(hider, SecondsForPlayers);
        match.Flash(UnitRows.Puff, hider.Place);
        match.Talk.Announce(RunsOff, "danger", only: seeker);
    }
}
