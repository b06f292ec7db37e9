using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Has a look around: walks somewhere, stands there for a moment with the nearest foe in view, and goes on. It always has something to do,
/// and so it also brings a bot back to where the others fight.
/// </summary>
internal sealed class Roam : Behaviour
{
    private const double LongestRest = 2.5;

    private Vector3? _aim;
    private double _restsUntil;

    public override bool Act(Bot bot, float seconds)
    {
        var (plan, targets) = (bot.Match.Plan, bot.Match.Targets);
        if (bot.Now < _restsUntil && targets.IsInArena(bot.Me.Place))
            return true;
        _aim ??= ServerRandom.Pick(plan.Free.Where(targets.IsInArena).ToArray());
        if (bot.WalkTo(_aim.Value, seconds))
            return true;
        (_aim, _restsUntil) = (null, bot.Now + ServerRandom.Current.NextDouble() * LongestRest);
        if (Match.Nearest(bot.Foes, bot.Me.Place) is { } foe)
            bot.Me.TurnTo(foe.Place);
        return true;
    }
}
