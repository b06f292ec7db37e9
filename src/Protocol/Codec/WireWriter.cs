using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace network;

/// <summary>
/// A growing buffer that encoded messages are written into. Made once and cleared between frames, it costs no allocation.
/// </summary>
public sealed class WireWriter(int capacity = 256)
{
    /// <summary>Records nest by design (a reply in a reply, a branch in a branch), but no honest one comes near this depth.</summary>
    internal const int MaxDepth = 100;

    private const int MaxVarint = 10;
    private const int MaxHeader = 5;

    private byte[] _buffer = new byte[capacity];
    private int _length;
    private int _depth;

    public int Length => _length;
    public int Capacity => _buffer.Length;
    public Span<byte> Written => _buffer.AsSpan(0, _length);

    /// <summary>Forgets what was written behind the given length.</summary>
    public void Truncate(int length)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)length, (uint)_length, nameof(length));
        _length = length;
        _depth = 0;
    }

    public void Clear() => Truncate(0);

    /// <summary>Appends bytes as they are, for example what frames the message.</summary>
    public void Raw(ReadOnlySpan<byte> bytes)
    {
        Reserve(bytes.Length);
        bytes.CopyTo(_buffer.AsSpan(_length));
        _length += bytes.Length;
    }

    internal void Varint(uint header, ulong value)
    {
        ref var start = ref Reserve(MaxHeader + MaxVarint);
        var size = PutVarint(ref start, header);
        _length += size + PutVarint(ref Unsafe.Add(ref start, size), value);
    }

    /// <summary>A negative number is extended to 64 bits, so that a peer may read it as a longer one.</summary>
    internal void Varint(uint header, int value) => Varint(header, (ulong)(long)value);

    internal void Varint(uint header, long value) => Varint(header, (ulong)value);

    internal void Varint(uint header, bool value) => Varint(header, value ? 1ul : 0ul);

    internal void Fixed(uint header, float value)
    {
        var size = PutVarint(ref Reserve(MaxHeader + sizeof(float)), header);
        BinaryPrimitives.WriteSingleLittleEndian(_buffer.AsSpan(_length + size), value);
        _length += size + sizeof(float);
    }

    internal void Fixed(uint header, double value)
    {
        var size = PutVarint(ref Reserve(MaxHeader + sizeof(double)), header);
        BinaryPrimitives.WriteDoubleLittleEndian(_buffer.AsSpan(_length + size), value);
        _length += size + sizeof(double);
    }

    internal void Text(uint header, string value)
    {
        var length = Encoding.UTF8.GetByteCount(value);
        Varint(header, length);
        Reserve(length);
        _length += Encoding.UTF8.GetBytes(value, _buffer.AsSpan(_length));
    }

    internal void Bytes(uint header, ReadOnlySpan<byte> value)
    {
        Varint(header, value.Length);
        Raw(value);
    }

    /// <summary>Opens a nested record. Its length is not known yet: one byte is kept for it, which is enough for most.</summary>
    internal int BeginRecord(uint header)
    {
        if (++_depth > MaxDepth)
            throw new InvalidOperationException($"The message nests deeper than {MaxDepth} records.");
        ref var start = ref Reserve(MaxHeader + 1);
        _length += PutVarint(ref start, header) + 1;
        return _length;
    }

    internal void EndRecord(int start)
    {
        _depth--;
        var length = _length - start;
        if (length < 0x80)
            _buffer[start - 1] = (byte)length;
        else
            InsertLength(start, length);
    }

    private void InsertLength(int start, int length)
    {
        Span<byte> prefix = stackalloc byte[MaxVarint];
        var size = PutVarint(ref MemoryMarshal.GetReference(prefix), (uint)length);
        Reserve(size - 1);
        _buffer.AsSpan(start, length).CopyTo(_buffer.AsSpan(start + size - 1));
        prefix[..size].CopyTo(_buffer.AsSpan(start - 1));
        _length += size - 1;
    }

    internal static InvalidOperationException NoMember(object value) => new($"{value} is no member of {value.GetType()}.");

    internal static InvalidOperationException AbsentElement(string list) => new($"An element of {list} is absent.");

    /// <summary>Makes room first, so that the writes behind it need no further check.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ref byte Reserve(int count)
    {
        if (_buffer.Length - _length < count)
            Grow(count);
        return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), _length);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Grow(int count) =>
        Array.Resize(ref _buffer, Math.Max(checked(_length + count), (int)Math.Min(Array.MaxLength, _buffer.Length * 2L)));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int PutVarint(ref byte target, ulong value)
    {
        var size = 0;
        for (; value >= 0x80; value >>= 7)
            Unsafe.Add(ref target, size++) = (byte)(value | 0x80);
        Unsafe.Add(ref target, size) = (byte)value;
        return size + 1;
    }
}
