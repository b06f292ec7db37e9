namespace Hubbub.Shared;

/// <summary>What one piece of an item costs: the price that the purchase dialog names and the server takes.</summary>
public readonly record struct ItemPrice(CurrencyType Currency, int Amount)
{
    /// <summary>
    /// Of two prices the one in red souls counts. A price of 0 makes the item free unless the other one asks for something.
    /// </summary>
    /// <param name="price">In gold; negative when gold does not buy it.</param>
    /// <param name="cashPrice">In red souls; negative when they do not buy it.</param>
    /// <returns>None when neither buys it.</returns>
    public static ItemPrice? Of(int price, int cashPrice) =>
        (price, cashPrice) switch
        {
            (_, > 0) => new ItemPrice(CurrencyType.RED_SOUL, cashPrice),
            (>= 0, _) => new ItemPrice(CurrencyType.GOLD, price),
            (_, 0) => new ItemPrice(CurrencyType.RED_SOUL, 0),
            _ => null,
        };
}
