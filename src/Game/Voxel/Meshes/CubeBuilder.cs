/*
 * Adds the uncovered faces of a full cube to the mesh, and holds the corner table from which the
 * cactus and fluid builders, CornerLight and FaceEnds take their geometry. Each face is checked
 * against its neighbour, then goes with its picture and turn to MeshBuilder.AddFace, which adds
 * light and triangles.
 */
using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

internal static class CubeBuilder
{
    /// <summary>
    /// Four corners for each face, in the order of CubeFace's values. Light samples, edge bits and
    /// picture corners all follow this order.
    /// </summary>
    private static readonly Vector3[] CubeCorners =
    [
        new(-0.5f, -0.5f, 0.5f),
        new(-0.5f, 0.5f, 0.5f),
        new(0.5f, 0.5f, 0.5f),
        new(0.5f, -0.5f, 0.5f), // front
        new(0.5f, -0.5f, -0.5f),
        new(0.5f, 0.5f, -0.5f),
        new(-0.5f, 0.5f, -0.5f),
        new(-0.5f, -0.5f, -0.5f), // back
        new(0.5f, -0.5f, 0.5f),
        new(0.5f, 0.5f, 0.5f),
        new(0.5f, 0.5f, -0.5f),
        new(0.5f, -0.5f, -0.5f), // right
        new(-0.5f, -0.5f, -0.5f),
        new(-0.5f, 0.5f, -0.5f),
        new(-0.5f, 0.5f, 0.5f),
        new(-0.5f, -0.5f, 0.5f), // left
        new(0.5f, 0.5f, -0.5f),
        new(0.5f, 0.5f, 0.5f),
        new(-0.5f, 0.5f, 0.5f),
        new(-0.5f, 0.5f, -0.5f), // top
        new(-0.5f, -0.5f, -0.5f),
        new(-0.5f, -0.5f, 0.5f),
        new(0.5f, -0.5f, 0.5f),
        new(0.5f, -0.5f, -0.5f), // bottom
    ];

    /// <summary>A face's corners around the middle of its cell, clockwise from outside.</summary>
    public static ReadOnlySpan<Vector3> Corners(CubeFace face) => CubeCorners.AsSpan((int)face * 4, 4);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Build(Cube cube, in CellView cell, MeshBuilder mesh)
    {
        // With alpha, a ClearCube neighbour hides a face too; without it, a face beside a
        // ClearCube is still drawn.
        var covers = cube.alpha ? CellTraits.OpaqueCube | CellTraits.ClearCube : CellTraits.OpaqueCube;
        for (var face = CubeFace.Front; face <= CubeFace.Bottom; face++)
        {
            if ((cell.Beyond(face) & covers) != 0)
                continue;
            // Direction 1 turns the top by 1 and the bottom by 4 - 1 & 3 = 3, the opposite way, as
            // it is seen from below.
            mesh.AddFace(cell, face, Corners(face), cube.atlasId, cube.GetFace(face, cell.Direction), Turns(face, cell.Direction));
        }
    }

    /// <summary>By how many corners the picture on top and bottom turns with the block.</summary>
    private static int Turns(CubeFace face, BlockDirection direction) =>
        face switch
        {
            CubeFace.Top => (int)direction,
            CubeFace.Bottom => 4 - (int)direction & 3,
            _ => 0,
        };
}
