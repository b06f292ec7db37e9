using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What stands about in hide and seek: a few kinds of things, each in small heaps all over the map. One more does not show.
/// </summary>
internal sealed class Clutter(Match match)
{
    private const int KindsInPlay = 6,
        HeapsOfEach = 4,
        ThingsInHeap = 3,
        MiddlesToTry = 5; // the last heaps only find the gaps between the others, and some are too narrow

    // Seekers cannot jump, so they must get through between two things, and between a thing and a wall
    private const float RadiusOfHeap = 2.9f,
        WidthOfAisle = 2;
    private const int BlocksToWall = 1;

    /// <summary>Nobody begins within a thing.</summary>
    private const float DistanceToStart = 1.5f;

    /// <summary>From there a hider sees where else things of a kind stand.</summary>
    private const float DistanceInSight = 12;

    /// <summary>
    /// The unit rows that hiders can turn into. A crate is none of them: maps are full of boxes that look like it, and nobody would know which
    /// of them count.
    /// </summary>
    public static readonly int[] All = [210003, 210009, 210010, .. Enumerable.Range(210011, 14)];

    /// <summary>The places beside each kind's heaps that are still free.</summary>
    private readonly Dictionary<int, List<Vector3>> _gaps = [];

    public List<int> Kinds { get; } = [];

    /// <summary>What stands there, hiders not counted.</summary>
    public List<TUnit> Things { get; } = [];

    public void Scatter()
    {
        _gaps.Clear();
        Kinds.Clear();
        Things.Clear();
        Kinds.AddRange(All.OrderBy(_ => ServerRandom.Current.Next()).Take(KindsInPlay));
        var free = match.Plan.FindClearings(KindsInPlay * HeapsOfEach * ThingsInHeap, BlocksToWall).Where(IsOffStarts).ToList();
        foreach (var kind in Kinds)
        {
            _gaps[kind] = [];
            for (var heap = 0; heap < HeapsOfEach && free.Count > 0; heap++)
                PutHeap(kind, free);
        }
    }

    /// <summary>Another kind than that one, with things in sight of the place, or else the one with the nearest.</summary>
    public int PickNear(Vector3 place, int butNot)
    {
        var kinds = Kinds.FindAll(kind => kind != butNot).OrderBy(DistanceTo).ToArray();
        return ServerRandom.Pick(kinds[..Math.Max(1, kinds.Count(kind => DistanceTo(kind) < DistanceInSight))]);

        float DistanceTo(int kind) =>
            Things
                .Where(thing => thing.dataID == kind)
                .Select(thing => Vector3.Distance(Fighter.PlaceOf(thing), place))
                .DefaultIfEmpty(float.PositiveInfinity)
                .Min();
    }

    /// <summary>No thing stands within somebody there.</summary>
    public bool HasRoom(Vector3 place) => Things.TrueForAll(thing => Vector3.Distance(Fighter.PlaceOf(thing), place) > DistanceToStart);

    private bool IsOffStarts(Vector3 place) => match.Plan.Starts.All(start => Vector3.Distance(start, place) > DistanceToStart);

    /// <summary>A place among things of that kind, for one bot.</summary>
    public Vector3 TakeGap(int kind)
    {
        if (_gaps.GetValueOrDefault(kind) is not { Count: > 0 } gaps)
            return ServerRandom.Pick(match.Plan.Free);
        var gap = ServerRandom.Pick(gaps);
        gaps.Remove(gap);
        return gap;
    }

    /// <summary>A place beside the nearest thing of that kind which stands elsewhere, for a bot that leaves its own.</summary>
    public Vector3? FindNextPlace(int kind, Vector3 left)
    {
        var next = Things
            .Where(thing => thing.dataID == kind && Vector3.Distance(Fighter.PlaceOf(thing), left) > 2 * RadiusOfHeap)
            .MinBy(thing => Vector3.Distance(Fighter.PlaceOf(thing), left));
        if (next == null)
            return null;
        var places = match
            .Plan.Free.Where(place => Vector3.Distance(place, Fighter.PlaceOf(next)) < RadiusOfHeap)
            .Where(place => Things.TrueForAll(thing => Vector3.Distance(place, Fighter.PlaceOf(thing)) > WidthOfAisle))
            .ToArray();
        return places.Length == 0 ? null : ServerRandom.Pick(places);
    }

    private void PutHeap(int kind, List<Vector3> free)
    {
        var (middle, heap) = Enumerable
            .Range(0, MiddlesToTry)
            .Select(_ => ServerRandom.Pick(free))
            .Select(middle => (Middle: middle, Places: FindPlaces(middle, free)))
            .MaxBy(static heap => heap.Places.Count);
        free.RemoveAll(place => Vector3.Distance(place, middle) < RadiusOfHeap);
        free.RemoveAll(place => heap.Exists(other => Vector3.Distance(other, place) < WidthOfAisle)); // the next heap begins beside it
        foreach (var place in heap.Take(ThingsInHeap))
            Things.Add(
                match.Put(kind, place, new Vector3(ServerRandom.Current.NextSingle() - 0.5f, 0, ServerRandom.Current.NextSingle() - 0.5f))
            );
        _gaps[kind].AddRange(heap.Skip(ThingsInHeap));
    }

    /// <summary>For the things of a heap, and for one hider more.</summary>
    private static List<Vector3> FindPlaces(Vector3 middle, List<Vector3> free)
    {
        var heap = new List<Vector3>();
        foreach (var place in free.Where(place => Vector3.Distance(place, middle) < RadiusOfHeap).OrderBy(_ => ServerRandom.Current.Next()))
            if (heap.Count <= ThingsInHeap && heap.TrueForAll(other => Vector3.Distance(other, place) >= WidthOfAisle))
                heap.Add(place);
        return heap;
    }
}
