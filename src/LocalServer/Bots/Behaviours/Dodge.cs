using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Gets out of where something comes down in a moment, and does not walk back into it.</summary>
internal sealed class Dodge(Splashes splashes) : Behaviour
{
    /// <summary>In blocks, from the rim of a circle: where it is safe, and where the bot had better wait.</summary>
    private const float DistanceToBeSafe = 0.5f,
        DistanceToWait = 1.2f;

    public override bool Act(Bot bot, float seconds)
    {
        if (!splashes.Threaten(bot.Me.Position, DistanceToWait))
            return false;
        if (splashes.Threaten(bot.Me.Position, DistanceToBeSafe))
            bot.WalkTo(
                bot.Match.Plan.Free.Where(position => !splashes.Threaten(position, DistanceToBeSafe))
                    .DefaultIfEmpty(bot.Me.Position)
                    .MinBy(position => Vector3.DistanceSquared(position, bot.Me.Position)),
                seconds
            );
        return true;
    }
}
