namespace Hubbub.Engine.Templates;

/// <summary>
/// Works out where an object goes. In the world: <c>at</c>, <c>turn</c>, <c>scale</c>. A rectangle hangs on an <c>anchor</c> of its
/// parent, keeps a <c>margin</c> to it, has a size on each axis that is not stretched, and may be moved <c>at</c> an offset (y up).
/// </summary>
internal sealed class PlacementReader(ValueReader values)
{
    private const float DefaultSize = 100;

    private static readonly string[] World = ["at", "turn", "scale"];
    private static readonly string[] Rectangle = [.. World, "anchor", "margin", "size", "width", "height", "pivot"];

    public static string[] Names(bool rectangle) => rectangle ? Rectangle : World;

    /// <param name="find">The text of a placement attribute, or null.</param>
    /// <param name="read">Runs a reader and reports its complaint.</param>
    public Transform Read(bool rectangle, Func<string, string?> find, Action<string, Action<string>> read)
    {
        var placement = rectangle ? new RectTransform() : new Transform();
        if (rectangle) PlaceRectangle((RectTransform)placement, find, read);
        else read("at", text => placement.LocalPosition = new Vector3(values.Numbers(text, 3)));

        read("turn", text => placement.LocalEuler =
            IsSingle(text) ? (rectangle ? Vector3.UnitZ : Vector3.UnitY) * values.Numbers(text, 1)[0] : new Vector3(values.Numbers(text, 3)));
        read("scale", text => placement.LocalScale = new Vector3(values.Numbers(text, 3)));
        return placement;
    }

    private void PlaceRectangle(RectTransform rectangle, Func<string, string?> find, Action<string, Action<string>> read)
    {
        float? width = null, height = null;
        read("size", text => (width, height) = values.Numbers(text, 2) is var size ? (size[0], size[1]) : default);
        read("width", text => width = values.Numbers(text, 1)[0]);
        read("height", text => height = values.Numbers(text, 1)[0]);

        // Without an anchor it is centred on the axes whose size is given, and fills its parent on the others.
        var isMoved = find("at") != null;
        var (x, y) = (Axis.Default(width != null || isMoved), Axis.Default(height != null || isMoved));
        read("anchor", text => (x, y) = ReadAnchor(text));
        var pivot = new Vector2(x.Middle, y.Middle);
        read("pivot", text => pivot = ReadAnchor(text) is var (px, py) ? new Vector2(px.Middle, py.Middle) : default);

        Vector2 near = default, far = default; // left and bottom, right and top
        read("margin", text => (near, far) = ReadMargin(text));
        var at = Vector3.Zero;
        read("at", text => at = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length == 3
            ? new Vector3(values.Numbers(text, 3)) : new Vector3(new Vector2(values.Numbers(text, 2)), 0));

        var (atX, sizeX) = x.Place(width ?? DefaultSize, pivot.X, near.X, far.X);
        var (atY, sizeY) = y.Place(height ?? DefaultSize, pivot.Y, near.Y, far.Y);
        rectangle.AnchorMin = new Vector2(x.Min, y.Min);
        rectangle.AnchorMax = new Vector2(x.Max, y.Max);
        rectangle.Pivot = pivot;
        rectangle.SizeDelta = new Vector2(sizeX, sizeY);
        rectangle.LocalPosition = new Vector3(0, 0, at.Z);
        rectangle.AnchoredPosition = new Vector2(atX + at.X, atY + at.Y);
    }

    /// <summary>"top-left", "bottom-stretch", "center", "stretch"; or two numbers for a point, four for the corners.</summary>
    private (Axis X, Axis Y) ReadAnchor(string text)
    {
        if (text.Contains(' '))
        {
            var isPoint = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length == 2;
            var n = values.Numbers(text, isPoint ? 2 : 4);
            return isPoint ? (new Axis(n[0], n[0]), new Axis(n[1], n[1])) : (new Axis(n[0], n[2]), new Axis(n[1], n[3]));
        }
        Axis? x = null, y = null, rest = null;
        foreach (var word in text.Split('-'))
            switch (word.ToLowerInvariant())
            {
                case "left" when x == null: x = Axis.Start; break;
                case "right" when x == null: x = Axis.End; break;
                case "bottom" when y == null: y = Axis.Start; break;
                case "top" when y == null: y = Axis.End; break;
                case "center" when rest == null: rest = Axis.Centre; break;
                case "stretch" when rest == null: rest = Axis.Full; break;
                default: throw new FormatException($"'{text}' is no place; join top, bottom, left, right, center and stretch, as in top-left or bottom-stretch");
            }
        return (x ?? rest ?? Axis.Centre, y ?? rest ?? Axis.Centre);
    }

    /// <summary>One number for all sides, two for the sides and for above and below, four for left, top, right, bottom.</summary>
    private (Vector2 Near, Vector2 Far) ReadMargin(string text)
    {
        if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length <= 2)
        {
            var both = new Vector2(values.Numbers(text, 2));
            return (both, both);
        }
        var n = values.Numbers(text, 4);
        return (new Vector2(n[0], n[3]), new Vector2(n[2], n[1]));
    }

    private static bool IsSingle(string text) => !text.Trim().Contains(' ');

    private readonly record struct Axis(float Min, float Max)
    {
        public static readonly Axis Start = new(0, 0), Centre = new(0.5f, 0.5f), End = new(1, 1), Full = new(0, 1);

        public static Axis Default(bool isSized) => isSized ? Centre : Full;

        public float Middle => (Min + Max) / 2;

        /// <summary>The anchored position and size delta that leave these margins. The pivot changes only what the rectangle turns about.</summary>
        public (float At, float Size) Place(float size, float pivot, float near, float far)
        {
            if (Min == Max) return (near * (1 - Min) - far * Min + size * (pivot - Min), size);
            var delta = -near - far;
            return (near + delta * pivot, delta);
        }
    }
}
