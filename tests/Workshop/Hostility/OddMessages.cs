/*
 * Makes random but well-typed network messages by reflection, either from scratch or by altering
 * one that is passed in. Make, Fill and Value call each other to build nested records until a
 * depth limit stops them. Choices come from the Random passed in, and types and fields are sorted
 * by name, so a seed repeats its messages only if the same calls come in the same order. Learn
 * feeds the ids from which Integer draws, so it changes later results too.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using network;

namespace Hubbub.Workshop;

/// <summary>Well-formed messages that nobody sensible sends: empty, without records, with unknown ids and impossible numbers.</summary>
public sealed class OddMessages(Random random)
{
    /// <summary>
    /// The outermost message has depth 0 and Value nests only below 3, so a new message is at most
    /// four levels deep.
    /// </summary>
    private const int Deepest = 3;

    /// <summary>
    /// Each candidate is created once here to ask for its packet type, so a message class without a
    /// public parameterless constructor would make this initializer throw.
    /// </summary>
    private static readonly Type[] Types =
    [
        .. networkSerializer
            .knownTypes.Keys.Where(static type => type.IsSubclassOf(typeof(Message)) && Packet.TypeOf(Empty(type)) != 0)
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ];

    private static readonly long[] Integers = [0, 1, 2, 3, -1, -7, 100, 987_654, int.MaxValue, int.MinValue, long.MaxValue, long.MinValue];
    private static readonly double[] Fractions = [0, 1, -1, 0.001, 1e-40, 1e9, -1e18, 3e38, -3e38],
        Endless = [double.NaN, double.PositiveInfinity, double.NegativeInfinity];

    private static readonly string[] Texts =
    [
        "",
        "odd",
        "{0} {9} {",
        "<color=#zz><size=99999></b>\n\n",
        "../..",
        "멜론 スイカ 🍉",
        new('W', 56_000),
        string.Concat(Enumerable.Repeat("<b>so</b> long ", 4000)),
    ];

    /// <summary>
    /// Numbers that mean something to the other side, such as the ids of players and things: they get past its first checks.
    /// </summary>
    public List<long> KnownNumbers { get; } = [];

    public Message Any() => Make(Types[random.Next(Types.Length)], depth: 0);

    /// <summary>Another message of that type, or the same with a few values changed: that gets past the first checks.</summary>
    public Message Spoil(Message message)
    {
        // One time in three the message is replaced. Otherwise one to three changes are made in
        // place, so the caller's own object is altered and returned.
        if (random.Next(3) == 0)
            return Make(message.GetType(), depth: 0);
        for (var changes = random.Next(1, 4); changes > 0; changes--)
            ChangeOneValue(message);
        return message;
    }

    /// <summary>Remembers the ids in that message.</summary>
    public void Learn(Message message)
    {
        const int max = 300;
        foreach (var field in FieldsOf(message.GetType()))
        {
            var value = field.GetValue(message);
            if (field.Name.EndsWith("id", StringComparison.OrdinalIgnoreCase) && value is int or long)
                KnownNumbers.Add(Convert.ToInt64(value, CultureInfo.InvariantCulture));
            // Five records of a list are enough, or a long list would push the other ids out.
            foreach (var record in value is IList list ? list.OfType<Message>().Take(5) : [])
                Learn(record);
            if (value is Message inner)
                Learn(inner);
        }
        // The oldest numbers go first.
        if (KnownNumbers.Count > max)
            KnownNumbers.RemoveRange(0, KnownNumbers.Count - max);
    }

    private void ChangeOneValue(Message message)
    {
        if (FieldsOf(message.GetType()) is not { Length: > 0 } fields)
            return;
        var field = fields[random.Next(fields.Length)];
        var value = field.GetValue(message);
        // The entry drawn only decides whether to go deeper. If it is no record, or one time in
        // five, the whole list is refilled instead.
        if (value is IList { Count: > 0 } list)
            value = list[random.Next(list.Count)];
        if (value is Message record && random.Next(5) > 0)
            ChangeOneValue(record);
        else
            Fill(message, field, depth: 1);
    }

    private Message Make(Type type, int depth)
    {
        var message = Empty(type);
        // The share is 0, 0.5 or 1, so about a third of the messages stay bare, a third are half
        // filled and a third are full.
        var share = random.Next(3) / 2.0;
        foreach (var field in FieldsOf(type))
        {
            if (field.Name == nameof(IReply.status))
                continue; // a refusal would not be read
            if (random.NextDouble() < share || field.PropertyType.IsEnum) // not every enumeration has a 0
                Fill(message, field, depth);
        }
        return message;
    }

    private void Fill(Message message, PropertyInfo field, int depth)
    {
        // Lists are refilled in place and must exist already, as Value throws for a list type. A
        // nullable number is generic too, but no list, and so is set here.
        if (!field.PropertyType.IsGenericType || field.GetValue(message) is not IList list)
        {
            field.SetValue(message, Value(field.PropertyType, depth));
            return;
        }
        list.Clear();
        // Makes up to three entries. Null ones are left out, so a list of records at the depth
        // limit stays empty.
        for (var count = random.Next(4); count > 0; count--)
            if (Value(field.PropertyType.GenericTypeArguments[0], depth) is { } entry)
                list.Add(entry);
    }

    private object? Value(Type type, int depth)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsSubclassOf(typeof(Message)))
            return depth < Deepest && random.Next(4) > 0 ? Make(type, depth + 1) : null;
        // Has to come before the switch, since GetTypeCode reports an enum as its underlying
        // integer type.
        if (type.IsEnum)
            return OneOf(Enum.GetValues(type).Cast<object>().ToArray());
        if (type == typeof(byte[]))
            return Bytes();
        // In an unchecked context the casts keep the low bits: long.MaxValue becomes -1 as an int,
        // and long.MinValue becomes 0.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => random.Next(2) == 0,
            TypeCode.String => OneOf(Texts),
            TypeCode.Int32 => (int)Integer(),
            TypeCode.UInt32 => (uint)Integer(),
            TypeCode.Int64 => Integer(),
            TypeCode.UInt64 => (ulong)Integer(),
            TypeCode.Single => (float)Fraction(),
            TypeCode.Double => Fraction(),
            _ => throw new NotSupportedException($"There are no odd values of {type} yet."),
        };
    }

    private long Integer() =>
        KnownNumbers.Count > 0 && random.Next(2) == 0 ? KnownNumbers[random.Next(KnownNumbers.Count)] : OneOf(Integers);

    /// <summary>A number with a fraction. Most are finite, as a message with one that is not is dropped unread.</summary>
    private double Fraction() => random.Next(20) == 0 ? OneOf(Endless) : OneOf(Fractions);

    private byte[] Bytes()
    {
        var bytes = new byte[random.Next(40)];
        random.NextBytes(bytes);
        // The compressed half unpacks properly, but to noise.
        return random.Next(2) == 0 ? bytes : Zlib.Compress(bytes, 1);
    }

    private T OneOf<T>(T[] values) => values[random.Next(values.Length)];

    private static Message Empty(Type type) => (Message)Activator.CreateInstance(type)!;

    private static PropertyInfo[] FieldsOf(Type type) =>
        [
            .. type.GetProperties()
                .Where(static each => each.IsDefined(typeof(FieldAttribute)))
                .OrderBy(static each => each.Name, StringComparer.Ordinal),
        ];
}
