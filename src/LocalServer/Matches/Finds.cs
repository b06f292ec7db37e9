using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Things of one kind that lie about until somebody runs into them. The mini-map shows them.</summary>
/// <param name="botPause">Seconds that players have for the next one before a bot fetches it.</param>
/// <param name="sparesLast">The last one is the players', as long as one of them can fetch it.</param>
internal sealed class Finds(Match match, int dataID, double botPause, bool sparesLast = true)
{
    private const float Reach = 1.8f,
        StepHeight = 2,
        Ahead = 15;
    private const int Candidates = 20;

    /// <summary>Flies up where something was found.</summary>
    private const int Confetti = 3024;
    private const double ConfettiSeconds = 2;

    /// <summary>How much faster the bots search when no player is left to do it.</summary>
    private const double Hurry = 1.5;

    private readonly List<TUnit> _things = [];
    private readonly List<Vector3> _toCome = [];
    private readonly Queue<(TUnit Unit, double Until)> _confetti = [];
    private double _foundAt;

    /// <summary>Those that have not turned up yet count too.</summary>
    public int Left => _things.Count + _toCome.Count;

    /// <summary>Where one of them lies.</summary>
    public Vector3? Next => _things.Count > 0 ? Fighter.PlaceOf(_things[0]) : null;

    /// <summary>The same, once a bot may fetch it.</summary>
    public Vector3? NextForBots => MayBotsTake ? Next : null;

    private bool MayBotsTake =>
        match.HasRunningPlayer
            ? Left > (sparesLast ? 1 : 0) && match.Now >= _foundAt + botPause
            : Left > 0 && match.Now >= _foundAt + botPause / Hurry;

    /// <summary>Forgets those of the last match.</summary>
    public void Clear()
    {
        _things.Clear();
        _toCome.Clear();
        _confetti.Clear();
    }

    /// <summary>Far from each other and from the start, so that there is something to look for.</summary>
    /// <param name="atOnce">So many lie there at a time, and for each that is found the next one turns up.</param>
    public void Scatter(int count, int atOnce = int.MaxValue)
    {
        _foundAt = match.Now;
        var places = match.Plan.FindClearings(count);
        var start = match.Plan.Starts[0];
        var taken = new List<Vector3> { start - match.Rules.FacingAt(start) * Ahead }; // so the first one lies where everybody looks
        for (var i = 0; i < count; i++)
        {
            var place = Enumerable
                .Range(0, Candidates)
                .Select(_ => match.Pick(places))
                .MaxBy(place => taken.Min(other => Vector3.DistanceSquared(place, other)));
            taken.Add(place);
            if (i == 0)
                taken.Add(start); // nobody finds one without a step
            if (i < atOnce)
                _things.Add(match.Put(dataID, place));
            else
                _toCome.Add(place);
        }
    }

    /// <summary>Who of them has just found one.</summary>
    public Fighter? Take(IEnumerable<Fighter> finders)
    {
        while (_confetti.TryPeek(out var old) && match.Now >= old.Until)
            match.TakeAway(_confetti.Dequeue().Unit);
        var mayBotsTake = MayBotsTake;
        foreach (var finder in finders)
        {
            if (finder.Owner == null && !mayBotsTake || FindAt(finder.Place) is not { } found)
                continue;
            _things.Remove(found);
            match.TakeAway(found);
            _confetti.Enqueue((match.Put(Confetti, Fighter.PlaceOf(found)), match.Now + ConfettiSeconds));
            if (_toCome.Count > 0)
                BringNext(finder.Place);
            finder.Score.Progress++;
            finder.Owner?.Edge?.Send(new PlaySound { soundID = "SFX_UI_Acquire_Default" });
            _foundAt = match.Now;
            return finder;
        }
        return null;
    }

    /// <summary>As far away as possible.</summary>
    private void BringNext(Vector3 from)
    {
        var place = _toCome.MaxBy(place => Vector3.DistanceSquared(place, from));
        _toCome.Remove(place);
        _things.Add(match.Put(dataID, place));
    }

    private TUnit? FindAt(Vector3 place)
    {
        foreach (var thing in _things)
            if (IsAt(place, thing))
                return thing;
        return null;
    }

    private static bool IsAt(Vector3 place, TUnit thing) =>
        MathF.Abs(place.Y - thing.posY) < StepHeight
        && Vector2.Distance(new Vector2(place.X, place.Z), new Vector2(thing.posX, thing.posZ)) < Reach;
}
