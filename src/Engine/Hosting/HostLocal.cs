namespace Hubbub.Engine.Hosting;

/// <summary>
/// A static of the game whose value lives in the running host: two clients in one process have one each,
/// and a host that ends takes its values along. Declare it <c>static readonly</c>.
/// </summary>
public sealed class HostLocal<T>(Func<T>? initial = null)
{
    private readonly int _index = HostLocalIndex.Next();

    public T Value
    {
        get => Cell.Value;
        set => Cell.Value = value;
    }

    private Box Cell
    {
        get
        {
            ref var slot = ref Host.Current.Local(_index);
            if (slot is Box box)
                return box;

            // The initial value may itself read host locals and so move the slots: store the box first.
            box = new Box();
            slot = box;
            if (initial != null)
                box.Value = initial();
            return box;
        }
    }

    private sealed class Box : IHostLocalValue
    {
        public T Value = default!;

        public bool IsDestroyed => Value is EngineObject { IsAlive: false };
    }
}

internal interface IHostLocalValue
{
    bool IsDestroyed { get; }
}

file static class HostLocalIndex
{
    private static int _last = -1;

    public static int Next() => Interlocked.Increment(ref _last);
}
