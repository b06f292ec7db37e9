/*
 * Provides insert, remove, concat, unpack and sort for Lua tables, with places counted from 1.
 * Unless the script names its own bounds, the length comes from LengthOf, which follows a __len
 * metamethod and so may run script code. Insert, Remove and Sort move values through Read, which
 * asks the watch at each step. Sort works on a copy and writes it back at the end, with the order
 * decided by the script's function or by IsLess.
 */
using System.Text;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>Lua's table library. A __len metamethod can claim any length, so each turn of each loop asks the watch.</summary>
internal sealed class ScriptTables(Script lua, ScriptWatch watch)
{
    /// <summary>Values that one call may return.</summary>
    public const int MaxResults = 100_000;

    public void AddTo(Table tables)
    {
        tables["insert"] = DynValue.NewCallback(Insert, "insert");
        tables["remove"] = DynValue.NewCallback(Remove, "remove");
        tables["concat"] = DynValue.NewCallback(Concat, "concat");
        tables["unpack"] = DynValue.NewCallback(Unpack, "unpack");
        tables["sort"] = DynValue.NewCallback(Sort, "sort");
    }

    private DynValue Insert(ScriptExecutionContext context, CallbackArguments args)
    {
        var list = args.AsType(0, "insert", DataType.Table).Table;
        // Two arguments append, three name a place.
        if (args.Count is not (2 or 3))
            throw new ScriptRuntimeException("wrong number of arguments to 'insert'");
        var end = LengthOf(list) + 1;
        var place = args.Count == 2 ? end : args.AsInt(1, "insert");
        // One past the last value is a valid place, the same as appending.
        if (place < 1 || place > end)
            throw new ScriptRuntimeException("bad argument #2 to 'insert' (position out of bounds)");
        // Goes from the back, so each value is moved before its slot is overwritten.
        for (var i = end; i > place; i--)
            list.Set(i, Read(list, i - 1));
        list.Set(place, args[args.Count - 1]);
        return DynValue.Void;
    }

    private DynValue Remove(ScriptExecutionContext context, CallbackArguments args)
    {
        var list = args.AsType(0, "remove", DataType.Table).Table;
        var length = LengthOf(list);
        var place = args[1].IsNil() ? length : args.AsInt(1, "remove");
        // An empty list gives nil for any place, and one past the end is allowed too; neither
        // changes the table.
        if (length == 0 || place == length + 1)
            return DynValue.Nil;
        if (place < 1 || place > length)
            throw new ScriptRuntimeException("bad argument #2 to 'remove' (position out of bounds)");
        var removed = list.Get(place);
        // Goes forwards here, as each slot takes the value behind it. Removing 1 from a, b, c
        // leaves b, c, c, and the last slot is then cleared.
        for (var i = place; i < length; i++)
            list.Set(i, Read(list, i + 1));
        list.Set(length, DynValue.Nil);
        return removed;
    }

    private DynValue Concat(ScriptExecutionContext context, CallbackArguments args)
    {
        var list = args.AsType(0, "concat", DataType.Table).Table;
        var separator = args[1].IsNil() ? "" : args.AsType(1, "concat", DataType.String).String;
        var first = args[2].IsNil() ? 1 : args.AsInt(2, "concat");
        var last = args[3].IsNil() ? LengthOf(list) : args.AsInt(3, "concat");
        var text = new StringBuilder();
        // A long, because an int could never pass a last of int.MaxValue and the loop would not
        // end.
        for (long i = first; i <= last; i++)
        {
            var part = ScriptStrings.TextOf(list.Get((int)i))
                ?? throw new ScriptRuntimeException($"invalid value (at index {i}) in table for 'concat'");
            // Measured before the part is added; its separator counts on the next turn.
            watch.CheckText((long)text.Length + part.Length);
            text.Append(part).Append(i < last ? separator : "");
        }
        return DynValue.NewString(text.ToString());
    }

    private DynValue Unpack(ScriptExecutionContext context, CallbackArguments args)
    {
        var list = args.AsType(0, "unpack", DataType.Table).Table;
        var first = args[1].IsNil() ? 1 : args.AsInt(1, "unpack");
        var last = args[2].IsNil() ? LengthOf(list) : args.AsInt(2, "unpack");
        // As a long, the difference of two far apart ints cannot overflow before it is compared.
        var count = (long)last - first + 1;
        if (count > MaxResults)
            throw new ScriptRuntimeException("too many results to unpack");
        // An empty range returns no value at all, which is not the same as nil.
        if (count <= 0)
            return DynValue.Void;
        var values = new DynValue[count];
        for (var i = 0; i < count; i++)
            values[i] = list.Get(first + i);
        return DynValue.NewTuple(values);
    }

    private DynValue Sort(ScriptExecutionContext context, CallbackArguments args)
    {
        var list = args.AsType(0, "sort", DataType.Table).Table;
        var order = args[1];
        var length = LengthOf(list);
        var values = new List<DynValue>();
        // The values are copied out first, so an order function that touches the table does not
        // disturb the sorting, and an error in it leaves the table unsorted but whole.
        for (var i = 1; i <= length; i++)
            values.Add(Read(list, i));
        var sorted = MergeSort([.. values], (a, b) => order.IsNil() ? IsLess(context, a, b) : Ask(order, a, b));
        for (var i = 0; i < length; i++)
            list.Set(i + 1, sorted[i]);
        return DynValue.Void;
    }

    /// <summary>The runtime's sort would wrap a script's errors in its own, and objects to an order that contradicts itself.</summary>
    private DynValue[] MergeSort(DynValue[] values, Func<DynValue, DynValue, bool> isLess)
    {
        if (values.Length < 2)
            return values;
        // Ranges of an array are copies, so the merge below can write into values while it reads
        // both halves.
        var left = MergeSort(values[..(values.Length / 2)], isLess);
        var right = MergeSort(values[(values.Length / 2)..], isLess);
        var l = 0;
        var r = 0;
        for (var i = 0; i < values.Length; i++)
        {
            watch.Check();
            // The right one goes first only if it is strictly less, so equal values keep their
            // order. The order is asked only while both halves have something left.
            var takesRight = l == left.Length || (r < right.Length && isLess(right[r], left[l]));
            // Each turn takes exactly one value, so the merge ends with every value in it once,
            // even if the order contradicts itself.
            values[i] = takesRight ? right[r++] : left[l++];
        }
        return values;
    }

    /// <summary>
    /// Two numbers or two texts are compared directly, texts by their character codes and not by a
    /// language. Any other pair needs a __lt metamethod.
    /// </summary>
    private bool IsLess(ScriptExecutionContext context, DynValue a, DynValue b)
    {
        if (a.Type == DataType.Number && b.Type == DataType.Number)
            return a.Number < b.Number;
        if (a.Type == DataType.String && b.Type == DataType.String)
            return string.CompareOrdinal(a.String, b.String) < 0;
        return Ask(context.GetBinaryMetamethod(a, b, "__lt") ?? throw ScriptRuntimeException.CompareInvalidType(a, b), a, b);
    }

    private bool Ask(DynValue order, DynValue a, DynValue b) => lua.Call(order, a, b).CastToBool();

    private DynValue Read(Table list, int place)
    {
        watch.Check();
        return list.Get(place);
    }

    /// <summary>
    /// Without __len the table's own length holds. A negative claim becomes 0, and the top is one
    /// below int.MaxValue so that Insert can add 1.
    /// </summary>
    private int LengthOf(Table list)
    {
        if (list.MetaTable?.RawGet("__len") is not { } length || length.IsNil())
            return list.Length;
        var claimed = lua.Call(length, DynValue.NewTable(list)).CastToNumber();
        return Math.Clamp((int)(claimed ?? throw new ScriptRuntimeException("object length is not a number")), 0, int.MaxValue - 1);
    }
}
