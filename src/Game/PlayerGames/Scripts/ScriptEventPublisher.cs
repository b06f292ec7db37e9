using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>Functions of scripts that wait for something to happen.</summary>
public sealed class ScriptEventPublisher
{
    private const int MaxListeners = 32;

    private readonly ScriptInterpreter _interpreter;
    private readonly List<Closure> _listeners = [];

    internal ScriptEventPublisher(ScriptInterpreter interpreter) => _interpreter = interpreter;

    internal bool HasListeners => _listeners.Count > 0;

    /// <summary>One that is there already stays where it is.</summary>
    public void Add(Closure? function)
    {
        if (function != null && _listeners.Count < MaxListeners && !_listeners.Contains(function))
            _listeners.Add(function);
    }

    public void Remove(Closure function) => _listeners.Remove(function);

    /// <summary>
    /// Calls those who listen now. One that fails keeps nobody else from it; one that has to be stopped is not called again.
    /// </summary>
    /// <param name="arguments">The values one by one, or one sequence of them.</param>
    public void Call(params object?[]? arguments)
    {
        var values = Spread(arguments);
        foreach (var listener in _listeners.ToArray())
            if (!_interpreter.Notify(listener, values))
                _listeners.Remove(listener);
    }

    internal void Clear() => _listeners.Clear();

    /// <summary>A single table without named entries stands for its values.</summary>
    internal static object?[] Spread(object?[]? arguments)
    {
        if (arguments is not [Table table] || table.Pairs.Any(entry => entry.Key.Type != DataType.Number && entry.Value.IsNotNil()))
            return arguments ?? [];
        return [.. Enumerable.Range(1, table.Length).Select(place => table.Get(place).ToObject())];
    }
}
