using System.Reflection;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The Lua of one player-made game. Its scripts come from strangers: they reach only what they are given, and whatever they do comes to an end.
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

    private readonly Script _lua = new(Libraries);
    private readonly ScriptWatch _watch = new();
    private readonly HashSet<string> _ownGlobals;

    public ScriptInterpreter()
    {
        ScriptTypes.Register();
        _lua.AttachDebugger(_watch);
        _lua.Options.DebugPrint = static line => Debug.Log(line);
        ScriptLibraries.Restrain(_lua, _watch, Compile);
        _ownGlobals = [.. _lua.Globals.Keys.Select(key => key.String)];
    }

    public Table Globals => _lua.Globals;

    /// <summary>Forgets every global that scripts or their host have set.</summary>
    public void ClearGlobals()
    {
        foreach (var key in Globals.Keys.ToArray())
            if (key.String is not { } name || !_ownGlobals.Contains(name))
                Globals.Set(key, DynValue.Nil);
    }

    public Table CreateTable() => new(_lua);

    public Table ParseJson(string json) => ScriptJson.Parse(_lua, json);

    /// <param name="name">What errors call it.</param>
    /// <exception cref="InterpreterException">It is no Lua, or more than a game needs.</exception>
    public DynValue Compile(string text, string? name = null) => ScriptCompiler.Compile(_lua, text, name);

    /// <exception cref="InterpreterException">It failed, or was stopped.</exception>
    public DynValue Call(Closure function, params object?[] arguments) => Call(DynValue.NewClosure(function), arguments);

    /// <inheritdoc cref="Call(Closure, object?[])"/>
    public DynValue Call(DynValue function, params object?[] arguments)
    {
        using var _ = _watch.Begin();
        try
        {
            return _lua.Call(function, Array.ConvertAll(arguments, argument => DynValue.FromObject(_lua, argument)));
        }
        catch (Exception exception) when (exception is not InterpreterException)
        {
            // What the interpreter did not expect, such as an endless recursion, leaves its stacks as they were.
            if (_watch.IsOutermost)
                EmptyStacks();
            throw new ScriptRuntimeException(exception is IndexOutOfRangeException ? "it calls itself without an end" : exception.Message);
        }
    }

    /// <summary>The interpreter has no public way to do this.</summary>
    private void EmptyStacks()
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var processor = typeof(Script).GetField("m_MainProcessor", own)!.GetValue(_lua)!;
        foreach (var name in (string[])["m_ValueStack", "m_ExecutionStack"])
        {
            var stack = processor.GetType().GetField(name, own)!.GetValue(processor)!;
            stack.GetType().GetMethod("Clear", own)!.Invoke(stack, null);
        }
    }
}
