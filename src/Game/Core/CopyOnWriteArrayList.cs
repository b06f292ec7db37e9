using System.Collections;

namespace Hubbub.Game.Core;

/// <summary>
/// A list for few changes and many walks: each change makes a new array, so a walk needs no lock and sees the list as it was at its start.
/// </summary>
public sealed class CopyOnWriteArrayList<T> : IList<T>
{
    private readonly Lock _writing = new();
    private volatile T[] _items = [];

    public int Count => _items.Length;
    public bool IsReadOnly => false;

    public T this[int index]
    {
        get => _items[index];
        set => Set(index, value);
    }

    /// <summary>The list as it is now. The array never changes, and must not be changed.</summary>
    public T[] AsArray() => _items;

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int IndexOf(T item) => Array.IndexOf(_items, item);

    public void CopyTo(T[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public void Add(T item)
    {
        lock (_writing)
            _items = [.. _items, item];
    }

    public void Insert(int index, T item)
    {
        lock (_writing)
            _items = [.. _items[..index], item, .. _items[index..]];
    }

    /// <summary>Returns the item that stood there.</summary>
    public T Set(int index, T item)
    {
        lock (_writing)
        {
            var old = _items[index];
            _items = [.. _items[..index], item, .. _items[(index + 1)..]];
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

    public void RemoveAt(int index)
    {
        lock (_writing)
            _items = [.. _items[..index], .. _items[(index + 1)..]];
    }

    public void Clear()
    {
        lock (_writing)
            _items = [];
    }

    public IEnumerator<T> GetEnumerator()
    {
        foreach (var item in _items)
            yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
