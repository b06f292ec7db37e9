using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>Draws a tile for lists: a cube that shows three of its faces, a plant as it is, or the model that stands for it.</summary>
internal static class TilePicture
{
    private const int Side = 128;
    private const float Left = 12, Middle = 64, Right = 116, Top = 6, Slope = 26, Height = 62;

    private static readonly string[] Atlases = ["solid", "plants", "glass", "water"];

    /// <summary>None for a tile without a block.</summary>
    public static Sprite? Draw(ResourceTile tile)
    {
        if (tile.HasTemplate) return tile.prefab.Get() is { } template ? Host.Current.Renderer.Pictures.Get(template.Name) : null;
        if (Atlases.ElementAtOrDefault(tile.atlas) is not { } name || Host.Current.Content.ReadText($"Blocks/{name}.txt") is not { } text) return null;
        var picture = AtlasPicture.Read(text);
        if (BlockFactory.Make(tile, new Atlas { width = picture.Columns, height = picture.Rows }) is not { } block) return null;

        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        using var faces = SKImage.FromBitmap(ToBitmap(picture));
        if (block is Cube cube) PaintCube(cube.left, cube.forward, cube.up);
        else if (block is Fluid { face: var face }) PaintCube(face, face, face);
        else Paint(block.GetPreviewFace(), new(16, 16), new(112, 16), new(16, 112), 1);
        return new Sprite(new ImageTexture(surface.Snapshot()));

        void PaintCube(Rect left, Rect front, Rect up)
        {
            Face(left, new(Left, Top + Slope), new(Middle, Top + 2 * Slope), 0.86f);
            Face(front, new(Middle, Top + 2 * Slope), new(Right, Top + Slope), 0.74f);
            Paint(up, new(Left, Top + Slope), new(Middle, Top), new(Middle, Top + 2 * Slope), 1);
        }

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
            bitmap.SetPixel(x, y, (SKColor)new SKColorF(color.R, color.G, color.B, MathF.Sqrt(color.A))); // glass should not vanish on its plate
        }
        return bitmap;
    }
}
