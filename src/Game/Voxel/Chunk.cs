namespace Hubbub.Game.Voxel;

/// <summary>A cube of 16 x 16 x 16 cells of a map.</summary>
public sealed class Chunk(Map map, Vector3i position)
{
    public const int SIZE_X_BITS = 4,
        SIZE_Y_BITS = 4,
        SIZE_Z_BITS = 4;
    public const int SIZE_X = 1 << SIZE_X_BITS,
        SIZE_Y = 1 << SIZE_Y_BITS,
        SIZE_Z = 1 << SIZE_Z_BITS;
    internal const int Volume = SIZE_X * SIZE_Y * SIZE_Z;

    /// <summary>
    /// 0 when empty, else (block id + 1) times four plus facing; x fastest, then y, then z. Four bytes a cell and no references: a town
    /// stays small enough for the processor's caches and costs the garbage collector nothing.
    /// </summary>
    internal readonly int[] Cells = new int[Volume];

    public readonly Map map = map;
    public readonly Vector3i position = position;

    /// <summary>None before there is something to see.</summary>
    public ChunkRenderer? chunkRenderer { get; private set; }

    /// <summary>How many cells hold a block.</summary>
    public int BlockCount { get; internal set; }

    /// <summary>The whole mesh must be built again.</summary>
    public bool dirty { get; internal set; }

    /// <summary>Only the colours must be computed again.</summary>
    public bool lightDirty { get; internal set; }

    /// <summary>The bottom layer of the world is neither drawn nor in the way.</summary>
    internal int LowestLayer => position.y == 0 ? 1 : 0;

    public BlockData GetBlock(Vector3i local) => Unpack(map.blockSet, Cells[CheckedIndex(local)]);

    public void SetBlock(BlockData blockData, Vector3i local)
    {
        ref var cell = ref Cells[CheckedIndex(local)];
        var packed = Pack(blockData);
        BlockCount += (packed == 0 ? 0 : 1) - (cell == 0 ? 0 : 1);
        cell = packed;
    }

    public ChunkRenderer GetChunkRendererInstance() => chunkRenderer ??= ChunkRenderer.CreateChunkRenderer(position, map);

    /// <summary>Puts a packed block into a cell that is still empty.</summary>
    internal void Fill(int index, int packed)
    {
        Cells[index] = packed;
        BlockCount++;
    }

    /// <summary>Shows what was built of it; it is up to date then.</summary>
    internal void Show(ChunkWorkplace built)
    {
        if (!dirty)
            chunkRenderer?.BuildLighting(built.Mesh);
        else if (chunkRenderer != null || BlockCount > 0)
            GetChunkRendererInstance().Build(built.Mesh, built.Solid);
        dirty = lightDirty = false;
    }

    internal void Destroy()
    {
        if (!chunkRenderer.IsAlive())
            return;
        chunkRenderer.GameObject.SetActive(false); // gone at once, before what comes in its place is seen
        chunkRenderer.GameObject.Destroy();
        chunkRenderer = null;
    }

    internal static int Pack(in BlockData blockData) =>
        blockData.block == null ? 0 : blockData.block.blockId + 1 << 2 | (int)blockData.direction & 3;

    internal static BlockData Unpack(BlockSet blockSet, int cell) =>
        cell == 0 ? default : new BlockData(blockSet.GetBlock((cell >> 2) - 1), (BlockDirection)(cell & 3));

    public static Vector3i ToChunkPosition(Vector3i cell) => ToChunkPosition(cell.x, cell.y, cell.z);

    public static Vector3i ToChunkPosition(int x, int y, int z) => new(x >> SIZE_X_BITS, y >> SIZE_Y_BITS, z >> SIZE_Z_BITS);

    public static Vector3i ToLocalPosition(Vector3i cell) => ToLocalPosition(cell.x, cell.y, cell.z);

    public static Vector3i ToLocalPosition(int x, int y, int z) => new(x & SIZE_X - 1, y & SIZE_Y - 1, z & SIZE_Z - 1);

    public static Vector3i ToWorldPosition(Vector3i chunkPos, Vector3i local) =>
        new((chunkPos.x << SIZE_X_BITS) + local.x, (chunkPos.y << SIZE_Y_BITS) + local.y, (chunkPos.z << SIZE_Z_BITS) + local.z);

    public static bool IsCorrectLocalPosition(Vector3i local) => IsCorrectLocalPosition(local.x, local.y, local.z);

    public static bool IsCorrectLocalPosition(int x, int y, int z) => (uint)(x | y | z) < SIZE_X;

    /// <summary>Brings a local position that left its chunk by one step into the neighbour; tells whether it had.</summary>
    public static bool FixCoords(ref Vector3i chunk, ref Vector3i local)
    {
        if (IsCorrectLocalPosition(local))
            return false;
        var cell = ToWorldPosition(chunk, local);
        chunk = ToChunkPosition(cell);
        local = ToLocalPosition(cell);
        return true;
    }

    internal static int Index(int x, int y, int z) => (z << SIZE_Y_BITS | y) << SIZE_X_BITS | x;

    internal static Vector3i FromIndex(int index) =>
        new(index & SIZE_X - 1, index >> SIZE_X_BITS & SIZE_Y - 1, index >> SIZE_X_BITS + SIZE_Y_BITS);

    /// <summary>The place of a world cell inside its chunk.</summary>
    internal static int LocalIndex(int x, int y, int z) => Index(x & SIZE_X - 1, y & SIZE_Y - 1, z & SIZE_Z - 1);

    private static int CheckedIndex(Vector3i local) =>
        IsCorrectLocalPosition(local)
            ? Index(local.x, local.y, local.z)
            : throw new ArgumentOutOfRangeException(nameof(local), $"{local} is no cell of a chunk.");
}
