namespace Hubbub.Game.Voxel;

/// <summary>Which columns of chunks have been made, for worlds that grow where somebody looks.</summary>
public sealed class ColumnMap
{
    private readonly List2D<ColumnChunk> columns = new();

    /// <summary>The record of a column, made when there is none yet.</summary>
    public ColumnChunk GetColumnChunk(int cx, int cz) => columns.GetInstance(new Vector2i(cx, cz));

    public void SetBuilt(int cx, int cz) => GetColumnChunk(cx, cz).built = true;

    public bool IsBuilt(int cx, int cz) => columns.SafeGet(cx, cz) is { built: true };

    /// <summary>The nearest column within a radius that is still to be made; none when all are there.</summary>
    public Vector3i? GetClosestEmptyColumn(int cx, int cz, int rad)
    {
        var center = new Vector3i(cx, 0, cz);
        Vector3i? closest = null;
        var shortest = rad * rad;
        for (var z = cz - rad; z <= cz + rad; z++)
        for (var x = cx - rad; x <= cx + rad; x++)
        {
            var column = new Vector3i(x, 0, z);
            var distance = Vector3i.DistanceSquared(center, column);
            if (distance > shortest || distance == shortest && closest != null || IsBuilt(x, z))
                continue;
            (closest, shortest) = (column, distance);
        }
        return closest;
    }

    public sealed class ColumnChunk
    {
        public bool built { get; internal set; }
    }
}
