using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The boss throws a book at everybody.</summary>
/// <param name="throwsRows">An angry one then throws whole rows, and one has to step towards it or away.</param>
internal sealed class BookThrows(Match match, Splashes splashes, bool throwsRows = false) : BossTrick(match, splashes)
{
    private const int BooksPerSide = 2;

    /// <summary>In blocks: their circles overlap, so one has to leave the row.</summary>
    private const float DistanceBetweenBooks = 3;

    private Vector3 _place;

    protected override float Reach => 6;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        _place = place;
        AimAtEverybody(Spot.Book);
        if (throwsRows && IsSecond)
            foreach (var player in Match.People.Where(static person => person is { Owner: not null, Unit.dead: false }))
                AimBeside(player);
    }

    private void AimBeside(Fighter person)
    {
        var way = person.WayTo(_place);
        var right = new Vector3(way.Z, 0, -way.X) * DistanceBetweenBooks;
        for (var spot = -BooksPerSide; spot <= BooksPerSide; spot++)
            if (spot != 0 && Match.Plan.IsLevel(person.Place, person.Place + right * spot))
                Splashes.AimAt(person.Place + right * spot, Spot.Book);
    }

    protected override Vector3 PlaceAt(float secondsLeft) => _place;
}
