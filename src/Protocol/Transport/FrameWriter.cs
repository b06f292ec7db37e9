using System.Buffers.Binary;

namespace network;

/// <summary>Builds frames, each in the same buffer: what a call returns is valid until the next one.</summary>
public sealed class FrameWriter(byte key)
{
    private readonly WireWriter _writer = new();

    /// <param name="id">The request that this is the reply to or that wants one; 0 for neither.</param>
    public ReadOnlySpan<byte> Write(Message message, ulong id = 0)
    {
        Begin();
        Envelope.Write(_writer, message, id);
        return End();
    }

    public ReadOnlySpan<byte> Write(Packet packet)
    {
        Begin();
        networkSerializer.Write(packet, _writer);
        return End();
    }

    /// <summary>An envelope with a body in another form than a message.</summary>
    public ReadOnlySpan<byte> Write(Packet.Type type, ReadOnlySpan<byte> data)
    {
        Begin();
        _writer.Varint(2 << 3, (int)type);
        _writer.Bytes(3 << 3 | (uint)WireType.Length, data);
        return End();
    }

    private void Begin()
    {
        _writer.Clear();
        _writer.Raw(stackalloc byte[Frame.HeaderSize]);
    }

    private ReadOnlySpan<byte> End()
    {
        var frame = _writer.Written;
        var body = frame[Frame.HeaderSize..];
        BinaryPrimitives.WriteInt32BigEndian(frame, body.Length);
        Frame.Scramble(body, key);
        return frame;
    }
}
