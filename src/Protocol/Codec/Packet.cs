namespace network;

partial class Packet
{
    private Message? _opened;

    /// <summary>The id under which a message travels; 0 for a record.</summary>
    public static Type TypeOf(Message message) => message.Id;

    /// <summary>An envelope with a message inside. The message knows its id, so that it cannot be sent under another.</summary>
    public static Packet For(Message message, ulong id = 0) => new Packet { id = id, type = message.Id }.Append(message);

    /// <summary>Encodes a message into the envelope under the present <see cref="type"/>; later changes to it stay outside.</summary>
    public Packet Append(Message message)
    {
        var field = new WireWriter();
        var start = field.BeginRecord((uint)type << 3 | (uint)WireType.Length);
        networkSerializer.Write(message, field);
        field.EndRecord(start);
        GetExtensionObject(true)!.Append(field.Written);
        return this;
    }

    /// <summary>
    /// The message inside, or none when the envelope holds none of its own type. Each call decodes a new one, which the caller may
    /// keep and change.
    /// </summary>
    public T? Get<T>()
        where T : Message, new() => Envelope.Read(Fields, type, new T());

    /// <summary>The message inside, whatever its class.</summary>
    public Message? Open() => KnownTypes.Create(type) is { } message ? Envelope.Read(Fields, type, message) : null;

    /// <summary>The same for several who only read it: it is decoded once.</summary>
    public Message? Opened => _opened ??= Open();

    private ReadOnlySpan<byte> Fields => GetExtensionObject(false) is { } fields ? fields.Bytes : [];
}
