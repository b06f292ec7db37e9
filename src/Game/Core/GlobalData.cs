using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>Pictures and colours that many screens share, by the numbers that tables and servers use. A number out of range has none.</summary>
public static class GlobalData
{
    /// <summary>The theme's names for the grades.</summary>
    private static readonly string[] Grades = ["normal", "rare", "epic", "unique", "legendary", "myth"];

    private const int PremiumLevels = 5,
        GradeSide = 96;

    /// <summary>Stands in for a picture that is missing.</summary>
    public static Sprite? spriteUnknown => Host.Current.Sprites.Find("Icons/info");

    public static Sprite? ValidateSprite(Sprite? sprite) => sprite ?? spriteUnknown;

    /// <summary>The face of a die, in the grade's colour.</summary>
    public static Sprite? GetGradeSprite(int grade) => Host.Current.Sprites.Find($"Grades/{grade}");

    /// <summary>What a card of that grade is painted with.</summary>
    public static GradeFrame? GetGradeFrame(int grade)
    {
        if (Grades.GetSafe(grade) is not { } name)
            return null;
        var colors = Host.Current.Templates.Theme.Colors;
        return new GradeFrame(colors[name], colors[name + "Top"], colors[name + "Bottom"]);
    }

    /// <summary>The sign of a premium level and what it is called.</summary>
    public static (Sprite? Icon, string? Text) GetRedSoulPremiumSprite(int premium) =>
        GetPremiumSmallIcon(premium) is { } icon ? (icon, LocalizerUtility.L($"RedSoul_Premium_{premium}")) : default;

    public static Sprite? GetPremiumSmallIcon(int premium) =>
        premium is >= 0 and < PremiumLevels ? Host.Current.Sprites.Find($"Images/Premium/{premium}") : null;

    /// <summary>Lets the host find the pictures of the grades by their names.</summary>
    internal static void AddTo(Host host) =>
        host.Sprites.Add(name =>
        {
            if (!name.StartsWith("Grades/", StringComparison.OrdinalIgnoreCase) || !int.TryParse(name[7..], out var grade))
                return null;
            if (GetGradeFrame(grade) is not { } frame)
                return null;
            var ink = host.Templates.Theme.Colors["ink"];
            return host.Interface.PaintIcon($"die{grade + 1}", GradeSide, frame.Edge, ink, ink);
        });

    public readonly record struct GradeFrame(Color Edge, Color Top, Color Bottom);
}
