using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Goes to a thing that lies about, if no other bot on its side is nearer to it.</summary>
/// <param name="find">Where it lies; null when the bots leave it to the players.</param>
internal sealed class Fetch(Func<Vector3?> find) : Behaviour
{
    public override bool Act(Bot bot, float seconds)
    {
        if (find() is not { } thing)
            return false;
        return Match.Nearest(bot.Friends.Where(static friend => !friend.IsPlayer), thing) == bot.Me && bot.WalkTo(thing, seconds);
    }
}
