using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Things of one kind that lie about until somebody runs into them. The mini-map shows them.</summary>
/// <param name="botPause">Seconds between two finds of the bots: they help, but leave the players enough to do.</param>
internal sealed class Finds(Match match, int dataID, double botPause)
{
    private const float Reach = 1.4f,
        StepHeight = 2;
    private const int Candidates = 20;

    /// <summary>How much faster the bots search when no player is left to do it.</summary>
    private const double Hurry = 1.5;

    private readonly List<TUnit> _things = [];
    private double _foundAt;

    public int Left => _things.Count;

    /// <summary>The last one is the players', as long as one of them can fetch it.</summary>
    private bool MayBotsTake =>
        match.HasRunningPlayer ? Left > 1 && match.Now >= _foundAt + botPause : Left > 0 && match.Now >= _foundAt + botPause / Hurry;

    /// <summary>Far from each other and from the start, so that there is something to look for.</summary>
    public void Scatter(int count)
    {
        _things.Clear();
        _foundAt = match.Now;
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

    /// <summary>Who of them has just found one.</summary>
    public Fighter? Take(IEnumerable<Fighter> finders)
    {
        var mayBotsTake = MayBotsTake;
        foreach (var finder in finders)
        {
            if (finder.Owner == null && !mayBotsTake || FindAt(finder.Place) is not { } found)
                continue;
            _things.Remove(found);
            match.TakeAway(found);
            finder.Score.Progress++;
            finder.Owner?.Edge?.Send(new PlaySound { soundID = "SFX_UI_Acquire_Default" });
            if (finder.Owner == null)
                _foundAt = match.Now;
            return finder;
        }
        return null;
    }

    /// <summary>Where a bot should look next.</summary>
    public Vector3? NearestTo(Vector3 place) =>
        MayBotsTake ? _things.Select(PlaceOf).MinBy(thing => Vector3.DistanceSquared(thing, place)) : null;

    private TUnit? FindAt(Vector3 place)
    {
        foreach (var thing in _things)
            if (IsAt(place, thing))
                return thing;
        return null;
    }

    private static Vector3 PlaceOf(TUnit thing) => new(thing.posX, thing.posY, thing.posZ);

    private static bool IsAt(Vector3 place, TUnit thing) =>
        MathF.Abs(place.Y - thing.posY) < StepHeight
        && Vector2.Distance(new Vector2(place.X, place.Z), new Vector2(thing.posX, thing.posZ)) < Reach;
}
