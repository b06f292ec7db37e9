using System.Globalization;
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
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
    /// Parts that a screen opened anew need not have alike: what was said since the start, how long the way to the server is just now, and
    /// the premium tier, which the server only tells those windows that ask for it.
    /// </summary>
    private static readonly HashSet<string> Passing = ["chatRow", nameof(Scene_Lobby.txtLatency), nameof(Lobby_UserInfo.premiumLevel)];

    /// <summary>How many screen pixels something may move without anybody seeing it.</summary>
    private const float Slack = 1.5f;

    /// <summary>
    /// Parts that move by themselves: the marks on the small map, a glow, and a line of the chat that others push up. A menu at the pointer
    /// stays there when it gets shorter. Above and below what is offered, chance fills the reels of hide and seek.
    /// </summary>
    private static readonly HashSet<string> Restless =
    [
        "prefabMark",
        "glow",
        nameof(Panel_LobbyChat.prefabLine),
        nameof(Popup_ClanPlayerMenu),
        "reels[0]",
        "reels[1]",
        "reels[2]",
    ];

    private readonly List<Line> _lines = [];

    /// <summary>The place on the screen of what each line tells.</summary>
    private readonly List<Rect> _places = [];

    private readonly bool _isWhole;

    private ScreenReading(bool isWhole) => _isWhole = isWhole;

    /// <param name="isWhole">Also reads what another screen of the same moment would not have, such as the talk of a match.</param>
    public static ScreenReading Of(GameObject screen, bool isWhole = false)
    {
        var reading = new ScreenReading(isWhole);
        if (screen.IsAlive)
            reading.Read(screen, new Rect(0, 0, Host.Current.Display.Size.Width, Host.Current.Display.Size.Height));
        return reading;
    }

    public IEnumerable<string> Lines => _lines.Select(static line => line.ToString());

    /// <summary>Each line with its place.</summary>
    public override string ToString() => string.Join('\n', _lines.Zip(_places, static (line, place) => $"{line} at {Describe(place)}"));

    public bool IsSameAs(ScreenReading other) => _lines.SequenceEqual(other._lines);

    /// <summary>Nothing has changed since the other reading, nor moved.</summary>
    public bool IsAtRestSince(ScreenReading other) =>
        IsSameAs(other) && _places.Zip(other._places).All(static pair => IsSamePlace(pair.First, pair.Second));

    /// <summary>What only this one has, marked with "-", and what only the other one has, marked with "+".</summary>
    /// <param name="withPlaces">Also what is elsewhere or of another size there, marked with "~".</param>
    public IEnumerable<string> ChangesTo(ScreenReading other, bool withPlaces = false)
    {
        // The longest common part, row by row.
        var (mine, its) = (_lines, other._lines);
        var common = new int[mine.Count + 1, its.Count + 1];
        for (var i = mine.Count - 1; i >= 0; i--)
        for (var j = its.Count - 1; j >= 0; j--)
            common[i, j] = mine[i] == its[j] ? common[i + 1, j + 1] + 1 : Math.Max(common[i + 1, j], common[i, j + 1]);
        for (int i = 0, j = 0; i < mine.Count || j < its.Count; )
            if (i < mine.Count && j < its.Count && mine[i] == its[j])
            {
                if (withPlaces && !IsSamePlace(_places[i], other._places[j]))
                    yield return $"~ {mine[i]} at {Describe(_places[i])} instead of {Describe(other._places[j])}";
                (i, j) = (i + 1, j + 1);
            }
            else if (i < mine.Count && (j == its.Count || common[i + 1, j] >= common[i, j + 1]))
                yield return $"- {mine[i++]}";
            else
                yield return $"+ {its[j++]}";
    }

    /// <param name="window">What is outside of it is out of sight, and in no place.</param>
    private void Read(GameObject part, Rect window)
    {
        if (
            !part.ActiveSelf
            || !_isWhole && (Passing.Contains(part.Name.Replace(Copy, "")) || IsRemark(part))
            || part.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: 0 }
        )
            return;
        if (Restless.Contains(part.Name.Replace(Copy, "")) || part.GetComponent<Breath>() != null)
            window = default;
        var place = PlaceOf(part, window);
        var isTypedInto = false;
        foreach (var component in part.Components)
        {
            if (component is Graphic { Enabled: true, Alpha: > 0 } and { IsActiveAndEnabled: true } && Describe(component) is { } words)
            {
                _lines.Add(new Line(PathOf(part), words));
                _places.Add(place);
            }
            isTypedInto |= component is InputField;
        }
        if (isTypedInto)
            return;
        foreach (var child in InReadingOrder(part))
            Read(child, part.GetComponent<Panel>() is { Enabled: true, Clips: true } ? place : window);
    }

    private static Rect PlaceOf(GameObject part, Rect window)
    {
        if (part.Rectangle is not { } rectangle)
            return window;
        var (one, other) = (rectangle.ToScreen(rectangle.Rect.Min), rectangle.ToScreen(rectangle.Rect.Max));
        var min = Vector2.Max(Vector2.Min(one, other), window.Min);
        var max = Vector2.Min(Vector2.Max(one, other), window.Max);
        return min.X < max.X && min.Y < max.Y ? Rect.FromCorners(min, max) : default;
    }

    private static bool IsSamePlace(Rect one, Rect other) => IsNear(one.Min, other.Min) && IsNear(one.Max, other.Max);

    private static bool IsNear(Vector2 one, Vector2 other) => MathF.Max(MathF.Abs(one.X - other.X), MathF.Abs(one.Y - other.Y)) < Slack;

    private static string Describe(Rect place) =>
        place == default
            ? "no place"
            : string.Create(CultureInfo.InvariantCulture, $"{place.X:0} {place.Y:0} ({place.Width:0} x {place.Height:0})");

    /// <summary>Somebody has said that line in the lobby's chat. The one that everybody finds there has no name before it.</summary>
    private static bool IsRemark(GameObject part) =>
        part.Name.StartsWith(nameof(Panel_LobbyChat.prefabLine), StringComparison.Ordinal)
        && part.GetComponent<Text>()?.Text.Contains(": ", StringComparison.Ordinal) == true;

    /// <summary>The parts below that one in the order in which they are read. The rows of a list lie in any order.</summary>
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
            Sweep sweep => $"sweep over {Round(sweep.Amount)}",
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
