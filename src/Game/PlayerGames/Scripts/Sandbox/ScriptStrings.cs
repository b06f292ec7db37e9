/*
 * Wraps or replaces entries of Lua's string table so that the size of a result is checked. format
 * is split into single conversions, each handed to the interpreter's own function, with the text
 * measured after each. rep works out its length before it builds anything, and byte and unicode
 * count their results before the original runs. TextOf is the common rule for turning numbers into
 * text, which the search and table functions use as well.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>The functions of Lua's string library whose result can be much larger than their arguments.</summary>
internal sealed partial class ScriptStrings(ScriptWatch watch)
{
    public void AddTo(Table strings)
    {
        // The originals are fetched before they are overwritten, so the table must already hold
        // the interpreter's string library.
        var format = strings.Get("format").Callback;
        strings["format"] = DynValue.NewCallback((context, args) => Format(format, context, args), "format");
        strings.Remove("dump"); // nothing here takes compiled code
        strings["rep"] = DynValue.NewCallback(Repeat, "rep");
        foreach (var name in (string[])["byte", "unicode"])
        {
            var codes = strings.Get(name).Callback;
            strings[name] = DynValue.NewCallback((context, args) => Codes(codes, context, args), name);
        }
    }

    /// <summary>
    /// The text of a text or a number, none of anything else. A fraction has the 15 digits that are certain: the runtime's own text of
    /// 100 * 1.1 is 110.00000000000001.
    /// </summary>
    public static string? TextOf(DynValue value) =>
        value.Type == DataType.Number && Math.Floor(value.Number) != value.Number
            ? value.Number.ToString("G15", CultureInfo.InvariantCulture)
            : value.CastToString();

    /// <summary>Width and precision have at most two digits, as in Lua.</summary>
    [GeneratedRegex(@"\G%[-+ #0']{0,6}[0-9]{0,2}(\.[0-9]{1,2})?[hl]?[dioxXucsfeEgGq%]")]
    private static partial Regex Conversion { get; }

    /// <summary>The interpreter's own function does one conversion at a time.</summary>
    private DynValue Format(CallbackFunction original, ScriptExecutionContext context, CallbackArguments args)
    {
        var format = args.AsType(0, "format", DataType.String).String;
        var text = new StringBuilder();
        var from = 0;
        // Argument 0 is the format itself.
        var next = 1;
        while (format.IndexOf('%', from) is >= 0 and var at)
        {
            // \G ties the match to this per cent sign. A width of three digits, as in "%100d",
            // does not match and ends here.
            if (Conversion.Match(format, at) is not { Success: true, Value: var conversion })
                throw new ScriptRuntimeException("invalid conversion in the format of 'format'");
            text.Append(format, from, at - from);
            // "%%" uses up no argument, so next moves only for the others.
            text.Append(conversion.EndsWith('%') ? "%" : Convert(original, context, conversion, args, next++));
            watch.CheckText(text.Length);
            from = at + conversion.Length;
        }
        return DynValue.NewString(text.Append(format, from, format.Length - from).ToString());
    }

    private static string Convert(
        CallbackFunction original,
        ScriptExecutionContext context,
        string conversion,
        CallbackArguments args,
        int place
    )
    {
        var value = args[place];
        // Backslashes are doubled first; later, those added for quotes and line breaks would be
        // doubled too.
        if (conversion.EndsWith('q'))
            return $"\"{value.ToPrintString().Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\\n")}\"";
        // A missing argument is not turned into a text here but handed on as it is.
        if (conversion.EndsWith('s') && place < args.Count)
            value = DynValue.NewString(TextOf(value) ?? args.AsStringUsingMeta(context, place, "format")); // of anything, as tostring has it
        return original.Invoke(context, [DynValue.NewString(conversion), value]).String;
    }

    private DynValue Repeat(ScriptExecutionContext context, CallbackArguments args)
    {
        var part = args.AsType(0, "rep", DataType.String).String;
        var count = args.AsInt(1, "rep");
        var separator = args[2].IsNil() ? "" : args.AsType(2, "rep", DataType.String).String;
        var unit = part + separator;
        if (count <= 0 || unit == "")
            return DynValue.NewString("");
        // Reckoned as a double, so the product cannot overflow. "ab" three times with "," is 3 * 3
        // - 1 = 8 letters.
        watch.CheckText((double)unit.Length * count - separator.Length);
        // The last part is added on its own, as no separator follows it.
        return DynValue.NewString(new StringBuilder().Insert(0, unit, count - 1).Append(part).ToString());
    }

    private static DynValue Codes(CallbackFunction original, ScriptExecutionContext context, CallbackArguments args)
    {
        var length = args[0].String?.Length ?? 0;
        var first = Place(args[1].CastToNumber() ?? 1);
        // Without an end only one letter is meant.
        var last = args[2].CastToNumber() is { } end ? Place(end) : first;
        if (last - first >= ScriptTables.MaxResults)
            throw new ScriptRuntimeException("string slice too long");
        return original.ClrCallback(context, args);

        // -1 in a text of 5 letters is 5. Clamping to the text keeps a huge end from being refused
        // when the text itself is short.
        int Place(double place) => Math.Clamp((int)(place < 0 ? length + place + 1 : place), 0, length);
    }
}
