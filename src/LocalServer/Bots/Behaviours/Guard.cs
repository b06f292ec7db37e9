using System.Numerics;
using Hubbub.LocalServer.Matches;

namespace Hubbub.LocalServer.Bots;

/// <summary>Walks round a place where foes have to come, and goes for those who do. Only a few who are nearest to it stay there.</summary>
/// <param name="find">Where it is; null when there is none now.</param>
/// <param name="most">So many on the bot's side guard it.</param>
internal sealed class Guard(Func<Vector3?> find, int most) : Behaviour
{
    private const float DistanceOfBeat = 2.5f,
        DistanceToDefend = 6;

    /// <summary>From one place of the beat to the next, with a look about at each.</summary>
    private const double SecondsPerLook = 2.5;
    private const float RadiansPerLook = 2.4f;

    private readonly Chase _chase = new(DistanceToDefend);

    public override bool Act(Bot bot, float seconds)
    {
        if (find() is not { } place)
            return false;
        var way = Vector3.Distance(bot.Me.Position, place);
        if (bot.Friends.Count(friend => !friend.IsPlayer && Vector3.Distance(friend.Position, place) < way) >= most)
            return false;
        if (way < DistanceToDefend && _chase.Act(bot, seconds))
            return true;
        var (sin, cos) = MathF.SinCos((bot.Me.Unit.id + (int)(bot.Match.SecondsPlayed / SecondsPerLook)) * RadiansPerLook);
        if (!bot.WalkTo(place + new Vector3(sin, 0, cos) * DistanceOfBeat, seconds))
            bot.Me.TurnTo(bot.Me.Position * 2 - place);
        return true;
    }
}
