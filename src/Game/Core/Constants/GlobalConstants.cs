namespace Hubbub.Game.Core;

/// <summary>How tiles and directions are numbered.</summary>
public static class GlobalConstants
{
    public const int TILE_SIZE = 1;
    public const float MAGIC = 0;
    public const float TILE_SIZE_MAGIC = TILE_SIZE + MAGIC;
    public const int TILESET_COLS = 8;
    public const int TILESET_SIZE = 8;

    /// <summary>Autotiles come first: seven, each in all shapes that its neighbours can ask for.</summary>
    private const int AutotileCount = 7,
        AutotileShapes = 48,
        LastAutotile = AutotileCount * AutotileShapes;

    /// <summary>0 ahead (+z), 1 right, 2 back, 3 left; -1 for no direction along the ground.</summary>
    public static int GetDirectionInt(Vector3 direction) =>
        direction switch
        {
            { Z: > 0 } => 0,
            { X: > 0 } => 1,
            { Z: < 0 } => 2,
            { X: < 0 } => 3,
            _ => -1,
        };

    /// <summary>From two bits for each axis: the first means +1, the second -1 and wins.</summary>
    public static Vector3 GetDirectionFromInt(int direction)
    {
        return new Vector3(Axis(0), Axis(2), Axis(4));

        int Axis(int bit) => (direction >> bit & 2) != 0 ? -1 : direction >> bit & 1;
    }

    public static bool IsAutotile(int tileID) => tileID is > 0 and <= LastAutotile;

    /// <summary>Which of the autotiles a tile belongs to, from 1; 0 for an ordinary one.</summary>
    public static int GetAutotileID(int tileID) => IsAutotile(tileID) ? (tileID - 1) / AutotileShapes + 1 : 0;

    /// <summary>The shape within its autotile.</summary>
    public static int GetTileOfAutotileID(int tileID) => IsAutotile(tileID) ? (tileID - 1) % AutotileShapes : 0;

    /// <summary>The place in the tileset: the autotiles take one place each, the ordinary tiles follow.</summary>
    public static int GetTilesetTileID(int id) => id > LastAutotile ? id - LastAutotile + AutotileCount : GetAutotileID(id);
}
