/*
 * Prepares the interpreter's global functions for scripts, once, through Install. It first puts
 * replacements into the library tables, then uses Around to set checks before single functions,
 * and last has GuardAll wrap what the tables hold by then. A guarded call adds up the length of
 * its text arguments, asks the watch and runs the function through HostErrors. The order matters:
 * a function put in after GuardAll would have no guard unless it gets one by itself, as the
 * results of coroutine.wrap do.
 */
using System.Globalization;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Makes Lua's libraries safe. Functions that loop over a length that the script names are replaced by ones that ask the watch as they
/// go. Then every function gets a guard, so that none can recurse or be fed without a limit.
/// </summary>
internal sealed class ScriptLibraries(Script lua, ScriptWatch watch, ScriptCompiler compiler, ScriptJson json)
{
    private const int LongestDateFormat = 1000;

    /// <summary>
    /// One comparer for all metatables: WatchCalls recognises it and leaves a table alone that is
    /// already watched.
    /// </summary>
    private readonly LuaInternals.CallLookups _callLookups = new(watch);
    private readonly Dictionary<string, DynValue> _expressions = [];

    public void Install()
    {
        new ScriptSearch(watch).AddTo(Library("string"));
        new ScriptStrings(watch).AddTo(Library("string"));
        new ScriptTables(lua, watch).AddTo(Library("table"));
        // Taken after ScriptTables has changed the table library, so the global name does not keep
        // an earlier function.
        lua.Globals["unpack"] = Library("table").Get("unpack");
        lua.Globals["collectgarbage"] = (Func<double>)(() => 0);
        Library("json")["parse"] = (Func<string, Table>)json.Parse;
        Library("json")["serialize"] = (Func<Table, string>)json.Serialize;
        Library("dynamic")["prepare"] = (Func<string, DynValue>)Prepare;
        Library("dynamic")["eval"] = DynValue.NewCallback(Evaluate);

        // Strings share one metatable, which is there without a call of setmetatable, so it is
        // watched from here.
        LuaInternals.WatchCalls(lua.GetTypeMetatable(DataType.String), _callLookups);
        Around(lua.Globals, "setmetatable", SetMetatable);
        Around(Library("coroutine"), "create", (create, context, args) =>
        {
            watch.CheckCoroutine();
            return create(context, args);
        });
        Around(Library("coroutine"), "wrap", (wrap, context, args) =>
        {
            watch.CheckCoroutine();
            // Each call of wrap makes a new function that GuardAll cannot have seen, so it is
            // guarded as it is handed out.
            return Guard(wrap(context, args));
        });
        Around(Library("os"), "date", Date);
        Around(lua.Globals, "tostring", Write);
        Around(lua.Globals, "print", Write);
        Around(lua.Globals, "tonumber", Read);
        GuardAll(lua.Globals, []);
    }

    private Table Library(string name) => lua.Globals.Get(name).Table;

    private DynValue Prepare(string expression)
    {
        // The added return turns an expression into a chunk that gives its value. Each text is
        // compiled once; if that throws, nothing is stored and the next call tries again.
        if (!_expressions.TryGetValue(expression, out var function))
            _expressions[expression] = function = compiler.Compile("return " + expression);
        return function;
    }

    /// <summary>
    /// The tail call leaves it to the interpreter to run the function after this callback has
    /// returned, not nested within it. A text is prepared first, and anything else is passed on as
    /// the function to call.
    /// </summary>
    private DynValue Evaluate(ScriptExecutionContext context, CallbackArguments args) =>
        DynValue.NewTailCallReq(args[0].Type == DataType.String ? Prepare(args[0].String) : args[0]);

    private DynValue SetMetatable(LibraryFunction original, ScriptExecutionContext context, CallbackArguments args)
    {
        // Watched before it is attached, so no call through the table goes by unseen. A nil, which
        // removes a metatable, has nothing to watch.
        if (args[1].Table is { } metatable)
            LuaInternals.WatchCalls(metatable, _callLookups);
        return original(context, args);
    }

    private static DynValue Date(LibraryFunction original, ScriptExecutionContext context, CallbackArguments args) =>
        args[0].String is { Length: > LongestDateFormat } ? throw new ScriptRuntimeException("format too long") : original(context, args);

    /// <summary>Gives the function numbers as texts already.</summary>
    private static DynValue Write(LibraryFunction original, ScriptExecutionContext context, CallbackArguments args)
    {
        var written = Array.ConvertAll(args.GetArray(), static value =>
            value.Type == DataType.Number ? DynValue.NewString(ScriptStrings.TextOf(value)) : value
        );
        return original(context, new CallbackArguments(written, isMethodCall: false));
    }

    /// <summary>The interpreter's own function takes "1,5" for 15 and knows no "0xFF", as colours are often written.</summary>
    private static DynValue Read(LibraryFunction original, ScriptExecutionContext context, CallbackArguments args)
    {
        // A call with a base, such as tonumber("ff", 16), and a value that is no text stay with
        // the original.
        if (args.Count != 1 || args[0].String?.Trim() is not { } text)
            return original(context, args);
        // "0xFF" gives 255. "0x" alone, a stray letter or more than 64 bits give nil.
        if (text.StartsWith("0x", StringComparison.OrdinalIgnoreCase))
            return ulong.TryParse(text.AsSpan(2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var whole)
                ? DynValue.NewNumber(whole)
                : DynValue.Nil;
        // The Float style allows no thousands separator, so "1,5" gives nil, while "1e3" gives
        // 1000. The check for finite turns "NaN" and "1e999" into nil too.
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number)
            ? DynValue.NewNumber(number)
            : DynValue.Nil;
    }

    private static void Around(Table library, string name, Func<LibraryFunction, ScriptExecutionContext, CallbackArguments, DynValue> by)
    {
        // Holds the function itself and not its name, or the wrapper would find itself in the
        // table and call itself. The name must already stand for a host function.
        var original = new LibraryFunction(library.Get(name).Callback.ClrCallback);
        library[name] = DynValue.NewCallback((context, args) => by(original, context, args), name);
    }

    private void GuardAll(Table library, HashSet<Table> seen)
    {
        // The globals hold themselves as _G, so without this check the walk would not end.
        if (!seen.Add(library))
            return;
        // Copied to an array because the loop sets entries of the table it walks.
        foreach (var entry in library.Pairs.ToArray())
        {
            if (entry.Value.Type == DataType.ClrFunction)
                library.Set(entry.Key, Guard(entry.Value));
            else if (entry.Value.Type == DataType.Table)
                GuardAll(entry.Value.Table, seen);
        }
    }

    private DynValue Guard(DynValue function)
    {
        var original = function.Callback;
        var guarded = DynValue.NewCallback(Call, original.Name);
        // A function reads this from the callback being called, which is now the guard. The one
        // from coroutine.wrap keeps its coroutine there and could not resume it without the copy.
        guarded.Callback.AdditionalData = original.AdditionalData;
        return guarded;

        DynValue Call(ScriptExecutionContext context, CallbackArguments args)
        {
            var length = 0L;
            // Only texts count: "abc", 5 and "de" make a length of 5.
            for (var i = 0; i < args.Count; i++)
                length += args[i].String?.Length ?? 0;
            watch.CheckText(length);
            return HostErrors.Call(original, context, args);
        }
    }

    private delegate DynValue LibraryFunction(ScriptExecutionContext context, CallbackArguments args);
}
