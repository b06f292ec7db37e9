using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Runs from a foe who is near, to a place that the bot reaches long before the foe does.</summary>
/// <param name="from">How near a foe may come, in blocks.</param>
internal sealed class Flee(float from) : Behaviour
{
    private const int PositionsToChooseFrom = 8;
    private const double SecondsToThink = 0.7;

    private WalkPlan.Distances? _mine,
        _theirs;
    private Vector3 _refuge;
    private double _thinksAt;

    public override bool Act(Bot bot, float seconds)
    {
        if (Match.Nearest(bot.Foes, bot.Me.Position) is not { } foe || Vector3.Distance(foe.Position, bot.Me.Position) > from)
            return false;
        if (bot.Now >= _thinksAt)
        {
            _thinksAt = bot.Now + SecondsToThink;
            _refuge = FindRefuge(bot, foe);
        }
        if (!bot.WalkTo(_refuge, seconds))
            _thinksAt = 0;
        return true;
    }

    private Vector3 FindRefuge(Bot bot, Fighter foe)
    {
        var mine = (_mine ??= new(bot.Match.Plan)).LeadTo(bot.Me.Position);
        var theirs = (_theirs ??= new(bot.Match.Plan)).LeadTo(foe.Position);
        return Enumerable
            .Range(0, PositionsToChooseFrom)
            .Select(_ => ServerRandom.Pick(bot.Match.Plan.Free))
            .MaxBy(position => theirs.StepsFrom(position) - mine.StepsFrom(position));
    }
}
