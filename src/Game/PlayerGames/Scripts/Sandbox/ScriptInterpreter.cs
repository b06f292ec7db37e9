using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The Lua of one player-made game. Its scripts come from strangers: they reach only what they are given, and whatever they do comes to an
/// end.
/// </summary>
internal sealed class ScriptInterpreter
{
    private const CoreModules Libraries =
        CoreModules.Basic
        | CoreModules.GlobalConsts
        | CoreModules.TableIterators
        | CoreModules.Metatables
        | CoreModules.String
        | CoreModules.Table
        | CoreModules.ErrorHandling
        | CoreModules.Math
        | CoreModules.Coroutine
        | CoreModules.Bit32
        | CoreModules.OS_Time
        | CoreModules.Json
        | CoreModules.Dynamic;

    /// <summary>Each stop costs the player seconds, so after this many nothing runs any more.</summary>
    private const int MaxStops = 3;

    private const int LongestLogLine = 2000;

    /// <summary>
    /// An error that leaves the interpreter as an exception leaves the call's arguments on its stack, where they derail the calling script
    /// and pile up. So every call is made from Lua, protected.
    /// </summary>
    private const string ProtectedCall = "local pcall = pcall return function(...) local ok, result = pcall(...) return ok, result end";

    private readonly Script _lua = new(Libraries);
    private readonly ScriptCompiler _compiler;
    private readonly DynValue _protectedCall;
    private int _depth;
    private int _stops;
    private bool _isClosed;

    public ScriptInterpreter()
    {
        ScriptTypes.Register();
        _protectedCall = _lua.DoString(ProtectedCall, codeFriendlyName: "host");
        LuaInternals.Attach(_lua, Watch);
        _lua.Options.DebugPrint = static line => Debug.Log(Shorten(line));
        _compiler = new ScriptCompiler(_lua, Watch);
        Json = new ScriptJson(_lua, Watch);
        new ScriptLibraries(_lua, Watch, _compiler, Json).Install();
    }

    /// <summary>A call went over a limit and has been unwound. Tells the reason.</summary>
    public event Action<string>? Stopped;

    public ScriptWatch Watch { get; } = new();
    public ScriptJson Json { get; }
    public Table Globals => _lua.Globals;

    /// <summary>Nothing runs any more.</summary>
    public bool IsHalted => _isClosed || _stops >= MaxStops || _compiler.IsAbandoned;

    /// <summary>The error with its place in the source, where it has one.</summary>
    public static string Describe(Exception failure) => Shorten((failure as InterpreterException)?.DecoratedMessage ?? failure.Message);

    public void Close() => _isClosed = true;

    public Table CreateTable() => new(_lua);

    /// <summary>Only within <see cref="Run"/>.</summary>
    public DynValue Compile(string text, string? name = null) => _compiler.Compile(text, name);

    /// <summary>Gives the first result. Only within <see cref="Run"/>.</summary>
    /// <exception cref="ScriptRuntimeException">It failed.</exception>
    public DynValue Call(DynValue function, params object?[] arguments)
    {
        var values = new DynValue[arguments.Length + 1];
        values[0] = function;
        for (var i = 0; i < arguments.Length; i++)
            values[i + 1] = DynValue.FromObject(_lua, arguments[i]);
        var outcome = _lua.Call(_protectedCall, values).Tuple;
        return outcome[0].Boolean ? outcome[1] : throw new ScriptRuntimeException("{0}", outcome[1].String) { DoNotDecorateMessage = true };
    }

    /// <summary>Sets a global to a function of the host.</summary>
    public void SetFunction(string name, Delegate function) =>
        Globals[name] = HostErrors.Guard(CallbackFunction.FromDelegate(_lua, function));

    /// <summary>Calls a listener or a callback; its errors go to the log. False when it had to be stopped.</summary>
    public bool Notify(Closure function, params object?[] arguments) =>
        TryRun((Self: this, Function: function, Arguments: arguments), static call =>
            call.Self.Call(DynValue.NewClosure(call.Function), call.Arguments)
        );

    /// <summary>The same as <see cref="Run"/> where nobody is there to hear of an error. False when it had to be stopped.</summary>
    public bool TryRun<TState>(TState state, Func<TState, object?> work)
    {
        if (IsHalted && _depth == 0)
            return false;
        try
        {
            Run(state, work);
        }
        catch (InterpreterException failure)
        {
            Debug.LogWarning($"A script failed: {Describe(failure)}");
        }
        catch (ScriptStoppedException) when (_depth == 0)
        {
            return false;
        }
        return true;
    }

    /// <summary>Does work of the scripts within their limits. A stop unwinds all the way to the outermost run.</summary>
    /// <exception cref="InterpreterException">It failed.</exception>
    /// <exception cref="ScriptStoppedException">It went over a limit, or nothing runs any more.</exception>
    public TResult Run<TState, TResult>(TState state, Func<TState, TResult> work)
    {
        if (IsHalted)
            throw new ScriptStoppedException("the game's scripts have ended");
        if (_depth++ == 0)
            Watch.Begin();
        string? reason;
        try
        {
            Watch.Check();
            return work(state);
        }
        catch (Exception failure) when (IsStop(failure))
        {
            reason = Watch.StopReason;
        }
        finally
        {
            if (--_depth == 0)
                Watch.End();
        }
        if (_depth == 0)
            Recover(reason!);
        throw new ScriptStoppedException(reason!);
    }

    /// <summary>What the interpreter did not expect leaves its stacks as they were, so the script cannot go on after it.</summary>
    private bool IsStop(Exception failure)
    {
        if (failure is not InterpreterException)
            Watch.Stop(failure is IndexOutOfRangeException ? "it calls itself without an end" : Describe(failure));
        return Watch.StopReason != null;
    }

    private void Recover(string reason)
    {
        _stops++;
        LuaInternals.EmptyStacks(_lua);
        Log.Warning($"A script was stopped: {reason}");
        Stopped?.Invoke(reason);
    }

    private static string Shorten(string line) => line.Length > LongestLogLine ? line[..LongestLogLine] : line;
}
