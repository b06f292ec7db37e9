/*
 * Paints small pictures of tiles for lists and picks one colour for a tile seen from above. Both
 * ways read the tile's atlas from its text, let BlockFactory make a block with it, and take the
 * rectangles from that block. The block never enters a BlockSet, so Init does not run and its
 * alpha, id and light keep their defaults. Atlas images are shared through a table for each host,
 * which is emptied when the content changes; tiles with a template skip all this and use the
 * renderer's picture.
 */
using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>Draws a tile for lists: a block that shows three of its faces, a plant as it is, or the model that stands for it.</summary>
internal static class TilePicture
{
    private const int Side = 128;
    /// <summary>
    /// The corners of the drawn block in pixels: it spans 12 to 116 across and, with Top + 2 *
    /// Slope + Height, 6 to 120 down, so it stays inside the 128.
    /// </summary>
    private const float Left = 12,
        Middle = 64,
        Right = 116,
        Top = 6,
        Slope = 26,
        Height = 62;

    /// <summary>
    /// The place in this list is the tile's atlas number, so the order matters.
    /// </summary>
    private static readonly string[] Atlases = ["solid", "plants", "glass", "water"];
    /// <summary>
    /// Failed atlases are kept as null too, so a broken one is read and logged once until the
    /// content changes.
    /// </summary>
    private static readonly HostLocal<Dictionary<int, AtlasImage?>> Known = new(static () =>
    {
        var known = new Dictionary<int, AtlasImage?>();
        Host.Current.Content.Changed += known.Clear;
        return known;
    });

    /// <summary>Stands in for "Tiles/12.png", the picture of a tile whose row names none.</summary>
    public static Sprite? Find(string path) =>
        path.Split('/', '.') is ["Tiles", var name, "png"] && int.TryParse(name, out var id) && ResourceTile.Get(id) is { } tile
            ? Draw(tile)
            : null;

    /// <summary>None for a tile without a block.</summary>
    public static Sprite? Draw(ResourceTile tile)
    {
        if (tile.HasTemplate)
            return tile.prefab.Get() is { } template ? Host.Current.Renderer.Pictures.Get(template.Name) : null;
        var atlas = Find(tile.atlas);
        if (atlas == null || BlockFactory.Make(tile, atlas.Layout) is not { } block)
            return null;

        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        if (Faces(block) is var (up, left, forward))
        {
            Face(left, new(Left, Top + Slope), new(Middle, Top + 2 * Slope), 0.86f);
            Face(forward, new(Middle, Top + 2 * Slope), new(Right, Top + Slope), 0.74f);
            // The top is a diamond: its fourth corner follows from the other three, (64, 6) + (64,
            // 58) - (12, 32) = (116, 32), where the front face ends.
            Paint(up, new(Left, Top + Slope), new(Middle, Top), new(Middle, Top + 2 * Slope), 1);
        }
        else
            Paint(block.GetPreviewFace(), new(16, 16), new(112, 16), new(16, 112), 1);
        return new Sprite(new ImageTexture(surface.Snapshot()));

        // Side edges drop straight down, so three corners are enough.
        void Face(Rect face, SKPoint upperLeft, SKPoint upperRight, float light) =>
            Paint(face, upperLeft, upperRight, upperLeft + new SKPoint(0, Height), light);

        void Paint(Rect face, SKPoint upperLeft, SKPoint upperRight, SKPoint lowerLeft, float light)
        {
            var (across, down) = (upperRight - upperLeft, lowerLeft - upperLeft);
            // Maps the unit square onto the parallelogram: (1, 0) lands on upperRight and (0, 1)
            // on lowerLeft. That is why the image is drawn into a rectangle of size 1.
            surface.Canvas.SetMatrix(new SKMatrix(across.X, down.X, upperLeft.X, across.Y, down.Y, upperLeft.Y, 0, 0, 1));
            using var shade = SKColorFilter.CreateLighting((SKColor)new SKColorF(light, light, light), SKColors.Black);
            using var paint = new SKPaint { ColorFilter = shade };
            surface.Canvas.DrawImage(
                atlas.Image,
                OnPicture(face),
                new SKRect(0, 0, 1, 1),
                new SKSamplingOptions(SKFilterMode.Nearest),
                paint
            );
        }

        // Faces count from below and image rows from above: in an image 32 high, a face with Y
        // 0.75 and height 0.25 starts at row 0.
        SKRect OnPicture(Rect face) =>
            SKRect.Create(
                face.X * atlas.Image.Width,
                (1 - face.Y - face.Height) * atlas.Image.Height,
                face.Width * atlas.Image.Width,
                face.Height * atlas.Image.Height
            );
    }

    /// <summary>What one sees of it from far above; nothing of plants and things.</summary>
    public static Color ColorOf(ResourceTile tile)
    {
        if (
            tile.HasTemplate
            || Find(tile.atlas) is not { } atlas
            || BlockFactory.Make(tile, atlas.Layout) is not { } block
            || Faces(block) is not var (up, _, _)
        )
            return Color.Clear;
        // One pixel stands for the whole top, so a drawn tile gives the colour at its centre, not
        // an average.
        var middle = up.Center;
        using var pixels = atlas.Image.PeekPixels();
        var color = pixels.GetPixelColor((int)(middle.X * atlas.Image.Width), (int)((1 - middle.Y) * atlas.Image.Height));
        return new Color(color.Red / 255f, color.Green / 255f, color.Blue / 255f);
    }

    private static AtlasImage? Find(int atlas)
    {
        if (!Known.Value.TryGetValue(atlas, out var image))
            Known.Value[atlas] = image = Read(atlas);
        return image;
    }

    /// <summary>None for what has no body.</summary>
    private static (Rect Up, Rect Left, Rect Forward)? Faces(Block block) =>
        block switch
        {
            Cube cube => (cube.up, cube.left, cube.forward),
            Cactus cactus => (cactus.slice, cactus.side, cactus.side),
            Fluid fluid => (fluid.face, fluid.face, fluid.face),
            _ => null,
        };

    /// <summary>
    /// Null for a number outside the list, a text that is not there or one that cannot be painted;
    /// only the last is logged.
    /// </summary>
    private static AtlasImage? Read(int atlas)
    {
        if (Atlases.ElementAtOrDefault(atlas) is not { } name || Host.Current.Content.ReadText($"Blocks/{name}.txt") is not { } text)
            return null;
        AtlasPicture picture;
        try
        {
            picture = AtlasPicture.Read(text);
        }
        catch (FormatException exception)
        {
            Log.Error($"Blocks/{name}.txt: {exception.Message}");
            return null;
        }
        using var bitmap = new SKBitmap(picture.Width, picture.Height);
        for (var y = 0; y < picture.Height; y++)
        for (var x = 0; x < picture.Width; x++)
        {
            // Pixels start with the lowest row and the bitmap with the highest, so y = 0 reads row
            // Height - 1. Below, the root lifts an alpha of 0.25 to 0.5 but leaves 0 and 1 alone.
            var color = picture.Pixels[(picture.Height - 1 - y) * picture.Width + x];
            // Glass should not vanish on its plate
            bitmap.SetPixel(x, y, (SKColor)new SKColorF(color.R, color.G, color.B, MathF.Sqrt(color.A)));
        }
        // This Atlas carries only the tile counts BlockFactory needs to scale faces; the pixels
        // are in the image beside it.
        return new AtlasImage(new Atlas { width = picture.Columns, height = picture.Rows }, SKImage.FromBitmap(bitmap));
    }

    private sealed record AtlasImage(Atlas Layout, SKImage Image);
}
