using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace network;

/// <summary>
/// Walks the fields of an encoded message. The bytes come from outside: every length is held against what is left before anything
/// is made for it, and whatever does not fit ends in an <see cref="InvalidDataException"/>.
/// </summary>
public ref struct WireReader(ReadOnlySpan<byte> data)
{
    private const int MaxJoins = 100;

    private readonly ReadOnlySpan<byte> _data = data;
    private int _position;
    private int _end = data.Length;
    private int _depth;
    private int _joins;
    private int _fieldStart;
    private WireType _wireType;

    /// <summary>The number of the next field, or 0 at the end of the current record.</summary>
    internal int NextField()
    {
        if (_position == _end) return 0;
        _fieldStart = _position;
        ulong header = Varint();
        _wireType = (WireType)(header & 7);
        if (header is < 8 or > uint.MaxValue) throw new InvalidDataException($"{header} is no field header.");
        return (int)(header >> 3);
    }

    internal int ReadInt32() => _wireType switch
    {
        WireType.Varint => (int)Varint(),
        WireType.Fixed32 => (int)Fixed32(),
        _ => (int)Narrow((long)Fixed64(), int.MinValue, int.MaxValue),
    };

    internal uint ReadUInt32() => _wireType switch
    {
        WireType.Varint => (uint)Varint(),
        WireType.Fixed32 => Fixed32(),
        _ => (uint)Narrow((long)Fixed64(), uint.MinValue, uint.MaxValue),
    };

    internal long ReadInt64() => _wireType switch
    {
        WireType.Varint => (long)Varint(),
        WireType.Fixed32 => (int)Fixed32(),
        _ => (long)Fixed64(),
    };

    internal ulong ReadUInt64() => _wireType switch
    {
        WireType.Varint => Varint(),
        WireType.Fixed32 => Fixed32(),
        _ => Fixed64(),
    };

    internal bool ReadBoolean() => ReadUInt64() switch
    {
        0 => false,
        1 => true,
        var other => throw new InvalidDataException($"{other} is neither true nor false."),
    };

    internal float ReadSingle() =>
        _wireType == WireType.Fixed32 ? BitConverter.UInt32BitsToSingle(Fixed32()) : (float)BitConverter.UInt64BitsToDouble(Fixed64());

    internal double ReadDouble() =>
        _wireType == WireType.Fixed32 ? BitConverter.UInt32BitsToSingle(Fixed32()) : BitConverter.UInt64BitsToDouble(Fixed64());

    internal string ReadString() => Encoding.UTF8.GetString(Content());

    /// <summary>Bytes that come in several pieces belong together.</summary>
    internal byte[] ReadBytes(byte[]? before)
    {
        var content = Content();
        if (before is null or []) return content.ToArray();
        // Each piece copies all before it: thousands of them would keep this thread busy for minutes.
        if (++_joins > MaxJoins) throw new InvalidDataException("A field comes in too many pieces.");
        return [.. before, .. content];
    }

    /// <summary>Enters a nested record; <see cref="EndRecord"/> takes back the result.</summary>
    internal int BeginRecord()
    {
        if (++_depth > WireWriter.MaxDepth) throw new InvalidDataException($"The message nests deeper than {WireWriter.MaxDepth} records.");
        int length = Length();
        int outer = _end;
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
        if (_wireType != WireType.Length) return false;
        int length = Length();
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
            case WireType.Varint: Varint(); break;
            case WireType.Fixed32: Fixed32(); break;
            case WireType.Fixed64: Fixed64(); break;
            default: Content(); break;
        }
        return _data[_fieldStart.._position];
    }

    internal ReadOnlySpan<byte> Content()
    {
        int length = Length();
        _position += length;
        return _data.Slice(_position - length, length);
    }

    private int Length()
    {
        if (_wireType != WireType.Length) throw new InvalidDataException($"A field of wire type {(int)_wireType} stands where it cannot.");
        ulong length = Varint();
        if (length > (ulong)(_end - _position)) throw Truncated();
        return (int)length;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ulong Varint()
    {
        if (_position < _end && _data[_position] is < 0x80 and var value)
        {
            _position++;
            return value;
        }
        return LongVarint();
    }

    private ulong LongVarint()
    {
        ulong value = 0;
        for (int shift = 0; shift < 70; shift += 7)
        {
            if (_position == _end) throw Truncated();
            byte next = _data[_position++];
            value |= (ulong)(next & 0x7F) << shift;
            if (next < 0x80) return value;
        }
        throw new InvalidDataException("A number does not end after ten bytes.");
    }

    private uint Fixed32()
    {
        if (_end - _position < sizeof(uint)) throw Truncated();
        _position += sizeof(uint);
        return BinaryPrimitives.ReadUInt32LittleEndian(_data[(_position - sizeof(uint))..]);
    }

    private ulong Fixed64()
    {
        if (_wireType != WireType.Fixed64) throw new InvalidDataException($"A field of wire type {(int)_wireType} stands where it cannot.");
        if (_end - _position < sizeof(ulong)) throw Truncated();
        _position += sizeof(ulong);
        return BinaryPrimitives.ReadUInt64LittleEndian(_data[(_position - sizeof(ulong))..]);
    }

    private static long Narrow(long value, long min, long max) =>
        value >= min && value <= max ? value : throw new InvalidDataException($"{value} is too large for its field.");

    internal static InvalidDataException NoMember(int number, string enumeration) => new($"{number} is no member of {enumeration}.");

    private static InvalidDataException Truncated() => new("The message ends inside a field.");
}
