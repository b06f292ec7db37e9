/*
 * Splits a cell's coordinates into a piece position, by shifting, and a place within the piece, by
 * masking. The shift rounds down, so negative cells work too: x = -1 lies in piece -1 at local 15.
 */
namespace Hubbub.Game.Voxel;

/// <summary>An unbounded map of columns. Pieces appear with the first write; elsewhere it reads the default value.</summary>
public sealed class Map2D<T>(T? defaultValue = default)
{
    public readonly List2D<Chunk2D<T>> chunks = new();
    public readonly T? defaultValue = defaultValue;

    /// <summary>
    /// Filling the whole piece keeps the other 255 columns reading the default after the first
    /// write to one of them.
    /// </summary>
    private readonly Func<Chunk2D<T>> _newPiece = () =>
    {
        var piece = new Chunk2D<T>();
        Array.Fill(piece.chunk, defaultValue);
        return piece;
    };

    public T? Get(int x, int z) =>
        GetChunk(x >> Chunk.SIZE_X_BITS, z >> Chunk.SIZE_Z_BITS) is { } piece
            ? piece.Get(x & Chunk.SIZE_X - 1, z & Chunk.SIZE_Z - 1)
            : defaultValue;

    public void Set(T? value, int x, int z) =>
        GetChunkInstance(x >> Chunk.SIZE_X_BITS, z >> Chunk.SIZE_Z_BITS).Set(value, x & Chunk.SIZE_X - 1, z & Chunk.SIZE_Z - 1);

    public Chunk2D<T>? GetChunk(int cx, int cz) => chunks.SafeGet(cx, cz);

    public Chunk2D<T> GetChunkInstance(int cx, int cz) => chunks.GetInstance(new Vector2i(cx, cz), _newPiece);
}
