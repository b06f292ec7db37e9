using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// A part of the interface that hangs over something in the world: a name, a bar, a speech bubble. It is painted when its content changes
/// and then only moved, so a crowd of them costs little. It stands below the object that it belongs to.
/// </summary>
public sealed class WorldLabel : Row
{
    /// <summary>Pixels. What a label has beyond that is cut off.</summary>
    private const int LargestSide = 1024;

    private SKImage? _picture;
    private SKPoint _corner;
    private float _scale;
    private bool _isStale = true;

    public WorldLabel() => Align = Align.Center;

    /// <summary>From the object to the middle of the label's lower edge, in units of the world; not turned with the object.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Farther away it becomes smaller with the distance; 0 keeps its size everywhere.</summary>
    public float FullSizeWithin { get; set; }

    /// <summary>Nobody sees it from farther away; 0 for no end.</summary>
    public float VisibleWithin { get; set; }

    /// <summary>Nobody sees it from nearer: there it would hang before everything else.</summary>
    public float VisibleFrom { get; set; }

    /// <summary>A higher one is drawn over a lower one; of equals the nearer is on top.</summary>
    public int Order { get; set; }

    /// <summary>It moves aside rather than over the edge of the screen, as long as what it hangs over is on that.</summary>
    public bool StaysInView { get; set; }

    /// <summary>Cameras that show neither names nor bars may still show this.</summary>
    public bool IsSpeech { get; set; }

    /// <summary>What it hangs over; the object above it unless told otherwise.</summary>
    public Transform? Target { get; set; }

    /// <summary>Another one over the same thing: it hangs above that, however high that is.</summary>
    public WorldLabel? StandsOn { get; set; }

    /// <summary>Where it is on the screen, y up, with its distance from the camera as z.</summary>
    internal Vector3 Place { get; private set; }

    /// <summary>1 as it was painted, 0 when it cannot be seen.</summary>
    public float Size { get; private set; }

    private float RoomBelow =>
        StandsOn is { IsActiveAndEnabled: true } other && other.Rectangle.Rect.Height > 0
            ? other.Rectangle.Rect.Height * other.Size + Bleed.Bottom * Size
            : 0;

    /// <summary>Looks where it belongs now; true when that is another place than before.</summary>
    internal bool Follow(Camera? camera)
    {
        var target = Target.OrNull() ?? Transform.Parent;
        var place = camera == null || target == null ? default : camera.WorldToScreen(target.Position + Offset);
        var size =
            place.Z <= Math.Max(VisibleFrom, camera?.Near ?? 0) || VisibleWithin > 0 && place.Z > VisibleWithin ? 0
            : FullSizeWithin > 0 && place.Z > FullSizeWithin ? FullSizeWithin / place.Z
            : 1;
        if (size == 0)
            place = default;
        if (place == Place && size == Size)
            return false;
        (Place, Size) = (place, size);
        return true;
    }

    internal bool Covers(WorldLabel other) => Order == other.Order ? Place.Z < other.Place.Z : Order > other.Order;

    /// <summary>Its content changed.</summary>
    internal void Expire() => _isStale = true;

    /// <param name="fenced">It keeps out of these pixels.</param>
    /// <returns>The pixels that it covers.</returns>
    internal SKRectI Paint(SKCanvas canvas, Painter painter, float scale, Size screen, List<SKRect> fenced)
    {
        if (_isStale || _picture == null || scale != _scale)
            Refresh(canvas, painter, scale);
        var picture = SKRect.Create(_corner.X * Size, _corner.Y * Size, _picture!.Width * Size, _picture.Height * Size);
        var wish = new SKPoint(MathF.Round(Place.X), MathF.Round(screen.Height - Place.Y - RoomBelow * scale));
        if (StaysInView)
            wish = MoveInside(SKRect.Create(screen.Width, screen.Height), wish, picture);
        if (FindRoom(wish, picture, fenced) is not { } place)
            return SKRectI.Empty;
        canvas.Save();
        canvas.Translate(place.X, place.Y);
        if (Size != 1)
            canvas.Scale(Size);
        canvas.DrawImage(_picture, _corner, new SKSamplingOptions(SKFilterMode.Linear));
        var area = canvas.TotalMatrix.MapRect(SKRect.Create(_corner, new SKSize(_picture!.Width, _picture.Height)));
        canvas.Restore();
        return SKRectI.Ceiling(area, outwards: true);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Rectangle.AnchorMin = Rectangle.AnchorMax = new Vector2(0.5f);
        Rectangle.Pivot = new Vector2(0.5f, 0);
        Rectangle.AnchoredPosition = Vector2.Zero;
        Host.Current.Interface.Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Host.Current.Interface.Remove(this);
        DropPicture();
    }

    private static SKPoint MoveInside(SKRect screen, SKPoint place, SKRect picture) =>
        screen.Contains(place)
            ? new SKPoint(Math.Max(-picture.Left, Math.Min(place.X, screen.Right - picture.Right)), Math.Max(place.Y, -picture.Top))
            : place;

    /// <summary>Beside what it would slide under; none where its place is under it, too, or where there is no room between two.</summary>
    private static SKPoint? FindRoom(SKPoint place, SKRect picture, List<SKRect> fenced)
    {
        foreach (var fence in fenced)
        {
            var area = picture;
            area.Offset(place);
            if (!area.IntersectsWith(fence))
                continue;
            if (place.X < fence.Left || place.X > fence.Right)
                place.X = MathF.Round(place.X < fence.Left ? fence.Left - picture.Right : fence.Right - picture.Left);
            else if (place.Y > fence.Bottom)
                place.Y = MathF.Round(fence.Bottom - picture.Top);
            else
                return null;
        }
        picture.Offset(place);
        picture.Inflate(-1, -1); // the place is a whole pixel
        foreach (var fence in fenced)
            if (picture.IntersectsWith(fence))
                return null;
        return place;
    }

    private void Refresh(SKCanvas canvas, Painter painter, float scale)
    {
        (_isStale, _scale) = (false, scale);
        var (bleed, rect) = (Bleed, Rectangle.Rect);
        var size = new Vector2(rect.Width + bleed.Horizontal, rect.Height + bleed.Vertical) * scale;
        var info = new SKImageInfo(Pixels(size.X), Pixels(size.Y));
        using var surface = canvas.Context is { } context ? SKSurface.Create(context, true, info) : SKSurface.Create(info);
        var projection = new Projection(rect.X - bleed.Left, rect.Y + rect.Height + bleed.Top, scale);
        painter.Paint(surface.Canvas, projection, Rectangle, scale);
        DropPicture();
        _picture = surface.Snapshot();
        _corner = new SKPoint(MathF.Round((rect.X - bleed.Left) * scale), MathF.Round(-(rect.Y + rect.Height + bleed.Top) * scale));
    }

    private static int Pixels(float length) => Math.Clamp((int)MathF.Ceiling(length), 1, LargestSide);

    private void DropPicture()
    {
        _picture?.Dispose();
        _picture = null;
    }
}
