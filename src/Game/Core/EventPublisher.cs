namespace Hubbub.Game.Core;

public interface EventListener
{
    void HandleEvent(GameEvent e);
}

/// <summary>Tells its listeners what happens, in the order in which they came.</summary>
public class EventPublisher
{
    private readonly CopyOnWriteArrayList<EventListener> _listeners = new();

    /// <summary>A listener that is already there stays where it is.</summary>
    public void AddListener(EventListener listener)
    {
        if (!_listeners.Contains(listener))
            _listeners.Add(listener);
    }

    public bool RemoveListener(EventListener listener) => _listeners.Remove(listener);

    public void DispatchEvent(GameEventType type, object? first = null, object? second = null) =>
        DispatchEvent(GameEvent.Get(type, first, second));

    /// <summary>
    /// Calls those who listen now: one that joins or leaves meanwhile makes a difference from the next event on. A failing listener is
    /// logged and does not keep the event from the others.
    /// </summary>
    public void DispatchEvent(GameEvent e)
    {
        foreach (var listener in _listeners.AsArray())
        {
            if (listener is EngineObject { IsAlive: false })
                continue; // destroyed in this frame: it has lost its parts, and leaves at the frame's end
            try
            {
                listener.HandleEvent(e);
            }
            catch (Exception exception)
            {
                Log.Error($"{listener} failed on {e.type}.", exception);
            }
        }
        if (e.managed)
            e.Recycle();
    }
}
