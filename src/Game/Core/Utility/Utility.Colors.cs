using System.Globalization;

namespace Hubbub.Game.Core;

// Colours come packed as 0xAARRGGBB, as AARRGGBB in texts and as "r,g,b,a" in tables; rich text wants RRGGBBAA.
public static partial class Utility
{
    public static Color ColorFrom(uint color) => Color.FromArgb(color);

    public static Color ColorFrom(long color) => Color.FromArgb((uint)color);

    /// <summary>Reads "255,128,0" and "255,128,0,255".</summary>
    /// <exception cref="FormatException">It is neither.</exception>
    public static Color ColorFrom(string s)
    {
        var parts = s.Split(',');
        if (parts.Length < 3)
            throw new FormatException($"'{s}' is no colour; write red, green, blue from 0 to 255");
        return new Color(Channel(0), Channel(1), Channel(2), parts.Length > 3 ? Channel(3) : 1);

        float Channel(int i) => (byte)int.Parse(parts[i], CultureInfo.InvariantCulture) / 255f;
    }

    public static uint ToColor(Color c) => c.ToArgb();

    /// <summary>Reads eight digits, AARRGGBB.</summary>
    /// <exception cref="FormatException">It begins with anything else.</exception>
    public static Color HexToColor(string hex) => Color.FromArgb(GlobalUtility.HexToColor(hex));

    /// <summary>The text in that colour, for labels with rich text.</summary>
    public static string ColorText(string text, uint color) => $"<color=#{GlobalUtility.ColorToHex(color)}>{text}</color>";
}
