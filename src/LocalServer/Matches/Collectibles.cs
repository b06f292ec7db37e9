using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Things of one kind that lie about until somebody runs into them. The mini-map shows them.</summary>
/// <param name="botPause">Seconds that players have for the next one before a bot fetches it.</param>
/// <param name="sparesLast">Bots leave the last one to the players, as long as one of them can fetch it.</param>
internal sealed class Collectibles(Match match, int dataID, double botPause, bool sparesLast = true)
{
    /// <summary>How many times faster bots search once no player is left to do it.</summary>
    private const double HasteWithoutPlayers = 1.5;

    /// <summary>What a fighter hears who has found one.</summary>
    public const string Sound = "SFX_UI_Acquire_Default";

    // In blocks
    private const float DistanceToFind = 2.3f,
        DistanceToWork = 6,
        DistanceOfFirst = 15,
        ViewMargin = 2, // to each side of the view of the first one: a tree is broader than its trunk
        StepHeight = 2;

    /// <summary>How far to the side something may lie to be in a player's first picture, in blocks for each block ahead.</summary>
    private const float PartOfView = 0.4f;

    private const int PositionsToChooseFrom = 20;

    private static readonly Text OutOfReach = new("Server_Find_OutOfReach");

    private readonly List<TUnit> _things = [];
    private readonly List<Vector3> _toCome = [];
    private int _atOnce;
    private double _pause,
        _comesAt;

    /// <summary>When the bots' pause before the next one began.</summary>
    private double _foundAt;

    /// <summary>How many are still to be found, also those that have not turned up yet.</summary>
    public int Left => _things.Count + _toCome.Count;

    /// <summary>Seconds until the next one turns up; null while one lies about.</summary>
    public int? SecondsToNext => _things.Count > 0 || _toCome.Count == 0 ? null : (int)Math.Ceiling(Math.Max(1, _comesAt - match.Now));

    /// <summary>Where the one lies that is nearest to a player.</summary>
    public Vector3? Next => _things.MinBy(WayFromPlayers) is { } next ? Fighter.PositionOf(next) : null;

    /// <summary>Where one lies that a bot may fetch.</summary>
    public Vector3? NextForBots => ThingForBots is { } thing ? Fighter.PositionOf(thing) : null;

    /// <summary>
    /// The one that bots may fetch: the farthest from the players. Where a player is about to get it, fights for it or guards it as a
    /// zombie, bots leave it alone.
    /// </summary>
    private TUnit? ThingForBots
    {
        get
        {
            if (!match.HasRunningPlayer)
                return match.Now >= _foundAt + botPause / HasteWithoutPlayers
                    ? _things.MaxBy(thing => WayFrom(Rules.Zombies, thing))
                    : null;
            if (match.Now < _foundAt + botPause || Left <= (sparesLast ? 1 : 0))
                return null;
            return _things.MaxBy(WayFromPlayers) is { } thing && WayFromPlayers(thing) >= DistanceToWork ? thing : null;
        }
    }

    /// <summary>Far from each other and from the start, so that there is something to look for.</summary>
    /// <param name="atOnce">How many lie there at a time. For each that is found the next one turns up.</param>
    /// <param name="from">Where the player is who has to search next; by default where all begin.</param>
    /// <param name="pause">Seconds after which the next one turns up, whether one was found or not.</param>
    public void Scatter(int count, int atOnce = int.MaxValue, Vector3? from = null, double pause = 0)
    {
        (_foundAt, _atOnce, _pause, _comesAt) = (match.Now, atOnce, pause, match.Now + pause);
        Vector3[] clearings = [.. match.Plan.FindClearings(count).Where(match.Plan.IsDark)];
        var start = match.Plan.Starts[0];
        // The first one lies in front of the start, where everybody looks
        var taken = new List<Vector3> { from ?? start - match.Rules.FacingAt(start) * DistanceOfFirst };
        var positions = new List<Vector3>();
        var inView = from == null ? Array.FindAll(clearings, position => IsInView(start, position)) : [];
        for (var i = 0; i < count; i++)
        {
            var choice = i == 0 && inView.Length > 0 ? inView : clearings;
            var position = Enumerable
                .Range(0, PositionsToChooseFrom)
                .Select(_ => ServerRandom.Pick(choice))
                .MaxBy(position => taken.Min(other => Vector3.DistanceSquared(position, other)));
            taken.Add(position);
            positions.Add(position);
            if (i == 0)
                taken.Add(start); // so that none lies where players begin
        }
        foreach (var position in Line(positions, positions[0]))
            if (_things.Count < atOnce)
                _things.Add(match.Scenery.Put(dataID, position));
            else
                _toCome.Add(position);
    }

    /// <summary>Lets the next one turn up if it is time for it.</summary>
    /// <returns>True when a new one has turned up.</returns>
    public bool Step()
    {
        if (match.Now < _comesAt || _toCome.Count == 0 || _pause == 0 && _things.Count >= _atOnce)
            return false;
        _comesAt += _pause;
        _foundAt = match.Now; // the players have the first chance
        PutNext();
        return true;
    }

    /// <summary>Nothing stands between the two, nor close beside that line.</summary>
    private bool IsInView(Vector3 start, Vector3 position)
    {
        var facing = match.Rules.FacingAt(start);
        var aside = new Vector3(facing.Z, 0, -facing.X);
        var way = position - start;
        if (MathF.Abs(Vector3.Dot(way, aside)) > Vector3.Dot(way, facing) * PartOfView)
            return false;
        for (var side = -ViewMargin; side <= ViewMargin; side++)
            if (!match.Plan.IsOpen(start + aside * side, position + aside * side))
                return false;
        return true;
    }

    /// <summary>The places in an order in which each is as far as possible from the one before.</summary>
    private static IEnumerable<Vector3> Line(List<Vector3> positions, Vector3 first)
    {
        for (var next = first; ; next = positions.MaxBy(position => Vector3.DistanceSquared(position, next)))
        {
            yield return next;
            positions.Remove(next);
            if (positions.Count == 0)
                yield break;
        }
    }

    /// <summary>Gives one to the first of them who has run into it, and returns who that was.</summary>
    public Fighter? Take(IEnumerable<Fighter> finders)
    {
        var forBots = ThingForBots;
        foreach (var finder in finders)
            if (FindAt(finder.Position) is { } found && (finder.IsPlayer || found == forBots))
            {
                Give(finder, found);
                return finder;
            }
        return null;
    }

    /// <summary>A player has finished working at one, and gets it if it is in reach.</summary>
    public bool TakeNearest(Fighter finder)
    {
        if (NearestTo(finder) is not { } found || !IsInReach(finder, found))
            return false;
        Give(finder, found);
        return true;
    }

    /// <summary>Whether the nearest one is in reach of a player, who is told if something is in the way.</summary>
    public bool MayTakeNearest(Fighter finder) => NearestTo(finder) is { } thing && IsInReach(finder, thing);

    private TUnit? NearestTo(Fighter finder) =>
        _things.MinBy(thing => Vector3.Distance(finder.Position, Fighter.PositionOf(thing))) is { } thing
        && Vector3.Distance(finder.Position, Fighter.PositionOf(thing)) <= DistanceToWork
            ? thing
            : null;

    private bool IsInReach(Fighter finder, TUnit thing)
    {
        if (match.Plan.LeadsStraight(finder.Position, Fighter.PositionOf(thing)))
            return true;
        match.Talk.ShowCaption(OutOfReach, to: finder);
        return false;
    }

    private void Give(Fighter finder, TUnit found)
    {
        _things.Remove(found);
        match.Scenery.TakeAway(found);
        match.Scenery.Flash(UnitRows.Confetti, Fighter.PositionOf(found));
        if (_pause == 0 && _toCome.Count > 0 && match.Now >= _comesAt)
            PutNext(Fighter.PositionOf(found));
        finder.Score.Progress++;
        finder.Edge?.Send(new PlaySound { soundID = Sound });
        if (!finder.IsPlayer || _atOnce == 1) // where several lie, a player's find does not hold up the bots
            _foundAt = match.Now;
    }

    /// <summary>The next one turns up far from the one just found, and never beside another: a player would work at both at once.</summary>
    private void PutNext(params Vector3[] found)
    {
        Vector3[] others = [.. found, .. _things.Select(Fighter.PositionOf)];
        var next =
            _atOnce == 1 || others.Length == 0
                ? _toCome[0]
                : _toCome.MaxBy(position => others.Min(other => Vector3.DistanceSquared(position, other)));
        _toCome.Remove(next);
        _things.Add(match.Scenery.Put(dataID, next));
    }

    private float WayFromPlayers(TUnit thing) => WayFrom(Rules.Humans, thing);

    private float WayFrom(int team, TUnit thing)
    {
        var nearest = float.PositiveInfinity;
        foreach (var player in match.PlayersIn(team))
            nearest = MathF.Min(nearest, Vector3.Distance(player.Position, Fighter.PositionOf(thing)));
        return nearest;
    }

    private TUnit? FindAt(Vector3 position)
    {
        foreach (var thing in _things)
            if (IsAt(position, thing))
                return thing;
        return null;
    }

    private static bool IsAt(Vector3 position, TUnit thing) =>
        MathF.Abs(position.Y - thing.posY) < StepHeight
        && Vector2.Distance(new Vector2(position.X, position.Z), new Vector2(thing.posX, thing.posZ)) < DistanceToFind;
}
