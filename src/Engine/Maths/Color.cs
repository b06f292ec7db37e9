/*
 * Holds a colour as four floats and converts it to and from packed integers, hex text and linear
 * light. TryParse brings each accepted text form to one packed layout and leaves the unpacking to
 * FromArgb, while ToArgb and ToString go back through Byte, which clamps. Arithmetic such as Lerp
 * works on the stored values and does not clamp.
 */
using System.Globalization;

namespace Hubbub.Engine.Maths;

/// <summary>A colour as a designer writes it: sRGB, straight alpha, 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => new(0, 0, 0, 0);

    /// <summary>From 0xAARRGGBB, the form of the wire and the data tables.</summary>
    public static Color FromArgb(uint argb) =>
        new((argb >> 16 & 255) / 255f, (argb >> 8 & 255) / 255f, (argb & 255) / 255f, (argb >> 24) / 255f);

    public uint ToArgb() => Byte(A) << 24 | Byte(R) << 16 | Byte(G) << 8 | Byte(B);

    /// <summary>Reads #RGB, #RRGGBB and #RRGGBBAA.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = default;
        if (text.Length is not (4 or 7 or 9) || text[0] != '#')
            return false;
        if (!uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;

        // Brings the short forms to RRGGBBAA with full alpha; times 0x11 doubles a digit, so #F80
        // gives 0xFF8800FF.
        if (text.Length == 4)
            value = (value >> 8 & 15) * 0x11000000 | (value >> 4 & 15) * 0x110000 | (value & 15) * 0x1100 | 255;
        else if (text.Length == 7)
            value = value << 8 | 255;
        // Moves alpha from the lowest byte to the highest, as FromArgb expects: 0xFF8800FF becomes
        // 0xFFFF8800.
        color = FromArgb(value >> 8 | value << 24);
        return true;
    }

    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"'{text}' is no colour; write #RRGGBB or #RRGGBBAA.");

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// t is not clamped, so values outside 0 to 1 run past either end.
    /// </summary>
    public static Color Lerp(in Color from, in Color to, float t) =>
        new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);

    public static Color operator *(in Color a, in Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>The amounts of light behind the colour, in which light adds up.</summary>
    public Vector4 ToLinear()
    {
        // Alpha is a share, not an amount of light, and stays as it is.
        return new Vector4(Channel(R), Channel(G), Channel(B), A);

        static float Channel(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
    }

    public Vector4 ToVector4() => new(R, G, B, A);

    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    private static uint Byte(float value) => (uint)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
