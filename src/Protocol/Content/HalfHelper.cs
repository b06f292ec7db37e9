namespace network;

/// <summary>
/// Numbers of 16 bits, as compact moves carry them. Peers cut a fraction off where <see cref="System.Half"/> rounds it, and a
/// move must come out the same on all sides.
/// </summary>
public static class HalfHelper
{
    private const int FractionCut = 23 - 10;
    private const int BiasDifference = 127 - 15;
    private const uint Infinity = 0x7C00;

    public static Half SingleToHalf(float single) => Half.ToHalf(SingleToHalfUShort(single));

    public static ushort SingleToHalfUShort(float single)
    {
        var bits = BitConverter.SingleToUInt32Bits(single);
        var sign = bits >> 16 & 0x8000;
        var fraction = bits & 0x7F_FFFF;
        var exponent = (int)(bits >> 23 & 0xFF);
        return (ushort)(
            sign
            | (exponent - BiasDifference) switch
            {
                // Too small for a normal half: the leading one, else implied, moves into the fraction.
                <= 0 and var below => below < -9 ? 0 : (fraction | 0x80_0000) >> (FractionCut + 1 - below),
                < 31 and var normal => (uint)normal << 10 | fraction >> FractionCut,
                _ => exponent == 0xFF ? Infinity | fraction >> FractionCut : Infinity,
            }
        );
    }

    public static float HalfToSingle(Half half) => HalfToSingle(Half.GetBits(half));

    public static float HalfToSingle(ushort bits)
    {
        var sign = (uint)(bits & 0x8000) << 16;
        var fraction = (uint)bits & 0x3FF;
        var exponent = (uint)bits >> 10 & 0x1F;
        var magnitude = exponent switch
        {
            0 => BitConverter.SingleToUInt32Bits(fraction / (float)(1 << 24)),
            31 => 0x7F80_0000 | fraction << FractionCut,
            _ => exponent + (uint)BiasDifference << 23 | fraction << FractionCut,
        };
        return BitConverter.UInt32BitsToSingle(sign | magnitude);
    }

    public static Half Negate(Half half) => Half.ToHalf((ushort)(Half.GetBits(half) ^ 0x8000));

    public static Half Abs(Half half) => Half.ToHalf((ushort)(Half.GetBits(half) & 0x7FFF));

    public static bool IsNaN(Half half) => (Half.GetBits(half) & 0x7FFF) > Infinity;

    public static bool IsInfinity(Half half) => (Half.GetBits(half) & 0x7FFF) == Infinity;

    public static bool IsPositiveInfinity(Half half) => Half.GetBits(half) == Infinity;

    public static bool IsNegativeInfinity(Half half) => Half.GetBits(half) == (0x8000 | Infinity);
}
