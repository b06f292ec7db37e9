using SkiaSharp;

namespace Hubbub.Engine.UI;

// What fades as one is painted on a sheet of its own, which is then laid over the rest.
public sealed partial class Painter
{
    /// <summary>
    /// The first for what stands in the picture, the next for what stands on the first. They are kept: drivers are slow to make them.
    /// </summary>
    private readonly List<Sheet> _sheets = [];
    private readonly SKPaint _fade = new();
    private int _sheetCount;
    private bool _hasLaidEmpty;
    private SKSizeI _size;

    /// <summary>From the picture's pixels to those of the sheet that is being painted.</summary>
    private SKMatrix _place = SKMatrix.Identity;

    /// <summary>Frees the sheets, for a picture of another size.</summary>
    internal void ForgetSheets()
    {
        foreach (var sheet in _sheets)
            sheet.Surface.Dispose();
        _sheets.Clear();
    }

    /// <summary>Makes the first one before something fades.</summary>
    internal void PrepareSheet(SKCanvas screen)
    {
        (Canvas, _size, _sheetCount) = (screen, screen.DeviceClipBounds.Size, 0);
        NextSheet().Surface.Canvas.Clear();
        _sheetCount = 0;
    }

    /// <summary>
    /// Puts up a new sheet. On it a group that grows as it comes in has its full size already, and the sheet as a whole is shown smaller:
    /// otherwise every step would need the letters of all its texts in yet another size.
    /// </summary>
    private void BeginSheet(RectTransform at, CanvasGroup group)
    {
        var growth = SKMatrix.Identity;
        if (group.IsGrowing)
        {
            var pivot = _place.MapPoint(_projection.PivotOf(at));
            growth = SKMatrix.CreateScale(at.LocalScale.X, at.LocalScale.Y, pivot.X, pivot.Y);
        }
        BeginSheet(group.ShownArea, growth);
    }

    /// <param name="shownArea">Counts on the screen only; a picture of its own is covered whole.</param>
    private void BeginSheet(SKRectI shownArea, in SKMatrix growth)
    {
        if (_layer == null)
            shownArea = SKRectI.Create(_size);
        var sheet = NextSheet();
        (sheet.Below, sheet.PlaceBelow, sheet.Growth) = (Canvas, _place, growth);
        // What hangs in a scene right before the eye can be larger than whole numbers reach
        sheet.Area = SKRectI.Ceiling(SKRect.Intersect(Canvas.DeviceClipBounds, _place.MapRect(shownArea)), outwards: true);

        Canvas = sheet.Surface.Canvas;
        Canvas.Save();
        Canvas.ResetMatrix();
        if (!growth.IsIdentity)
            _place = SKMatrix.Concat(growth.Invert(), _place);
        var painted = growth.IsIdentity ? sheet.Area : SKRect.Inflate(growth.Invert().MapRect(sheet.Area), 2, 2);
        Canvas.ClipRect(painted, SKClipOperation.Intersect, antialias: false);
        Canvas.Clear(SKColors.Transparent);
        Canvas.SetMatrix(sheet.Below.TotalMatrix);
    }

    /// <summary>Paints a graphic on a sheet that is laid over nothing. What painting makes and keeps is there when it is shown.</summary>
    internal void Rehearse(SKCanvas screen, Graphic graphic, float scale)
    {
        var at = graphic.GameObject.Rectangle!;
        var (corner, bleed) = (at.TransformPoint(new Vector3(at.Rect.X, at.Rect.Max.Y, 0)), graphic.Bleed);
        scale /= at.LossyScale.X; // what waits in the pool has kept the scale of the screen
        (Canvas, _size, _sheetCount) = (screen, screen.DeviceClipBounds.Size, 0);
        var sheet = NextSheet();
        Begin(sheet.Surface.Canvas, SKRectI.Create(_size), new Projection(corner.X - bleed.Left, corner.Y + bleed.Top, scale));
        if (!_hasLaidEmpty)
            LayEmpty(sheet, screen);
        (_layer, _scale, _sheetCount) = (null, scale, 1);
        Paint(at, graphic, over: false);
        if (graphic.PaintsOver)
            Paint(at, graphic, over: true);
        Canvas.Restore();
    }

    /// <summary>The driver learns once to lay a growing sheet over the rest. There is nothing on this one yet.</summary>
    private void LayEmpty(Sheet sheet, SKCanvas screen)
    {
        _hasLaidEmpty = true;
        _fade.Color = SKColors.Black.WithAlpha(128);
        _fade.ColorFilter = null;
        screen.Save();
        screen.SetMatrix(SKMatrix.CreateScale(0.9f, 0.9f));
        sheet.Surface.Draw(screen, default, Live, _fade);
        screen.Restore();
    }

    private void EndSheet(float alpha, bool greyscale)
    {
        var sheet = _sheets[--_sheetCount];
        Canvas.Restore();
        (Canvas, _place) = (sheet.Below, sheet.PlaceBelow);
        _fade.Color = SKColors.Black.WithAlpha((byte)MathF.Round(alpha * 255));
        _fade.ColorFilter = greyscale ? Greyscale : null;
        Canvas.Save();
        Canvas.ResetMatrix();
        Canvas.ClipRect(sheet.Area, SKClipOperation.Intersect, antialias: false);
        Canvas.SetMatrix(sheet.Growth);
        sheet.Surface.Draw(Canvas, default, sheet.Growth.IsIdentity ? SKSamplingOptions.Default : Live, _fade);
        Canvas.Restore();
    }

    /// <summary>It is at least as large as the picture: a label's is smaller than the screen.</summary>
    private Sheet NextSheet()
    {
        if (_sheetCount == _sheets.Count)
            _sheets.Add(new Sheet());
        var sheet = _sheets[_sheetCount++];
        if (sheet.Size.Width >= _size.Width && sheet.Size.Height >= _size.Height)
            return sheet;
        sheet.Size = new SKSizeI(Math.Max(sheet.Size.Width, _size.Width), Math.Max(sheet.Size.Height, _size.Height));
        var info = new SKImageInfo(sheet.Size.Width, sheet.Size.Height);
        sheet.Surface?.Dispose();
        sheet.Surface = Canvas.Context is { } context ? SKSurface.Create(context, true, info) : SKSurface.Create(info);
        return sheet;
    }

    private sealed class Sheet
    {
        public SKSurface Surface = null!;
        public SKSizeI Size;

        /// <summary>What it is laid on, and the place of that.</summary>
        public SKCanvas Below = null!;
        public SKMatrix PlaceBelow,
            Growth;

        /// <summary>The pixels below that it may change.</summary>
        public SKRectI Area;
    }
}
