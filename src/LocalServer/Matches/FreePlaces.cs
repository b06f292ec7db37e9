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
    private const int PositionsToChooseFrom = 8;

    /// <summary>
    /// A place to begin at where nobody stands, so that none lands on another's head. Players also want nobody right behind them.
    /// </summary>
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
        match.Plan.Free.OrderBy(position => Vector3.DistanceSquared(position, wish)).FirstOrDefault(HasRoom, match.Plan.Starts[0]);

    /// <summary>Takes a fighter off its place before a new one is looked for: it is not to be in its own way.</summary>
    public static void TakeOffPlace(Fighter fighter) => fighter.PutAt(new Vector3(float.MaxValue), default);

    /// <summary>Near the people of the match and before their eyes, but not on top of them.</summary>
    public Vector3 PickForMonster()
    {
        return Enumerable.Range(0, PositionsToChooseFrom).Select(_ => ServerRandom.Pick(match.Plan.Free)).MinBy(MisfitOf);

        float MisfitOf(Vector3 position)
        {
            var nearest = match.People.MinBy(person => Vector3.Distance(person.Position, position))!;
            var gap = Vector3.Distance(nearest.Position, position) - DistanceOfMonsters;
            return (gap < 0 ? -WeightOfNearness * gap : gap) - DetourToBeSeen * Vector3.Dot(match.ViewOf(nearest), nearest.WayTo(position));
        }
    }

    public void PutAtStart(Fighter fighter)
    {
        TakeOffPlace(fighter);
        var position = PickStart(isForPlayer: fighter.IsPlayer);
        fighter.PutAt(position, match.Rules.FacingAt(position));
    }

    /// <summary>
    /// Two players in one place would slide away together: each client moves its own out of the other, whom it sees where they just were.
    /// </summary>
    public void PutNear(Vector3 position, Fighter fighter)
    {
        TakeOffPlace(fighter);
        fighter.PutAt(HasRoom(position) ? position : FindRoomNear(position), match.Rules.FacingAt(position));
    }

    public bool HasRoom(Vector3 position) =>
        !match.Fighters.Exists(fighter =>
            Vector3.Distance(fighter.Position, position) < DistanceBetweenFighters
            || fighter.IsPlayer && IsBeforeCamera(fighter.Position, fighter.Facing, position)
        );

    private bool HasView(Vector3 start)
    {
        var facing = match.Rules.FacingAt(start);
        return !match.Fighters.Exists(fighter => IsBeforeCamera(start, facing, fighter.Position));
    }

    /// <summary>A fighter who stands right behind a player hides all else from the camera.</summary>
    private static bool IsBeforeCamera(Vector3 player, Vector3 facing, Vector3 position)
    {
        var away = player - position;
        return Vector3.Dot(away, facing) is > 0 and < DistanceBeforeCamera
            && Vector3.Cross(away, facing).Length() < DistanceBetweenFighters;
    }
}
