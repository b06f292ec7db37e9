namespace network;

/// <summary>
/// Scrambles what passes through with a key that repeats. It counts from the beginning of the stream below, so any part can be read by
/// itself, and scrambling twice gives the content back.
/// </summary>
public sealed class XorStream : Stream
{
    private readonly Stream _stream;
    private readonly byte[] _keys;

    /// <exception cref="ArgumentException">The key is empty.</exception>
    public XorStream(Stream baseStream, byte[] keys)
    {
        ArgumentOutOfRangeException.ThrowIfZero(keys.Length, nameof(keys));
        (_stream, _keys) = (baseStream, keys);
    }

    public override bool CanRead => _stream.CanRead;
    public override bool CanSeek => _stream.CanSeek;
    public override bool CanWrite => _stream.CanWrite;
    public override bool CanTimeout => _stream.CanTimeout;
    public override long Length => _stream.Length;

    public override long Position
    {
        get => _stream.Position;
        set => _stream.Position = value;
    }

    public override int ReadTimeout
    {
        get => _stream.ReadTimeout;
        set => _stream.ReadTimeout = value;
    }

    public override int WriteTimeout
    {
        get => _stream.WriteTimeout;
        set => _stream.WriteTimeout = value;
    }

    /// <summary>
    /// Where in the key the next byte begins. With a single one it does not matter, and neither whether the stream can tell.
    /// </summary>
    private int KeyAt => _keys.Length == 1 ? 0 : (int)(_stream.Position % _keys.Length);

    public override int Read(Span<byte> buffer)
    {
        int start = KeyAt,
            length = _stream.Read(buffer);
        Scramble(buffer[..length], start);
        return length;
    }

    public override void Write(ReadOnlySpan<byte> buffer)
    {
        var scrambled = buffer.ToArray();
        Scramble(scrambled, KeyAt);
        _stream.Write(scrambled);
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));

    public override long Seek(long offset, SeekOrigin origin) => _stream.Seek(offset, origin);

    public override void SetLength(long value) => _stream.SetLength(value);

    public override void Flush() => _stream.Flush();

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            _stream.Dispose();
        base.Dispose(disposing);
    }

    private void Scramble(Span<byte> bytes, int start)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= _keys[(start + i) % _keys.Length];
    }
}
