namespace network;

/// <summary>The low three bits of a field's header: how the content that follows is laid out.</summary>
internal enum WireType
{
    Varint = 0,
    Fixed64 = 1,
    Length = 2,
    Fixed32 = 5,
}
