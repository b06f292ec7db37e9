/*
 * Draws a block as two upright quads across the diagonals of its cell, whatever its neighbours
 * are. Each quad has four vertices in a row, which ChunkBuilder relies on when it turns them into
 * obstacles.
 */
namespace Hubbub.Game.Voxel;

internal static class CrossBuilder
{
    private static readonly Vector3[] Corners =
    [
        new(-0.5f, -0.5f, -0.5f),
        new(-0.5f, 0.5f, -0.5f),
        new(0.5f, 0.5f, 0.5f),
        new(0.5f, -0.5f, 0.5f),
        new(-0.5f, -0.5f, 0.5f),
        new(-0.5f, 0.5f, 0.5f),
        new(0.5f, 0.5f, -0.5f),
        new(0.5f, -0.5f, -0.5f),
    ];

    private static readonly Vector3[] Normals = [new(-0.7f, 0, 0.7f), new(0.7f, 0, 0.7f)];

    /// <summary>Both quads from both sides.</summary>
    private static readonly int[] Indices = [2, 1, 0, 3, 2, 0, 0, 2, 3, 0, 1, 2, 6, 5, 4, 7, 6, 4, 4, 6, 7, 4, 5, 6];

    public static void Build(Cross cross, in CellView cell, MeshBuilder mesh)
    {
        if (!mesh.OnlyLight)
        {
            // The vertex count is the index of the first new corner, so this must come before the
            // vertices are added.
            BuildUtils.AddIndices(mesh.GetIndices(cross.atlasId), Indices, mesh.vertices.Count);
            BuildUtils.AddVertices(mesh.vertices, Corners, cell.Center);
            foreach (var normal in Normals)
            {
                BuildUtils.AddFour(mesh.normals, normal);
                BuildUtils.AddFaceUV(mesh.uv, cross.face);
                BuildUtils.AddFour(mesh.details, 0);
            }
        }
        // Both kinds of build need these: one colour for each of the eight vertices, or the
        // colours of later blocks would shift.
        BuildUtils.AddFour(mesh.colors, cell.OwnLight);
        BuildUtils.AddFour(mesh.colors, cell.OwnLight);
    }
}
