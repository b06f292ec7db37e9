using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Walks round a place where foes have to come, and goes for those who do. Only a few who are nearest to it stay there.</summary>
/// <param name="find">Where it is; null when there is none now.</param>
/// <param name="max">How many of the bot's side guard the place.</param>
internal sealed class Guard(Func<Vector3?> find, int max) : Behaviour
{
    private const float DistanceOfBeat = 2.5f,
        DistanceToDefend = 6;

    /// <summary>How long a bot stays at each place of its beat, for a look about.</summary>
    private const double SecondsPerLook = 2.5;
    private const float RadiansPerLook = 2.4f;

    private readonly Chase _chase = new(DistanceToDefend);

    public override bool Act(Bot bot, float seconds)
    {
        if (find() is not { } position)
            return false;
        var way = Vector3.Distance(bot.Me.Position, position);
        if (bot.Friends.Count(friend => !friend.IsPlayer && Vector3.Distance(friend.Position, position) < way) >= max)
            return false;
        if (way < DistanceToDefend && _chase.Act(bot, seconds))
            return true;
        var (sin, cos) = MathF.SinCos((bot.Me.Unit.id + (int)(bot.Match.SecondsPlayed / SecondsPerLook)) * RadiansPerLook);
        if (!bot.WalkTo(position + new Vector3(sin, 0, cos) * DistanceOfBeat, seconds))
            bot.Me.TurnTo(bot.Me.Position * 2 - position);
        return true;
    }
}
