/*
 * Builds a small map tile by tile from distance formulas, adds two events, and passes it encoded
 * to the view's own map loading.
 */
using System.Numerics;
using network;

namespace Hubbub.Workshop;

/// <summary>What the map creator's view shows while no creator is there: a garden with a pond.</summary>
internal static class Garden
{
    private const int Side = 20;

    /// <summary>
    /// The numbers go into the map as tile IDs by a plain cast.
    /// </summary>
    private enum Tile : uint
    {
        Air = 0,
        Grass = 1,
        Sand = 5,
        Wood = 9,
        Leaves = 25,
        Flower = 39,
        Water = 42,
    }

    public static void ShowIn(Scene_Creator view)
    {
        var garden = new TGameMap
        {
            sizeX = Side,
            sizeY = 8,
            sizeZ = Side,
        };
        // A tile carries no position, only its place in the list: x + 20 * (z + 20 * y), so (10,
        // 1, 0) is number 410. Keep the loops in this order.
        for (var y = 0; y < garden.sizeY; y++)
        for (var z = 0; z < Side; z++)
        for (var x = 0; x < Side; x++)
            garden.tiles.Add(new TGameMapTile { tileID = (uint)TileAt(x, y, z) });
        garden.events.Add(
            new TGameMapEvent
            {
                id = "pond",
                posX = 6,
                posY = 2,
                posZ = 9,
            }
        );
        garden.events.Add(
            new TGameMapEvent
            {
                id = "tree",
                posX = 13,
                posY = 2,
                posZ = 7,
            }
        );
        view.HandleLoadMap(networkSerializer.Encode(garden));
    }

    private static Tile TileAt(int x, int y, int z)
    {
        var fromPond = Vector2.Distance(new Vector2(x, z), new Vector2(5, 13));
        var fromTree = Vector3.Distance(new Vector3(x, y, z), new Vector3(15, 6, 14));
        // The first match wins: layer 1 never reaches the trunk, which fills y 2 to 4 and beats
        // the leaves at 4. At (5, 2, 16) the sum 115 divides by 23, but the pond's distance of 3
        // forbids a flower on its sand.
        return y switch
        {
            0 => Tile.Sand,
            1 when fromPond < 3 => Tile.Water,
            1 => fromPond < 4 || x == 10 ? Tile.Sand : Tile.Grass,
            _ when x == 15 && z == 14 && y < 5 => Tile.Wood,
            _ when fromTree < 2.4f => Tile.Leaves,
            2 when (x * 7 + z * 5) % 23 == 0 && x != 10 && fromPond > 4 => Tile.Flower,
            _ => Tile.Air,
        };
    }
}
