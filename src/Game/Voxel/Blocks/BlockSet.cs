using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>The kinds of blocks a scene can show; a block's place in the list is the id of its tile.</summary>
public sealed class BlockSet : Component
{
    /// <summary>The highest tile id that gets a block: the list is as long as the highest id.</summary>
    public const int MaxId = ushort.MaxValue;

    private readonly List<Block?> _blocks = [];
    private CellTraits[] _traits = [CellTraits.PassesLight];

    /// <summary>Atlas i is drawn as sub-mesh i of every chunk.</summary>
    public Atlas[] atlases = [];

    public IReadOnlyList<Block?> blockSet => _blocks;

    /// <summary>What neighbours need to know of a cell, by block id + 1; 0 is the empty cell.</summary>
    internal ReadOnlySpan<CellTraits> Traits => _traits;

    protected override void OnCreate()
    {
        foreach (var atlas in atlases)
            atlas.Load();
        Build(ResourceManager.Get().tiles.Values);
    }

    /// <summary>Makes the blocks of a tile table. A row that cannot have one is skipped with a warning.</summary>
    public void Build(IEnumerable<ResourceTile> tiles)
    {
        _blocks.Clear();
        foreach (var tile in tiles)
        {
            if (tile.id is < 0 or > MaxId)
                Log.Warning($"Tile {tile.id} gets no block: ids run from 0 to {MaxId}.");
            else if (tile.atlas < 0 || tile.atlas >= atlases.Length)
                Log.Warning($"Tile {tile.id} gets no block: there is no atlas {tile.atlas}.");
            else if (BlockFactory.Make(tile, atlases[tile.atlas]) is { } block)
                Place(block, tile.id);
        }
    }

    public Block? GetBlock(int index) => (uint)index < (uint)_blocks.Count ? _blocks[index] : null;

    public Block? GetBlock(string name) => _blocks.Find(block => block?.name == name);

    public Block[] GetBlocks(string name) => [.. _blocks.OfType<Block>().Where(block => block.name == name)];

    public int GetCount() => _blocks.Count;

    /// <summary>Appends a block and returns its id.</summary>
    public int Add(Block block)
    {
        Place(block, _blocks.Count);
        return block.blockId;
    }

    /// <summary>Later blocks move down by one, and their ids with them: it is for a set that no map uses yet.</summary>
    public void Remove(int index)
    {
        if ((uint)index >= (uint)_blocks.Count)
            return;
        _blocks.RemoveAt(index);
        _traits.AsSpan(index + 1).Fill(CellTraits.PassesLight);
        for (var id = index; id < _blocks.Count; id++)
            if (_blocks[id] is { } block)
                Place(block, id);
    }

    /// <summary>The materials of the first so many sub-meshes.</summary>
    public Material[] GetMaterials(int count) => Array.ConvertAll(atlases[..count], atlas => atlas.material);

    public static Rect ScaleRect(Rect rect, float xScale, float yScale) =>
        new(rect.X * xScale, rect.Y * yScale, rect.Width * xScale, rect.Height * yScale);

    private void Place(Block block, int id)
    {
        while (_blocks.Count <= id)
            _blocks.Add(null);
        if (_traits.Length <= id + 1)
        {
            var known = _traits.Length;
            Array.Resize(ref _traits, Math.Max(id + 2, known * 2));
            _traits.AsSpan(known).Fill(CellTraits.PassesLight);
        }
        _blocks[id] = block;
        block.Init(this, id);
        _traits[id + 1] = block.Traits;
    }
}
