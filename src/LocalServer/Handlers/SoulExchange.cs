/*
 * Trades red souls for super souls and back against pools that belong to the server, and tells the
 * client terms and balance. Exchange does nothing until Link has stored a wallet address, then
 * hands over to BuySuperSouls or SellSuperSouls. Both make their checks first, then move the pools
 * and finish in Keep, which writes the balance to the bag entry and reports it. The same entry
 * holds the day's purchases, from which LeftToday works out what may still be bought.
 */
using System.Text.RegularExpressions;
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// Red souls for super souls, and back. Super souls have an entry in the bag: whole ones in its first number and the rest in
/// hundred-millionths in the second, then the day of the last purchase, and how much was bought on it, in hundred-millionths, too.
/// </summary>
internal static partial class SoulExchange
{
    private const int SuperSouls = -22;
    private const int GiveRedSouls = 1;
    private const int GiveSuperSouls = 2;
    /// <summary>
    /// The limit is in super souls and applies to purchases only. The day's total is stored in an
    /// int as hundred-millionths: 20 becomes 2,000,000,000, which still fits, while a limit of 22
    /// could overflow it.
    /// </summary>
    private const decimal MaxOfADay = 20,
        Smallest = 100_000_000;

    private static readonly Refusal NoAddress = new(StatusCode.FAILED, "Server_SoulExchange_NoAddress");

    public static void AddTo(Router router)
    {
        router.On<SetWalletAddress, SetWalletAddress.Result>(ServerKind.World, Link);
        router.On<GetExchangeSoulProperty>(ServerKind.World, TellTerms);
        router.On<ExchangeSoul>(ServerKind.World, static (session, request) =>
            session.Reply(new ExchangeSoul.Result { status = Exchange(session, request) ? StatusCode.SUCCESS : StatusCode.FAILED })
        );
    }

    /// <summary>The answer to a sign-in does not hold them.</summary>
    public static void TellBalance(Player player)
    {
        // A player without an entry gets no message, and neither does one without a world session.
        if (player.Bag.Find(static item => item.dataID == SuperSouls) is { } souls)
            player.World?.Send(new SuperSoulNotify { amountHigh = souls.param1, amountLow = souls.param2 });
    }

    /// <summary>The address is public, so it opens nothing; it only says where the player's super souls belong.</summary>
    private static Refusal? Link(Session session, SetWalletAddress request)
    {
        if (!WalletAddress().IsMatch(request.address))
            return NoAddress;
        session.Player.Data.@private!.walletAddress = request.address;
        session.Player.Changed();
        return null;
    }

    private static void TellTerms(Session session, GetExchangeSoulProperty request)
    {
        var pools = session.Server.SoulPools;
        var (red, super, left) = (
            SplitAmount.From(pools.RedSouls),
            SplitAmount.From(pools.SuperSouls),
            SplitAmount.From(LeftToday(session))
        );
        session.Reply(
            new GetExchangeSoulProperty.Result
            {
                redSoulPoolHigh = red.High,
                redSoulPoolLow = red.Low,
                superSoulPoolHigh = super.High,
                superSoulPoolLow = super.Low,
                exchangeFee = SoulPools.Fee,
                remainAmountHigh = left.High,
                remainAmountLow = left.Low,
                redSoulOnlyFree = session.Player.Balance(CurrencyType.RED_SOUL),
            }
        );
    }

    /// <summary>
    /// A purchase reads amountHigh alone, as red souls are whole numbers; a sale needs both halves
    /// of the amount. An unknown type fails.
    /// </summary>
    private static bool Exchange(Session session, ExchangeSoul request) =>
        session.Player.Data.@private!.walletAddress != ""
        && request.type switch
        {
            GiveRedSouls => BuySuperSouls(session, request.amountHigh),
            GiveSuperSouls => SellSuperSouls(session, new SplitAmount(request.amountHigh, request.amountLow).ToDecimal()),
            _ => false,
        };

    private static bool BuySuperSouls(Session session, long redSouls)
    {
        if (redSouls < Tuning.Get("Soul_Exchange_RedSoul_MinAmount", 0))
            return false;
        // The allowance is read before anything changes, because the day's new total is worked out
        // from it below.
        var (player, pools, left) = (session.Player, session.Server.SoulPools, LeftToday(session));
        var bought = pools.SuperSoulsFor(redSouls);
        // Pay stands last since it takes the red souls; nothing after it refuses the purchase.
        if (bought > left || !player.Pay(CurrencyType.RED_SOUL, redSouls))
            return false;
        pools.Add(redSouls, -bought);
        // What was bought today is the limit less the old allowance, plus this purchase. After 5
        // earlier today, 15 are left; buying 2 gives 20 - 15 + 2 = 7, stored as 700,000,000. On a
        // new day the allowance is 20 again, so the total starts over by itself.
        var souls = player.Counter(SuperSouls);
        (souls.param3, souls.param4) = (Calendar.DateOf(session.Server.UtcNow), (int)((MaxOfADay - left + bought) * Smallest));
        Keep(player, souls, Balance(souls) + bought);
        return true;
    }

    private static bool SellSuperSouls(Session session, decimal superSouls)
    {
        var (player, pools) = (session.Player, session.Server.SoulPools);
        var souls = player.Counter(SuperSouls);
        if (superSouls < (decimal)Tuning.Get("Soul_Exchange_SuperSoul_MinAmount", 0) || superSouls > Balance(souls))
            return false;
        // A sale too small to earn one red soul is refused here, before the pools or the balance
        // change.
        var earned = pools.RedSoulsFor(superSouls);
        if (earned < 1)
            return false;
        pools.Add(-earned, superSouls);
        Keep(player, souls, Balance(souls) - superSouls);
        player.Earn(CurrencyType.RED_SOUL, earned);
        return true;
    }

    private static decimal Balance(TItem souls) => new SplitAmount(souls.param1, souls.param2).ToDecimal();

    /// <summary>
    /// Sends the whole entry, so a caller that also changes the day or its total must do so before
    /// calling this.
    /// </summary>
    private static void Keep(Player player, TItem souls, decimal balance)
    {
        // The whole part is kept in an int; checked makes a larger one throw instead of wrapping
        // round to a wrong balance.
        var (whole, rest) = SplitAmount.From(balance);
        (souls.param1, souls.param2) = (checked((int)whole), rest);
        player.Changed(souls);
        TellBalance(player);
    }

    /// <summary>
    /// No entry, or one from another day, means the full allowance. An old total isn't cleared at
    /// the change of day, only ignored until the next purchase overwrites it.
    /// </summary>
    private static decimal LeftToday(Session session) =>
        session.Player.Bag.Find(static item => item.dataID == SuperSouls) is { } souls
        && souls.param3 == Calendar.DateOf(session.Server.UtcNow)
            ? MaxOfADay - souls.param4 / Smallest
            : MaxOfADay;

    /// <summary>
    /// Unlike $, \z doesn't let a line break through at the end.
    /// </summary>
    [GeneratedRegex("^0x[0-9a-fA-F]{40}\\z")]
    private static partial Regex WalletAddress();
}
