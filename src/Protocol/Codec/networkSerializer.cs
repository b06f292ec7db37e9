namespace network;

/// <summary>
/// Encodes and decodes everything of this namespace. It holds no state, so any number of threads may use it at once; what they
/// must not share is a message that one of them is changing.
/// </summary>
public sealed class networkSerializer
{
    /// <summary>Writers grown beyond this by one large message are not kept for the next small one.</summary>
    private const int MaxKeptBuffer = 1 << 20;

    [ThreadStatic]
    private static WireWriter? _writer;

    /// <summary>Every class and enumeration of the wire with its key. Keys follow the names' order and never leave the process.</summary>
    public static IReadOnlyDictionary<Type, int> knownTypes => KnownTypes.Keys;

    public static byte[] Encode(object message)
    {
        var writer = _writer ??= new WireWriter();
        try
        {
            if (message is Message known)
                Write(known, writer);
            else
                new networkSerializer().Serialize(KeyOf(message.GetType()), message, writer);
            return writer.Written.ToArray();
        }
        finally
        {
            writer.Clear();
            if (writer.Capacity > MaxKeptBuffer)
                _writer = null;
        }
    }

    public static object Decode(Type type, byte[] data)
    {
        var key = KeyOf(type);
        var reader = new WireReader(data);
        if (type.IsEnum && reader.NextField() == 0)
            throw new InvalidDataException($"No {type.Name} stands in an empty message.");
        return new networkSerializer().Deserialize(key, null, ref reader)!;
    }

    public static T Decode<T>(ReadOnlySpan<byte> data)
        where T : Message, new() => Read(new T(), data);

    /// <summary>Decodes all that is left of a stream.</summary>
    public static T Decode<T>(Stream stream)
        where T : Message, new()
    {
        using var content = new MemoryStream();
        stream.CopyTo(content);
        return Decode<T>(content.GetBuffer().AsSpan(0, (int)content.Length));
    }

    /// <summary>Decodes the next bytes of a stream and reads no further.</summary>
    public static T Decode<T>(Stream stream, int length)
        where T : Message, new()
    {
        // The length may come from outside: the memory grows with what really arrives.
        using var content = new MemoryStream();
        Span<byte> block = stackalloc byte[4096];
        for (var left = length; left > 0; )
        {
            var read = stream.Read(block[..Math.Min(left, block.Length)]);
            if (read == 0)
                throw new InvalidDataException("The stream ends inside the message.");
            content.Write(block[..read]);
            left -= read;
        }
        return Decode<T>(content.GetBuffer().AsSpan(0, (int)content.Length));
    }

    /// <summary>A copy that shares nothing with the message, what it carries without knowing it included.</summary>
    public static T Clone<T>(T message)
        where T : Message, new() => Decode<T>(Encode(message));

    /// <summary>Appends the message to what the writer holds. A message that cannot be written leaves nothing behind.</summary>
    public static void Write(Message message, WireWriter writer)
    {
        var start = writer.Length;
        try
        {
            message.Write(writer);
        }
        catch
        {
            writer.Truncate(start);
            throw;
        }
    }

    /// <summary>Reads the fields into the message given, which keeps what they do not mention.</summary>
    /// <param name="mustBeFinite">See <see cref="WireReader.MustBeFinite"/>.</param>
    /// <exception cref="NotFiniteNumberException">It does not keep that.</exception>
    public static T Read<T>(T message, ReadOnlySpan<byte> data, bool mustBeFinite = false)
        where T : Message
    {
        var reader = new WireReader(data) { MustBeFinite = mustBeFinite };
        message.Merge(ref reader);
        return message;
    }

    /// <summary>The key of a type, or -1 when it does not belong to the wire.</summary>
    public int GetKeyImpl(Type type) => KnownTypes.Keys.TryGetValue(type, out var key) ? key : -1;

    /// <summary>Writes a value by its key, an enumeration's as field 1. A key that is none writes nothing.</summary>
    public void Serialize(int key, object value, WireWriter writer)
    {
        if (!KnownTypes.Contains(key))
            return;
        if (GetKeyImpl(value.GetType()) != key)
            throw new InvalidOperationException(Mismatch(key, value));
        if (value is Message message)
            Write(message, writer);
        else if (KnownTypes.Member(key, (int)value) != null)
            writer.Varint(1 << 3, (int)value);
        else
            throw WireWriter.NoMember(value);
    }

    /// <summary>
    /// Reads what a key stands for: a class from all that is left, into the object given or a new one; an enumeration from the
    /// current field. A key that is none reads nothing.
    /// </summary>
    public object? Deserialize(int key, object? value, ref WireReader reader)
    {
        if (!KnownTypes.Contains(key))
            return null;
        if (value != null && GetKeyImpl(value.GetType()) != key)
            throw new InvalidCastException(Mismatch(key, value));
        if ((value as Message ?? KnownTypes.Create(key)) is { } message)
        {
            message.Merge(ref reader);
            return message;
        }
        var number = reader.ReadInt32();
        return KnownTypes.Member(key, number) ?? throw WireReader.NoMember(number, $"key {key}");
    }

    private static string Mismatch(int key, object value) => $"A {value.GetType()} is not what key {key} stands for.";

    private static int KeyOf(Type type) =>
        KnownTypes.Keys.TryGetValue(type, out var key) ? key : throw new InvalidOperationException($"{type} does not belong to the wire.");
}
