using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Finds places on which a fighter can be put: not on another's head, and not between a player and the camera.</summary>
internal sealed class FreePlaces(Match match)
{
    // In blocks
    private const float DistanceBeforeCamera = 5,
        DistanceBetweenFighters = 1.4f;

    // Where a monster comes: players see it, and have time to turn to it
    private const float DistanceOfMonsters = 9,
        DetourToBeSeen = 3,
        WeightOfNearness = 6; // rather out of view than on top of a player who stands at a wall

    /// <summary>With more, all monsters would come from the one best place.</summary>
    private const int PlacesToChooseFrom = 8;

    /// <summary>Where nobody stands, so that none lands on another's head. Players also want nobody right behind them.</summary>
    /// <param name="among">Only some of the places to begin at.</param>
    public Vector3 PickStart(bool isForPlayer = false, IReadOnlyList<Vector3>? among = null)
    {
        among ??= match.Plan.Starts;
        var starts = among.Where(start => HasRoom(start) && (isForPlayer || match.Plan.Free.Contains(start))).ToArray();
        if (isForPlayer && Array.FindAll(starts, HasView) is { Length: > 0 } views)
            starts = views;
        return starts.Length > 0 ? ServerRandom.Pick(starts) : FindRoomNear(ServerRandom.Pick(among));
    }

    /// <summary>The nearest place on which nobody stands.</summary>
    public Vector3 FindRoomNear(Vector3 wish) =>
        match.Plan.Free.OrderBy(place => Vector3.DistanceSquared(place, wish)).FirstOrDefault(HasRoom, match.Plan.Starts[0]);

    /// <summary>Before a new place is looked for: nobody is in their own way.</summary>
    public static void TakeAway(Fighter fighter) => fighter.PutAt(new Vector3(float.MaxValue), default);

    /// <summary>Near the people of the match and before their eyes, but not on top of them.</summary>
    public Vector3 PickForMonster()
    {
        return Enumerable.Range(0, PlacesToChooseFrom).Select(_ => ServerRandom.Pick(match.Plan.Free)).MinBy(MisfitOf);

        float MisfitOf(Vector3 place)
        {
            var nearest = match.People.MinBy(person => Vector3.Distance(person.Position, place))!;
            var gap = Vector3.Distance(nearest.Position, place) - DistanceOfMonsters;
            return (gap < 0 ? -WeightOfNearness * gap : gap) - DetourToBeSeen * Vector3.Dot(match.ViewOf(nearest), nearest.WayTo(place));
        }
    }

    public void PutAtStart(Fighter fighter)
    {
        TakeAway(fighter);
        var place = PickStart(isForPlayer: fighter.IsPlayer);
        fighter.PutAt(place, match.Rules.FacingAt(place));
    }

    /// <summary>
    /// Two players in one place would slide away together: each client moves its own out of the other, whom it sees where they just were.
    /// </summary>
    public void PutNear(Vector3 place, Fighter fighter)
    {
        TakeAway(fighter);
        fighter.PutAt(HasRoom(place) ? place : FindRoomNear(place), match.Rules.FacingAt(place));
    }

    public bool HasRoom(Vector3 place) =>
        !match.Fighters.Exists(fighter =>
            Vector3.Distance(fighter.Position, place) < DistanceBetweenFighters
            || fighter.IsPlayer && IsBeforeCamera(fighter.Position, fighter.Facing, place)
        );

    private bool HasView(Vector3 start)
    {
        var facing = match.Rules.FacingAt(start);
        return !match.Fighters.Exists(fighter => IsBeforeCamera(start, facing, fighter.Position));
    }

    /// <summary>A fighter who stands right behind a player hides all else from the camera.</summary>
    private static bool IsBeforeCamera(Vector3 player, Vector3 facing, Vector3 place)
    {
        var away = player - place;
        return Vector3.Dot(away, facing) is > 0 and < DistanceBeforeCamera
            && Vector3.Cross(away, facing).Length() < DistanceBetweenFighters;
    }
}
