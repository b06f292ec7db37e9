using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>Functions of scripts that wait for something to happen.</summary>
public sealed class ScriptEventPublisher
{
    private const int MostListeners = 32;

    private readonly ScriptInterpreter _interpreter;
    private readonly List<Closure> _listeners = [];

    internal ScriptEventPublisher(ScriptInterpreter interpreter) => _interpreter = interpreter;

    /// <summary>One that is there already stays where it is.</summary>
    public void Add(Closure function)
    {
        if (_listeners.Count < MostListeners && !_listeners.Contains(function))
            _listeners.Add(function);
    }

    public void Remove(Closure function) => _listeners.Remove(function);

    /// <summary>Calls those who listen now. Whoever fails keeps nobody else from it; whoever does not come to an end is not called again.</summary>
    public void Call(params object?[] arguments)
    {
        if (_listeners.Count == 0)
            return;
        foreach (var listener in _listeners.ToArray())
        {
            try
            {
                _interpreter.Call(listener, arguments);
            }
            catch (ScriptEndlessException exception)
            {
                Log.Warning($"A script was stopped: {exception.DecoratedMessage}");
                _listeners.Remove(listener);
            }
            catch (InterpreterException exception)
            {
                Log.Warning($"A script failed: {exception.DecoratedMessage}");
            }
        }
    }

    [MoonSharpHidden]
    public void Clear() => _listeners.Clear();
}
