namespace Hubbub.Game.Core;

// What players see of grades, and the ids of rewards that are no items.
public static partial class Constants
{
    private static readonly string[] GradeTexts = ["D", "C", "B", "A", "S", "S+", "N"];

    private static readonly uint[] GradeColors = [0x7DFFFFFF, 0x96FFFF89, 0xAAFFFFA0, 0xBE72D0FF, 0xE4FF72EA, 0xE4FF72EA];

    public static string GetGradeText(int grade) => (uint)grade < (uint)GradeTexts.Length ? GradeTexts[grade] : "?";

    /// <summary>The glow of a grade; opaque white for what is none.</summary>
    public static Color GetGradeColor(int grade) => Color.FromArgb(GradeColors.GetSafe(grade, uint.MaxValue));

    public static class ItemIDs
    {
        public const int COIN = Shared.ItemIDs.COIN;
        public const int RUBY = Shared.ItemIDs.RUBY;
        public const int EXP = -3;
    }
}
