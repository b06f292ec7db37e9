/*
 * Builds a small map in code and shows it when no pipe name was given. It is encoded and handed to
 * HandleLoadMap, so it takes the same way as a map from the map creator; the start, the selection
 * and the gizmo are set afterwards, because they need its events and markers.
 */
namespace Hubbub.Game.PlayerGames;

// What there is to build on while no map creator is there: a garden with a pond.
public sealed partial class Scene_Creator
{
    private const int Side = 20,
        Grass = 1,
        Sand = 5,
        Leaves = 25,
        Flower = 39,
        Water = 42,
        Wood = 9;

    public void FillWithStandIns()
    {
        if (pipeName != null)
            return;
        var garden = new TGameMap
        {
            sizeX = Side,
            sizeY = 8,
            sizeZ = Side,
        };
        // The list runs through x fastest, then z, then y: the cell x 3, y 1, z 2 has the index 1
        // * 400 + 2 * 20 + 3 = 443.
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
        HandleLoadMap(networkSerializer.Encode(garden));
        _startPos = new Vector3i(10, 2, 3);
        Refresh();
        Select("pond");
        _selectedBlock = map.blockSet.GetBlock(Wood);
        gizmo.Select(terrainEditor.GetEventObject("tree"));
    }

    private static int TileAt(int x, int y, int z)
    {
        var (fromPond, fromTree) = (
            Vector2.Distance(new Vector2(x, z), new Vector2(5, 13)),
            Vector3.Distance(new Vector3(x, y, z), new Vector3(15, 6, 14))
        );
        // The first match wins. The trunk must come before the leaves: at x 15, y 4, z 14 the
        // distance to the crown's middle is 2, which would make it leaves.
        return y switch
        {
            0 => Sand,
            1 => fromPond < 3 ? Water
            : fromPond < 4 || x == 10 ? Sand
            : Grass,
            _ when x == 15 && z == 14 && y < 5 => Wood,
            _ when fromTree < 2.4f => Leaves,
            2 when (x * 7 + z * 5) % 23 == 0 && x != 10 && fromPond > 4 => Flower,
            _ => 0,
        };
    }
}
