namespace network;

/// <summary>Encoded fields, header and content, in the order in which they came.</summary>
public sealed class ExtensionData
{
    private byte[] _bytes = [];
    private int _length;

    public ReadOnlySpan<byte> Bytes => _bytes.AsSpan(0, _length);

    public void Clear() => _length = 0;

    public void Append(ReadOnlySpan<byte> field)
    {
        var length = checked(_length + field.Length);
        // The usual case is one field, the payload of an envelope: it gets exactly its size.
        if (length > _bytes.Length)
            Array.Resize(ref _bytes, _length == 0 ? length : Math.Max(length, _length * 2));
        field.CopyTo(_bytes.AsSpan(_length));
        _length = length;
    }
}
