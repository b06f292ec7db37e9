using System.Collections;

namespace Hubbub.Game.Core;

/// <summary>Hands things from any number of threads to any others. Who finds it empty waits a moment.</summary>
public sealed class BlockingQueue<T> : IEnumerable<T?>
    where T : notnull
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromMilliseconds(500);

    private readonly Queue<T> _queue = new();

    public void Enqueue(T data)
    {
        ArgumentNullException.ThrowIfNull(data);
        lock (_queue)
        {
            _queue.Enqueue(data);
            Monitor.Pulse(_queue);
        }
    }

    /// <summary>The oldest one; none when nothing came for half a second.</summary>
    public T? Dequeue()
    {
        lock (_queue)
        {
            while (_queue.Count == 0)
                if (!Monitor.Wait(_queue, LongestWait))
                    return default;
            return _queue.Dequeue();
        }
    }

    public void Clear()
    {
        lock (_queue)
            _queue.Clear();
    }

    /// <summary>Never ends: a step takes what <see cref="Dequeue"/> gives, also when that is nothing.</summary>
    public IEnumerator<T?> GetEnumerator()
    {
        while (true)
            yield return Dequeue();
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
