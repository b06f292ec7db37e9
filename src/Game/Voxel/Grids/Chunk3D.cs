namespace Hubbub.Game.Voxel;

/// <summary>A cube of 16 x 16 x 16 cells; x varies fastest, then y, then z.</summary>
public sealed class Chunk3D<T>
{
    public readonly T?[] chunk = new T?[Chunk.Volume];

    public T? Get(int x, int y, int z) => chunk[Chunk.Index(x, y, z)];

    public T? Get(Vector3i cell) => Get(cell.x, cell.y, cell.z);

    public void Set(T? value, int x, int y, int z) => chunk[Chunk.Index(x, y, z)] = value;

    public void Set(T? value, Vector3i cell) => Set(value, cell.x, cell.y, cell.z);
}
