namespace Hubbub.Game.Voxel;

/// <summary>Remembers which columns of chunks are laid, so that light stays out of those that are still to come.</summary>
public sealed class ColumnMap
{
    public sealed class ColumnChunk
    {
        public bool built;
    }

    public readonly List2D<ColumnChunk> columns = new();

    public ColumnChunk GetColumnChunk(int cx, int cz) => columns.GetInstance(new Vector2i(cx, cz), static () => new ColumnChunk());
    public void SetBuilt(int cx, int cz) => GetColumnChunk(cx, cz).built = true;
    public bool IsBuilt(int cx, int cz) => columns.SafeGet(cx, cz) is { built: true };

    /// <summary>The nearest column within the radius that is still to be laid; the first one found wins a tie.</summary>
    public Vector3i? GetClosestEmptyColumn(int cx, int cz, int rad)
    {
        var center = new Vector3i(cx, 0, cz);
        Vector3i? closest = null;
        var shortest = rad * rad + 1;
        for (var z = cz - rad; z <= cz + rad; z++)
        for (var x = cx - rad; x <= cx + rad; x++)
        {
            var column = new Vector3i(x, 0, z);
            var distance = center.DistanceSquared(column);
            if (distance >= shortest || IsBuilt(x, z)) continue;
            (closest, shortest) = (column, distance);
        }
        return closest;
    }
}
