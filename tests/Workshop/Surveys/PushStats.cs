using System.Numerics;
using Hubbub.LocalServer.Matches;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>What comes of the blows that somebody takes on top of the temple.</summary>
public sealed class PushStats
{
    private const double SecondsToMove = 0.7,
        SecondsToFall = 2,
        SecondsToTell = 0.3;

    /// <summary>In blocks. A shorter way is not seen.</summary>
    private const float DistanceThatCounts = 1.2f;

    private readonly Fighter _fighter;
    private readonly List<(double At, Vector3 Position)> _blows = [];
    private int _hits,
        _falls;
    private double _blowAt = double.NegativeInfinity,
        _leftAt = double.PositiveInfinity;
    private bool _wasOnTop,
        _wasDown;

    internal PushStats(Fighter fighter) => _fighter = fighter;

    public int Taken { get; private set; }

    /// <summary>How many blows left the fighter where it had stood.</summary>
    public int InVain { get; private set; }

    /// <summary>How often the fighter was down there after a blow.</summary>
    public int Falls { get; private set; }

    /// <summary>How many falls were nobody's deed, or were told late.</summary>
    public int UntoldFalls { get; private set; }

    /// <summary>How often a bot came to rest where something stands.</summary>
    public int Burials { get; private set; }

    /// <summary>Whoever stands there counts for the side.</summary>
    public static bool CountsAt(Vector3 position) => Temple.IsOnTop(position);

    internal void Watch(Match match)
    {
        if (match.Rules is not Temple)
            return;
        var isOnTop = Temple.IsOnTop(_fighter.Position);
        if (_fighter.Score.HitsTaken > _hits && _wasOnTop)
        {
            _blowAt = match.Now;
            _blows.Add((match.Now, _fighter.Position));
            Taken++;
        }
        _hits = _fighter.Score.HitsTaken;
        foreach (var blow in _blows.Where(blow => match.Now > blow.At + SecondsToMove).ToArray())
        {
            _blows.Remove(blow);
            if (Vector3.Distance(blow.Position, _fighter.Position) < DistanceThatCounts)
                InVain++;
        }
        if (_wasOnTop && !isOnTop && match.Now < _blowAt + SecondsToFall)
        {
            _leftAt = match.Now;
            Falls++;
        }
        if (_fighter.Score.Falls > _falls)
            _leftAt = double.PositiveInfinity;
        else if (match.Now > _leftAt + SecondsToTell)
        {
            UntoldFalls++;
            _leftAt = double.PositiveInfinity;
        }
        var isInside = !isOnTop && !match.Plan.IsFree(_fighter.Position.X, _fighter.Position.Z);
        if (isInside && _fighter is { IsPlayer: false, Unit.dead: true } && !_wasDown)
            Burials++;
        _wasDown = _fighter.Unit.dead;
        (_falls, _wasOnTop) = (_fighter.Score.Falls, isOnTop);
    }
}
