namespace Hubbub.Game.Voxel;

/// <summary>
/// The block world: an unbounded grid of cells in chunks, with its light. The centre of cell (x, y, z) lies at (x, y, z);
/// below y = 0 there is nothing.
/// </summary>
public sealed class Map : Component
{
    /// <summary>How far the world reaches, in chunks: one cell at the end of the numbers would fill the memory with empty table.</summary>
    private const int Reach = 64;

    private readonly List<Chunk> _changed = [];
    private readonly LightComputer _lightComputer;
    private readonly SunLightComputer _sunLightComputer;
    private readonly ChunkSunLightComputer _columnLight;
    private readonly ChunkRebuilder _rebuilder = new();

    public Map()
    {
        _lightComputer = new LightComputer(this);
        _sunLightComputer = new SunLightComputer(this);
        _columnLight = new ChunkSunLightComputer(this, _sunLightComputer);
    }

    public BlockSet blockSet = null!;
    public List3D<Chunk> chunks { get; private set; } = new();
    public SunLightMap sunLightmap { get; private set; } = new();
    public LightMap lightmap { get; private set; } = new();

    protected override void OnCreate() =>
        blockSet ??= Host.Current.Objects.FindFirst<BlockSet>()
            ?? throw new InvalidOperationException("A block map needs a block set in one of the loaded scenes.");

    /// <summary>Whatever changed since the last frame is built once, however often it changed.</summary>
    protected override void OnLateUpdate()
    {
        if (_changed.Count == 0)
            return;
        _rebuilder.Run(_changed);
        _changed.Clear();
    }

    public BlockData GetBlock(int x, int y, int z) => Chunk.Unpack(blockSet, GetCell(x, y, z));

    public BlockData GetBlock(Vector3i pos) => GetBlock(pos.x, pos.y, pos.z);

    /// <summary>Stores a block and nothing else: no mesh, no light.</summary>
    public void SetBlock(BlockData blockData, Vector3i pos) =>
        GetChunkInstance(Chunk.ToChunkPosition(pos))?.SetBlock(blockData, Chunk.ToLocalPosition(pos));

    public void SetBlock(BlockData blockData, int x, int y, int z) => SetBlock(blockData, new Vector3i(x, y, z));

    public void SetBlock(Block? block, Vector3i pos) => SetBlock(new BlockData(block), pos);

    /// <summary>Stores a block and has what it touches drawn again, relit when asked.</summary>
    public void SetBlockAndRecompute(BlockData blockData, Vector3i pos, bool recompute)
    {
        SetBlock(blockData, pos);
        // The edges and corners of a face look different beside cells that touch it only diagonally.
        var (from, to) = (Chunk.ToChunkPosition(pos - Vector3i.one), Chunk.ToChunkPosition(pos + Vector3i.one));
        for (var z = from.z; z <= to.z; z++)
        for (var y = from.y; y <= to.y; y++)
        for (var x = from.x; x <= to.x; x++)
            SetDirty(new Vector3i(x, y, z));
        if (recompute)
            RecomputeLightAtPosition(pos);
    }

    public void RecomputeLightAtPosition(Vector3i pos)
    {
        if (GetChunk(Chunk.ToChunkPosition(pos)) == null)
            return;
        _sunLightComputer.RecomputeLightAtPosition(pos);
        _lightComputer.RecomputeLightAtPosition(pos);
    }

    /// <summary>Lights everything anew, after blocks were stored without it.</summary>
    /// <param name="columnMap">In a world that grows: the sun spreads only from the columns that are built.</param>
    public void Relight(ColumnMap? columnMap = null)
    {
        sunLightmap = new SunLightMap();
        lightmap = new LightMap();
        _columnLight.LightAll(columnMap);
        _lightComputer.LightAll();
    }

    /// <summary>Has every chunk drawn again.</summary>
    public void Recompute()
    {
        foreach (var chunk in chunks)
            SetDirty(chunk);
    }

    public void SetDirty(Vector3i chunkPos) => SetDirty(GetChunk(chunkPos));

    public void SetDirty(Chunk? chunk)
    {
        if (chunk == null || chunk.dirty)
            return;
        if (!chunk.lightDirty)
            _changed.Add(chunk);
        chunk.dirty = true;
    }

    internal void SetLightDirty(Chunk? chunk)
    {
        if (chunk == null || chunk.dirty || chunk.lightDirty)
            return;
        _changed.Add(chunk);
        chunk.lightDirty = true;
    }

    public Chunk? GetChunk(Vector3i chunkPos) => chunks.SafeGet(chunkPos);

    /// <summary>The chunk, made when it is missing; none below the world and far away.</summary>
    public Chunk? GetChunkInstance(Vector3i chunkPos)
    {
        if (GetChunk(chunkPos) is { } present)
            return present;
        if (chunkPos.y is < 0 or >= Reach || chunkPos.x is < -Reach or >= Reach || chunkPos.z is < -Reach or >= Reach)
            return null;
        var chunk = new Chunk(this, chunkPos);
        chunks.AddOrReplace(chunk, chunkPos);
        Debug.Log($"Chunk created for ({chunkPos.x}, {chunkPos.y}, {chunkPos.z})");
        return chunk;
    }

    /// <summary>The height of the highest block of a column, 0 when it has none.</summary>
    public int GetMaxY(int x, int z)
    {
        for (var cy = chunks.max.y - 1; cy >= 0; cy--)
        {
            if (chunks.SafeGet(x >> Chunk.SIZE_X_BITS, cy, z >> Chunk.SIZE_Z_BITS) is not { BlockCount: > 0 } chunk)
                continue;
            for (var y = Chunk.SIZE_Y - 1; y >= 0; y--)
                if (chunk.Cells[Chunk.LocalIndex(x, y, z)] != 0)
                    return (cy << Chunk.SIZE_Y_BITS) + y;
        }
        return 0;
    }

    /// <summary>Empties the world, its light too.</summary>
    public void ClearChunks()
    {
        foreach (var chunk in chunks)
            chunk?.Destroy();
        chunks = new List3D<Chunk>();
        sunLightmap = new SunLightMap();
        lightmap = new LightMap();
        _changed.Clear();
    }

    internal int GetCell(int x, int y, int z) =>
        chunks.SafeGet(x >> Chunk.SIZE_X_BITS, y >> Chunk.SIZE_Y_BITS, z >> Chunk.SIZE_Z_BITS) is { } chunk
            ? chunk.Cells[Chunk.LocalIndex(x, y, z)]
            : 0;

    internal CellTraits GetTraits(Vector3i cell) => blockSet.Traits[GetCell(cell.x, cell.y, cell.z) >> 2];
}
