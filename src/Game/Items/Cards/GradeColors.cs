using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Paints plates in the colours of a grade.</summary>
public static class GradeColors
{
    /// <summary>For items without a grade, and for grades that the theme does not know.</summary>
    public static GlobalData.GradeFrame NoGrade
    {
        get
        {
            var colors = Host.Current.Templates.Theme.Colors;
            return new(colors["line"], colors["raised"], colors["calm"]);
        }
    }

    public static GlobalData.GradeFrame? FrameOf(int? grade) => grade is { } known ? GlobalData.GetGradeFrame(known) : null;

    public static Color Edge(int grade) => (FrameOf(grade) ?? NoGrade).Edge;

    /// <returns>The grade's frame; null when the plate got the plain one.</returns>
    public static GlobalData.GradeFrame? Paint(Panel plate, int? grade)
    {
        var frame = FrameOf(grade);
        var shown = frame ?? NoGrade;
        plate.Color = shown.Top;
        plate.ColorBelow = shown.Bottom;
        plate.RingColor = shown.Edge;
        return frame;
    }
}
