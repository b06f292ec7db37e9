namespace Hubbub.Game.Voxel;

internal static class FluidBuilder
{
    /// <summary>Where the surface lies: a little below the top of its cell, so that one sees the bank.</summary>
    private const float Surface = 0.5f - 1 / 8f;

    /// <summary>Through what does not fill its cell, such as a flower, one sees the water.</summary>
    private const CellTraits Full = CellTraits.OpaqueCube | CellTraits.ClearCube;

    public static void Build(Fluid fluid, in CellView cell, MeshBuilder mesh)
    {
        var top = TopBelow(cell.Beyond(CubeFace.Top));
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var face = CubeFace.Front; face <= CubeFace.Bottom; face++)
        {
            var beyond = cell.Beyond(face);
            var bottom = -0.5f;
            if (face == CubeFace.Top)
            {
                if (top > Surface)
                    continue; // only more water hides the surface: a bridge does not touch it
            }
            else if ((beyond & Full) != 0)
                continue;
            else if ((beyond & CellTraits.Fluid) != 0)
            {
                // A waterfall is seen down to the surface of its pool.
                bottom = face == CubeFace.Bottom ? top : TopBelow(cell.Above(face));
                if (bottom >= top)
                    continue;
            }
            CubeBuilder.Corners(face).CopyTo(corners);
            foreach (ref var corner in corners)
                corner.Y = Math.Clamp(corner.Y, bottom, top);
            mesh.AddFace(cell, face, corners, fluid.atlasId, fluid.face);
        }
    }

    private static float TopBelow(CellTraits above) => (above & CellTraits.Fluid) != 0 ? 0.5f : Surface;
}
