/*
 * Rewires the globals of a fresh Lua interpreter, in place. ScriptInterpreter calls Restrain once,
 * in its constructor, before any script runs. Limit wraps native functions, whose work happens
 * inside one step where the watch cannot interrupt, so their arguments are checked beforehand.
 */
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>Lua's own functions that could keep the game busy in a single step, or take up all its memory, are replaced by ones that cannot.</summary>
internal static class ScriptLibraries
{
    private const int LongestText = 16 << 20,
        MostValues = 10_000;

    /// <param name="compile">Makes a function of a text.</param>
    public static void Restrain(Script lua, ScriptWatch watch, Func<string, string?, DynValue> compile)
    {
        var (strings, tables) = (lua.Globals.Get("string").Table, lua.Globals.Get("table").Table);
        strings.Remove("dump");
        new ScriptSearch(watch).AddTo(strings);
        // The product is a double and cannot overflow. A text of 1,000 characters may be repeated
        // 16,777 times; 16,778 would exceed 16,777,216 and throws.
        Limit(strings, "rep", args => (args[0].CastToString()?.Length ?? 0) * (args[1].CastToNumber() ?? 0) <= LongestText);
        // Both ends count: 1 to 10,000 differs by 9,999 and passes, 1 to 10,001 throws.
        Limit(tables, "unpack", args => args.Count < 3 || (args[2].CastToNumber() ?? 0) - (args[1].CastToNumber() ?? 1) < MostValues);
        // A separate entry, which would otherwise still lead to the unlimited function.
        lua.Globals["unpack"] = tables.Get("unpack");
        lua.Globals["collectgarbage"] = (Func<double>)(() => 0);

        var json = lua.Globals.Get("json").Table;
        json["parse"] = (Func<string, Table>)(text => ScriptJson.Parse(lua, text));
        json["serialize"] = (Func<Table, string>)ScriptJson.Serialize;

        var expressions = new Table(lua);
        expressions["prepare"] = (Func<string, DynValue>)(text => compile("return " + text, null));
        // The tail call lets the interpreter run the function itself, so the watch counts its
        // steps.
        expressions["eval"] = DynValue.NewCallback(
            (_, args) => DynValue.NewTailCallReq(args[0].Type == DataType.String ? compile("return " + args[0].String, null) : args[0])
        );
        lua.Globals["dynamic"] = expressions;
    }

    private static void Limit(Table library, string name, Func<CallbackArguments, bool> allows)
    {
        var original = library.Get(name).Callback;
        library[name] = DynValue.NewCallback(
            (context, args) =>
                allows(args) ? original.ClrCallback(context, args) : throw new ScriptRuntimeException($"{name} would give too much"),
            name
        );
    }
}
