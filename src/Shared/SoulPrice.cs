namespace Hubbub.Shared;

/// <summary>
/// The price of souls. Both pools multiplied give the same before and after an exchange, so whatever is bought becomes dearer with it.
/// </summary>
public static class SoulPrice
{
    /// <param name="fee">The share of the result that stays in the pool.</param>
    public static decimal ToSuperSouls(decimal redSouls, decimal redSoulPool, decimal superSoulPool, decimal fee) =>
        superSoulPool * redSouls / (redSoulPool + redSouls) * (1 - fee);

    /// <summary>There are only whole red souls.</summary>
    public static decimal ToRedSouls(decimal superSouls, decimal redSoulPool, decimal superSoulPool) =>
        decimal.Truncate(redSoulPool * superSouls / (superSoulPool + superSouls));
}
