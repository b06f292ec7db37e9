using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>
/// Keeps one kind of light true while cells change: takes away what came through a changed cell, then lets the light around
/// it flow back. The result is the same as lighting the whole world anew.
/// </summary>
internal abstract class LightFlood(Map map)
{
    private static readonly int[] NoCells = new int[Chunk.Volume];

    // Both lists are read from the front while they grow and keep their memory for the next change.
    private readonly List<Vector3i> _sources = [];
    private readonly List<(Vector3i Cell, int Level)> _fading = [];

    protected Map Map { get; } = map;
    protected abstract Map3D<byte> Lights { get; }

    /// <summary>What a cell has by itself, whatever its neighbours are.</summary>
    protected abstract int OwnLight(Vector3i cell);

    public void AddSource(Vector3i cell) => _sources.Add(cell);

    /// <summary>Takes a changed cell back to its own light; <see cref="Flow"/> does the rest.</summary>
    protected void Reset(Vector3i cell)
    {
        Fade(cell);
        foreach (var way in Vector3i.directions)
            _sources.Add(cell + way);
    }

    protected void Flow()
    {
        for (var i = 0; i < _fading.Count; i++)
        {
            var (cell, level) = _fading[i];
            foreach (var way in Vector3i.directions)
            {
                var next = cell + way;
                if (next.y < 0)
                    continue;
                var nextLevel = Lights.Get(next);
                if (nextLevel == 0)
                    continue;
                if (nextLevel < level)
                    Fade(next); // it may have come from here
                else
                    _sources.Add(next);
            }
        }
        _fading.Clear();
        Scatter();
    }

    /// <summary>Spreads the light of the sources as far as it reaches.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Scatter()
    {
        var ways = Vector3i.directions.AsSpan();
        for (var i = 0; i < _sources.Count; i++)
        {
            var cell = _sources[i];
            if (cell.y < 0)
                continue;

            var chunkPos = Chunk.ToChunkPosition(cell);
            var levels = Lights.GetChunk(chunkPos)?.chunk;
            var cells = Map.GetChunk(chunkPos)?.Cells ?? NoCells;
            var traits = Map.blockSet.Traits;
            var (local, index) = (Chunk.ToLocalPosition(cell), Chunk.LocalIndex(cell.x, cell.y, cell.z));

            var level = (levels?[index] ?? Lights.defaultValue) - LightComputerUtils.GetLightStep(traits[cells[index] >> 2]);
            if (level <= LightMap.MIN_LIGHT)
                continue;
            foreach (var way in ways)
            {
                var next = cell + way;
                if (levels != null && Chunk.IsCorrectLocalPosition(local + way)) // five of six neighbours share the chunk
                {
                    var at = index + Chunk.Index(way.x, way.y, way.z);
                    if (levels[at] >= level || (traits[cells[at] >> 2] & CellTraits.PassesLight) == 0)
                        continue;
                }
                else if (next.y < 0 || Lights.Get(next) >= level || (Map.GetTraits(next) & CellTraits.PassesLight) == 0)
                    continue;
                Set(next, level);
                _sources.Add(next);
            }
        }
        _sources.Clear();
    }

    /// <summary>Leaves a cell its own light only, and notes what is to follow.</summary>
    protected void Fade(Vector3i cell)
    {
        int level = Lights.Get(cell),
            own = OwnLight(cell);
        if (level != own)
            Set(cell, own);
        if (level > own)
            _fading.Add((cell, level));
        if (own > 0)
            _sources.Add(cell);
    }

    private void Set(Vector3i cell, int level)
    {
        Lights.Set((byte)level, cell);
        LightComputerUtils.SetLightDirty(Map, cell);
    }
}
