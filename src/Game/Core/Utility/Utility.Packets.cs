namespace Hubbub.Game.Core;

// Messages and their envelopes as bytes, and the packed content that some of them carry. Any thread may use this.
public static partial class Utility
{
    public static byte[] SerializePacket(Packet packet) => networkSerializer.Encode(packet);

    public static void SerializePacket(Packet packet, Stream s) => s.Write(SerializePacket(packet));

    public static void SerializePacket(Stream s, Packet packet) => SerializePacket(packet, s);

    public static Packet DeserializePacket(byte[] buf) => DeserializeProtobuf<Packet>(buf);

    /// <summary>Puts a message into an envelope, under the type that the envelope has.</summary>
    public static Packet AppendValue(Packet packet, Message ext) => packet.Append(ext);

    /// <summary>The message in an envelope; null when it holds none.</summary>
    public static T? Get<T>(Packet packet)
        where T : Message, new()
    {
        ArgumentNullException.ThrowIfNull(packet);
        return packet.Get<T>();
    }

    public static T DeserializeProtobuf<T>(byte[] buf)
        where T : Message, new() => networkSerializer.Decode<T>(buf);

    /// <summary>Reads to the end of the stream.</summary>
    public static T DeserializeProtobuf<T>(Stream s)
        where T : Message, new() => networkSerializer.Decode<T>(s);

    /// <summary>Reads so many bytes and no further.</summary>
    public static T DeserializeProtobuf<T>(Stream s, int length)
        where T : Message, new() => networkSerializer.Decode<T>(s, length);

    /// <summary>Reads a record that was sent by itself, often compressed.</summary>
    public static T LoadProtobuf<T>(byte[] data, bool decompress = false)
        where T : Message, new() => DeserializeProtobuf<T>(decompress ? Decompress(data) : data);

    /// <summary>The same for a class that is known only now; null when the type is an enumeration.</summary>
    public static Message? LoadProtobuf(byte[] data, Type type, bool decompress = false) =>
        networkSerializer.Decode(type, decompress ? Decompress(data) : data) as Message;

    /// <summary>A copy that shares nothing with the message.</summary>
    public static T Clone<T>(T ext)
        where T : Message, new() => networkSerializer.Clone(ext);

    public static byte[] Compress(byte[] bytes, int level = 9) => Zlib.Compress(bytes, level);

    /// <exception cref="InvalidDataException">It is not one whole stream, or larger than any honest content.</exception>
    public static byte[] Decompress(byte[] bytes) => Zlib.Decompress(bytes);

    /// <inheritdoc cref="ProjectScrambler.Scramble(Stream, Stream, byte)"/>
    public static void ZimoEncrypt(Stream input, Stream output, byte key) => ProjectScrambler.Scramble(input, output, key);

    /// <inheritdoc cref="ProjectScrambler.Unscramble(Stream, Stream, byte, bool)"/>
    public static void ZimoDecrypt(Stream input, Stream output, byte key, bool onlyEncrypt = false) =>
        ProjectScrambler.Unscramble(input, output, key, onlyEncrypt);
}
