namespace network;

/// <summary>Numbers in 16 bits. They are cut off towards zero, where the platform's own conversion rounds: all peers must agree.</summary>
public static class HalfFloat
{
    public static ushort FromSingle(float value)
    {
        uint bits = BitConverter.SingleToUInt32Bits(value);
        int sign = (int)(bits >> 16) & 0x8000;
        int exponent = (int)(bits >> 23 & 0xFF) - 127;
        int fraction = (int)bits & 0x7FFFFF;
        return (ushort)(sign | exponent switch
        {
            < -24 => 0,
            < -14 => (0x400 >> -exponent - 14) + (fraction >> -exponent - 1), // too small for the usual form
            < 16 => (exponent + 15 << 10) + (fraction >> 13),
            < 128 => 0x7C00, // infinity
            _ => 0x7C00 + (fraction >> 13),
        });
    }

    public static float ToSingle(ushort bits) => (float)BitConverter.UInt16BitsToHalf(bits);
}
