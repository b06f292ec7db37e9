using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace network;

/// <summary>Reads the FlatBuffers table at the root of a buffer. The bytes come from outside, so every place is checked.</summary>
public readonly ref struct TableReader
{
    private readonly ReadOnlySpan<byte> _data;
    private readonly int _table,
        _fields,
        _fieldsSize;

    public TableReader(ReadOnlySpan<byte> data)
    {
        _data = data;
        _table = At<int>(0);
        _fields = _table - At<int>(_table);
        _fieldsSize = At<ushort>(_fields);
    }

    /// <summary>The field's value, or 0 when it is not there.</summary>
    public T Get<T>(int slot)
        where T : unmanaged
    {
        var entry = (slot + 2) * sizeof(ushort);
        var place = entry < _fieldsSize ? At<ushort>(_fields + entry) : 0;
        return place == 0 ? default : At<T>(_table + place);
    }

    private T At<T>(int place)
        where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        if (place < 0 || place > _data.Length - size)
            throw new InvalidDataException("The table points outside its buffer.");
        if (BitConverter.IsLittleEndian)
            return MemoryMarshal.Read<T>(_data[place..]);
        Span<byte> turned = stackalloc byte[size];
        _data.Slice(place, size).CopyTo(turned);
        turned.Reverse();
        return MemoryMarshal.Read<T>(turned);
    }
}
