using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace network;

/// <summary>
/// Walks the fields of an encoded message. The bytes come from outside: every length is held against what is left before anything
/// is made for it, and whatever does not fit ends in an <see cref="InvalidDataException"/>.
/// </summary>
public ref struct WireReader(ReadOnlySpan<byte> data)
{
    /// <summary>A list that has grown so long is given room for all the rest at once.</summary>
    internal const int LongList = 1024;

    private const int MaxJoins = 100;

    // Plain access without the span's own checks: no byte is touched before it is known to lie in front of _end.
    private readonly ref byte _data = ref MemoryMarshal.GetReference(data);
    private int _position;
    private int _end = data.Length;
    private int _fieldStart;
    private WireType _wireType;
    private int _depth;
    private int _joins;

    /// <summary>Refuses a message with a fraction that is infinite or undefined: all sums that such a number gets into are lost.</summary>
    public bool MustBeFinite { get; init; }

    /// <summary>The number of the next field, or 0 at the end of the current record.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal int NextField()
    {
        var position = _position;
        if (position >= _end)
            return 0;
        _fieldStart = position;
        uint header = Unsafe.Add(ref _data, position);
        if (header is < 8 or >= 0x80)
            return NextLongField();
        _position = position + 1;
        _wireType = (WireType)(header & 7);
        return (int)(header >> 3);
    }

    internal int ReadInt32() =>
        _wireType switch
        {
            WireType.Varint => (int)Varint(),
            WireType.Fixed32 => (int)Fixed32(),
            _ => (int)Narrow((long)Fixed64(), int.MinValue, int.MaxValue),
        };

    internal uint ReadUInt32() =>
        _wireType switch
        {
            WireType.Varint => (uint)Varint(),
            WireType.Fixed32 => Fixed32(),
            _ => (uint)Narrow((long)Fixed64(), uint.MinValue, uint.MaxValue),
        };

    internal long ReadInt64() =>
        _wireType switch
        {
            WireType.Varint => (long)Varint(),
            WireType.Fixed32 => (int)Fixed32(),
            _ => (long)Fixed64(),
        };

    internal ulong ReadUInt64() =>
        _wireType switch
        {
            WireType.Varint => Varint(),
            WireType.Fixed32 => Fixed32(),
            _ => Fixed64(),
        };

    internal bool ReadBoolean() =>
        ReadUInt64() switch
        {
            0 => false,
            1 => true,
            var other => throw new InvalidDataException($"{other} is neither true nor false."),
        };

    internal float ReadSingle()
    {
        float value =
            _wireType == WireType.Fixed32 ? BitConverter.UInt32BitsToSingle(Fixed32()) : (float)BitConverter.UInt64BitsToDouble(Fixed64());
        return !MustBeFinite || float.IsFinite(value) ? value : throw new NotFiniteNumberException();
    }

    internal double ReadDouble()
    {
        double value =
            _wireType == WireType.Fixed32 ? BitConverter.UInt32BitsToSingle(Fixed32()) : BitConverter.UInt64BitsToDouble(Fixed64());
        return !MustBeFinite || double.IsFinite(value) ? value : throw new NotFiniteNumberException();
    }

    internal string ReadString() => Encoding.UTF8.GetString(Content());

    /// <summary>Bytes that come in several pieces belong together.</summary>
    internal byte[] ReadBytes(byte[]? before)
    {
        var content = Content();
        if (before is null or [])
            return content.ToArray();
        // Each piece copies all before it: thousands of them would keep this thread busy for minutes.
        if (++_joins > MaxJoins)
            throw new InvalidDataException("A field comes in too many pieces.");
        return [.. before, .. content];
    }

    /// <summary>
    /// Steps to the next record of a list when it follows at once, as it nearly always does. The header is one or two bytes long.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal bool NextRecord(uint header)
    {
        int next = _position,
            size = header < 0x80 ? 1 : 2;
        if (_end - next < size || Unsafe.Add(ref _data, next) != (size == 1 ? header : header & 0x7F | 0x80))
            return false;
        if (size == 2 && Unsafe.Add(ref _data, next + 1) != header >> 7)
            return false;
        _position = next + size;
        _wireType = WireType.Length;
        return true;
    }

    /// <summary>How many more records of a list follow at once. The reader stays where it is.</summary>
    internal readonly int CountRecords(uint header)
    {
        var ahead = this;
        var count = 0;
        for (; ahead.NextRecord(header); count++)
            ahead.Content();
        return count;
    }

    /// <summary>Enters a nested record and returns what <see cref="EndRecord"/> needs to leave it.</summary>
    internal int BeginRecord()
    {
        if (++_depth > WireWriter.MaxDepth)
            throw new InvalidDataException($"The message nests deeper than {WireWriter.MaxDepth} records.");
        var length = Length();
        var outer = _end;
        _end = _position + length;
        return outer;
    }

    internal void EndRecord(int outer)
    {
        _end = outer;
        _depth--;
    }

    /// <summary>
    /// Tells whether the elements of a number list stand back to back behind one header, instead of one element behind each;
    /// then <see cref="EndRun"/> takes back <paramref name="outer"/>.
    /// </summary>
    internal bool BeginRun(WireType element, out int outer)
    {
        outer = _end;
        if (_wireType != WireType.Length)
            return false;
        var length = Length();
        _end = _position + length;
        _wireType = element;
        return true;
    }

    internal readonly bool InRun => _position < _end;

    internal void EndRun(int outer) => _end = outer;

    /// <summary>Steps over the current field and returns all of it, header included.</summary>
    internal ReadOnlySpan<byte> SkipField()
    {
        switch (_wireType)
        {
            case WireType.Varint:
                Varint();
                break;
            case WireType.Fixed32:
                Fixed32();
                break;
            case WireType.Fixed64:
                Fixed64();
                break;
            default:
                Content();
                break;
        }
        return Bytes(_fieldStart, _position - _fieldStart);
    }

    /// <summary>What stands behind the length of the current field.</summary>
    internal ReadOnlySpan<byte> Content()
    {
        var length = Length();
        _position += length;
        return Bytes(_position - length, length);
    }

    private int NextLongField()
    {
        var position = _position;
        ulong header;
        byte first = Unsafe.Add(ref _data, position);
        if (first >= 0x80 && _end - position >= 2 && Unsafe.Add(ref _data, position + 1) is < 0x80 and var second)
        {
            header = (uint)(first & 0x7F | second << 7);
            _position = position + 2;
        }
        else
            header = Varint();
        if (header is < 8 or > uint.MaxValue)
            throw new InvalidDataException($"{header} is no field header.");
        _wireType = (WireType)(header & 7);
        return (int)(header >> 3);
    }

    private int Length()
    {
        if (_wireType != WireType.Length)
            throw Misplaced();
        var length = Varint();
        if (length > (ulong)(_end - _position))
            throw Truncated();
        return (int)length;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ulong Varint()
    {
        var position = _position;
        if (position < _end && Unsafe.Add(ref _data, position) is < 0x80 and var value)
        {
            _position = position + 1;
            return value;
        }
        return LongVarint();
    }

    private ulong LongVarint()
    {
        var position = _position;
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (position >= _end)
                throw Truncated();
            ulong next = Unsafe.Add(ref _data, position++);
            value |= (next & 0x7F) << shift;
            if (next >= 0x80)
                continue;
            _position = position;
            return value;
        }
        throw new InvalidDataException("A number does not end after ten bytes.");
    }

    private uint Fixed32()
    {
        if (_end - _position < sizeof(uint))
            throw Truncated();
        _position += sizeof(uint);
        return BinaryPrimitives.ReadUInt32LittleEndian(Bytes(_position - sizeof(uint), sizeof(uint)));
    }

    private ulong Fixed64()
    {
        if (_wireType != WireType.Fixed64)
            throw Misplaced();
        if (_end - _position < sizeof(ulong))
            throw Truncated();
        _position += sizeof(ulong);
        return BinaryPrimitives.ReadUInt64LittleEndian(Bytes(_position - sizeof(ulong), sizeof(ulong)));
    }

    private readonly ReadOnlySpan<byte> Bytes(int start, int length) =>
        MemoryMarshal.CreateReadOnlySpan(ref Unsafe.Add(ref _data, start), length);

    private static long Narrow(long value, long min, long max) =>
        value >= min && value <= max ? value : throw new InvalidDataException($"{value} is too large for its field.");

    internal static InvalidDataException NoMember(int number, string enumeration) => new($"{number} is no member of {enumeration}.");

    private readonly InvalidDataException Misplaced() => new($"A field of wire type {(int)_wireType} stands where it cannot.");

    private static InvalidDataException Truncated() => new("The message ends inside a field.");
}
