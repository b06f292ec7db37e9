using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>
/// Soft shading: the colour of a corner is the mean light of the cells that touch it in front of its face.
/// Red, green and blue carry the lamps, alpha the sun.
/// </summary>
internal static class CornerLight
{
    /// <summary>
    /// For each corner of each face, the way to: the cell before the face, its two neighbours at the corner, the one between them.
    /// </summary>
    private static readonly int[] Samples = FindSamples();

    public static int Step(CubeFace face) =>
        face switch
        {
            CubeFace.Front => ChunkSurroundings.StepZ,
            CubeFace.Back => -ChunkSurroundings.StepZ,
            CubeFace.Right => ChunkSurroundings.StepX,
            CubeFace.Left => -ChunkSurroundings.StepX,
            CubeFace.Top => ChunkSurroundings.StepY,
            _ => -ChunkSurroundings.StepY,
        };

    /// <summary>The light in a cell itself.</summary>
    public static Vector4 GetBlockColor(ChunkSurroundings around, int cell) => Color(around.Light[cell], 1f / LightMap.MAX_LIGHT);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Vector4 GetVertexColor(ChunkSurroundings around, int cell, CubeFace face, int corner)
    {
        var samples = Samples.AsSpan(((int)face * 4 + corner) * 4, 4);
        int before = cell + samples[0],
            side = cell + samples[1],
            otherSide = cell + samples[2],
            between = cell + samples[3];

        var light = around.Light[before] + around.Light[side] + around.Light[otherSide];
        // Two blocked sides hide the cell between them.
        return ((around.Traits[side] | around.Traits[otherSide]) & CellTraits.PassesLight) != 0
            ? Color(light + around.Light[between], 1f / (4 * LightMap.MAX_LIGHT))
            : Color(light, 1f / (3 * LightMap.MAX_LIGHT));
    }

    private static Vector4 Color(int light, float scale)
    {
        var lamps = (light & 0xFF) * scale;
        return new Vector4(lamps, lamps, lamps, (light >> 8) * scale);
    }

    private static int[] FindSamples()
    {
        var samples = new int[6 * 4 * 4];
        for (var i = 0; i < samples.Length; i += 4)
        {
            var face = (CubeFace)(i / 16);
            var corner = CubeBuilder.Corners(face)[i / 4 % 4];
            var x = MathF.Sign(corner.X) * ChunkSurroundings.StepX;
            var y = MathF.Sign(corner.Y) * ChunkSurroundings.StepY;
            var z = MathF.Sign(corner.Z) * ChunkSurroundings.StepZ;
            var (before, side, otherSide) = face switch
            {
                CubeFace.Top or CubeFace.Bottom => (y, x, z),
                CubeFace.Right or CubeFace.Left => (x, y, z),
                _ => (z, x, y),
            };
            (samples[i], samples[i + 1], samples[i + 2], samples[i + 3]) = (before, before + side, before + otherSide, x + y + z);
        }
        return samples;
    }
}
