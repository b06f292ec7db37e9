/*
 * Finds a cell by shifting its coordinates to a piece position and indexing into that piece;
 * reading never makes a piece, writing does. The sun's light relies on this: its default is full
 * light, so untouched sky needs no memory.
 */
namespace Hubbub.Game.Voxel;

/// <summary>An unbounded map of cells. Pieces appear with the first write; elsewhere it reads the default value.</summary>
public sealed class Map3D<T>(T? defaultValue = default)
{
    public readonly List3D<Chunk3D<T>> chunks = new();
    public readonly T? defaultValue = defaultValue;

    /// <summary>
    /// A new array holds default(T), not the map's default, so without the fill one write would
    /// change what the piece's other cells read.
    /// </summary>
    private readonly Func<Chunk3D<T>> _newPiece = () =>
    {
        var piece = new Chunk3D<T>();
        Array.Fill(piece.chunk, defaultValue);
        return piece;
    };

    public T? Get(Vector3i cell) => Get(cell.x, cell.y, cell.z);

    public T? Get(int x, int y, int z) =>
        chunks.SafeGet(x >> Chunk.SIZE_X_BITS, y >> Chunk.SIZE_Y_BITS, z >> Chunk.SIZE_Z_BITS) is { } piece
            ? piece.chunk[Chunk.LocalIndex(x, y, z)]
            : defaultValue;

    public void Set(T? value, int x, int y, int z) => Set(value, new Vector3i(x, y, z));

    /// <summary>
    /// Makes the piece even when the value equals the default.
    /// </summary>
    public void Set(T? value, Vector3i cell) =>
        GetChunkInstance(Chunk.ToChunkPosition(cell)).chunk[Chunk.LocalIndex(cell.x, cell.y, cell.z)] = value;

    public Chunk3D<T>? GetChunk(Vector3i chunkPos) => chunks.SafeGet(chunkPos);

    public Chunk3D<T> GetChunkInstance(Vector3i chunkPos) => chunks.GetInstance(chunkPos, _newPiece);
}
