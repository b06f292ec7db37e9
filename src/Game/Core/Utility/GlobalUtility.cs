using System.Globalization;
using System.Text;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Packed colours, names in them, and where players' pictures are.</summary>
public static class GlobalUtility
{
    private const uint White = 0xFFFFFFFF;

    /// <summary>Colour codes below 16 stand for a pattern that runs through the letters.</summary>
    private static readonly string[][] Patterns =
    [
        [],
        ["066DB4", "F25962"],
        ["24C30F", "BC5A01"],
        ["FE3EA5", "EEFF01"],
        ["32ABDA", "FFD4A5"],
        ["911313", "EF4789"],
        ["F95800", "004900"],
        ["96CEB4", "FFEEAD", "FF6F69", "FFCC5C"],
        ["F4237E", "494070", "0FFBE0", "FFAB85"],
        ["FF0000", "FFE302", "00B050", "9F00FF"],
        ["81599F", "36D6E7", "9BCCFD", "74DD00"],
        ["9F1F33", "FF5D00", "FEE400", "F60D1D"],
        ["30002F", "61002F", "B0002F", "FF202F"],
        ["3E48FF", "3969E8", "4BA5FF", "A1FAFF"],
        ["F2CAB3", "D98B8B", "BF4B75", "644073"],
        ["B3E79D", "5DBA50", "358232", "165015"],
    ];

    public static string GetPlayerImageURL(long id) => $"{ServerAddresses.Images}players/{id}.jpg";

    public static string GetClanImageURL(long id) => $"{ServerAddresses.Images}clans/{id}.jpg";

    public static uint ColorFromRGB(uint r, uint g, uint b) => 0xFF000000 | r << 16 | g << 8 | b;

    /// <summary>RRGGBBAA, as rich text wants it.</summary>
    public static string ColorToHex(uint c) => $"{c << 8 | c >> 24:X8}";

    /// <summary>The text begins with eight digits, AARRGGBB.</summary>
    public static bool IsColor(string text) => text.Length >= 8 && text.Take(8).All(char.IsAsciiHexDigit);

    /// <summary>Reads AARRGGBB from the first eight characters.</summary>
    /// <exception cref="FormatException">These are not eight digits.</exception>
    public static uint HexToColor(string hex) =>
        IsColor(hex)
            ? uint.Parse(hex.AsSpan(0, 8), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture)
            : throw new FormatException($"'{hex}' is no colour; write eight digits, AARRGGBB");

    /// <summary>A player's text as it is, on one line: nothing in it is taken for rich text.</summary>
    public static string UnformatText(string text) => text.Replace('<', '〈').Replace('>', '〉').Replace("\n", "").Replace("\r", "");

    /// <summary>Writes a line with a player's name in its own colour; without one the text keeps its own.</summary>
    public static void ShowName(Text text, string name, uint color)
    {
        text.Rich = color > 0 && color < Patterns.Length;
        text.Text = text.Rich ? ColorfyName(name, color) : name;
        text.Color = color < Patterns.Length ? null : Utility.ColorFrom(color);
    }

    /// <summary>A player's name as rich text in its colour: a packed one, or a pattern's number.</summary>
    public static string ColorfyName(string name, uint c)
    {
        name = UnformatText(name);
        if (c == 0 || c >= Patterns.Length)
            return Utility.ColorText(name, c == 0 ? White : c);

        var colored = new StringBuilder();
        var pattern = Patterns[c];
        var place = 0;
        foreach (var letter in name.EnumerateRunes())
            colored.Append($"<color=#{pattern[place++ % pattern.Length]}FF>{letter}</color>");
        return colored.ToString();
    }
}
