using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Things of one kind that lie about until somebody runs into them.</summary>
/// <param name="playersShare">So many are left to the players.</param>
internal sealed class Finds(Match match, int dataID, int playersShare)
{
    private const float Reach = 1.4f,
        StepHeight = 2;
    private const int Candidates = 20;

    private readonly List<TUnit> _things = [];

    public int Left => _things.Count;

    private bool HasEnough => _things.Count > playersShare;

    /// <summary>Far from each other and from the start, so that there is something to look for.</summary>
    public void Scatter(int count)
    {
        _things.Clear();
        var taken = new List<Vector3> { match.Plan.Starts[0] };
        for (var i = 0; i < count; i++)
        {
            var place = Enumerable
                .Range(0, Candidates)
                .Select(_ => match.Pick(match.Plan.Free))
                .MaxBy(place => taken.Min(other => Vector3.DistanceSquared(place, other)));
            taken.Add(place);
            _things.Add(match.Put(dataID, place));
        }
    }

    /// <summary>Who of them has just found one. The last few are for the players: bots run past them.</summary>
    public Fighter? Take(IEnumerable<Fighter> finders)
    {
        foreach (var finder in finders)
            if ((finder.Owner != null || HasEnough) && _things.Find(thing => IsAt(finder.Place, thing)) is { } found)
            {
                _things.Remove(found);
                match.TakeAway(found);
                return finder;
            }
        return null;
    }

    /// <summary>Where a bot should look next.</summary>
    public Vector3? NearestTo(Vector3 place) =>
        !HasEnough ? null : _things.Select(PlaceOf).MinBy(thing => Vector3.DistanceSquared(thing, place));

    private static Vector3 PlaceOf(TUnit thing) => new(thing.posX, thing.posY, thing.posZ);

    private static bool IsAt(Vector3 place, TUnit thing) =>
        MathF.Abs(place.Y - thing.posY) < StepHeight
        && Vector2.Distance(new Vector2(place.X, place.Z), new Vector2(thing.posX, thing.posZ)) < Reach;
}
