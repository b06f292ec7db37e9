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

    /// <summary>
    /// Takes a changed cell back to its own light and has its neighbours shine in; <see cref="RemoveLight"/> does the rest.
    /// </summary>
    protected void UpdateLight(Vector3i cell)
    {
        Fade(cell);
        foreach (var way in Vector3i.directions)
            _sources.Add(cell + way);
    }

    /// <summary>Takes away what came through the faded cells, then spreads the light around them again.</summary>
    protected void RemoveLight()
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
    /// <param name="columnMap">In a world that grows: cells of columns that are not built yet pass nothing on.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Scatter(ColumnMap? columnMap = null)
    {
        var ways = Vector3i.directions;
        for (var i = 0; i < _sources.Count; i++)
        {
            var cell = _sources[i];
            var chunkPos = Chunk.ToChunkPosition(cell);
            if (cell.y < 0 || columnMap?.IsBuilt(chunkPos.x, chunkPos.z) == false)
                continue;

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
                    SetLight(level, next);
                }
                else if (!SetMaxLight(level, next))
                    continue;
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
            SetLight(own, cell);
        if (level > own)
            _fading.Add((cell, level));
        if (own > 0)
            _sources.Add(cell);
    }

    /// <summary>Raises a cell that light can enter. False when it stays as it is.</summary>
    private bool SetMaxLight(int level, Vector3i cell)
    {
        if (cell.y < 0 || Lights.Get(cell) >= level || (Map.GetTraits(cell) & CellTraits.PassesLight) == 0)
            return false;
        SetLight(level, cell);
        return true;
    }

    private void SetLight(int level, Vector3i cell)
    {
        Lights.Set((byte)level, cell);
        LightComputerUtils.SetLightDirty(Map, cell);
    }
}
