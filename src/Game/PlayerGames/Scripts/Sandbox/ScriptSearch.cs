/*
 * Puts its own pattern functions into Lua's string table. Each call turns its arguments into
 * texts, gives them to a new ScriptPattern and translates the places it finds, counted from 0,
 * into Lua's, counted from 1. find can also go through a plain search, which contains always uses.
 * gsub builds its result from the text between the matches and what Replacement makes of each. The
 * watch is asked along the way, both for steps and for the length of a growing text.
 */
using System.Text;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>The functions of Lua that look for patterns: find, match, gmatch and gsub.</summary>
internal sealed class ScriptSearch(ScriptWatch watch)
{
    public void AddTo(Table strings)
    {
        strings["find"] = DynValue.NewCallback((_, args) => Find(args), "find");
        strings["match"] = DynValue.NewCallback((_, args) => Match(args), "match");
        strings["gmatch"] = DynValue.NewCallback((_, args) => MatchAll(args), "gmatch");
        strings["gsub"] = DynValue.NewCallback(Replace, "gsub");
        strings["contains"] = DynValue.NewCallback(
            (_, args) => DynValue.NewBoolean(IndexOf(TextOf(args, 0), TextOf(args, 1), 0) >= 0),
            "contains"
        );
    }

    /// <summary>A plain search is quadratic at worst.</summary>
    private int IndexOf(string text, string part, int from)
    {
        // An empty part is found at once at from, even if that is the end of the text.
        for (var at = from; at + part.Length <= text.Length; at++)
        {
            watch.Check();
            if (text.AsSpan(at).StartsWith(part))
                return at;
        }
        return -1;
    }

    private DynValue Find(CallbackArguments args)
    {
        var text = TextOf(args, 0);
        var pattern = TextOf(args, 1);
        var from = StartOf(args);
        // A start just past the last letter is still allowed, because an empty match can be there.
        if (from > text.Length)
            return DynValue.Nil;
        if (args[3].CastToBool())
        {
            var at = IndexOf(text, pattern, from);
            // Lua's end is the last letter itself: "lo" in "hello" is at 3, which gives 4 and 5.
            return at < 0 ? DynValue.Nil : DynValue.NewTuple(DynValue.NewNumber(at + 1), DynValue.NewNumber(at + pattern.Length));
        }
        var search = new ScriptPattern(text, pattern, watch);
        // The end needs no + 1: a place just past the match, counted from 0, is the same number as
        // its last letter counted from 1.
        return search.TryFind(from, out var start, out var end)
            ? DynValue.NewTuple([
                DynValue.NewNumber(start + 1),
                DynValue.NewNumber(end),
                .. search.Captures(start, end, wholeIfNone: false),
            ])
            : DynValue.Nil;
    }

    private DynValue Match(CallbackArguments args)
    {
        var search = new ScriptPattern(TextOf(args, 0), TextOf(args, 1), watch);
        return search.TryFind(StartOf(args), out var start, out var end)
            ? DynValue.NewTuple(search.Captures(start, end, wholeIfNone: true))
            : DynValue.Nil;
    }

    private DynValue MatchAll(CallbackArguments args)
    {
        var search = new ScriptPattern(TextOf(args, 0), TextOf(args, 1), watch);
        // Kept by the function returned below, so each call goes on where the last one stopped.
        var from = 0;
        return DynValue.NewCallback(
            (_, _) =>
            {
                if (!search.TryFind(from, out var start, out var end))
                    return DynValue.Nil;
                // An empty match moves on by one, or the next call would find it again for ever.
                // After one at the end of the text, from lies beyond it and the search is over.
                from = end > start ? end : end + 1;
                return DynValue.NewTuple(search.Captures(start, end, wholeIfNone: true));
            }
        );
    }

    private DynValue Replace(ScriptExecutionContext context, CallbackArguments args)
    {
        var text = TextOf(args, 0);
        var pattern = TextOf(args, 1);
        // Without a fourth argument there is no limit.
        var most = args[3].CastToNumber() ?? double.PositiveInfinity;
        var search = new ScriptPattern(text, pattern, watch);
        var result = new StringBuilder();
        var count = 0;
        var from = 0;
        while (count < most && search.TryFind(from, out var start, out var end))
        {
            count++;
            result.Append(text, from, start - from);
            result.Append(Replacement(context, args[2], text[start..end], search.Captures(start, end, wholeIfNone: true)));
            watch.CheckText(result.Length);
            from = end;
            // After an empty match one letter is copied and stepped over, so that the loop gets
            // on. Replacing "" by "-" in "abc" gives "-a-b-c-" and the count 4.
            if (end == start)
            {
                if (start < text.Length)
                    result.Append(text[start]);
                from++;
            }
            // An anchored pattern would fit anew at each later start, so it gets one try only.
            if (pattern.StartsWith('^'))
                break;
        }
        // From can be one past the end after an empty match there, and then nothing is left to
        // copy.
        if (from < text.Length)
            result.Append(text, from, text.Length - from);
        return DynValue.NewTuple(DynValue.NewString(result.ToString()), DynValue.NewNumber(count));
    }

    /// <summary>A function or a table may leave a match as it is.</summary>
    private string Replacement(ScriptExecutionContext context, DynValue by, string whole, DynValue[] captures)
    {
        // A function gets the captures, or the whole match if there are none, and only its first
        // result counts. A table is asked for the first of them.
        var value = by.Type switch
        {
            DataType.Function or DataType.ClrFunction => context.GetScript().Call(by, captures).ToScalar(),
            DataType.Table => by.Table.Get(captures[0]),
            _ => DynValue.NewString(
                Fill(
                    ScriptStrings.TextOf(by) ?? throw new ScriptRuntimeException("gsub needs a text, a table or a function"),
                    whole,
                    captures
                )
            ),
        };
        // Nil and false keep the match; any other value must be a text or a number.
        return value.CastToBool()
            ? ScriptStrings.TextOf(value) ?? throw new ScriptRuntimeException($"gsub cannot put a {value.Type} into a text")
            : whole;
    }

    /// <summary>"%1" is the first capture, "%0" the whole match, "%%" a per cent sign.</summary>
    private string Fill(string template, string whole, DynValue[] captures)
    {
        if (!template.Contains('%'))
            return template;
        var filled = new StringBuilder();
        for (var i = 0; i < template.Length; i++)
        {
            // Asked on each turn, since every "%0" can add a whole match and a short template can
            // grow large.
            watch.CheckText(filled.Length);
            // A per cent sign at the very end has nothing to go with and is copied.
            if (template[i] != '%' || i + 1 == template.Length)
                filled.Append(template[i]);
            else if (template[++i] == '0')
                filled.Append(whole);
            else if (!char.IsAsciiDigit(template[i]))
                filled.Append(template[i]);
            else if (template[i] - '1' < captures.Length)
                filled.Append(captures[template[i] - '1'].CastToString());
            else
                throw new ScriptRuntimeException($"the pattern has no capture {template[i]}");
        }
        return filled.ToString();
    }

    /// <summary>
    /// Numbers pass as texts; anything else is an error that names the argument, counted from 1.
    /// </summary>
    private static string TextOf(CallbackArguments args, int place) =>
        ScriptStrings.TextOf(args[place])
        ?? throw new ScriptRuntimeException($"argument {place + 1} should be a text, not a {args[place].Type}");

    /// <summary>Counted from 1, or from the end below zero.</summary>
    private static int StartOf(CallbackArguments args)
    {
        var start = args[2].CastToNumber() ?? 1;
        // In "hello", -2 becomes 3, the fourth letter, and 1 becomes 0. A start of 0, or one
        // before the text, ends up at 0.
        var offset = start < 0 ? TextOf(args, 0).Length + start : start - 1;
        return Math.Max(0, (int)offset);
    }
}
