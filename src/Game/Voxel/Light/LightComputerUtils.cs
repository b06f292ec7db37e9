namespace Hubbub.Game.Voxel;

internal static class LightComputerUtils
{
    /// <summary>What light loses on its way out of a cell.</summary>
    public static int GetLightStep(CellTraits traits) =>
        (traits & CellTraits.Occupied) != 0 ? 2 * LightMap.STEP_LIGHT : LightMap.STEP_LIGHT;

    /// <summary>Has the chunks recoloured whose faces show the light of a cell: the corners of all cells around it do.</summary>
    public static void SetLightDirty(Map map, Vector3i pos)
    {
        var (from, to) = (Chunk.ToChunkPosition(pos - Vector3i.one), Chunk.ToChunkPosition(pos + Vector3i.one));
        for (var z = from.z; z <= to.z; z++)
        for (var y = from.y; y <= to.y; y++)
        for (var x = from.x; x <= to.x; x++)
            SetChunkLightDirty(map, new Vector3i(x, y, z));
    }

    public static void SetChunkLightDirty(Map map, Vector3i chunkPos) => map.SetLightDirty(map.GetChunk(chunkPos));
}
