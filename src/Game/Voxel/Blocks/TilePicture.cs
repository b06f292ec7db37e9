using Hubbub.Engine.Rendering;
using Hubbub.Game.Data;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>Draws a tile for lists: a cube that shows three of its faces, or a plant as it is.</summary>
internal static class TilePicture
{
    private const int Side = 128;
    private const float Left = 12, Middle = 64, Right = 116, Top = 6, Slope = 26, Height = 62;

    private static readonly string[] Atlases = ["solid", "plants", "clear"];

    /// <summary>None for a tile without a block.</summary>
    public static Sprite? Draw(ResourceTile tile)
    {
        if (Atlases.ElementAtOrDefault(tile.atlas) is not { } name || Host.Current.Content.ReadText($"Blocks/{name}.txt") is not { } text) return null;
        var picture = AtlasPicture.Read(text);
        if (BlockFactory.Make(tile, new Atlas { width = picture.Columns, height = picture.Rows }) is not { } block) return null;

        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        using var faces = SKImage.FromBitmap(ToBitmap(picture));
        if (block is Cube cube)
        {
            Face(cube.left, new(Left, Top + Slope), new(Middle, Top + 2 * Slope), 0.86f);
            Face(cube.forward, new(Middle, Top + 2 * Slope), new(Right, Top + Slope), 0.74f);
            Paint(cube.up, new(Left, Top + Slope), new(Middle, Top), new(Middle, Top + 2 * Slope), 1);
        }
        else Paint(block.GetPreviewFace(), new(16, 16), new(112, 16), new(16, 112), 1);
        return new Sprite(new ImageTexture(surface.Snapshot()));

        void Face(Rect face, SKPoint upperLeft, SKPoint upperRight, float light) =>
            Paint(face, upperLeft, upperRight, upperLeft + new SKPoint(0, Height), light);

        void Paint(Rect face, SKPoint upperLeft, SKPoint upperRight, SKPoint lowerLeft, float light)
        {
            var (across, down) = (upperRight - upperLeft, lowerLeft - upperLeft);
            surface.Canvas.SetMatrix(new SKMatrix(across.X, down.X, upperLeft.X, across.Y, down.Y, upperLeft.Y, 0, 0, 1));
            using var shade = SKColorFilter.CreateLighting((SKColor)new SKColorF(light, light, light), SKColors.Black);
            using var paint = new SKPaint { ColorFilter = shade };
            surface.Canvas.DrawImage(faces, OnPicture(face), new SKRect(0, 0, 1, 1), new SKSamplingOptions(SKFilterMode.Nearest), paint);
        }

        SKRect OnPicture(Rect face) => SKRect.Create(
            face.X * picture.Width, (1 - face.Y - face.Height) * picture.Height, face.Width * picture.Width, face.Height * picture.Height);
    }

    private static SKBitmap ToBitmap(AtlasPicture picture)
    {
        var bitmap = new SKBitmap(picture.Width, picture.Height);
        for (var y = 0; y < picture.Height; y++)
        for (var x = 0; x < picture.Width; x++)
        {
            var color = picture.Pixels[(picture.Height - 1 - y) * picture.Width + x];
            bitmap.SetPixel(x, y, (SKColor)new SKColorF(color.R, color.G, color.B, color.A));
        }
        return bitmap;
    }
}
