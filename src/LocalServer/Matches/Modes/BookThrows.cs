using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>He throws a book at everybody.</summary>
internal sealed class BookThrows(Match match, Splashes splashes) : BossTrick(match, splashes)
{
    private Vector3 _place;

    protected override float Reach => 6;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        _place = place;
        foreach (var person in Match.People.Where(static person => !person.Unit.dead))
            Splashes.AimAt(person.Place, Spot.Book);
    }

    protected override Vector3 PlaceAt(float secondsLeft) => _place;
}
