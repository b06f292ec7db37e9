namespace Hubbub.Game.Core;

/// <summary>
/// Something that happened, with up to two arguments. A dispatched event is used again afterwards, so a listener that keeps one keeps a
/// copy.
/// </summary>
public sealed class GameEvent
{
    private static readonly HostLocal<Queue<GameEvent>> pool = new(() => new Queue<GameEvent>());

    private bool _isFree;

    public GameEvent() { }

    public GameEvent(GameEvent other)
    {
        type = other.type;
        other.args.CopyTo(args, 0);
    }

    public GameEventType type { get; private set; }
    public object?[] args { get; } = new object?[2];

    /// <summary>Goes back to the free ones after its dispatch.</summary>
    public bool managed { get; private set; }

    public static GameEvent Get(GameEventType type, object? first = null, object? second = null)
    {
        if (!pool.Value.TryDequeue(out var e))
            e = new GameEvent();
        e.managed = true;
        e._isFree = false;
        e.type = type;
        e.args[0] = first;
        e.args[1] = second;
        return e;
    }

    public void Recycle()
    {
        if (_isFree)
            return;
        _isFree = true;
        pool.Value.Enqueue(this);
    }
}
