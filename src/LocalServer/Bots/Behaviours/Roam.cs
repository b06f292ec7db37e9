using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Has a look around: walks somewhere, stands there for a moment with the nearest foe in view, and goes on. It always has something to do,
/// and so it also brings a bot back to where the others fight.
/// </summary>
internal sealed class Roam : Behaviour
{
    private const double LongestRest = 2.5,
        SecondsToGiveUp = 1.5; // whoever bars the way may stand there for long

    private const float MinStep = 0.5f;

    private Vector3? _aim;
    private Vector3 _passed;
    private double _passedAt,
        _restsUntil;

    public override bool Act(Bot bot, float seconds)
    {
        var (plan, targets) = (bot.Match.Plan, bot.Match.Targets);
        if (bot.Now < _restsUntil && targets.IsInArena(bot.Me.Position))
            return true;
        if (_aim == null || Vector3.Distance(bot.Me.Position, _passed) > MinStep)
            (_passed, _passedAt) = (bot.Me.Position, bot.Now);
        _aim ??= ServerRandom.Pick(plan.Free.Where(targets.IsInArena).ToArray());
        if (bot.Now < _passedAt + SecondsToGiveUp && bot.WalkTo(_aim.Value, seconds))
            return true;
        (_aim, _restsUntil) = (null, bot.Now + ServerRandom.Current.NextDouble() * LongestRest);
        if (Match.Nearest(bot.Foes, bot.Me.Position) is { } foe)
            bot.Me.TurnTo(foe.Position);
        return true;
    }
}
