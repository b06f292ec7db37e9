using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// Capsule machines count their turns, and give three presents on the way to the last one; then it begins anew. An entry of the bag has the
/// turns, which presents wait, a bit for each, the month of the last turn, and how many presents were taken.
/// </summary>
internal static class GachaCounts
{
    private const int PresentsOfRound = 3;
    private const int GoldForFirstOfMonth = 500;

    public static void Count(Player player, Item machine, int turns, DateTime now)
    {
        if (machine.Round == 0)
            return;
        var counter = player.Counter(machine.ID);
        counter.param1 += turns;
        var month = now.Year * 100 + now.Month;
        if (counter.param3 != month)
            player.Earn(CurrencyType.GOLD, GoldForFirstOfMonth);
        counter.param3 = month;
        Offer(player, machine, counter);
    }

    /// <summary>Takes the next present; none when that one does not wait.</summary>
    public static ItemAmount? Take(Player player, Item machine, int bit)
    {
        var counter = player.Counter(machine.ID);
        var next = counter.param4;
        if (bit != 1 << next || (counter.param2 & bit) == 0)
            return null;
        (counter.param1, counter.param4) = next + 1 < PresentsOfRound ? (counter.param1, next + 1) : (counter.param1 - machine.Round, 0);
        Offer(player, machine, counter);
        return machine.Content[next];
    }

    private static void Offer(Player player, Item machine, TItem counter)
    {
        counter.param2 = 0;
        for (var i = counter.param4; i < PresentsOfRound; i++)
            if (counter.param1 * PresentsOfRound >= machine.Round * (i + 1))
                counter.param2 |= 1 << i;
        player.Changed(counter);
    }
}
