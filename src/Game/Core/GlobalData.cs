using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>
/// Pictures and colours that many screens share, by the numbers that tables and servers use. The layout "GlobalData" fills it.
/// </summary>
public sealed class GlobalData : Component
{
    private const int GradeSide = 96;

    /// <summary>The theme's names for the grades.</summary>
    private static readonly string[] Grades = ["normal", "rare", "epic", "unique", "legendary", "myth"];

    private static readonly HostLocal<GlobalData?> _singleton = new();

    /// <summary>Stands in for a picture that is missing.</summary>
    public Sprite spriteUnknown = null!;

    public List<Sprite> spriteGrades = [];
    public List<Color> colorGrades = [];

    /// <summary>The icon of a mode that is not among <see cref="spriteModeKeys"/>.</summary>
    public Sprite spriteModeDefault = null!;

    /// <summary>Room modes; their icons are at the same places of <see cref="spriteModeValues"/>.</summary>
    public List<int> spriteModeKeys = [];

    public List<Sprite> spriteModeValues = [];

    // By premium level
    public List<Sprite> spriteRedSoulPremiumIcon = [];
    public List<Sprite> spritePremiumSmallIcon = [];

    /// <summary>For texts that are red: pure red can hardly be read on the dark plates.</summary>
    public static Color RedText => Host.Current.Templates.Theme.Colors["coral"];

    public static GlobalData Get()
    {
        if (_singleton.Value.OrNull() is { } known)
            return known;
        var holder = Host.Current.Templates.Find(nameof(GlobalData))!.Create(null);
        Host.Current.Scenes.Keep(holder);
        return _singleton.Value = holder.GetComponent<GlobalData>()!;
    }

    public Sprite ValidateSprite(Sprite? sprite) => sprite ?? spriteUnknown;

    /// <summary>What a card of that grade is painted with.</summary>
    public static GradeFrame? GetGradeFrame(int grade)
    {
        if (Grades.GetSafe(grade) is not { } name)
            return null;
        var colors = Host.Current.Templates.Theme.Colors;
        return new GradeFrame(colors[name], colors[name + "Top"], colors[name + "Bottom"]);
    }

    /// <summary>The sign of a premium level and what it is called.</summary>
    public (Sprite? Icon, string? Text) GetRedSoulPremiumSprite(int premium) =>
        spriteRedSoulPremiumIcon.GetSafe(premium) is { } icon ? (icon, LocalizerUtility.L($"RedSoul_Premium_{premium}")) : default;

    public Sprite? GetPremiumSmallIcon(int premium) => spritePremiumSmallIcon.GetSafe(premium);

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
