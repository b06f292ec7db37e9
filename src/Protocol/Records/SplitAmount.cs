namespace network;

/// <summary>An amount with up to eight decimal places, as it travels: the whole part, and the rest in hundred-millionths.</summary>
public readonly record struct SplitAmount(long High, int Low)
{
    private const decimal Unit = 100_000_000;

    /// <summary>Both parts carry the sign; further decimals are cut off.</summary>
    public static SplitAmount From(decimal amount) => new((long)amount, (int)(amount % 1 * Unit));

    public decimal ToDecimal() => High + Low / Unit;
}
