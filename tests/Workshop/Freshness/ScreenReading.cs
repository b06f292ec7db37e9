using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// What a player can tell of a screen, line by line: texts, pictures, what can be pressed and what is chosen. Where a list stands and what
/// is typed are the player's own and no part of it.
/// </summary>
public sealed class ScreenReading
{
    private const int NamesInAPath = 3;
    private const string Copy = "(Clone)";

    /// <summary>
    /// What was said since the start, how long the way to the server is just now, and the premium tier, which the server only tells those
    /// windows that ask for it.
    /// </summary>
    private static readonly HashSet<string> Passing = ["chatRow", nameof(Scene_Lobby.txtLatency), nameof(Lobby_UserInfo.premiumLevel)];

    private readonly List<Line> _lines = [];

    private ScreenReading() { }

    public static ScreenReading Of(GameObject screen)
    {
        var reading = new ScreenReading();
        if (screen.IsAlive)
            reading.Read(screen);
        return reading;
    }

    public bool IsSameAs(ScreenReading other) => _lines.SequenceEqual(other._lines);

    /// <summary>What only this one has, marked with "-", and what only the other one has, marked with "+".</summary>
    public IEnumerable<string> ChangesTo(ScreenReading other)
    {
        // The longest common part, row by row.
        var (mine, its) = (_lines, other._lines);
        var common = new int[mine.Count + 1, its.Count + 1];
        for (var i = mine.Count - 1; i >= 0; i--)
        for (var j = its.Count - 1; j >= 0; j--)
            common[i, j] = mine[i] == its[j] ? common[i + 1, j + 1] + 1 : Math.Max(common[i + 1, j], common[i, j + 1]);
        for (int i = 0, j = 0; i < mine.Count || j < its.Count; )
            if (i < mine.Count && j < its.Count && mine[i] == its[j])
                (i, j) = (i + 1, j + 1);
            else if (i < mine.Count && (j == its.Count || common[i + 1, j] >= common[i, j + 1]))
                yield return $"- {mine[i++]}";
            else
                yield return $"+ {its[j++]}";
    }

    private void Read(GameObject part)
    {
        if (
            !part.ActiveSelf
            || Passing.Contains(part.Name.Replace(Copy, ""))
            || IsRemark(part)
            || part.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: 0 }
        )
            return;
        var isTypedInto = false;
        foreach (var component in part.Components)
        {
            if (component is Graphic { Enabled: true, Alpha: > 0 } and { IsActiveAndEnabled: true } && Describe(component) is { } words)
                _lines.Add(new Line(PathOf(part), words));
            isTypedInto |= component is InputField;
        }
        if (isTypedInto)
            return;
        foreach (var child in InReadingOrder(part))
            Read(child);
    }

    /// <summary>Somebody has said it in the lobby's chat. The line that everybody finds there has no name before it.</summary>
    private static bool IsRemark(GameObject part) =>
        part.Name.StartsWith(nameof(Panel_LobbyChat.prefabLine), StringComparison.Ordinal)
        && part.GetComponent<Text>()?.Text.Contains(": ", StringComparison.Ordinal) == true;

    /// <summary>The rows of a list lie in any order below it.</summary>
    private static IEnumerable<GameObject> InReadingOrder(GameObject part)
    {
        var children = part.Transform.Children.Select(static child => child.GameObject).ToList();
        return part.Transform.Parent?.GameObject.GetComponent<ListView>() is { } list && list.contentView == part.Transform
            ? children
                .OrderByDescending(static row => MathF.Round(row.Transform.LocalPosition.Y))
                .ThenBy(static row => row.Transform.LocalPosition.X)
            : children;
    }

    private static string? Describe(Component part) =>
        part switch
        {
            Text text => text.Text.Trim() == "" ? null : $"\"{text.Text}\"",
            Icon icon => icon.Shape == "" ? null : $"icon {icon.Shape}",
            Image image => image.Sprite is { } sprite ? $"picture {NameOf(sprite)}{(image.Greyscale ? " in grey" : "")}" : null,
            RawImage image => image.Texture is null ? null : "picture",
            Dots dots => $"{dots.Count} dots",
            Slider slider => $"slider at {Round(slider.Value)}{Off(slider.Interactable)}",
            Bar bar => $"bar at {Round(bar.Value)} of {Round(bar.Max)}",
            InputField field => $"field{Off(field.Interactable)}",
            Toggle toggle => $"{(toggle.IsOn ? "chosen" : "not chosen")}{Off(toggle.CanPress)}",
            Button button => $"button{Off(button.CanPress)}",
            Panel { Color: { A: > 0 } color } => $"plate {color}",
            _ => null,
        };

    private static string Off(bool isOn) => isOn ? "" : ", off";

    private static string Round(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    private static string NameOf(Sprite sprite) => Host.Current.Sprites.NameOf(sprite) ?? $"of {sprite.Area.Width} x {sprite.Area.Height}";

    private static string PathOf(GameObject part)
    {
        var names = new Stack<string>();
        for (var at = part.Transform; at != null && names.Count < NamesInAPath; at = at.Parent)
            names.Push(at.GameObject.Name.Replace(Copy, ""));
        return string.Join('/', names);
    }

    private readonly record struct Line(string Path, string Words)
    {
        public override string ToString() => $"{Path}: {Words}";
    }
}
