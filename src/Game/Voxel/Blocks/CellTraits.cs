namespace Hubbub.Game.Voxel;

/// <summary>What its neighbours need to know of a cell, in one byte that light and meshes can read in bulk.</summary>
[Flags]
internal enum CellTraits : byte
{
    None = 0,
    Occupied = 1,

    /// <summary>Empty, or a transparent block.</summary>
    PassesLight = 2,

    /// <summary>A full cube that nobody sees through: it hides the faces that touch it.</summary>
    OpaqueCube = 4,

    /// <summary>A full cube that one sees through: panes that touch become one.</summary>
    ClearCube = 8,
    Cactus = 16,
    Fluid = 32,
}
