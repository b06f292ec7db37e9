using System.Numerics;
using System.Text.RegularExpressions;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>Finds what a player could not read on a screen as it is laid out now.</summary>
public static partial class Proofreader
{
    /// <summary>Screen pixels that a text may stand out by; a line is a little higher than its letters.</summary>
    private static readonly Vector2 Slack = new(1.5f, 4);

    /// <summary>Screen pixels between a text and the sides of its plate.</summary>
    private const float Air = 2;

    /// <summary>The faults in all that lies over the world.</summary>
    public static IEnumerable<string> FaultsOn(Host host)
    {
        var canvases = host.Objects.FindAll<Canvas>().FindAll(static canvas => canvas.Transform.Parent == null);
        return canvases
            .SelectMany(static canvas => FaultsIn(canvas.GameObject))
            .Concat(Collisions.FindAll(canvases, host.Display.Size))
            .Concat(
                host.Objects.FindAll<Panel>()
                    .Where(static plate => IsShown(plate) && IsEmpty(plate))
                    .Select(static plate => $"{PathOf(plate)} has nothing on it")
            );
    }

    /// <summary>All that can be read there, as one reads a page.</summary>
    public static IEnumerable<string> WordsOn(Host host) =>
        host
            .Objects.FindAll<Text>()
            .Where(static text => text.Text.Trim() != "" && IsShown(text))
            .OrderByDescending(static text => MathF.Round(Preview.MiddleOf(text.GameObject).Y))
            .ThenBy(static text => Preview.MiddleOf(text.GameObject).X)
            .Select(static text => text.Text.ReplaceLineEndings(" "));

    public static IEnumerable<string> FaultsIn(GameObject screen)
    {
        foreach (var text in screen.GetComponentsInChildren<Text>())
            if (text.Text.Trim() != "" && IsShown(text) && FaultOf(text) is { } fault)
                yield return $"{PathOf(text)}: \"{text.Text}\" {fault}";
        foreach (var button in screen.GetComponentsInChildren<Button>())
            if (IsShown(button) && IsMute(button))
                yield return $"{PathOf(button)}: the icon \"{button.GetComponentInChildren<Icon>()!.Shape}\" has neither a word nor a hint";
            else if (IsShown(button) && IsAskew(button))
                yield return $"{PathOf(button)}: the word does not stand in the middle below its icon";
    }

    /// <summary>The plate is made to say something, but there is no word on it and no picture.</summary>
    private static bool IsEmpty(Panel plate)
    {
        var parts = plate.GameObject.GetComponentsInChildren<Graphic>();
        return plate.ShownColor.A > 0.3f
            && parts.Exists(static part => part is Text)
            && parts.TrueForAll(static part =>
                part is Text { Text: "" } or Icon { Shape: "" } or Image { Sprite: null }
                || part is Panel and not (InputField or Toggle or ScrollView)
            );
    }

    private static string? FaultOf(Text text)
    {
        if (Unfinished().IsMatch(text.Text))
            return "is no finished text";
        if (Localizer.Get().GetLanguage() != "English" && EnglishTime().IsMatch(text.Text))
            return "has an English unit of time";
        if (text is { IsCut: true, Overflow: not TextOverflow.Cut })
            return "is cut off";
        if (text.BreaksAnywhere)
            return "ends a line inside a word";
        var lines = OnScreen(text.GameObject.Rectangle!, text.Extent);
        var window = Above(text).First(static above => above.Parent == null || above.GetComponent<Panel>() is { Clips: true });
        if (window.GetComponent<ScrollView>() == null && IsCutThrough(window, lines))
            return window.Parent == null ? "leaves the screen" : $"is cut through by a side of {window.GameObject.Name}";
        foreach (var above in Above(text))
        {
            if (above.GetComponent<ScrollView>() != null || above.GetComponent<InputField>() != null)
                return null; // they show a part of what they hold
            var plate = OnScreen(above, above.Rect);
            // What lies wholly beside a plate is its caption, and stands on the next one.
            if (above.GetComponent<Panel>() is { Enabled: true, ShownColor.A: > 0.3f } && plate.Overlaps(Inner(lines)))
                return !Holds(plate, lines) ? $"leaves its plate {above.GameObject.Name}"
                    : lines.Width > plate.Width - 2 * Air ? $"touches both sides of its plate {above.GameObject.Name}"
                    : null;
            if (above.Parent == null && !Holds(plate, lines))
                return "leaves the screen";
        }
        return null;
    }

    /// <summary>A place that nothing was put into, the name of a text instead of the text, or what a program says of nothing.</summary>
    [GeneratedRegex(@"\{\w*\}|%[sd]\b|^@?\w+_\w+$|^([A-Z][a-z]+){3,}$|\bNaN\b|∞|\bnull\b|System\.|\(Clone\)|(^|\s)-\d+:|:-\d")]
    private static partial Regex Unfinished();

    [GeneratedRegex("[0-9] ?[DHMSdhms](?![A-Za-z0-9])")]
    private static partial Regex EnglishTime();

    private static bool IsMute(Button button) =>
        button is { ShownHint: "" } and not Switch
        && button.GetComponentInChildren<Icon>() != null
        && button.GetComponentInChildren<Image>() == null
        && !button.GameObject.GetComponentsInChildren<Text>().Exists(static text => text.Text.Any(char.IsLetterOrDigit));

    /// <summary>
    /// The icon of a button stands in the middle, and the word below it does not. The name of a key has a plate of its own.
    /// </summary>
    private static bool IsAskew(Button button)
    {
        if (
            button.GetComponentInChildren<Icon>() is not { } icon
            || button.GetComponentInChildren<Text>() is not { Text: not "" } text
            || text.Transform.Parent != button.Transform
        )
            return false;
        var middle = Preview.MiddleOf(button.GameObject).X;
        var picture = OnScreen(icon.GameObject.Rectangle!, icon.GameObject.Rectangle!.Rect);
        var word = OnScreen(text.GameObject.Rectangle!, text.Extent);
        return MathF.Abs(picture.Center.X - middle) < Air
            && Inner(word).Max.Y <= picture.Min.Y
            && MathF.Abs(word.Center.X - middle) > 2 * Air;
    }

    private static bool IsShown(Graphic graphic) =>
        graphic is { IsActiveAndEnabled: true, Alpha: > 0 }
        && graphic.GetComponentInParent<Canvas>() != null
        && !Above(graphic).Any(static above => above.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: 0 });

    /// <summary>The window cuts off a text at a side. From above or below texts may move in.</summary>
    private static bool IsCutThrough(RectTransform window, Rect lines)
    {
        var seen = OnScreen(window, window.Rect);
        return seen.Overlaps(lines) && (lines.Min.X < seen.Min.X - Slack.X || lines.Max.X > seen.Max.X + Slack.X);
    }

    private static bool Holds(Rect plate, Rect lines) => plate.Contains(Inner(lines).Min) && plate.Contains(Inner(lines).Max);

    private static Rect Inner(Rect lines) => Rect.FromCorners(lines.Min + Slack, lines.Max - Slack);

    private static Rect OnScreen(RectTransform space, Rect rect)
    {
        var one = space.ToScreen(rect.Min);
        var other = space.ToScreen(rect.Max);
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }

    private static IEnumerable<RectTransform> Above(Component part)
    {
        for (var at = part.GameObject.Rectangle; at != null; at = at.Parent as RectTransform)
            yield return at;
    }

    private static string PathOf(Component part) => string.Join("/", Above(part).Take(4).Reverse().Select(static at => at.GameObject.Name));
}
