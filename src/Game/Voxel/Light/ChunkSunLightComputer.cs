using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>
/// Lights whole columns of chunks at once, after their blocks were laid. It runs over half a million cells while a player waits,
/// so the loops work on plain arrays.
/// </summary>
internal sealed class ChunkSunLightComputer(Map map, SunLightComputer flood)
{
    private const int Border = 1,
        Width = Chunk.SIZE_X + 2 * Border;

    /// <summary>The sun heights of a chunk's columns and of those around it.</summary>
    private readonly int[] _heights = new int[Width * Width];

    public void LightAll(ColumnMap? columnMap)
    {
        var (min, max) = (map.chunks.min, map.chunks.max);
        for (var cz = min.z; cz < max.z; cz++)
        for (var cx = min.x; cx < max.x; cx++)
            ComputeRays(cx, cz);

        // The open land around the map shines in from the sides.
        for (var cz = min.z - 1; cz <= max.z; cz++)
        for (var cx = min.x - 1; cx <= max.x; cx++)
            Scatter(columnMap, cx, cz);
    }

    /// <summary>Finds where the sun ends in each column, and puts everything below into the dark.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ComputeRays(int cx, int cz)
    {
        var heights = map.sunLightmap.rays.GetChunkInstance(cx, cz).chunk;
        FindHeights(heights, cx, cz);

        for (int cy = 0, top = heights.Max(); cy << Chunk.SIZE_Y_BITS < top; cy++)
        {
            var lights = map.sunLightmap.lights.GetChunkInstance(new Vector3i(cx, cy, cz)).chunk;
            for (var i = 0; i < lights.Length; i++)
                if (HeightOf(i, cy) < heights[ColumnOf(i)])
                    lights[i] = 0;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindHeights(int[] heights, int cx, int cz)
    {
        Array.Fill(heights, 1); // as for a column without blocks
        for (var cy = 0; cy < map.chunks.max.y; cy++)
        {
            if (map.GetChunk(new Vector3i(cx, cy, cz)) is not { BlockCount: > 0 } chunk)
                continue;
            for (var i = 0; i < chunk.Cells.Length; i++)
                if (chunk.Cells[i] != 0)
                    heights[ColumnOf(i)] = Math.Max(heights[ColumnOf(i)], HeightOf(i, cy) + 1);
        }
    }

    /// <summary>Lets the sun flow from the lit cells of a column into the shade beside and below them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Scatter(ColumnMap? columnMap, int cx, int cz)
    {
        var (x0, z0) = (cx << Chunk.SIZE_X_BITS, cz << Chunk.SIZE_Z_BITS);
        for (var i = 0; i < _heights.Length; i++)
            _heights[i] = map.sunLightmap.GetSunHeight(x0 + i % Width - Border, z0 + i / Width - Border);

        for (var z = 0; z < Chunk.SIZE_Z; z++)
        for (var x = 0; x < Chunk.SIZE_X; x++)
        {
            var at = (z + Border) * Width + x + Border;
            var bottom = _heights[at];
            var top = Math.Max(bottom + 1, ComputeMaxY(at)); // above it there is sun on all sides
            for (var y = bottom; y < top; y++)
                flood.AddSource(new Vector3i(x0 + x, y, z0 + z));
        }
        flood.Scatter(columnMap);
    }

    /// <summary>Where the sun ends in the columns around one, at the highest.</summary>
    private int ComputeMaxY(int at) =>
        Math.Max(Math.Max(_heights[at - 1], _heights[at + 1]), Math.Max(_heights[at - Width], _heights[at + Width]));

    private static int HeightOf(int cell, int cy) => (cy << Chunk.SIZE_Y_BITS) + (cell >> Chunk.SIZE_X_BITS & Chunk.SIZE_Y - 1);

    private static int ColumnOf(int cell) => cell >> Chunk.SIZE_X_BITS + Chunk.SIZE_Y_BITS << Chunk.SIZE_X_BITS | cell & Chunk.SIZE_X - 1;
}
