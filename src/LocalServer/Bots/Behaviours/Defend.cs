using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Strikes a foe who has just hurt a player on the bot's side nearby, or the bot itself. Who is badly hurt does not dare to.</summary>
internal sealed class Defend : Fight
{
    private const float DistanceToHelp = 7,
        DistanceToStrikeBack = 2.5f;
    private const double SecondsOfAnger = 5;

    protected override Fighter? FindFoe(Bot bot)
    {
        var me = bot.Me;
        if (me.Unit.hp * 2 < me.Unit.maxHP)
            return null;
        foreach (var friend in bot.Match.Fighters)
            if (
                friend.IsFriendOf(me)
                && friend.StruckBy is var (foe, at)
                && bot.Now < at + SecondsOfAnger
                && !foe.Unit.dead
                && !foe.IsFriendOf(me)
                && (friend == me || friend.IsPlayer)
                && Vector3.Distance(foe.Position, me.Position) < (friend == me ? DistanceToStrikeBack : DistanceToHelp)
            )
                return foe;
        return null;
    }
}
