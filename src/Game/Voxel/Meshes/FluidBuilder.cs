namespace Hubbub.Game.Voxel;

internal static class FluidBuilder
{
    /// <summary>How far below the top of its cell the surface lies: one sees the bank.</summary>
    private const float Gap = 1 / 8f;

    /// <summary>Through what does not fill its cell, such as a flower, one sees the water.</summary>
    private const CellTraits Full = CellTraits.OpaqueCube | CellTraits.ClearCube;

    public static void Build(Fluid fluid, in CellView cell, MeshBuilder mesh)
    {
        var surface = (cell.Beyond(CubeFace.Top) & CellTraits.Fluid) != 0 ? 0.5f : 0.5f - Gap;
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var face = CubeFace.Front; face <= CubeFace.Bottom; face++)
        {
            var covers = face == CubeFace.Top ? CellTraits.Fluid : CellTraits.Fluid | Full; // a bridge does not touch the surface
            if ((cell.Beyond(face) & covers) != 0)
                continue;
            CubeBuilder.Corners(face).CopyTo(corners);
            foreach (ref var corner in corners)
                corner.Y = MathF.Min(corner.Y, surface);
            mesh.AddFace(cell, face, corners, fluid.atlasId, fluid.face);
        }
    }
}
