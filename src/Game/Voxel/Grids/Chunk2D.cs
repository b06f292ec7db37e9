namespace Hubbub.Game.Voxel;

/// <summary>A square of 16 x 16 cells; x varies fastest.</summary>
public sealed class Chunk2D<T>
{
    public readonly T?[] chunk = new T?[Chunk.SIZE_X * Chunk.SIZE_Z];

    public T? Get(int x, int z) => chunk[z << Chunk.SIZE_X_BITS | x];

    public void Set(T? value, int x, int z) => chunk[z << Chunk.SIZE_X_BITS | x] = value;
}
