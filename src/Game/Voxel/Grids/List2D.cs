namespace Hubbub.Game.Voxel;

/// <summary>
/// A dense table whose bounds may start anywhere, also below zero, and grow to take in what is added.
/// Cell (x, y) lies at (y - min.y) * width + (x - min.x).
/// </summary>
public sealed class List2D<T>
{
    public T?[] list { get; private set; } = [];
    public Vector2i min { get; private set; }

    /// <summary>The first cell past the bounds.</summary>
    public Vector2i max { get; private set; }

    public Vector2i GetSize() => max - min;

    public bool IsCorrectIndex(int x, int y) => x >= min.x && x < max.x && y >= min.y && y < max.y;

    public bool IsCorrectIndex(Vector2i pos) => IsCorrectIndex(pos.x, pos.y);

    public T? Get(int x, int y) => list[Index(x, y)];

    public T? Get(Vector2i pos) => Get(pos.x, pos.y);

    public void Set(T? value, int x, int y) => list[Index(x, y)] = value;

    public void Set(T? value, Vector2i pos) => Set(value, pos.x, pos.y);

    public T? SafeGet(int x, int y) => IsCorrectIndex(x, y) ? list[(y - min.y) * (max.x - min.x) + (x - min.x)] : default;

    public T? SafeGet(Vector2i pos) => SafeGet(pos.x, pos.y);

    public void AddOrReplace(T? value, int x, int y) => AddOrReplace(value, new Vector2i(x, y));

    public void AddOrReplace(T? value, Vector2i pos)
    {
        if (!IsCorrectIndex(pos))
            Resize(Vector2i.Min(min, pos), Vector2i.Max(max, pos + Vector2i.one));
        Set(value, pos);
    }

    /// <summary>The object at a place, made when there is none yet.</summary>
    public T GetInstance(Vector2i pos, Func<T>? make = null)
    {
        if (SafeGet(pos) is { } present)
            return present;
        var made = make == null ? Activator.CreateInstance<T>() : make();
        AddOrReplace(made, pos);
        return made;
    }

    /// <summary>Moves the bounds, which must still hold every element.</summary>
    public void Resize(Vector2i newMin, Vector2i newMax)
    {
        var (oldList, oldMin, oldMax) = (list, min, max);
        var size = newMax - newMin;
        list = new T?[checked(size.x * size.y)];
        (min, max) = (newMin, newMax);
        if (oldList.Length == 0)
            return;

        var width = oldMax.x - oldMin.x;
        for (var y = oldMin.y; y < oldMax.y; y++)
            Array.Copy(oldList, (y - oldMin.y) * width, list, Index(oldMin.x, y), width);
    }

    private int Index(int x, int y) =>
        IsCorrectIndex(x, y)
            ? (y - min.y) * (max.x - min.x) + (x - min.x)
            : throw new ArgumentOutOfRangeException(nameof(x), $"({x} {y}) lies outside {min} to {max}.");
}
