/*
 * Draws on the Painter of the drawing dialog with posted mouse events or with strokes handed to
 * Brush, then reads colours back from its texture. Drag and At share one system of places, in
 * which y grows downwards. The points given to Brush count y from the bottom, so a stroke at 0.9
 * is looked for at 0.1.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Game.Tests.Core;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>Drawing by hand, in the dialog for it. Places are shares of the board from its upper left corner.</summary>
public sealed class PainterTests : IDisposable
{
    private const int Black = 14;

    private readonly GameWorld _world = new();

    public PainterTests()
    {
        Board = _world.Game.ShowPopup<Popup_Drawing>().GameObject.GetComponentInChildren<Painter>()!;
        _world.Host.StepSeconds(1);
    }

    private Painter Board { get; }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void TheHandDrawsWipesAndTakesBack()
    {
        Drag(new Vector2(0.2f, 0.5f), new Vector2(0.8f, 0.5f));
        Assert.Equal(Painter.Palette[Black], At(0.5f, 0.5f));
        Assert.Equal(0, At(0.5f, 0.6f).A);

        Board.SetEraser();
        Drag(new Vector2(0.5f, 0.3f), new Vector2(0.5f, 0.7f));
        Assert.Equal((0, 1), (At(0.5f, 0.5f).A, At(0.3f, 0.5f).A));

        Board.SetBrush();
        Drag(new Vector2(0.9f, 0.9f), new Vector2(0.9f, 0.9f));
        Assert.Equal(1, At(0.9f, 0.9f).A);

        // The dot and the wiping are taken back, and the third call finds nothing left to undo.
        // The first line has dropped out of the history and stays on the board.
        for (var i = 0; i < 3; i++)
            Board.Undo(); // two steps are kept
        Assert.Equal((1, 0, false), (At(0.5f, 0.5f).A, At(0.9f, 0.9f).A, Board.canUndo));
        // Brings back the wiping; the dot can still be redone until the new line below ends that.
        Board.Redo();
        Assert.Equal((0, true), (At(0.5f, 0.5f).A, Board.canRedo));
        Drag(new Vector2(0.1f, 0.1f), new Vector2(0.2f, 0.1f));
        Assert.False(Board.canRedo);
    }

    [Fact]
    public void ThePaletteCoversTheBoardUntilAColourIsChosen()
    {
        // The palette is the last child beside the board and is hidden by a scale of 0 rather than
        // switched off.
        var palette = Board.Transform.Parent!.Children[^1];
        Assert.Equal(0, palette.LocalScale.X);
        Board.Palette_On();
        _world.Host.StepSeconds(0.5f);
        var swatch = palette.Children[^1].GameObject.Rectangle!;
        _world.Host.Click(swatch.ToScreen(swatch.Rect.Center));
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(Painter.Palette[^1], Board.color);
        Assert.Equal(0, palette.LocalScale.X);
        // The click fell on the palette, not on the board beneath it, so no stroke was made.
        Assert.False(Board.canUndo);

        var chosen = Board.Ig_Brush!.Sprite;
        Board.SetEraser();
        Assert.NotEqual(chosen, Board.Ig_Brush.Sprite);
        Assert.Equal(Board.Sp_Eraser[0], Board.Ig_Eraser!.Sprite);
    }

    [Fact]
    public void ALineThatBeganElsewhereIsNone()
    {
        Drag(new Vector2(-0.1f, 0.5f), new Vector2(0.5f, 0.5f));
        Assert.Equal(0, At(0.4f, 0.5f).A);
    }

    [Fact]
    public void ALineStaysUnderTheHandWhenTheWindowWasTurned()
    {
        ((HeadlessDisplay)_world.Host.Host.Display).Size = new(1080, 1920);
        // The board gets frames to take its new shape before Pixel works out where to aim.
        _world.Host.Step(2);
        Drag(new Vector2(0.2f, 0.8f), new Vector2(0.8f, 0.8f));
        Assert.Equal(1, At(0.5f, 0.8f).A);
    }

    [Fact]
    public void OthersDrawTenStrokesAFrame()
    {
        // Of 12 strokes, 10 are drawn in the first frame and the remaining 2 in the second.
        for (var i = 0; i < 12; i++)
            Board.Brush([0.1f, 0.9f, 0.5f, 0.9f, 0.9f, 0.9f], Color.White, Painter.Tool.BRUSH, 20);
        _world.Host.Step();
        Assert.Equal((2, Color.White), (Board.remoteStrokes, At(0.5f, 0.1f)));
        _world.Host.Step();
        Assert.Equal(0, Board.remoteStrokes);
    }

    [Fact]
    public void ALineHasItsWidthRoundEndsAndAFringe()
    {
        Board.Brush([0.2f, 0.2f, 0.2f, 0.2f, 0.8f, 0.2f, 0.8f, 0.2f], Color.White, Painter.Tool.BRUSH, 40);
        _world.Host.Step();
        var size = Board.GameObject.Rectangle!.Rect.Size;
        // A width of 40 reaches 20 to either side: 18 is covered fully and 24 not at all.
        Assert.Equal((1, 1, 0), (Alpha(0.5f, 0, 18), Alpha(0.5f, 0, -18), Alpha(0.5f, 0, 24)));
        // The ends reach 17 beyond the last point, but the spot 18 out and 18 down is about 25.5
        // away, outside the radius of 20. A square end would have covered it.
        Assert.Equal((1, 1, 0, 0), (Alpha(0.2f, -17, 0), Alpha(0.8f, 17, 0), Alpha(0.2f, -18, 18), Alpha(0.8f, 18, -18)));
        Assert.Contains((float[])[19, 20, 21, 22], down => Alpha(0.5f, 0, down) is > 0 and < 1);

        float Alpha(float x, float right, float down) => At(x + right / size.X, 0.8f + down / size.Y).A;
    }

    private Color At(float x, float y) => Board.texture!.ColorAt(x, y);

    private void Drag(Vector2 from, Vector2 to)
    {
        var input = _world.Host.Host.Input;
        input.Post(InputEvent.MouseMove(Pixel(from, Board)));
        input.Post(InputEvent.MouseDown(Pixel(from, Board)));
        // Each move gets a frame after the press, so the line is drawn through ten points instead
        // of in one jump.
        for (var i = 1; i <= 10; i++)
        {
            _world.Host.Step();
            input.Post(InputEvent.MouseMove(Pixel(Vector2.Lerp(from, to, i / 10f), Board)));
        }
        input.Post(InputEvent.MouseUp(Pixel(to, Board)));
        _world.Host.Step(2);
    }

    private static Vector2 Pixel(Vector2 share, Painter board)
    {
        var box = board.GameObject.Rectangle!;
        // The rectangle's y grows upwards while shares count from the top, hence 1 - share.Y.
        return box.ToScreen(new Vector2(box.Rect.X + share.X * box.Rect.Width, box.Rect.Y + (1 - share.Y) * box.Rect.Height));
    }
}
