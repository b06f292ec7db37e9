using network;

namespace Hubbub.Game.Core;

// Messages and the packed content that some of them carry.
public static partial class Utility
{
    /// <summary>The message in an envelope; null when it holds none.</summary>
    public static T? Get<T>(Packet packet) where T : Message, new() => packet.Get<T>();

    /// <summary>A copy that shares nothing with the message.</summary>
    public static T Clone<T>(T message) where T : Message, new() => networkSerializer.Clone(message);

    /// <summary>Reads a record that was sent by itself, often compressed.</summary>
    public static T LoadProtobuf<T>(byte[] data, bool decompress = false) where T : Message, new() =>
        networkSerializer.Decode<T>(decompress ? Zlib.Decompress(data) : data);
}
