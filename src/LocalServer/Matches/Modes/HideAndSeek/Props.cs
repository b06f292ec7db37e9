using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What stands about in hide and seek: a few kinds of things, each in small heaps all over the map. One more does not show.</summary>
internal sealed class Props(Match match)
{
    private const int HeapsOfEach = 4,
        ThingsInHeap = 3,
        MiddlesToTry = 5; // some gaps between the other heaps are too narrow

    // In blocks. Seekers cannot jump, so they must get through between two things
    private const float RadiusOfHeap = 2.9f,
        WidthOfAisle = 2,
        DistanceToNextHeap = 6,
        DistanceOfTouch = 1.4f;

    /// <summary>Of a seeker's health, which is 60.</summary>
    private const int DamageOfWrongBlow = 15;

    /// <summary>After a wrong blow a seeker has time to notice, even with the button held down.</summary>
    private const double SecondsAfterWrongBlow = 1;

    private static readonly Text OnlyThing = new("Server_HideAndSeek_Missed");

    /// <summary>The things that stand about, hiders not counted.</summary>
    public List<TUnit> Things { get; } = [];

    public void Scatter(IReadOnlyList<int> kinds)
    {
        var free = match.Plan.FindClearings(kinds.Count * HeapsOfEach * ThingsInHeap, room: 1);
        for (var heap = 0; heap < HeapsOfEach; heap++)
            foreach (var kind in kinds)
            {
                var positions = Enumerable
                    .Range(0, MiddlesToTry)
                    .Select(_ => FindGaps(ServerRandom.Pick(free), free))
                    .MaxBy(static gaps => gaps.Count)!;
                foreach (var position in positions.Take(ThingsInHeap))
                    Things.Add(
                        match.Scenery.Put(
                            kind,
                            position,
                            new Vector3(ServerRandom.Current.NextSingle() - 0.5f, 0, ServerRandom.Current.NextSingle() - 0.5f)
                        )
                    );
            }
    }

    /// <summary>A place to hide for a thing of that kind: beside others like it, but not where it is now.</summary>
    public Vector3 FindHidingPlace(int kind, Vector3 left)
    {
        var heaps = Things.Where(thing => thing.dataID == kind && Vector3.Distance(Fighter.PositionOf(thing), left) > DistanceToNextHeap);
        var gaps = heaps
            .OrderBy(static _ => ServerRandom.Current.Next())
            .Select(thing => FindGaps(Fighter.PositionOf(thing), match.Plan.Free));
        return gaps.FirstOrDefault(static gaps => gaps.Count > 0)?[0] ?? ServerRandom.Pick(match.Plan.Free);
    }

    /// <summary>How many things of the same kind stand around that one.</summary>
    public int CountLike(TUnit one) =>
        Things.Count(thing =>
            thing != one
            && thing.dataID == one.dataID
            && Vector3.Distance(Fighter.PositionOf(thing), Fighter.PositionOf(one)) < 2 * RadiusOfHeap
        );

    /// <summary>
    /// A seeker has struck at a real thing, which hurts, or at nobody. A swing goes past what the seeker touches, so that is struck, whether it
    /// is a thing or somebody.
    /// </summary>
    public void HandleBlow(Fighter seeker, TUnit? thing)
    {
        var near = match.Living(Rules.Humans).Select(static hider => hider.Unit).Concat(Things).MinBy(DistanceTo);
        thing ??= near != null && DistanceTo(near) < DistanceOfTouch ? near : null;
        if (thing is { playerID: not 0 })
            match.Combat.Strike(seeker, new UnitAttacked { targetID = thing.id });
        else if (thing != null && Things.Contains(thing))
        {
            seeker.ReadyAt = match.Now + SecondsAfterWrongBlow;
            match.Combat.Hurt(seeker, DamageOfWrongBlow);
            match.Talk.ShowCaption(OnlyThing.With(DamageOfWrongBlow), Priority.Answer, seeker);
            if (seeker.Unit.hp == 0)
                match.Combat.KnockOut(seeker);
            match.Update(seeker);
        }

        float DistanceTo(TUnit unit) => Vector3.Distance(Fighter.PositionOf(unit), seeker.Position);
    }

    /// <summary>Places around that one which leave room between them, and between them and all that stands there.</summary>
    private List<Vector3> FindGaps(Vector3 middle, IEnumerable<Vector3> free)
    {
        var gaps = new List<Vector3>();
        var taken = Things.Select(Fighter.PositionOf).Concat(match.Plan.Starts).ToArray();
        foreach (
            var position in free.Where(position => Vector3.Distance(position, middle) < RadiusOfHeap)
                .OrderBy(static _ => ServerRandom.Current.Next())
        )
            if (taken.Concat(gaps).All(other => Vector3.Distance(other, position) >= WidthOfAisle))
                gaps.Add(position);
        return gaps;
    }
}
