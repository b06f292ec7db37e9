using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Things of one kind that lie about until somebody runs into them. The mini-map shows them.</summary>
/// <param name="botPause">Seconds between two finds of the bots: they help, but leave the players enough to do.</param>
/// <param name="pause">Seconds until one more turns up, so that a quick runner does not end the match before it has begun.</param>
/// <param name="soon">Seconds in which the next one turns up at the latest when none is left to look for.</param>
internal sealed class Finds(Match match, int dataID, double botPause, double pause = 0, double soon = 8)
{
    private const float Reach = 1.4f,
        StepHeight = 2;
    private const int Candidates = 20;

    /// <summary>Flies up where something was found.</summary>
    private const int Confetti = 3024;
    private const double ConfettiSeconds = 2;

    /// <summary>How much faster the bots search when no player is left to do it.</summary>
    private const double Hurry = 1.5;

    private static readonly Text TurnedUp = new("Server_Finds_TurnedUp");

    private readonly List<TUnit> _things = [];
    private readonly Queue<Vector3> _toCome = [];
    private readonly Queue<(TUnit Unit, double Until)> _confetti = [];
    private double _foundAt,
        _comesAt;

    /// <summary>Those that have not turned up yet count too.</summary>
    public int Left => _things.Count + _toCome.Count;

    /// <summary>Seconds until there is one to look for again; 0 while there is, or when all have been found.</summary>
    public double Wait => _things.Count > 0 || _toCome.Count == 0 ? 0 : Math.Max(0, _comesAt - match.Now);

    /// <summary>The last one is the players', as long as one of them can fetch it.</summary>
    private bool MayBotsTake =>
        match.HasRunningPlayer ? Left > 1 && match.Now >= _foundAt + botPause : Left > 0 && match.Now >= _foundAt + botPause / Hurry;

    /// <summary>Forgets those of the last match.</summary>
    public void Clear()
    {
        _things.Clear();
        _toCome.Clear();
        _confetti.Clear();
    }

    /// <summary>Far from each other and from the start, so that there is something to look for.</summary>
    /// <param name="atOnce">So many lie there from the beginning.</param>
    public void Scatter(int count, int atOnce = int.MaxValue)
    {
        _foundAt = match.Now;
        _comesAt = match.Now + pause;
        var places = match.Plan.FindClearings(count);
        var taken = new List<Vector3> { match.Plan.Starts[0] };
        for (var i = 0; i < count; i++)
        {
            var place = Enumerable
                .Range(0, Candidates)
                .Select(_ => match.Pick(places))
                .MaxBy(place => taken.Min(other => Vector3.DistanceSquared(place, other)));
            taken.Add(place);
            if (i < atOnce)
                _things.Add(match.Put(dataID, place));
            else
                _toCome.Enqueue(place);
        }
    }

    /// <summary>Lets the next one turn up when its time has come.</summary>
    /// <returns>Whether somebody was waiting for it.</returns>
    public bool Step()
    {
        if (match.Now < _comesAt || !_toCome.TryDequeue(out var place))
            return false;
        _comesAt = match.Now + pause;
        _things.Add(match.Put(dataID, place));
        if (_things.Count > 1)
            return false;
        foreach (var human in match.People.Where(static person => person.Unit is { teamTag: Rules.Humans, dead: false }))
            match.Announce(TurnedUp, only: human);
        return true;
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
            if (_things.Count == 0)
                _comesAt = Math.Min(_comesAt, match.Now + soon);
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
        MayBotsTake && _things.Count > 0 ? _things.Select(Fighter.PlaceOf).MinBy(thing => Vector3.DistanceSquared(thing, place)) : null;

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
