/*
 * Holds a number as its 16 raw bits and does the calculating in float. Arithmetic, ordering,
 * parsing and formatting widen the bits through HalfHelper.HalfToSingle, and every numeric result
 * comes back through the float constructor, where HalfHelper drops the bits that do not fit.
 * ToHalf and GetBits skip that path and carry the bits unchanged, as do negation and Abs apart
 * from the sign. Equality and hashing look at the bits, so they can disagree with the float-based
 * ordering about zeros and NaN.
 */
using System.Globalization;
using System.Runtime.CompilerServices;

namespace network;

/// <summary>A number of 16 bits that computes as a float and cuts off what does not fit, see <see cref="HalfHelper"/>.</summary>
public readonly struct Half : IComparable, IComparable<Half>, IEquatable<Half>, IFormattable, IConvertible
{
    /// <summary>
    /// The smallest positive value, 2^-24; a float below it in magnitude is cut to zero.
    /// </summary>
    public static readonly Half Epsilon = ToHalf(0x0001);
    /// <summary>
    /// Equals 65504; 65535 is still cut down to it, while 65536 becomes infinity.
    /// </summary>
    public static readonly Half MaxValue = ToHalf(0x7BFF);
    public static readonly Half MinValue = ToHalf(0xFBFF);
    public static readonly Half NaN = ToHalf(0xFE00);
    public static readonly Half NegativeInfinity = ToHalf(0xFC00);
    public static readonly Half PositiveInfinity = ToHalf(0x7C00);

    /// <summary>
    /// Must stay the only instance field: ToHalf reinterprets a ushort as the whole struct, and
    /// Unsafe.BitCast throws when the sizes differ.
    /// </summary>
    private readonly ushort _bits;

    /// <summary>
    /// The other constructors end here too. Bits are cut, not rounded, so the result moves toward
    /// zero: 2051 becomes 2050, since values from 2048 to 4096 lie 2 apart.
    /// </summary>
    public Half(float value) => _bits = HalfHelper.SingleToHalfUShort(value);

    /// <summary>
    /// Narrowing to float rounds to nearest before the cut, so 0.99999999999 first becomes 1f and
    /// ends as 1, not as the half just below it.
    /// </summary>
    public Half(double value)
        : this((float)value) { }

    public Half(decimal value)
        : this((float)value) { }

    public Half(int value)
        : this((float)value) { }

    public Half(uint value)
        : this((float)value) { }

    public Half(long value)
        : this((float)value) { }

    public Half(ulong value)
        : this((float)value) { }

    public static Half ToHalf(ushort bits) => Unsafe.BitCast<ushort, Half>(bits);

    /// <summary>
    /// Takes the low byte first on any machine, mirroring GetBytes: 0x00, 0x3C gives 0x3C00, which
    /// is 1. Both indexes must lie inside the array.
    /// </summary>
    public static Half ToHalf(byte[] value, int startIndex) => ToHalf((ushort)(value[startIndex] | value[startIndex + 1] << 8));

    public static ushort GetBits(Half value) => value._bits;

    public static byte[] GetBytes(Half value) => [(byte)value._bits, (byte)(value._bits >> 8)];

    /// <summary>
    /// Exact, because a float has room for every exponent and fraction of a half.
    /// </summary>
    public static implicit operator float(Half value) => HalfHelper.HalfToSingle(value._bits);

    public static implicit operator double(Half value) => (float)value;

    /// <summary>
    /// Throws OverflowException for NaN and the infinities, which decimal cannot hold.
    /// </summary>
    public static explicit operator decimal(Half value) => (decimal)(float)value;

    public static explicit operator byte(Half value) => (byte)(float)value;

    public static explicit operator sbyte(Half value) => (sbyte)(float)value;

    public static explicit operator short(Half value) => (short)(float)value;

    public static explicit operator ushort(Half value) => (ushort)(float)value;

    public static explicit operator char(Half value) => (char)(float)value;

    /// <summary>
    /// Drops the fraction toward zero, so 2.5 gives 2, whereas Convert.ToInt32 rounds.
    /// </summary>
    public static explicit operator int(Half value) => (int)(float)value;

    public static explicit operator uint(Half value) => (uint)(float)value;

    public static explicit operator long(Half value) => (long)(float)value;

    public static explicit operator ulong(Half value) => (ulong)(float)value;

    public static explicit operator Half(float value) => new(value);

    public static explicit operator Half(double value) => new(value);

    public static explicit operator Half(decimal value) => new(value);

    public static implicit operator Half(byte value) => new((float)value);

    public static implicit operator Half(sbyte value) => new((float)value);

    public static implicit operator Half(short value) => new((float)value);

    public static implicit operator Half(ushort value) => new((float)value);

    public static implicit operator Half(char value) => new((float)value);

    /// <summary>
    /// Implicit, yet it can lose digits: whole numbers are exact only up to 2048 without gaps, 2049
    /// becomes 2048 and 65536 becomes infinity.
    /// </summary>
    public static implicit operator Half(int value) => new(value);

    public static implicit operator Half(uint value) => new(value);

    public static implicit operator Half(long value) => new(value);

    public static implicit operator Half(ulong value) => new(value);

    public static Half operator +(Half value) => value;

    /// <summary>
    /// Flips the sign bit alone, so zero turns into the negative zero, which == tells apart from
    /// it.
    /// </summary>
    public static Half operator -(Half value) => HalfHelper.Negate(value);

    /// <summary>
    /// Stands still from 2048 on: 2048 + 1 is 2049 as a float and is cut back to 2048, so a loop
    /// counting this way may never reach its end.
    /// </summary>
    public static Half operator ++(Half value) => new(value + 1f);

    public static Half operator --(Half value) => new(value - 1f);

    /// <summary>
    /// The casts are needed: without them the expression would pick this same operator and recurse
    /// without end.
    /// </summary>
    public static Half operator +(Half left, Half right) => new((float)left + (float)right);

    public static Half operator -(Half left, Half right) => new((float)left - (float)right);

    public static Half operator *(Half left, Half right) => new((float)left * (float)right);

    public static Half operator /(Half left, Half right) => new((float)left / (float)right);

    public static Half Add(Half left, Half right) => left + right;

    public static Half Subtract(Half left, Half right) => left - right;

    public static Half Multiply(Half left, Half right) => left * right;

    public static Half Divide(Half left, Half right) => left / right;

    public static Half Negate(Half value) => -value;

    // Equality looks at the bits: the two zeros differ, and what is not a number is neither equal to itself nor unequal.
    public static bool operator ==(Half left, Half right) => left._bits == right._bits && !IsNaN(left);

    /// <summary>
    /// Not the negation of ==: a NaN is not unequal to itself, but NaNs with different bits, such
    /// as 0xFE00 and 0x7E00, are unequal.
    /// </summary>
    public static bool operator !=(Half left, Half right) => left._bits != right._bits;

    public static bool operator <(Half left, Half right) => (float)left < (float)right;

    public static bool operator >(Half left, Half right) => (float)left > (float)right;

    /// <summary>
    /// Compares as floats, so it holds for the two zeros although == does not, and is false
    /// whenever a NaN takes part.
    /// </summary>
    public static bool operator <=(Half left, Half right) => (float)left <= (float)right;

    public static bool operator >=(Half left, Half right) => (float)left >= (float)right;

    public static bool IsNaN(Half value) => HalfHelper.IsNaN(value);

    public static bool IsInfinity(Half value) => HalfHelper.IsInfinity(value);

    public static bool IsPositiveInfinity(Half value) => HalfHelper.IsPositiveInfinity(value);

    public static bool IsNegativeInfinity(Half value) => HalfHelper.IsNegativeInfinity(value);

    public static Half Abs(Half value) => HalfHelper.Abs(value);

    /// <summary>
    /// Returns the first argument when neither is less, so the order matters with NaN: Max(NaN, 1)
    /// is NaN, Max(1, NaN) is 1. Min behaves alike.
    /// </summary>
    public static Half Max(Half a, Half b) => a < b ? b : a;

    public static Half Min(Half a, Half b) => b < a ? b : a;

    /// <summary>
    /// Math.Sign throws ArithmeticException for NaN.
    /// </summary>
    public static int Sign(Half value) => Math.Sign((float)value);

    public static Half Parse(string value) => Parse(value, CultureInfo.InvariantCulture);

    /// <summary>
    /// Range is no reason to fail: "100000" is a valid float and comes out as PositiveInfinity.
    /// </summary>
    public static Half Parse(string value, IFormatProvider? provider) => new(float.Parse(value, provider));

    public static Half Parse(string value, NumberStyles style) => Parse(value, style, CultureInfo.InvariantCulture);

    public static Half Parse(string value, NumberStyles style, IFormatProvider? provider) => new(float.Parse(value, style, provider));

    public static bool TryParse(string? value, out Half result) =>
        TryParse(value, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out result);

    public static bool TryParse(string? value, NumberStyles style, IFormatProvider? provider, out Half result)
    {
        var parsed = float.TryParse(value, style, provider, out var single);
        // After a failed parse single is 0, so the result is positive zero.
        result = new Half(single);
        return parsed;
    }

    /// <summary>
    /// Unlike ==, takes any two NaNs as equal, whatever their bits, in line with CompareTo
    /// returning 0 for them.
    /// </summary>
    public bool Equals(Half other) => this == other || (IsNaN(this) && IsNaN(other));

    public override bool Equals(object? obj) => obj is Half other && Equals(other);

    public override int GetHashCode() => _bits.GetHashCode();

    public int CompareTo(Half other)
    {
        if (this < other)
            return -1;
        if (this > other)
            return 1;
        // Comparisons with NaN are false both ways, so a NaN gets past the two tests above;
        // identical bits settle it here.
        if (_bits == other._bits)
            return 0;
        // A number against NaN counts as greater, which sorts NaN below even NegativeInfinity.
        if (!IsNaN(this))
            return 1;
        return IsNaN(other) ? 0 : -1;
    }

    /// <summary>
    /// A boxed float or int is refused rather than converted.
    /// </summary>
    public int CompareTo(object? obj) =>
        obj switch
        {
            null => 1,
            Half other => CompareTo(other),
            _ => throw new ArgumentException("Object must be of type Half."),
        };

    public override string ToString() => ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Prints the digits of the widened float, which show the cut: a half made from 0.1f reads
    /// 0.099975586.
    /// </summary>
    public string ToString(IFormatProvider? provider) => ((float)this).ToString(provider);

    public string ToString(string? format) => ToString(format, CultureInfo.InvariantCulture);

    public string ToString(string? format, IFormatProvider? provider) => ((float)this).ToString(format, provider);

    /// <summary>
    /// No named member of TypeCode, so a switch over the named ones does not take this for a
    /// Single.
    /// </summary>
    public TypeCode GetTypeCode() => (TypeCode)255;

    /// <summary>
    /// True for anything but the two zeros, NaN included.
    /// </summary>
    bool IConvertible.ToBoolean(IFormatProvider? provider) => Convert.ToBoolean((float)this);

    /// <summary>
    /// Convert rounds to the nearest, ties to even, and throws OverflowException outside the range:
    /// 3.5 gives 4, where the cast gives 3.
    /// </summary>
    byte IConvertible.ToByte(IFormatProvider? provider) => Convert.ToByte((float)this);

    sbyte IConvertible.ToSByte(IFormatProvider? provider) => Convert.ToSByte((float)this);

    short IConvertible.ToInt16(IFormatProvider? provider) => Convert.ToInt16((float)this);

    ushort IConvertible.ToUInt16(IFormatProvider? provider) => Convert.ToUInt16((float)this);

    int IConvertible.ToInt32(IFormatProvider? provider) => Convert.ToInt32((float)this);

    uint IConvertible.ToUInt32(IFormatProvider? provider) => Convert.ToUInt32((float)this);

    long IConvertible.ToInt64(IFormatProvider? provider) => Convert.ToInt64((float)this);

    ulong IConvertible.ToUInt64(IFormatProvider? provider) => Convert.ToUInt64((float)this);

    float IConvertible.ToSingle(IFormatProvider? provider) => this;

    double IConvertible.ToDouble(IFormatProvider? provider) => this;

    decimal IConvertible.ToDecimal(IFormatProvider? provider) => Convert.ToDecimal((float)this);

    char IConvertible.ToChar(IFormatProvider? provider) => throw NoCast("Char");

    DateTime IConvertible.ToDateTime(IFormatProvider? provider) => throw NoCast("DateTime");

    /// <summary>
    /// Hands over a float, not this value, since ChangeType would call back into this method for
    /// types it has no conversion for.
    /// </summary>
    object IConvertible.ToType(Type type, IFormatProvider? provider) => Convert.ChangeType((float)this, type, provider);

    private static InvalidCastException NoCast(string type) => new($"Invalid cast from 'Half' to '{type}'.");
}
