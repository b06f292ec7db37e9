using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Crouches before a foe who is near, and then runs straight on, faster than anybody. One can see it coming: a blow stops it, and who steps
/// aside is missed.
/// </summary>
/// <param name="pause">Seconds until the bot does so again.</param>
internal sealed class Lunge(double pause) : Behaviour
{
    // In blocks
    private const float Nearest = 2.8f,
        Farthest = 6.5f,
        DistanceToStrike = 1.8f,
        BlocksPerSecond = 9.5f;

    private const float SecondsToCrouch = 0.6f,
        SecondsToRun = 0.8f,
        SecondsAhead = 0.6f;

    private Fighter? _prey;
    private Vector3 _way;
    private double _readyAt,
        _runsAt;
    private int _hitsBefore;

    public override bool Act(Bot bot, float seconds)
    {
        if (_prey == null)
            return IsTempted(bot) && Crouch(bot);
        if (bot.Now < _runsAt)
        {
            _way = bot.Me.WayTo(_prey.Position + _prey.Velocity * SecondsAhead);
            bot.Me.TurnTo(_prey.Position);
            return bot.Me.Score.HitsTaken == _hitsBefore || End(bot);
        }
        if (Vector3.Distance(bot.Me.Position, _prey.Position) < DistanceToStrike)
        {
            bot.Strike(_prey);
            return End(bot);
        }
        var next = bot.Me.Position + _way * (BlocksPerSecond * seconds);
        if (bot.Now >= _runsAt + SecondsToRun || !bot.Match.Plan.IsLevel(bot.Me.Position, next))
            return End(bot);
        bot.Me.PutAt(next, _way);
        return true;
    }

    /// <summary>A foe is worth a run: not one who runs away, but one who comes near.</summary>
    private bool IsTempted(Bot bot)
    {
        if (
            bot.Now < Math.Max(_readyAt, bot.Me.ReadyAt)
            || bot.Match.Targets.ChooseFor(bot.Me) is not { } foe
            || bot.Now < foe.SafeFromBotsUntil
        )
            return false;
        _prey = foe;
        var position = foe.Position + foe.Velocity * SecondsToCrouch;
        if (Vector3.Distance(bot.Me.Position, position) is > Nearest and < Farthest && bot.Match.Plan.IsOpen(bot.Me.Position, position))
            return true;
        _prey = null;
        return false;
    }

    private bool Crouch(Bot bot)
    {
        (_runsAt, _hitsBefore) = (bot.Now + SecondsToCrouch, bot.Me.Score.HitsTaken);
        bot.Crouch(SecondsToCrouch);
        return true;
    }

    private bool End(Bot bot)
    {
        (_prey, _readyAt) = (null, bot.Now + pause);
        return true;
    }
}
