using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// Finds words on which something else lies, such as a label that has run into its neighbour or under a button. What is covered as a whole,
/// like the scene behind a dialog, is no fault.
/// </summary>
public static class Collisions
{
    /// <summary>How many screen pixels of a text may be covered: the edge of a line is empty.</summary>
    private static readonly Vector2 Slack = new(3, 5);

    /// <summary>How many screen pixels of a button may be covered: buttons may touch, and keys hang over their edges.</summary>
    private static readonly Vector2 Edge = new(8);

    /// <summary>The least room between two texts of a line, in screen pixels. With less they read like one word.</summary>
    private const float Space = 4;

    /// <summary>The part of a button that a badge may cover.</summary>
    private const float Badge = 0.2f;

    /// <summary>How opaque a plate has to be to cover anything. A fainter one is a shade behind words.</summary>
    private const float Solid = 0.3f;

    /// <param name="window">The size of the screen.</param>
    public static IEnumerable<string> FindAll(IEnumerable<Canvas> canvases, Size window)
    {
        var painted = new List<Shown>();
        foreach (var canvas in canvases.Where(static canvas => canvas.Transform.Parent == null).OrderBy(static canvas => canvas.Order ?? 0))
            List(canvas.GameObject, new Rect(0, 0, window.Width, window.Height), 1, painted);
        for (var i = 0; i < painted.Count; i++)
        {
            if (painted[i] is not { Part: Text or Button { ShownColor.A: > 0 } } covered)
                continue;
            var above = painted
                .Skip(i + 1)
                .Where(other => other.Place.Overlaps(covered.Place) && !IsWithin(other.Part, covered.Part))
                .ToList();
            if (above.Exists(other => IsSolid(other) && Holds(other.Place, covered.Place)))
                continue;
            if (above.Find(other => Hides(other, covered) && DialogOf(other.Part) == DialogOf(covered.Part)) is { Part: { } cover })
                yield return $"{Describe(covered.Part)} lies under {Describe(cover)}";
            else if (painted.Skip(i + 1).FirstOrDefault(other => RunsInto(other, covered)) is { Part: { } neighbour })
                yield return $"{Describe(covered.Part)} runs into {Describe(neighbour)}";
        }
    }

    /// <summary>One thing hides another. A button may wear a badge.</summary>
    private static bool Hides(Shown cover, Shown covered) =>
        covered.Part is Text
            ? cover.Part is Text || IsSolid(cover)
            : IsSolid(cover) && Area(Common(cover.Place, covered.Place)) > Area(covered.Place) * Badge;

    /// <summary>
    /// One text runs into another. Single letters are keys, which may stand close. After a joiner comes the space that a text brings along.
    /// </summary>
    private static bool RunsInto(Shown one, Shown other)
    {
        var reach = new Vector2(2 * Slack.X + Space, 0);
        return one.Part is Text { Text: { Length: > 1 } text }
            && text[0] != '\u2060'
            && other.Part is Text { Text.Length: > 1 }
            && Common(one.Place, Rect.FromCorners(other.Place.Min - reach, other.Place.Max + reach)).Height > other.Place.Height / 2
            && DialogOf(one.Part) == DialogOf(other.Part);
    }

    private static float Area(Rect rect) => rect.Width * rect.Height;

    private static bool IsWithin(Component part, Component whole)
    {
        for (var at = part.Transform; at != null; at = at.Parent)
            if (at == whole.Transform)
                return true;
        return false;
    }

    /// <summary>
    /// The dialog with that part. It may lie over anything, as it goes by itself or the player can close it. Other popups only say
    /// something.
    /// </summary>
    private static GameObject? DialogOf(Component part)
    {
        if (part.GetComponentInParent<UIPopup>() is { leavesKeys: true })
            return null; // the match goes on around it
        var popup = (part.GetComponentInParent<UIPopup>() as Component ?? part.GetComponentInParent<UIPopup_Base>())?.GameObject;
        return popup?.GetComponentInChildren<Button>() == null && popup?.GetComponent<Popup_Loading>() == null ? null : popup;
    }

    private static string Describe(Component part) => $"{PathOf(part)}{(part is Text text ? $": \"{text.Text}\"" : "")}";

    private static void List(GameObject part, Rect window, float alpha, List<Shown> painted)
    {
        if (!part.ActiveSelf || part.Rectangle is not { } rectangle)
            return;
        if (part.GetComponent<WorldLabel>() != null || part.GetComponent<OverUnit>() != null)
            return; // it moves with the world
        if (part.GetComponent<CanvasGroup>() is { Enabled: true } group)
            alpha *= group.Alpha;
        if (alpha == 0)
            return;
        var clips = window;
        foreach (var graphic in part.Components.OfType<Graphic>().Where(static graphic => graphic is { Enabled: true, Alpha: > 0 }))
        {
            var area = OnScreen(rectangle, graphic is Text text ? text.Extent : rectangle.Rect);
            if (graphic is Panel { Clips: true })
                clips = Common(window, area);
            if (graphic is Text { Text: var said })
                area = said.Trim() == "" || graphic.ShownColor.A == 0 ? default : Rect.FromCorners(area.Min + Slack, area.Max - Slack);
            if (graphic is Button)
                area = Rect.FromCorners(area.Min + Edge, area.Max - Edge);
            area = Common(window, area);
            if (area.Width > 0 && area.Height > 0)
                painted.Add(new Shown(graphic, area, alpha * graphic.Alpha));
        }
        foreach (var child in part.Transform.Children)
            List(child.GameObject, clips, alpha, painted);
    }

    private static bool IsSolid(Shown shown) => shown.Part is Panel panel && panel.ShownColor.A * shown.Alpha > Solid;

    private static bool Holds(Rect plate, Rect words) => plate.Contains(words.Min) && plate.Contains(words.Max);

    private static Rect Common(Rect one, Rect other)
    {
        var (min, max) = (Vector2.Max(one.Min, other.Min), Vector2.Min(one.Max, other.Max));
        return min.X < max.X && min.Y < max.Y ? Rect.FromCorners(min, max) : default;
    }

    private static Rect OnScreen(RectTransform space, Rect rect)
    {
        var (one, other) = (space.ToScreen(rect.Min), space.ToScreen(rect.Max));
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }

    private static string PathOf(Component part)
    {
        var names = new Stack<string>();
        for (var at = part.Transform; at != null && names.Count < 4; at = at.Parent)
            names.Push(at.GameObject.Name.Replace("(Clone)", "", StringComparison.Ordinal));
        return string.Join('/', names);
    }

    private readonly record struct Shown(Graphic Part, Rect Place, float Alpha);
}
