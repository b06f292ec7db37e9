namespace Hubbub.Game.Voxel;

/// <summary>Lights whole columns of chunks at once, after their blocks were laid.</summary>
internal sealed class ChunkSunLightComputer(Map map, SunLightComputer flood)
{
    public void LightAll()
    {
        var (min, max) = (map.chunks.min, map.chunks.max);
        for (var cz = min.z; cz < max.z; cz++)
        for (var cx = min.x; cx < max.x; cx++)
            ComputeRays(cx, cz);

        for (var cz = min.z; cz < max.z; cz++)
        for (var cx = min.x; cx < max.x; cx++)
            Scatter(cx, cz);
    }

    /// <summary>Finds where the sun ends in each column, and puts everything below into the dark.</summary>
    private void ComputeRays(int cx, int cz)
    {
        var sun = map.sunLightmap;
        var (x0, z0) = (cx << Chunk.SIZE_X_BITS, cz << Chunk.SIZE_Z_BITS);
        for (var z = z0; z < z0 + Chunk.SIZE_Z; z++)
        for (var x = x0; x < x0 + Chunk.SIZE_X; x++)
            flood.ComputeRayAtPosition(x, z);

        var heights = sun.rays.GetChunkInstance(cx, cz).chunk;
        for (int bottom = 0, top = heights.Max(); bottom < top; bottom += Chunk.SIZE_Y)
        {
            var lights = sun.lights.GetChunkInstance(Chunk.ToChunkPosition(x0, bottom, z0)).chunk;
            for (var i = 0; i < lights.Length; i++)
            {
                var height = heights[i >> Chunk.SIZE_X_BITS + Chunk.SIZE_Y_BITS << Chunk.SIZE_X_BITS | i & Chunk.SIZE_X - 1];
                var y = bottom + (i >> Chunk.SIZE_X_BITS & Chunk.SIZE_Y - 1);
                lights[i] = (byte)(y < height ? 0 : LightMap.MAX_LIGHT);
            }
        }
    }

    /// <summary>Lets the sun flow from the lit cells of a column into the shade beside and below them.</summary>
    private void Scatter(int cx, int cz)
    {
        var (x0, z0) = (cx << Chunk.SIZE_X_BITS, cz << Chunk.SIZE_Z_BITS);
        for (var z = z0; z < z0 + Chunk.SIZE_Z; z++)
        for (var x = x0; x < x0 + Chunk.SIZE_X; x++)
        {
            var bottom = map.sunLightmap.GetSunHeight(x, z);
            var top = Math.Max(bottom + 1, ComputeMaxY(x, z)); // above it there is sun on all sides
            for (var y = bottom; y < top; y++) flood.AddSource(new Vector3i(x, y, z));
        }
        flood.Scatter();
    }

    /// <summary>The greatest sun height of a column and the four beside it.</summary>
    private int ComputeMaxY(int x, int z)
    {
        var sun = map.sunLightmap;
        return Math.Max(sun.GetSunHeight(x, z), Math.Max(
            Math.Max(sun.GetSunHeight(x - 1, z), sun.GetSunHeight(x + 1, z)),
            Math.Max(sun.GetSunHeight(x, z - 1), sun.GetSunHeight(x, z + 1))));
    }
}
