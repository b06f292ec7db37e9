/*
 * Times frames of a single Host with different content: nothing, a full page, a long list and
 * fifty moving names. The local function Frame steps the host and paints to a raster surface only
 * when the interface or its labels ask for it, so an idle page costs little more than the step.
 * The page and the list are destroyed before the next content is created, which keeps their cost
 * out of later rows. Only the scrolling has a rival, BareRows, which draws with Skia to a surface
 * of its own.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Bench;

/// <summary>Frames of a full page, of a long list and of a crowd of names, beside the bare drawing calls for what one sees.</summary>
internal static class InterfaceTopic
{
    private static readonly Size Screen = new(1920, 1080);

    public static void Run()
    {
        using var host = new Host(
            new HostOptions
            {
                Size = Screen,
                ContentRoots = ["content", "bench/Interface"],
                LogSink = _ => { },
            }
        );
        using var surface = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height));
        using var bare = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height));
        // Interface and labels have separate flags, so moving names need not repaint a page. Both
        // share one canvas, and labels are painted second.
        void Frame()
        {
            host.Step(1 / 60f);
            if (host.Interface.NeedsPaint)
                host.Interface.Paint(surface.Canvas, Screen);
            if (host.Interface.Labels.NeedsPaint)
                host.Interface.Labels.Paint(surface.Canvas, Screen);
        }

        Race.Header("frame at 1920 x 1080", "ours", "bare drawing");
        Race.Run("no page at all", Frame);

        var page = Template.Create<Canvas>("Page");
        var button = page.GameObject.GetComponentInChildren<Button>()!;
        var on = false;
        Race.Run("a full page, idle", Frame);
        Race.Run("the same, one button changes", () =>
        {
            // The text flips on each call, so no frame sets the label to what it already was.
            button.Label = (on = !on) ? "Play" : "Stop";
            Frame();
        });
        Race.Run("the same, all painted again", () =>
        {
            host.Interface.RepaintAll();
            Frame();
        });
        page.GameObject.DestroyNow();

        var list = Template.Create<Canvas>("List");
        var view = list.GameObject.GetComponentInChildren<ScrollView>()!;
        // The result can be dropped, because the handler that the constructor adds to the view's
        // Moved keeps the list at work.
        _ = new RowList(view, list.GameObject.GetComponentInChildren<Row>(includeInactive: true)!, 10_000);
        var rows = new BareRows();
        var offset = 0f;
        Race.Run(
            "10,000 rows, scrolling",
            () =>
            {
                // At 37 a frame a row of 116 enters about every third frame. The rival reads the
                // same variable, so it draws at the offset that was reached here.
                offset = (offset + 37) % 1_000_000;
                view.ScrollTo(new Vector2(0, offset));
                Frame();
            },
            () => rows.Draw(bare.Canvas, offset)
        );
        list.GameObject.DestroyNow();

        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -20);
        var units = Enumerable.Range(0, 50).Select(i => AddUnit(i)).ToArray();
        var turn = 0f;
        Race.Run("50 moving names", () =>
        {
            turn += 0.01f;
            // The index shifts the phase, so the names move apart from each other, within 12 to
            // each side, 6 up and down, and at depths of 0 to 6.
            for (var i = 0; i < units.Length; i++)
                units[i].Position = new Vector3(MathF.Sin(turn + i) * 12, MathF.Cos(turn * 2 + i) * 6, i % 7);
            Frame();
        });
    }

    private static Transform AddUnit(int number)
    {
        var unit = new GameObject("unit").Transform;
        // The label is created under the unit, so moving the unit is enough to move the name.
        Template.Create<WorldLabel>("Name", unit).Label = $"Player {number}";
        return unit;
    }

    /// <summary>Nothing but the plates and texts of the rows in view, prepared beforehand.</summary>
    private sealed class BareRows
    {
        /// <summary>
        /// A plate of 104 and a gap of 12, the same gap that RowList adds to its rows.
        /// </summary>
        private const float Height = 116;

        private readonly SKPaint _plate = new() { IsAntialias = true, Color = new SKColor(0x2B, 0x4A, 0x55) };
        private readonly SKPaint _text = new()
        {
            IsAntialias = true,
            Color = SKColors.White,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = 0.5f,
        };
        /// <summary>
        /// Made once and shared by all rows, so Draw has no text to lay out.
        /// </summary>
        private readonly SKTextBlob[] _blobs;

        public BareRows()
        {
            using var font = new SKFont(SKFontManager.Default.MatchFamily("NanumSquareRound", SKFontStyle.Bold), 30) { Subpixel = true };
            _blobs = [.. new[] { "1234", "Player 1234", "Tofu Club", "68,766" }.Select(text => SKTextBlob.Create(text, font)!)];
        }

        public void Draw(SKCanvas canvas, float offset)
        {
            canvas.Clear();
            // Starts with the row that is cut by the upper edge: at offset 300 the first y is -68,
            // then 48, and so on, ten rows on a screen 1080 high.
            for (var y = -(offset % Height); y < Screen.Height; y += Height)
            {
                canvas.DrawRoundRect(360, y, 1200, 104, 26, 26, _plate);
                for (var i = 0; i < _blobs.Length; i++)
                    canvas.DrawText(_blobs[i], 400 + i * 280, y + 60, _text);
            }
        }
    }
}
