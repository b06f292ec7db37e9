using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>What a unit stands on, as far as one hears it: "wood", "stone", or nothing for grass, soil and sand.</summary>
internal static class Footing
{
    private const string Wood = "wood",
        Stone = "stone";

    private const float AboveFeet = 0.5f,
        Reach = 1.5f,
        IntoTheBlock = 0.1f;

    // Rows of the tile table. All others are walls, roofs and paving.
    private static readonly uint[] SoftTiles = [1, 2, 3, 5, 25, 26, 27, 28, 29, 34, 42];
    private static readonly uint[] WoodenTiles = [9, 10, 33];

    public static string Below(Vector3 feet)
    {
        if (!PhysicsWorld.Current.Raycast(feet + Vector3.UnitY * AboveFeet, -Vector3.UnitY, Reach, out var hit, GameLayers.Solid))
            return "";
        var thing = hit.Collider.GameObject;
        if (thing.GetComponent<BlockModel>() is { } model)
            return model.Surface == "" ? Wood : model.Surface;
        if (thing.GetComponentInParent<WorldTerrain>() is { } terrain)
            return OfTile(terrain, hit.Point - Vector3.UnitY * IntoTheBlock);
        foreach (var ground in Host.Current.Objects.FindAll<Ground>())
            if (ground.TileAt(hit.Point) is { } tile)
                return tile.Surface;
        return "";
    }

    private static string OfTile(WorldTerrain terrain, Vector3 inside)
    {
        var cell = new Vector3i((int)inside.X, (int)inside.Y, (int)inside.Z);
        return terrain.GetMapTile(cell)?.tileID is not { } tile || SoftTiles.Contains(tile) ? ""
            : WoodenTiles.Contains(tile) ? Wood
            : Stone;
    }
}
