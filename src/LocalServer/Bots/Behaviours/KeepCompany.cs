using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Stays near a player on the bot's side, once there are foes. More than a few would only be in the way.</summary>
internal sealed class KeepCompany(int max) : Behaviour
{
    private const float Distance = 7;

    public override bool Act(Bot bot, float seconds)
    {
        if (!bot.Foes.Any() || Match.Nearest(bot.Friends.Where(static friend => friend.IsPlayer), bot.Me.Position) is not { } player)
            return false;
        var way = Vector3.Distance(player.Position, bot.Me.Position);
        return way > Distance
            && bot.Friends.Count(friend => !friend.IsPlayer && Vector3.Distance(friend.Position, player.Position) < way) < max
            && bot.WalkTo(player.Position, seconds);
    }
}
