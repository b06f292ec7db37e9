namespace network;

/// <summary>
/// A received envelope, looked at in place: it copies nothing, so it lives only as long as the buffer that the frame stands in.
/// <see cref="Packet"/> is the form to keep.
/// </summary>
public readonly ref struct Envelope
{
    private readonly ReadOnlySpan<byte> _fields;
    private readonly bool _mustBeFinite;

    /// <param name="mustBeFinite">
    /// Whether opening it fails with a <see cref="NotFiniteNumberException"/> when a number in the message is none.
    /// </param>
    public Envelope(ReadOnlySpan<byte> frame, bool mustBeFinite = false)
    {
        _fields = frame;
        _mustBeFinite = mustBeFinite;
        var reader = new WireReader(frame);
        for (int field; (field = reader.NextField()) != 0; )
        {
            if (field == 1)
                Id = reader.ReadUInt64();
            else if (field == 2)
                Type = (Packet.Type)reader.ReadInt32();
            else if (field == 3)
                Data = Data.IsEmpty ? reader.Content() : reader.ReadBytes(Data.ToArray());
            else
                reader.SkipField();
        }
    }

    public ulong Id { get; }

    public Packet.Type Type { get; }

    /// <summary>False for an id that only newer peers know. <see cref="Packet"/> refuses it.</summary>
    public bool IsKnown => Type == 0 || KnownTypes.IsMember(Type);

    /// <summary>A body in another form than a message, for example a compact move.</summary>
    public ReadOnlySpan<byte> Data { get; }

    /// <summary>The message inside, or none when the envelope holds none of its own type.</summary>
    /// <param name="into">A cleared message to read into, where making one each time would cost too much.</param>
    public T? Get<T>(T? into = null)
        where T : Message, new() => Read(_fields, Type, into ?? new T(), _mustBeFinite);

    /// <summary>The message inside, whatever its class.</summary>
    public Message? Open() => KnownTypes.Create(Type) is { } message ? Read(_fields, Type, message, _mustBeFinite) : null;

    /// <summary>Writes a message in its envelope straight into the frame.</summary>
    public static void Write(WireWriter writer, Message message, ulong id = 0)
    {
        if (message.Id == 0)
            throw new InvalidOperationException($"{message.GetType()} is a record: it travels only inside messages.");
        var start = writer.Length;
        try
        {
            if (id != 0)
                writer.Varint(1 << 3, id);
            writer.Varint(2 << 3, (int)message.Id);
            var payload = writer.BeginRecord((uint)message.Id << 3 | (uint)WireType.Length);
            message.Write(writer);
            writer.EndRecord(payload);
        }
        catch
        {
            writer.Truncate(start);
            throw;
        }
    }

    /// <summary>Reads every field of the envelope's own number: what comes in pieces merges. Without one there is no message.</summary>
    internal static T? Read<T>(ReadOnlySpan<byte> fields, Packet.Type type, T message, bool mustBeFinite = false)
        where T : Message
    {
        var found = false;
        var reader = new WireReader(fields);
        for (int field; (field = reader.NextField()) != 0; )
        {
            if (field != (int)type)
            {
                reader.SkipField();
                continue;
            }
            networkSerializer.Read(message, reader.Content(), mustBeFinite);
            found = true;
        }
        return found ? message : null;
    }
}
