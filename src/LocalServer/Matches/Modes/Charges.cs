using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>He runs over whoever has stayed in his way, and stops a little behind him.</summary>
internal sealed class Charges(Match match, Splashes splashes) : BossTrick(match, splashes)
{
    private const float Step = 1.6f,
        Beyond = 2,
        Seconds = 0.45f;

    private Vector3 _from,
        _to;

    protected override float Reach => 6;

    protected override double Breath => 2;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        var way = (prey - place) with { Y = 0 } + Vector3.UnitZ * 0.01f;
        var step = Vector3.Normalize(way) * Step;
        var steps = (way.Length() + Beyond) / Step;
        _from = _to = place;
        Splashes.AimAt(place, Spot.Track);
        for (var i = 0; i < steps && Match.Plan.IsLevel(_to, _to + step); i++)
        {
            _to += step;
            Splashes.AimAt(_to, Spot.Track);
        }
    }

    protected override Vector3 PlaceAt(float secondsLeft) => Vector3.Lerp(_to, _from, Math.Clamp(secondsLeft / Seconds, 0, 1));
}
