using System.Collections;

namespace Hubbub.Game.Core;

/// <summary>
/// A list for few changes and many walks: each change makes a new array, so a walk needs no lock and sees the list as it was at its start.
/// </summary>
public sealed class CopyOnWriteArrayList<T> : IList<T>
{
    private readonly Lock _writing = new();
    private volatile T[] list = [];

    public int Count => list.Length;
    public bool IsReadOnly => false;

    public T this[int index]
    {
        get => Get(index);
        set => Set(index, value);
    }

    /// <summary>The list as it is now. The array never changes, and must not be changed.</summary>
    public T[] AsArray() => list;

    public T Get(int index) => list[index];

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int IndexOf(T item) => Array.IndexOf(list, item);

    public void CopyTo(T[] array, int arrayIndex) => list.CopyTo(array, arrayIndex);

    public void Add(T item)
    {
        lock (_writing)
            list = [.. list, item];
    }

    public void Add(int index, T item)
    {
        lock (_writing)
            list = [.. list[..index], item, .. list[index..]];
    }

    /// <summary>Returns the item that stood there.</summary>
    public T Set(int index, T item)
    {
        lock (_writing)
        {
            var old = list[index];
            list = [.. list[..index], item, .. list[(index + 1)..]];
            return old;
        }
    }

    public bool Remove(T item)
    {
        lock (_writing)
        {
            var index = IndexOf(item);
            if (index >= 0)
                RemoveAt(index);
            return index >= 0;
        }
    }

    /// <summary>Returns the item that stood there.</summary>
    public T RemoveAt(int index)
    {
        lock (_writing)
        {
            var old = list[index];
            list = [.. list[..index], .. list[(index + 1)..]];
            return old;
        }
    }

    public void Clear()
    {
        lock (_writing)
            list = [];
    }

    public IEnumerator<T> GetEnumerator()
    {
        foreach (var item in list)
            yield return item;
    }

    void IList<T>.Insert(int index, T item) => Add(index, item);

    void IList<T>.RemoveAt(int index) => RemoveAt(index);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
