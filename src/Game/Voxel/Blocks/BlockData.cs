namespace Hubbub.Game.Voxel;

/// <summary>What one cell holds: a kind of block and where it faces, or nothing.</summary>
public readonly record struct BlockData(Block? block, BlockDirection direction = BlockDirection.Z_PLUS)
{
    public bool IsEmpty() => block == null;

    /// <summary>Whether light passes.</summary>
    public bool IsAlpha() => block == null || block.alpha;

    public int GetLight() => block?.light ?? 0;

    public bool IsSolid() => block != null && block.IsSolid();

    public bool IsFluid() => block is Fluid;
}
