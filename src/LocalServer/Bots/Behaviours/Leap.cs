using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// No place is safe for long: when a player stands where no way leads, such as on a roof or between a bench and a fence, the bot leaps there,
/// strikes, and comes back.
/// </summary>
internal sealed class Leap : Behaviour
{
    // In blocks. What is lower can be climbed
    private const float Farthest = 5,
        LowestRoof = 1.4f,
        DistanceBeside = 1.3f;

    private const double SecondsToWait = 4,
        SecondsThere = 0.6;

    private Vector3? _start;
    private double _reachedAt = double.PositiveInfinity,
        _backAt;

    public override bool Act(Bot bot, float seconds)
    {
        if (_start is { } start)
        {
            if (bot.Now >= _backAt)
            {
                bot.Me.PutAt(start, default);
                _start = null;
            }
            return true;
        }
        if (bot.Match.Targets.ChooseFor(bot.Me) is not { IsPlayer: true } foe || !IsOutOfReach(bot, foe))
        {
            _reachedAt = bot.Now;
            return false;
        }
        if (bot.Now < Math.Max(_reachedAt + SecondsToWait, Math.Max(bot.Me.ReadyAt, foe.SafeFromBotsUntil)))
            return false;
        (_start, _backAt, _reachedAt) = (bot.Me.Position, bot.Now + SecondsThere, bot.Now);
        var way = bot.Me.WayTo(foe.Position);
        bot.Me.PutAt(foe.Position - way * DistanceBeside, way);
        bot.Strike(foe);
        return true;
    }

    private static bool IsOutOfReach(Bot bot, Fighter foe)
    {
        var way = foe.Position - bot.Me.Position;
        return (way with { Y = 0 }).Length() < Farthest && (way.Y > LowestRoof || !bot.Match.Plan.IsFree(foe.Position.X, foe.Position.Z));
    }
}
