using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>What things of a grade look like: the better, the warmer.</summary>
public static class GradeColors
{
    private static readonly string[] Names = ["normal", "rare", "epic", "unique", "legendary", "myth"];

    /// <summary>The bright one of its edge.</summary>
    public static Color Edge(int grade) => Theme(grade, "");

    /// <summary>Paints the plate that such a thing lies on.</summary>
    public static void Paint(Panel plate, int grade) =>
        (plate.Color, plate.ColorBelow, plate.RingColor) = (Theme(grade, "Top"), Theme(grade, "Bottom"), Edge(grade));

    private static Color Theme(int grade, string part) =>
        Host.Current.Templates.Theme.Colors[Names[Math.Clamp(grade, 0, Names.Length - 1)] + part];
}
