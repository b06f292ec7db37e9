using System.Numerics;
using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Goes to a thing and works at it like a player, if no other bot on its side is nearer to it. Everybody sees it hammer, and whatever keeps a
/// player from that work keeps the bot from it, too.
/// </summary>
/// <param name="rules">Say what may be worked at, and what comes of it.</param>
/// <param name="name">What players touch there.</param>
/// <param name="find">Where it is; null when the bots leave it to the players.</param>
internal sealed class Work(IWorkRules rules, string name, Func<Vector3?> find) : Behaviour
{
    private const float Reach = 1.5f;
    private const double SecondsOfWork = 4,
        SecondsPerBlow = 0.8;

    private double? _doneAt;
    private double _strikesAt;

    public override bool Act(Bot bot, float seconds)
    {
        var me = bot.Me;
        if (
            find() is not { } thing
            || Match.Nearest(bot.Friends.Where(static friend => !friend.IsPlayer), thing) != me
            || rules.FindObstacle(me, name) != null
        )
        {
            _doneAt = null;
            return false;
        }
        if (Vector3.Distance(me.Position, thing) > Reach || !bot.Match.Plan.LeadsStraight(me.Position, thing))
        {
            _doneAt = null;
            return bot.WalkTo(thing, seconds);
        }
        bot.StandFirm();
        _doneAt ??= bot.Now + SecondsOfWork;
        if (bot.Now >= _strikesAt)
        {
            _strikesAt = bot.Now + SecondsPerBlow;
            me.TurnTo(thing);
            bot.Swing();
        }
        if (bot.Now < _doneAt)
            return true;
        _doneAt = null;
        rules.HandleTouched(me, new ObjectTouched { name = name });
        return true;
    }
}
