using System.Formats.Nrbf;
using System.Runtime.Serialization;

namespace network;

/// <summary>
/// The arguments of a game's own events: an array of plain values in the MS-NRBF format. Only texts, numbers, truth values and nothing
/// come out of it, whatever a stranger has put in.
/// </summary>
public static class ObjectArray
{
    private const int MaxValues = 1000;

    // Records, and the types of plain values
    private const byte Header = 0,
        Text = 6,
        Plain = 8,
        Null = 10,
        End = 11,
        Values = 16;
    private const byte Boolean = 1,
        Double = 6;

    /// <exception cref="NotSupportedException">A value is of another kind.</exception>
    public static byte[] Write(IReadOnlyList<object?> values)
    {
        using var output = new MemoryStream();
        using var writer = new BinaryWriter(output);
        writer.Write(Header);
        foreach (var number in (int[])[1, -1, 1, 0])
            writer.Write(number); // the root's id, no header, version 1.0
        writer.Write(Values);
        writer.Write(1);
        writer.Write(values.Count);
        for (var i = 0; i < values.Count; i++)
            Write(writer, values[i], id: i + 2);
        writer.Write(End);
        return output.ToArray();
    }

    /// <exception cref="InvalidDataException">The bytes are no array of plain values.</exception>
    public static object?[] Read(byte[] bytes)
    {
        try
        {
            if (NrbfDecoder.Decode(new MemoryStream(bytes)) is not SZArrayRecord<SerializationRecord> { Length: <= MaxValues } array)
                throw new InvalidDataException("The arguments are no array, or far too many.");
            return Array.ConvertAll(array.GetArray(), static record => record switch
                {
                    null => null,
                    PrimitiveTypeRecord { Value: var value } when value is string || value.GetType().IsPrimitive => value,
                    _ => throw new InvalidDataException("The arguments hold more than plain values."),
                });
        }
        catch (Exception exception) when (exception is SerializationException or IOException or NotSupportedException or ArgumentException)
        {
            throw new InvalidDataException("The arguments cannot be read.", exception);
        }
    }

    private static void Write(BinaryWriter writer, object? value, int id)
    {
        switch (value)
        {
            case null:
                writer.Write(Null);
                break;
            case string text:
                writer.Write(Text);
                writer.Write(id);
                writer.Write(text);
                break;
            case bool truth:
                writer.Write(Plain);
                writer.Write(Boolean);
                writer.Write(truth);
                break;
            case double number:
                writer.Write(Plain);
                writer.Write(Double);
                writer.Write(number);
                break;
            default:
                throw new NotSupportedException($"An event cannot carry a {value.GetType().Name}.");
        }
    }
}
