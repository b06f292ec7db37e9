using Hubbub.Engine.UI;

namespace Hubbub.Engine.Templates;

// Where an object goes. In the world: at, turn, scale. A rectangle hangs on an anchor of its parent, keeps a margin to it, has a size
// on each axis that is not stretched, and may be moved at an offset (y up). Where no size is given it follows its content.
internal sealed partial class TemplateCompiler
{
    private const float DefaultSize = 100;

    private static readonly string[] WorldPlacement = ["at", "turn", "scale"];
    private static readonly string[] RectanglePlacement =
    [
        .. WorldPlacement,
        "anchor",
        "margin",
        "size",
        "width",
        "height",
        "pivot",
        "grow",
        "minWidth",
        "maxWidth",
    ];

    private Transform TakePlacement(SettingList settings, bool isRectangle)
    {
        var placement = isRectangle ? TakeRectangle(settings) : new Transform();
        if (!isRectangle && TakeNumbers(settings, "at", 3) is { } at)
            placement.LocalPosition = new Vector3(at);
        if (TakeNumbers(settings, "scale", 1, 3) is { } scale)
            placement.LocalScale = scale.Length == 3 ? new Vector3(scale) : new Vector3(scale[0]);
        if (TakeNumbers(settings, "turn", 1, 3) is { } turn)
            placement.LocalEuler = turn.Length == 3 ? new Vector3(turn) : (isRectangle ? Vector3.UnitZ : Vector3.UnitY) * turn[0];
        return placement;
    }

    private RectTransform TakeRectangle(SettingList settings)
    {
        var size = TakeNumbers(settings, "size", 1, 2);
        var width = TakeNumbers(settings, "width", 1)?[0] ?? size?[0];
        var height = TakeNumbers(settings, "height", 1)?[0] ?? size?[^1];
        var margin = TakeNumbers(settings, "margin", 1, 2, 4);
        var at = TakeNumbers(settings, "at", 2, 3);

        // Without an anchor it is centred on the axes whose size is given, and fills its parent on the others.
        var anchor = TakeAnchor(settings, "anchor");
        var (x, y) = anchor
            ?? (width == null && at == null ? Axis.Full : Axis.Centre, height == null && at == null ? Axis.Full : Axis.Centre);
        var pivot = TakeAnchor(settings, "pivot") is var (px, py) ? new Vector2(px.Middle, py.Middle) : new Vector2(x.Middle, y.Middle);
        var (left, top, right, bottom) = margin switch
        {
            null => (0, 0, 0, 0),
            [var all] => (all, all, all, all),
            [var sides, var ends] => (sides, ends, sides, ends),
            _ => (margin[0], margin[1], margin[2], margin[3]),
        };
        var (atX, sizeX) = x.Place(width ?? DefaultSize, pivot.X, left, right);
        var (atY, sizeY) = y.Place(height ?? DefaultSize, pivot.Y, bottom, top);
        var placement = new RectTransform
        {
            AnchorMin = new Vector2(x.Min, y.Min),
            AnchorMax = new Vector2(x.Max, y.Max),
            Pivot = pivot,
            SizeDelta = new Vector2(sizeX, sizeY),
        };
        placement.FollowsContent = (width == null ? Axes.Horizontal : Axes.None) | (height == null ? Axes.Vertical : Axes.None);
        placement.Floating = anchor != null; // in a row it hangs on its anchor instead of standing in line
        if (TakeNumbers(settings, "grow", 1) is { } grow)
            placement.Grow = grow[0];
        if (TakeNumbers(settings, "minWidth", 1) is { } minWidth)
            placement.MinWidth = minWidth[0];
        if (TakeNumbers(settings, "maxWidth", 1) is { } maxWidth)
            placement.MaxWidth = maxWidth[0];
        if (at?.Length == 3)
            placement.LocalPosition = new Vector3(0, 0, at[2]);
        placement.AnchoredPosition = new Vector2(atX + (at?[0] ?? 0), atY + (at?[1] ?? 0));
        return placement;
    }

    /// <summary>Words; or two numbers for a point, four for the lower left and the upper right.</summary>
    private (Axis X, Axis Y)? TakeAnchor(SettingList settings, string name)
    {
        if (settings.Take(name) is not { } setting)
            return null;
        if (Axis.TryParse(setting.Text, out var x, out var y))
            return (x, y);
        if (!char.IsAsciiLetter(setting.Text.FirstOrDefault()))
            return Numbers(setting, 2, 4) switch
            {
                null => null,
                [var px, var py] => (new Axis(px, px), new Axis(py, py)),
                var n => (new Axis(n[0], n[2]), new Axis(n[1], n[3])),
            };
        Error(setting, $"{name}: '{setting.Text}' is no place; join top, bottom, left, right, center and stretch, as in top-left");
        return null;
    }

    private float[]? TakeNumbers(SettingList settings, string name, params ReadOnlySpan<int> counts) =>
        settings.Take(name) is { Text: not "" } setting ? Numbers(setting, counts) : null;

    private float[]? Numbers(in Setting setting, params ReadOnlySpan<int> counts)
    {
        try
        {
            return library.Values.Numbers(setting.Text, counts);
        }
        catch (FormatException exception)
        {
            Error(setting, $"{setting.Name}: {exception.Message}");
            return null;
        }
    }
}
