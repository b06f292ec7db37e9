using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>
/// Finds the edges at which a surface of touching blocks ends: those are round, while all blocks in between look like one. There is a
/// bit for each edge, from the one between the first and the second corner on.
/// </summary>
internal static class FaceEnds
{
    /// <summary>Touching blocks of one of these kinds have one surface.</summary>
    private const CellTraits Kinds = CellTraits.OpaqueCube | CellTraits.ClearCube | CellTraits.Cactus | CellTraits.Fluid;

    /// <summary>For each edge of each face, the way to the neighbour behind it.</summary>
    private static readonly int[] Ways = FindWays();

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static int Find(ChunkSurroundings around, int cell, CubeFace face)
    {
        var (traits, kind, before, ends) = (around.Traits, around.Traits[cell] & Kinds, CornerLight.Step(face), 0);
        var ways = Ways.AsSpan((int)face * 4, 4);
        for (var edge = 0; edge < ways.Length; edge++)
        {
            var next = cell + ways[edge];
            var goesOn = (traits[next] & kind) != 0;
            var meetsWall = kind == CellTraits.OpaqueCube && (traits[next + before] & CellTraits.OpaqueCube) != 0;
            if (!goesOn && !meetsWall)
                ends |= 1 << edge;
        }
        return ends;
    }

    private static int[] FindWays()
    {
        var ways = new int[6 * 4];
        for (var i = 0; i < ways.Length; i++)
        {
            var face = (CubeFace)(i / 4);
            var corners = CubeBuilder.Corners(face);
            var way = corners[i % 4] + corners[(i + 1) % 4] - MeshBuilder.Normal(face); // to the middle of the edge, along the face
            ways[i] = (int)way.X * ChunkSurroundings.StepX + (int)way.Y * ChunkSurroundings.StepY + (int)way.Z * ChunkSurroundings.StepZ;
        }
        return ways;
    }
}
