namespace Hubbub.Game.Voxel;

internal static class FluidBuilder
{
    public static void Build(Fluid fluid, in CellView cell, MeshBuilder mesh)
    {
        for (var face = CubeFace.Front; face <= CubeFace.Bottom; face++)
            if ((cell.Beyond(face) & CellTraits.Occupied) == 0)
                mesh.AddFace(cell, face, CubeBuilder.Corners(face), fluid.atlasId, fluid.face);
    }
}
