using System.Runtime.InteropServices;

namespace Hubbub.Game.Voxel;

/// <summary>Which cells a tile takes up: wide ones reach into their neighbours.</summary>
public sealed partial class WorldTerrain
{
    /// <summary>The cells that a tile covers beside its own, each with the cell of that tile.</summary>
    private readonly Dictionary<Vector3i, Vector3i> marginSource = [];

    /// <summary>The cells that a tile covers when it is put at <paramref name="coord"/>.</summary>
    public static IEnumerable<Vector3i> GetTileMargin(Vector3i coord, ResourceTile resTile, BlockDirection direction)
    {
        if (!resTile.HasMargins)
            return [coord];
        var box = Footprint.Of(resTile, direction);
        return from x in Enumerable.Range(box.Min.x, box.Max.x - box.Min.x + 1)
            from y in Enumerable.Range(box.Min.y, box.Max.y - box.Min.y + 1)
            from z in Enumerable.Range(box.Min.z, box.Max.z - box.Min.z + 1)
            select coord + new Vector3i(x, y, z);
    }

    /// <summary>Whether a tile stands in a cell. What it keeps free before its front does not count.</summary>
    public static bool IsOverlapped(Vector3i tileCoord, ResourceTile? resTile, BlockDirection direction, Vector3i testCoord) =>
        resTile is { HasMargins: true }
            ? Footprint.Of(resTile, direction, withFront: false).Contains(testCoord - tileCoord)
            : tileCoord == testCoord;

    /// <summary>Whether all cells that the tile would cover are free. Outside the field everything is.</summary>
    public bool IsBuildable(Vector3i coord, ResourceTile resTile, BlockDirection direction)
    {
        if (!resTile.HasMargins)
            return IsFree(coord);
        foreach (var cell in GetTileMargin(coord, resTile, direction))
            if (!IsFree(cell))
                return false;
        return true;
    }

    private bool IsFree(Vector3i cell) => _tiles.IsEmpty(cell) && !marginSource.ContainsKey(cell);

    /// <summary>Counts a new tile and lets it take its place; answers its row.</summary>
    private ResourceTile? Enter(TGameMapTile tile, Vector3i pos)
    {
        if (ResourceTile.Get(IdOf(tile)) is not { } row)
            return null;
        CollectionsMarshal.GetValueRefOrAddDefault(tileCnt, row.id, out _)++;
        TakePlace(row, pos, FacingOf(tile));
        return row;
    }

    /// <summary>Notes the cells that a tile covers, and brings its object.</summary>
    private void TakePlace(ResourceTile row, Vector3i pos, BlockDirection facing)
    {
        if (row.HasMargins)
            foreach (var cell in GetTileMargin(pos, row, facing))
                marginSource[cell] = pos;
        if (row.HasTemplate)
            _tileObjects[pos] = new TileObjectInfo(this, row, pos, facing);
    }

    private void Leave(TGameMapTile tile, Vector3i pos)
    {
        if (_tileObjects.Remove(pos, out var shown))
            shown.Destroy();
        if (ResourceTile.Get(IdOf(tile)) is not { } row)
            return;
        tileCnt[row.id]--;
        if (row.HasMargins)
            foreach (var cell in GetTileMargin(pos, row, FacingOf(tile)))
                if (marginSource.TryGetValue(cell, out var source) && source == pos)
                    marginSource.Remove(cell);
    }
}
