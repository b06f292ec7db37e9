using System.Collections;
using System.Reflection;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// All that the sandbox needs of the interpreter's private parts. The package's version is pinned; the tests of the limits fail if a new
/// one moves any of this.
/// </summary>
internal static class LuaInternals
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Type Lexer = typeof(Script).Assembly.GetType("MoonSharp.Interpreter.Tree.Lexer", throwOnError: true)!;
    private static readonly PropertyInfo CurrentToken = Lexer.GetProperty("Current", Any)!;
    private static readonly MethodInfo NextToken = Lexer.GetMethod("Next", Any)!;
    private static readonly FieldInfo TokenType = CurrentToken.PropertyType.GetField("Type", Any)!;
    private static readonly FieldInfo TextKeys = typeof(Table).GetField("m_StringMap", Any)!;
    private static readonly FieldInfo KeyIndex = TextKeys.FieldType.GetField("m_Map", Any)!;

    /// <summary>
    /// Has the watch asked before each instruction, without the listing of all code that a debugger gets after every compile.
    /// </summary>
    public static void Attach(Script lua, ScriptWatch watch)
    {
        lua.AttachDebugger(watch);
        typeof(Script).GetField("m_Debugger", Any)!.SetValue(lua, null);
    }

    /// <summary>Drops what a stopped call left behind.</summary>
    public static void EmptyStacks(Script lua)
    {
        var processor = typeof(Script).GetField("m_MainProcessor", Any)!.GetValue(lua)!;
        foreach (var name in (string[])["m_ValueStack", "m_ExecutionStack"])
        {
            var stack = processor.GetType().GetField(name, Any)!.GetValue(processor)!;
            stack.GetType().GetMethod("Clear", Any)!.Invoke(stack, null);
        }
    }

    /// <summary>
    /// The interpreter follows a chain of __call metamethods by recursion, within one instruction, and a script can close that chain to a
    /// ring at any time. The lookup of the key is the only place where it can be checked.
    /// </summary>
    public static void WatchCalls(Table metatable, CallLookups comparer)
    {
        var keys = TextKeys.GetValue(metatable);
        var index = (IDictionary?)KeyIndex.GetValue(keys);
        if (index is Dictionary<string, LinkedListNode<TablePair>> known && known.Comparer == comparer)
            return;
        var watched = new Dictionary<string, LinkedListNode<TablePair>>(comparer);
        foreach (DictionaryEntry entry in index ?? new Hashtable())
            watched.Add((string)entry.Key, (LinkedListNode<TablePair>)entry.Value!);
        KeyIndex.SetValue(keys, watched);
    }

    /// <summary>The kinds of the tokens exactly as the parser will see them, up to the end or the first that is malformed.</summary>
    public static IEnumerable<string> TokensOf(string text)
    {
        var lexer = Activator.CreateInstance(Lexer, Any, null, [0, text, true], null);
        while (Read() is not "Eof" and var kind)
            yield return kind;

        string Read()
        {
            try
            {
                var kind = TokenType.GetValue(CurrentToken.GetValue(lexer))!.ToString()!;
                NextToken.Invoke(lexer, null);
                return kind;
            }
            catch (TargetInvocationException)
            {
                return "Eof"; // the parser stops there too, and reports it
            }
        }
    }

    public sealed class CallLookups(ScriptWatch watch) : IEqualityComparer<string>
    {
        public bool Equals(string? x, string? y) => x == y;

        public int GetHashCode(string key)
        {
            if (key == "__call")
                watch.Check();
            return key.GetHashCode();
        }
    }
}
