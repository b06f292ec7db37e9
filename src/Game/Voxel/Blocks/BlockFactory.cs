/*
 * Turns a row of the tile table into a block object: cubeType picks the class, and the row's
 * rectangles become its faces. BlockSet places the result under the tile's id, while TilePicture
 * makes a passing one only to read its faces.
 */
namespace Hubbub.Game.Voxel;

/// <summary>Chooses the kind of block for a row of the tile table.</summary>
internal static class BlockFactory
{
    /// <summary>
    /// The atlas must know its width and height by now, so BlockSet loads its atlases before it
    /// builds.
    /// </summary>
    public static Block? Make(ResourceTile tile, Atlas atlas)
    {
        // "AbsoluteCube" counts in tiles of the atlas; everything else is measured in its whole width and height.
        var scale = tile.cubeType == "AbsoluteCube" ? (x: atlas.GetTileSizeX(), y: atlas.GetTileSizeY()) : (1, 1);
        // In an atlas of 8 by 4 tiles, (2, 1, 1, 1) becomes (0.25, 0.25, 0.125, 0.25).
        Rect On(Rect face) => BlockSet.ScaleRect(face, scale.x, scale.y);

        // An unknown cubeType still gives a PrefabBlock if the row names a prefab; otherwise null,
        // which callers take as no block.
        return tile.cubeType switch
        {
            "Cube" or "AbsoluteCube" => new Cube
            {
                name = tile.name,
                atlas = atlas,
                forward = On(tile.forward),
                back = On(tile.back),
                right = On(tile.right),
                left = On(tile.left),
                up = On(tile.up),
                down = On(tile.down),
            },
            "Cactus" => new Cactus
            {
                name = tile.name,
                atlas = atlas,
                side = tile.side,
                slice = tile.slice,
            },
            "Cross" => new Cross
            {
                name = tile.name,
                atlas = atlas,
                face = tile.face,
            },
            "Fluid" => new Fluid
            {
                name = tile.name,
                atlas = atlas,
                face = tile.face,
            },
            _ => tile.prefab.HasName
                ? new PrefabBlock
                {
                    name = tile.name,
                    atlas = atlas,
                    face = tile.face,
                }
                : null,
        };
    }
}
