using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace network;

/// <summary>
/// Builds a buffer with one FlatBuffers table of numbers. The format grows from its end: what is added first stands last. A table may
/// be built with the same writer again and again.
/// </summary>
public sealed class TableWriter(int slots)
{
    private readonly byte[] _buffer = new byte[256];
    private readonly int[] _places = new int[slots];
    private int _length;
    private int _alignment;

    public TableWriter Start()
    {
        _buffer.AsSpan().Clear();
        _places.AsSpan().Clear();
        (_length, _alignment) = (0, sizeof(int));
        return this;
    }

    /// <summary>Adds a field; 0 is what a reader takes for a field that is not there.</summary>
    public TableWriter Add<T>(int slot, T value)
        where T : unmanaged, INumberBase<T>
    {
        if (T.IsZero(value))
            return this;
        Put(value);
        _places[slot] = _length;
        return this;
    }

    /// <summary>The whole buffer, valid until the next start.</summary>
    public ReadOnlySpan<byte> Finish()
    {
        Put(0); // the way to the list of fields, known below
        var table = _length;

        var used = Array.FindLastIndex(_places, static place => place != 0) + 1;
        for (var slot = used - 1; slot >= 0; slot--)
            Put((ushort)(_places[slot] == 0 ? 0 : table - _places[slot]));
        Put((ushort)table);
        Put((ushort)((used + 2) * sizeof(ushort)));
        Write(table, _length - table);

        Align(_alignment, sizeof(int));
        Put(_length + sizeof(int) - table);
        return _buffer.AsSpan(^_length..);
    }

    private void Put<T>(T value)
        where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        _alignment = Math.Max(_alignment, size);
        Align(size, 0);
        _length += size;
        Write(_length, value);
    }

    /// <summary>Pads so that a value of that size stands at a multiple of it, with <paramref name="more"/> bytes in front.</summary>
    private void Align(int size, int more) => _length += -(_length + more) & (size - 1);

    private void Write<T>(int place, T value)
        where T : unmanaged
    {
        var target = _buffer.AsSpan(_buffer.Length - place, Unsafe.SizeOf<T>());
        MemoryMarshal.Write(target, value);
        if (!BitConverter.IsLittleEndian)
            target.Reverse();
    }
}
