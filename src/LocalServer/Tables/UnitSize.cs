/*
 * Looks up how wide a unit is in the Units table, which is read once, at the first question.
 */
namespace Hubbub.LocalServer.Tables;

/// <summary>How much room the kinds of units take.</summary>
internal static class UnitSize
{
    private const float UsualWidth = 1;

    /// <summary>
    /// Rows without a Width stay out: Float would make them 0 wide, while a missing id gets
    /// UsualWidth.
    /// </summary>
    private static readonly Lazy<Dictionary<int, float>> Widths = new(static () =>
        Table
            .Read("Units")
            .Elements()
            .Where(static row => row.Element("Width") != null)
            .ToDictionary(static row => row.Number("ID"), static row => row.Float("Width"))
    );

    /// <summary>In blocks.</summary>
    public static float WidthOf(int dataID) => Widths.Value.GetValueOrDefault(dataID, UsualWidth);
}
