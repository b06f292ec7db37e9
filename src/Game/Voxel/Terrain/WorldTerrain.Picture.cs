using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

// The field from above, for the small map.
public sealed partial class WorldTerrain
{
    /// <summary>How many blocks it is wide and deep; nothing for a field without blocks.</summary>
    public Vector2 Extent => new(_tiles.SizeX, _tiles.SizeZ);

    /// <summary>What stands on the ground is that much darker.</summary>
    private const float Shade = 0.45f;

    /// <summary>A pixel for each column, in the colour of what lies on top. Up is where z falls, and left where x grows.</summary>
    public Sprite DrawFromAbove()
    {
        var (width, depth, colors) = (_tiles.SizeX, _tiles.SizeZ, new Dictionary<int, Color>());
        var pixels = new Color[width * depth];
        for (var x = 0; x < width; x++)
        for (var z = 0; z < depth; z++)
            pixels[^(1 + z * width + x)] = ColorAt(x, z, colors);
        foreach (var (x, z) in marginSource.Keys.Concat(_tileObjects.Keys).Select(static cell => (cell.x, cell.z)).Distinct())
            if ((uint)x < (uint)width && (uint)z < (uint)depth)
                pixels[^(1 + z * width + x)] = Color.Lerp(pixels[^(1 + z * width + x)], Color.Black, Shade);
        return new Sprite(ImageTexture.FromPixels(width, pixels, smooth: false));
    }

    private Color ColorAt(int x, int z, Dictionary<int, Color> known)
    {
        for (var y = _tiles.Height - 1; y > 0; y--)
        {
            if (_tiles.IsEmpty(new Vector3i(x, y, z)))
                continue;
            var id = (int)(_tiles.Cells[_tiles.Index(x, y, z)] >> 2);
            if (!known.TryGetValue(id, out var color))
                known[id] = color = ResourceTile.Get(id) is { } row ? TilePicture.ColorOf(row) : Color.Clear;
            if (color.A > 0)
                return color;
        }
        return Color.Clear;
    }
}
