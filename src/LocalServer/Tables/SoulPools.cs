using network;

namespace Hubbub.LocalServer.Tables;

/// <summary>What the exchange has of both kinds of souls, which makes its price. It starts afresh with the server.</summary>
internal sealed class SoulPools
{
    /// <summary>In ten-thousandths.</summary>
    public const int Fee = 500;

    private const decimal Smallest = 100_000_000;

    public decimal RedSouls { get; private set; } = 100_000;
    public decimal SuperSouls { get; private set; } = 1_000;

    public decimal SuperSoulsFor(long redSouls) =>
        decimal.Floor(SoulPrice.ToSuperSouls(redSouls, RedSouls, SuperSouls, Fee / 10_000m) * Smallest) / Smallest;

    public long RedSoulsFor(decimal superSouls) => (long)SoulPrice.ToRedSouls(superSouls, RedSouls, SuperSouls);

    /// <summary>What comes in; negative for what goes out.</summary>
    public void Add(decimal redSouls, decimal superSouls)
    {
        RedSouls += redSouls;
        SuperSouls += superSouls;
    }
}
