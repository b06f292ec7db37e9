namespace Hubbub.Engine.Objects;

/// <summary>
/// Something that happens to a component. Listeners come from code or from the layout; clearing removes only the former,
/// and copies of the object keep only the latter. Listeners may add and remove others while it runs.
/// </summary>
public abstract class SignalBase
{
    /// <summary>Calls wired in a layout. They outlive <c>Clear</c> and are carried over to copies.</summary>
    internal WiredCall[] Wired { get; private set; } = [];

    internal void AddWired(WiredCall call) => Wired = [.. Wired, call];

    private protected void InvokeWired(object? value)
    {
        foreach (var call in Wired)
            if (call.Target.IsAlive())
                Guarded.Run(call.Invoke, value);
    }
}

public sealed class Signal : SignalBase
{
    private Action[] _listeners = [];

    public bool HasListeners => Wired.Length + _listeners.Length > 0;

    public void Add(Action listener) => _listeners = [.. _listeners, listener];

    public void Remove(Action listener)
    {
        var place = Array.LastIndexOf(_listeners, listener);
        if (place >= 0)
            _listeners = [.. _listeners[..place], .. _listeners[(place + 1)..]];
    }

    public void Clear() => _listeners = [];

    /// <summary>Replaces the listeners from code.</summary>
    public void Set(Action listener)
    {
        if (_listeners is not [var only] || only != listener)
            _listeners = [listener];
    }

    public void Invoke()
    {
        var listeners = _listeners;
        InvokeWired(null);
        foreach (var listener in listeners)
            Guarded.Run(listener);
    }
}

public sealed class Signal<T> : SignalBase
{
    private Action<T>[] _listeners = [];

    public bool HasListeners => Wired.Length + _listeners.Length > 0;

    public void Add(Action<T> listener) => _listeners = [.. _listeners, listener];

    public void Remove(Action<T> listener)
    {
        var place = Array.LastIndexOf(_listeners, listener);
        if (place >= 0)
            _listeners = [.. _listeners[..place], .. _listeners[(place + 1)..]];
    }

    public void Clear() => _listeners = [];

    /// <summary>Replaces the listeners from code.</summary>
    public void Set(Action<T> listener)
    {
        if (_listeners is not [var only] || only != listener)
            _listeners = [listener];
    }

    public void Invoke(T value)
    {
        var listeners = _listeners;
        if (Wired.Length > 0)
            InvokeWired(value);
        foreach (var listener in listeners)
            Guarded.Run(listener, value);
    }
}

/// <summary>One operation of a component that a layout calls when a signal fires, with a constant argument or the signal's value.</summary>
internal sealed class WiredCall(object target, System.Reflection.MethodInfo method, object?[] constants, bool passesValue)
{
    public object Target => target;

    public WiredCall For(object otherTarget) => new(otherTarget, method, constants, passesValue);

    public void Invoke(object? value)
    {
        try
        {
            method.Invoke(target, passesValue ? [value] : constants);
        }
        catch (System.Reflection.TargetInvocationException exception)
        {
            Log.Error($"{method.Name} of {target} failed.", exception.InnerException);
        }
    }
}
