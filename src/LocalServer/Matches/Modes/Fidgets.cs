using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Bots who hide near a player cannot keep quite still. A seeker who watches the things sees one of them turn.</summary>
internal sealed class Fidgets(Match match)
{
    private const double SecondsBetween = 3;
    private const float DistanceToPlayer = 9;

    /// <summary>In radians.</summary>
    private const float Turn = 1.2f;

    private double _nextAt;

    public void Step()
    {
        if (match.Now < _nextAt)
            return;
        _nextAt = match.Now + SecondsBetween;
        var nervous = match
            .People.Where(static person => person is { Owner: null, Unit: { teamTag: Rules.Humans, dead: false } })
            .Where(hider => match.PlayersIn(Rules.Zombies).Any(seeker => Vector3.Distance(seeker.Place, hider.Place) < DistanceToPlayer))
            .ToArray();
        if (nervous.Length == 0)
            return;
        var hider = match.Pick(nervous);
        hider.PutAt(hider.Place, Vector3.Transform(hider.Facing, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turn)));
    }
}
