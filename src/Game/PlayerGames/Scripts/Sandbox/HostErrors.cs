/*
 * Wraps the descriptor through which MoonSharp reaches a host type, so that exceptions of host
 * code become Lua errors a script can catch. Index, SetIndex and Call do their work in a try whose
 * filter lets script errors, stops and index overflows pass untouched; the rest goes through
 * Translate.
 */
using System.Reflection;
using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Interop;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Turns what a member of a host type throws, say for a nil argument, into an ordinary Lua error at the place of the call.
/// </summary>
internal sealed class HostErrors(IUserDataDescriptor members) : IUserDataDescriptor
{
    public string Name => members.Name;
    public Type Type => members.Type;

    public static DynValue Call(CallbackFunction function, ScriptExecutionContext context, CallbackArguments args)
    {
        try
        {
            return function.ClrCallback(context, args);
        }
        catch (Exception failure) when (IsOfHost(failure))
        {
            throw Translate(failure);
        }
    }

    public static DynValue Guard(CallbackFunction function) =>
        DynValue.NewCallback((context, args) => Call(function, context, args), function.Name);

    public DynValue? Index(Script script, object obj, DynValue index, bool isDirectIndexing)
    {
        try
        {
            var value = members.Index(script, obj, index, isDirectIndexing);
            // Reading a method only hands out a callback, which runs later and outside this try,
            // so it gets a guard of its own. A property's getter has already run within
            // members.Index.
            return value?.Type == DataType.ClrFunction ? Guard(value.Callback) : value;
        }
        catch (Exception failure) when (IsOfHost(failure))
        {
            throw Translate(failure);
        }
    }

    public bool SetIndex(Script script, object obj, DynValue index, DynValue value, bool isDirectIndexing)
    {
        try
        {
            return members.SetIndex(script, obj, index, value, isDirectIndexing);
        }
        catch (Exception failure) when (IsOfHost(failure))
        {
            throw Translate(failure);
        }
    }

    /// <summary>
    /// Gives just the type's name, so the object's own ToString is not run.
    /// </summary>
    public string AsString(object obj) => members.Type.Name;

    public DynValue? MetaIndex(Script script, object obj, string metaname) => members.MetaIndex(script, obj, metaname);

    public bool IsTypeCompatible(Type type, object obj) => members.IsTypeCompatible(type, obj);

    // An index out of range is how the interpreter's own stack overflows.
    private static bool IsOfHost(Exception failure) =>
        failure is not (ScriptRuntimeException or ScriptStoppedException or IndexOutOfRangeException);

    private static Exception Translate(Exception failure)
    {
        // Reflection wraps what a member throws, and the wrapper is caught even around a stop or a
        // script error. So the inner exception is judged again, and those come out unchanged.
        if (failure is TargetInvocationException { InnerException: { } inner })
            failure = inner;
        return IsOfHost(failure) ? new ScriptRuntimeException("{0}", ScriptInterpreter.Describe(failure)) : failure;
    }
}
