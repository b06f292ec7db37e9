using System.Numerics;
using Hubbub.LocalServer.Matches;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>How somebody behaves in a match, seen by the player.</summary>
public sealed class BotStats
{
    // In blocks
    private const float StepThatCounts = 0.5f,
        DistanceInHeap = 1.7f, // their names cover each other
        DistanceOfHelp = 7,
        DistanceOfAim = 2.2f,
        HalfWidthOfPath = 0.8f;

    /// <summary>In seconds. Nobody minds a shorter pause.</summary>
    private const float SecondsToRest = 2,
        SecondsToNotice = 4;

    private readonly Fighter _fighter,
        _player;
    private readonly Score _score;
    private readonly FightIdleTime _idleTime;
    private Vector3 _position;
    private float _still;

    internal BotStats(Fighter fighter, Fighter player) =>
        (_fighter, _player, _score, _idleTime, Pushes) = (
            fighter,
            player,
            fighter.Score,
            new FightIdleTime(fighter),
            new PushStats(fighter)
        );

    public string Name => _fighter.Unit.name;
    public bool IsPlayer => _fighter == _player;

    /// <summary>The fighter was on the player's side in the end.</summary>
    public bool IsFriend => _fighter.Game.team == _player.Game.team;

    public float SecondsStill { get; private set; }
    public float LongestStill { get; private set; }

    /// <summary>For how long the fighter stood about while there was somebody to fight.</summary>
    public float SecondsIdle { get; private set; }

    public double LongestIdle { get; private set; }

    public float SecondsInHeap { get; private set; }

    /// <summary>For how long the fighter stood on the player's way, or on the very thing that the player is after.</summary>
    public float SecondsInWay { get; private set; }

    public PushStats Pushes { get; }

    /// <summary>On the temple: how many blows did not move them, and how many falls after a blow were told late or not at all.</summary>
    public static string DescribePushes(IReadOnlyCollection<BotStats> several)
    {
        int Sum(Func<PushStats, int> count) => several.Sum(each => count(each.Pushes));
        return $"{Sum(static one => one.InVain)}/{Sum(static one => one.Taken)}, {Sum(static one => one.UntoldFalls)}/{Sum(static one => one.Falls)}";
    }

    /// <summary>What they all did together.</summary>
    public static string Describe(IEnumerable<BotStats> several)
    {
        Score[] scores = [.. several.Select(static each => each._score)];
        (string Name, int Count)[] deeds =
        [
            ("arrived", scores.Count(static score => score.Rank > 0)),
            ("steps", scores.Sum(static score => score.Progress)),
            ("downed", scores.Sum(static score => score.Kills)),
            ("hits", scores.Sum(static score => score.Hits)),
            ("helped", scores.Sum(static score => score.Rescues)),
            ("fell", scores.Sum(static score => score.Falls)),
        ];
        return string.Join(", ", deeds.Where(static deed => deed.Count > 0).Select(static deed => $"{deed.Name} {deed.Count}"));
    }

    /// <param name="aim">Where the player wants to go.</param>
    internal void Watch(Match match, Vector3 aim, float seconds)
    {
        var idle = _idleTime.Watch(match);
        LongestIdle = Math.Max(LongestIdle, idle);
        if (idle > SecondsToNotice)
            SecondsIdle += seconds;
        Pushes.Watch(match);
        if (_fighter.Unit.dead)
            return;
        if (Vector3.Distance(_fighter.Position, _position) > StepThatCounts)
            (_position, _still) = (_fighter.Position, 0);
        else
        {
            _still += seconds;
            if (_still > SecondsToRest)
                SecondsStill += seconds;
            LongestStill = Math.Max(LongestStill, _still);
        }
        if (
            match.People.Any(other =>
                other != _fighter
                && !other.Unit.dead
                && other.Unit.teamTag == _fighter.Unit.teamTag
                && Vector3.Distance(other.Position, _fighter.Position) < DistanceInHeap
            )
        )
            SecondsInHeap += seconds;
        if (_fighter != _player && !_player.Unit.dead && _fighter.Unit.teamTag == _player.Unit.teamTag && IsInWay(aim))
            SecondsInWay += seconds;
    }

    private bool IsInWay(Vector3 aim)
    {
        var way = (aim - _player.Position) with { Y = 0 };
        var mine = (_fighter.Position - _player.Position) with { Y = 0 };
        if (mine.Length() > DistanceOfHelp)
            return false;
        if (Vector3.Distance(_fighter.Position, aim) < DistanceOfAim)
            return true;
        if (way.Length() < 0.1f)
            return false;
        way = Vector3.Normalize(way);
        var ahead = Vector3.Dot(mine, way);
        return ahead > 0 && ahead < Vector3.Distance(aim, _player.Position) && (mine - way * ahead).Length() < HalfWidthOfPath;
    }
}
