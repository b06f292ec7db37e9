using System.Buffers.Binary;

namespace network;

/// <summary>Puts the bytes of one connection together again, in whatever pieces they come, and cuts them into frames.</summary>
public sealed class FrameReader(byte key)
{
    private const int UsualSize = 1 << 17;

    private byte[] _buffer = new byte[UsualSize];
    private int _start,
        _end;

    public void Append(ReadOnlySpan<byte> bytes)
    {
        if (_buffer.Length - _end < bytes.Length)
            MakeRoom(bytes.Length);
        bytes.CopyTo(_buffer.AsSpan(_end));
        _end += bytes.Length;
    }

    /// <summary>The body of the next whole frame, in clear. It stays valid until more is appended.</summary>
    /// <exception cref="InvalidDataException">A length that cannot be: nothing behind it can be read either.</exception>
    public bool TryRead(out ReadOnlySpan<byte> body)
    {
        body = default;
        var waiting = _buffer.AsSpan(_start, _end - _start);
        if (waiting.Length < Frame.HeaderSize)
            return false;

        var length = BinaryPrimitives.ReadInt32BigEndian(waiting);
        if (length is < 0 or > Frame.MaxLength)
            throw new InvalidDataException($"A frame cannot have {length} bytes.");
        if (waiting.Length - Frame.HeaderSize < length)
            return false;

        var scrambled = waiting.Slice(Frame.HeaderSize, length);
        Frame.Scramble(scrambled, key);
        body = scrambled;
        _start += Frame.HeaderSize + length;
        return true;
    }

    /// <summary>
    /// Moves what is left to the front. The buffer grows only with what has really come, never by what a header promises, and shrinks
    /// again after a long frame.
    /// </summary>
    private void MakeRoom(int count)
    {
        var kept = _end - _start;
        var needed = kept + count;
        var size =
            needed <= UsualSize ? UsualSize
            : needed <= _buffer.Length ? _buffer.Length
            : Math.Max(needed, _buffer.Length * 2);
        var target = size == _buffer.Length ? _buffer : new byte[size];
        _buffer.AsSpan(_start, kept).CopyTo(target);
        (_buffer, _start, _end) = (target, 0, kept);
    }
}
