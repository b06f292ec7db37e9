namespace Hubbub.Game.Voxel;

/// <summary>What a ray points at.</summary>
public sealed partial class WorldTerrain
{
    /// <summary>The tile that the last search for one found.</summary>
    public TGameMapTile? lastIntersectTile { get; private set; }

    /// <summary>The cells a ray passes through, in order.</summary>
    public static CellWalk GetRayIntersects(in Ray ray, float maxDistance) =>
        new(ray.Origin, ray.Direction, maxDistance) { Truncates = true };

    /// <summary>The cell of the first tile that the ray meets.</summary>
    public Vector3i? GetNearestTileCoord(in Ray ray, float maxDistance)
    {
        foreach (var cell in GetRayIntersects(ray, maxDistance))
        {
            var source = cell;
            if (_tiles.IsEmpty(cell) && !marginSource.TryGetValue(cell, out source))
                continue;
            lastIntersectTile = GetMapTile(source);
            return source;
        }
        lastIntersectTile = null;
        return null;
    }

    /// <summary>Where a tile goes that is put against the first thing in the ray's way; nowhere in the open air.</summary>
    public Vector3i? GetNearestEmptyTileCoord(in Ray ray, float maxDistance, ResourceTile resTile, BlockDirection direction)
    {
        lastIntersectTile = null;
        Vector3i? free = null;
        foreach (var cell in GetRayIntersects(ray, maxDistance))
        {
            if (!IsBuildable(cell, resTile, direction))
                return free;
            free = cell;
        }
        return null;
    }

    /// <summary>The point where the ray meets the first tile, in the map's space, where cells are centred on whole numbers.</summary>
    public Vector3? Intersection(in Ray ray, float distance)
    {
        foreach (var cell in new CellWalk(ray.Origin + new Vector3(0.5f), ray.Direction, distance))
        {
            if (_tiles.IsEmpty(cell))
                continue;
            var way = MapRayIntersection.BlockRayIntersection(cell, ray);
            return way < distance ? ray.Origin + ray.Direction * way : null;
        }
        return null;
    }
}
