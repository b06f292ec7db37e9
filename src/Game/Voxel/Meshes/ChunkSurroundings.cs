using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>
/// A chunk with the one cell around it, copied side by side: a face then finds its neighbours and the light at its corners
/// with an addition, whichever chunk they belong to.
/// </summary>
internal sealed class ChunkSurroundings
{
    public const int StepX = 1,
        StepY = Chunk.SIZE_X + 2,
        StepZ = StepY * (Chunk.SIZE_Y + 2);
    private const int Volume = StepZ * (Chunk.SIZE_Z + 2);

    public readonly CellTraits[] Traits = new CellTraits[Volume];

    /// <summary>Lamp light in the low byte, sun light in the high one, so that four cells add up in one go.</summary>
    public readonly ushort[] Light = new ushort[Volume];

    /// <summary>The place of a cell of the chunk; its neighbours lie one step away.</summary>
    public static int Index(int x, int y, int z) => (z + 1) * StepZ + (y + 1) * StepY + (x + 1) * StepX;

    public void Read(Chunk chunk)
    {
        for (var z = -1; z <= 1; z++)
        for (var y = -1; y <= 1; y++)
        for (var x = -1; x <= 1; x++)
            ReadPart(chunk.map, chunk.position + new Vector3i(x, y, z), new Overlap(x), new Overlap(y), new Overlap(z));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ReadPart(Map map, Vector3i chunkPos, Overlap x, Overlap y, Overlap z)
    {
        var cells = map.GetChunk(chunkPos)?.Cells;
        var lamps = map.lightmap.lights.GetChunk(chunkPos)?.chunk;
        var sun = map.sunLightmap.lights.GetChunk(chunkPos)?.chunk;
        var traits = map.blockSet.Traits;

        for (var cz = 0; cz < z.Count; cz++)
        for (var cy = 0; cy < y.Count; cy++)
        {
            var from = Chunk.Index(x.From, y.From + cy, z.From + cz);
            var to = (z.To + cz) * StepZ + (y.To + cy) * StepY + x.To;
            for (var cx = 0; cx < x.Count; cx++)
            {
                var lamp = lamps == null ? LightMap.MIN_LIGHT : Math.Max((int)lamps[from + cx], LightMap.MIN_LIGHT);
                var sky = sun == null ? LightMap.MAX_LIGHT : Math.Max((int)sun[from + cx], LightMap.MIN_LIGHT);
                Light[to + cx] = (ushort)(lamp | sky << 8);
                Traits[to + cx] = cells == null ? CellTraits.PassesLight : traits[cells[from + cx] >> 2];
            }
        }
    }

    /// <summary>Which cells of a neighbour count along one axis, and where they go.</summary>
    private readonly struct Overlap(int side)
    {
        public readonly int From = side < 0 ? Chunk.SIZE_X - 1 : 0;
        public readonly int To =
            side < 0 ? 0
            : side == 0 ? 1
            : Chunk.SIZE_X + 1;
        public readonly int Count = side == 0 ? Chunk.SIZE_X : 1;
    }
}
