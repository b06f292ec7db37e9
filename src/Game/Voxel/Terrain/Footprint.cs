namespace Hubbub.Game.Voxel;

/// <summary>The box of cells around a tile that its margins cover, both ends included.</summary>
internal readonly record struct Footprint(Vector3i Min, Vector3i Max)
{
    /// <param name="withFront">Counts what the tile keeps free before its front, too.</param>
    public static Footprint Of(ResourceTile tile, BlockDirection direction, bool withFront = true)
    {
        var (left, right, back, front) = (tile.marginLeft, tile.marginRight, tile.marginBack, withFront ? tile.marginFoward : 0);
        var (minX, maxX, minZ, maxZ) = direction switch
        {
            BlockDirection.Z_PLUS => (right, left, back, front),
            BlockDirection.X_PLUS => (back, front, left, right),
            BlockDirection.Z_MINUS => (left, right, front, back),
            _ => (front, back, right, left),
        };
        return new Footprint(new Vector3i(-minX, 0, -minZ), new Vector3i(maxX, tile.marginUp, maxZ));
    }

    public bool Contains(Vector3i way) =>
        way.x >= Min.x && way.x <= Max.x && way.y >= Min.y && way.y <= Max.y && way.z >= Min.z && way.z <= Max.z;
}
