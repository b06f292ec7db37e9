using System.Globalization;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Shop;

/// <summary>
/// Masks that cut a picture into pieces with knobs, for <see cref="FramePicture"/>: "Jigsaw/4x3" has four columns and three rows, counted
/// from the upper left corner.
/// </summary>
public static class Jigsaw
{
    private const string Folder = "Jigsaw/";
    private const int Side = 240;

    // In shares of a piece: how large a knob is, and how far it reaches over the edge.
    private const float Knob = 0.13f,
        Reach = 0.09f;

    public static void AddTo(Host host) =>
        host.Sprites.Add(static name => TryRead(name, out var columns, out var rows) ? Cut(columns, rows) : null);

    /// <summary>The piece at a place of the picture, given as shares of its width and height.</summary>
    public static int PieceAt(float x, float y, int columns, int rows)
    {
        var (column, row) = (Math.Clamp((int)(x * columns), 0, columns - 1), Math.Clamp((int)(y * rows), 0, rows - 1));
        var (inX, inY) = (x * columns - column, y * rows - row);
        if (column > 0 && PointsOn(column - 1, row) && IsKnob(inX - Reach, inY))
            column--;
        else if (column < columns - 1 && !PointsOn(column, row) && IsKnob(inX - 1 + Reach, inY))
            column++;
        else if (row > 0 && PointsOn(column, row - 1) && IsKnob(inY - Reach, inX))
            row--;
        else if (row < rows - 1 && !PointsOn(column, row) && IsKnob(inY - 1 + Reach, inX))
            row++;
        return row * columns + column;
    }

    /// <summary>Of two neighbours one has the knob: it points to the next piece, or back.</summary>
    private static bool PointsOn(int column, int row) => (column + row) % 2 == 0;

    private static bool IsKnob(float across, float along) => new Vector2(across, along - 0.5f).Length() < Knob;

    private static Sprite Cut(int columns, int rows)
    {
        var pixels = new Color[Side * Side];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = new Color((PieceAt((i % Side + 0.5f) / Side, 1 - (i / Side + 0.5f) / Side, columns, rows) + 1) * 10 / 255f, 0, 0);
        return new Sprite(ImageTexture.FromPixels(Side, pixels, smooth: false));
    }

    private static bool TryRead(string name, out int columns, out int rows)
    {
        (columns, rows) = (0, 0);
        return name.StartsWith(Folder, StringComparison.OrdinalIgnoreCase)
            && name[Folder.Length..].Split('x') is [var width, var height]
            && int.TryParse(width, CultureInfo.InvariantCulture, out columns)
            && int.TryParse(height, CultureInfo.InvariantCulture, out rows)
            && columns > 0
            && rows > 0
            && columns * rows <= FrameState.MaxPieces;
    }
}
