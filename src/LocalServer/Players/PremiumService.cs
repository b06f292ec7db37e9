using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// Who uses many red souls gets some back after each match. What counts for that is kept among a player's balances, under numbers that no
/// wallet shows.
/// </summary>
internal static class PremiumService
{
    private const CurrencyType Used = (CurrencyType)9000;
    private const CurrencyType LastDay = (CurrencyType)9001;
    private const CurrencyType GotThatDay = (CurrencyType)9002;

    /// <summary>In hundredths of a percent.</summary>
    private const long Everybody = 10_000;

    /// <summary>There are too few players for a real percentile: this spending counts as the median.</summary>
    private const long UsedInTheMiddle = 50;

    public static readonly (int Level, int Rate, long Score) Newcomer = (0, (int)Everybody, 0);

    public static void Count(Player player, long souls) => Set(player, Used, player.Balance(Used) + souls);

    /// <summary>How the player stands: the place, the share of players around it, and what that comes from.</summary>
    public static (int Level, int Rate, long Score) Standing(Player player)
    {
        var score = player.Balance(Used);
        var rate = Everybody * UsedInTheMiddle / (UsedInTheMiddle + score);
        var level = 0;
        while (level + 1 < Tuning.Count("RedSoul_VIP_Criteria") && rate <= Tuning.Get("RedSoul_VIP_Criteria", level + 1))
            level++;
        return (level, (int)rate, score);
    }

    /// <summary>What the player got back today.</summary>
    public static long Got(Player player, DateTime now) => player.Balance(LastDay) == Calendar.DayOf(now) ? player.Balance(GotThatDay) : 0;

    /// <summary>The match is over, and there is something for the player's place. There is only so much each day.</summary>
    /// <returns>The souls that the player got.</returns>
    public static int Treat(Player player, DateTime now)
    {
        var (level, got) = (Standing(player).Level, Got(player, now));
        var souls = Math.Min(
            (long)Tuning.Get("RedSoul_VIP_Additional_Reward", level),
            (long)Tuning.Get("RedSoul_VIP_Reward_Limit", level) - got
        );
        if (souls <= 0)
            return 0;
        Set(player, LastDay, Calendar.DayOf(now));
        Set(player, GotThatDay, got + souls);
        player.Earn(CurrencyType.RED_SOUL, souls);
        return (int)souls;
    }

    private static void Set(Player player, CurrencyType kind, long amount)
    {
        if (player.Record.currencies.Find(entry => entry.type == (int)kind) is { } known)
            known.amount = amount;
        else
            player.Record.currencies.Add(new TCurrency { type = (int)kind, amount = amount });
    }
}
