using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>He throws a book at everybody, and two more to the sides of his prey.</summary>
internal sealed class BookThrows(Match match, Splashes splashes) : BossTrick(match, splashes)
{
    private const float Aside = 3;

    private Vector3 _place;

    protected override float Reach => 6;

    protected override double Breath => 2;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        _place = place;
        foreach (var person in Match.People.Where(static person => !person.Unit.dead))
            Splashes.AimAt(person.Place, Spot.Book);
        var way = Vector3.Normalize((prey - place) with { Y = 0 } + Vector3.UnitZ * 0.01f);
        var aside = new Vector3(way.Z, 0, -way.X) * Aside;
        foreach (var other in new[] { prey + aside, prey - aside })
            if (Match.Plan.IsLevel(prey, other))
                Splashes.AimAt(other, Spot.Book);
    }

    protected override Vector3 PlaceAt(float secondsLeft) => _place;
}
