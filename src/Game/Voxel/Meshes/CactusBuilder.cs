/*
 * Adds a cactus to the mesh face by face: it copies the shared cube corners, moves the four sides
 * a little into the cell and leaves top and bottom at full size.
 */
namespace Hubbub.Game.Voxel;

internal static class CactusBuilder
{
    /// <summary>How far the sides stand from the middle.</summary>
    private const float Side = 7 / 16f;

    public static void Build(Cactus cactus, in CellView cell, MeshBuilder mesh)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var face = CubeFace.Front; face <= CubeFace.Bottom; face++)
        {
            CubeBuilder.Corners(face).CopyTo(corners);
            if (face is CubeFace.Top or CubeFace.Bottom)
            {
                if ((cell.Beyond(face) & (CellTraits.Cactus | CellTraits.OpaqueCube)) != 0)
                    continue;
            }
            else
            {
                // This is 1/16 of a cell: the front's corners go from z 0.5 to 0.4375. The gap
                // keeps a neighbour from hiding a side, so sides are drawn whatever lies beyond.
                var inwards = MeshBuilder.Normal(face) * (0.5f - Side);
                foreach (ref var corner in corners)
                    corner -= inwards;
            }
            mesh.AddFace(cell, face, corners, cactus.atlasId, cactus.GetFace(face));
        }
    }
}
