namespace Hubbub.Game.Voxel;

/// <summary>
/// A dense table whose bounds may start anywhere, also below zero, and grow to take in what is added.
/// Elements lie in the order x, then y, then z; x varies fastest.
/// </summary>
public sealed class List3D<T>
{
    public T?[] list { get; private set; }
    public Vector3i min { get; private set; }

    /// <summary>The first cell past the bounds.</summary>
    public Vector3i max { get; private set; }

    public List3D() => list = [];

    public List3D(Vector3i min, Vector3i max)
    {
        (this.min, this.max) = (min, max);
        list = NewList(min, max);
    }

    public Vector3i GetSize() => max - min;

    public bool IsCorrectIndex(int x, int y, int z) => x >= min.x && x < max.x && y >= min.y && y < max.y && z >= min.z && z < max.z;

    public bool IsCorrectIndex(Vector3i pos) => IsCorrectIndex(pos.x, pos.y, pos.z);

    public T? Get(int x, int y, int z) => list[Index(x, y, z)];

    public T? Get(Vector3i pos) => Get(pos.x, pos.y, pos.z);

    public void Set(T? value, int x, int y, int z) => list[Index(x, y, z)] = value;

    public void Set(T? value, Vector3i pos) => Set(value, pos.x, pos.y, pos.z);

    public T? SafeGet(int x, int y, int z) => IsCorrectIndex(x, y, z) ? list[Offset(x, y, z)] : default;

    public T? SafeGet(Vector3i pos) => SafeGet(pos.x, pos.y, pos.z);

    public void AddOrReplace(T? value, int x, int y, int z) => AddOrReplace(value, new Vector3i(x, y, z));

    public void AddOrReplace(T? value, Vector3i pos)
    {
        if (!IsCorrectIndex(pos))
            Resize(Vector3i.Min(min, pos), Vector3i.Max(max, pos + Vector3i.one));
        Set(value, pos);
    }

    /// <summary>The object at a place, made when there is none yet.</summary>
    public T GetInstance(Vector3i pos, Func<T>? make = null)
    {
        if (SafeGet(pos) is { } present)
            return present;
        var made = make == null ? Activator.CreateInstance<T>() : make();
        AddOrReplace(made, pos);
        return made;
    }

    /// <summary>Moves the bounds, which must still hold every element.</summary>
    public void Resize(Vector3i newMin, Vector3i newMax)
    {
        var (oldList, oldMin, oldMax) = (list, min, max);
        list = NewList(newMin, newMax);
        (min, max) = (newMin, newMax);
        if (oldList.Length == 0)
            return;

        var (width, read) = (oldMax.x - oldMin.x, 0);
        for (var z = oldMin.z; z < oldMax.z; z++)
        for (var y = oldMin.y; y < oldMax.y; y++, read += width)
            Array.Copy(oldList, read, list, Index(oldMin.x, y, z), width);
    }

    /// <summary>Every element in storage order, empty ones included.</summary>
    public Span<T?>.Enumerator GetEnumerator() => list.AsSpan().GetEnumerator();

    private static T?[] NewList(Vector3i min, Vector3i max)
    {
        var size = max - min;
        return new T?[checked(size.x * size.y * size.z)];
    }

    private int Offset(int x, int y, int z) => ((z - min.z) * (max.y - min.y) + (y - min.y)) * (max.x - min.x) + (x - min.x);

    private int Index(int x, int y, int z) =>
        IsCorrectIndex(x, y, z)
            ? Offset(x, y, z)
            : throw new ArgumentOutOfRangeException(nameof(x), $"({x} {y} {z}) lies outside {min} to {max}.");
}
