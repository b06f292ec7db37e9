/*
 * Sells a revival to a player who lies dead in a match, and lets the match bring the player back.
 * Buy stores a PaidRevival on the fallen player and answers with its hash; the client's
 * SelectUnitDeadReply then hands a hash to Combat.Revive.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Paid revivals. A purchase gives the player a receipt, and the match takes it.</summary>
internal static class Reviving
{
    private static readonly Refusal NotNeeded = new(StatusCode.NOT_BUYABLE, "Server_Reviving_NotNeeded");
    private static readonly Refusal NotYet = new(StatusCode.NOT_BUYABLE, "Server_Reviving_NotYet");

    public static void AddTo(Router router)
    {
        Playing.On<SelectUnitDeadReply>(router, static (match, me, answer) =>
        {
            if (answer.respawn)
                match.Combat.Revive(me, answer.hashID);
        });
        // Null means success here. Without a room, a match or a place in it, the answer is the
        // same as when RiseEarly declines.
        router.On<RespawnNow, RespawnNow.Result>(ServerKind.Edge, static (session, _) =>
            session.Server.Hall.FindOf(session.Player)?.Match is { } match
            && match.Find(session.Player) is { } me
            && match.Combat.RiseEarly(me)
                ? null
                : NotYet
        );
    }

    public static void Buy(Session session, Item? item, int count)
    {
        var (player, result) = (session.Player, new BuyCashItem.Result());
        var fallen = session.Server.Hall.FindOf(player)?.Match?.Find(player);
        // The first case that fits decides, and paying comes last, so nobody is charged for a
        // purchase that is refused for another reason.
        var refusal =
            fallen is { Unit.dead: true, PaidRevival: not null } ? null // paid already: the answer was lost, or the match never got the receipt
            : fallen is not { Unit.dead: true } || !PaidRevival.IsFor(item, count, fallen) ? NotNeeded
            : !player.Pay(CurrencyType.RED_SOUL, item!.CashPriceAt(count)) ? Refusal.NoSouls
            : null;
        // An existing receipt is kept, so a repeated request gets the same hash and costs nothing.
        // Only a new receipt needs the item, which has been checked by then.
        if (refusal == null)
            result.hashID = (fallen!.PaidRevival ??= new PaidRevival(item!)).Hash;
        session.Reply(result, refusal);
    }
}
