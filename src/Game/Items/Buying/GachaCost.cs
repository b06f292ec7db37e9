namespace Hubbub.Game.Items;

/// <summary>What turns of a capsule machine cost the player: its tickets while there are enough of them, souls otherwise.</summary>
/// <param name="Icon">The sign of that currency.</param>
public readonly record struct GachaCost(string Icon, int Amount, bool CanPay)
{
    private static readonly CurrencyType[] Tickets =
    [
        CurrencyType.SUMMON_CHARACTER,
        CurrencyType.SUMMON_GEAR,
        CurrencyType.SUMMON_DECORATION,
    ];

    public bool IsTickets => Icon == "ticket";

    /// <summary>For the question before a draw; none if the machine has no such price.</summary>
    public string? Line
    {
        get
        {
            if (IsTickets)
                return LocalizerUtility.L("Gacha_Tickets_F", Amount);
            return Amount > 0 ? LocalizerUtility.L("Gacha_Price_F", LocalizerUtility.L("CashMoney_F", Amount)) : null;
        }
    }

    /// <param name="place">Which of the machines it is, from 0: each takes its own tickets.</param>
    /// <param name="turns">One or ten: the machine knows no other prices.</param>
    public static GachaCost Of(ResourceItem gacha, int place, int turns)
    {
        var wallet = MyPlayer.Get()?.wallet;
        if (wallet != null && (uint)place < Tickets.Length && wallet.GetAmount(Tickets[place]) >= turns)
            return new("ticket", turns, CanPay: true);
        var price = gacha.priceList.GetSafe(turns > 1 ? 1 : 0)?.cashPrice ?? -1;
        return new("soul", price, price >= 0 && wallet?.redSoul >= price);
    }
}
