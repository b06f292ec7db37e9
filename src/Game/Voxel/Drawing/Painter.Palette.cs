/*
 * Splits a text of hex colours once, at type initialisation, into the list from which SetColor
 * picks by index.
 */
namespace Hubbub.Game.Voxel;

public sealed partial class Painter
{
    /// <summary>
    /// Order matters: rows hold fifteen, so index 15 is e77b7b. Any whitespace separates entries,
    /// and "#" is prepended before parsing.
    /// </summary>
    private const string Colors = """
        6f0d0c 6e2e00 6e6e00 3b7e0b 003b00 00667d 004f82 0d0d6f 43167f 7d1669 6e4237 2d0d00 6e6e6e 2e2e2e 000000
        e77b7b e69d6a e7e67b 9be76b 9be76b 00667d 6ab6e7 7a7be7 9c6ae7 e68ad3 e7c2b9 d79481 e6e6e6 ababab 7e7e7e
        e88568 e6a77b e6c2aa e58b8a e66a6a acd8bd 94c994 499a7a 9cc95e e5d37d e9c33b c99951 e6d8d7 ab7e87 713f4e
        """;

    /// <summary>Dark ones, light ones, and those between them.</summary>
    public static IReadOnlyList<Color> Palette { get; } =
    [.. Colors.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Select(color => Color.Parse("#" + color))];
}
