using Newtonsoft.Json;
using Newtonsoft.Json.Bson;

namespace Hubbub.Game.PlayerGames;

/// <summary>What the map creator and its view tell each other: names with numbers, texts and bytes.</summary>
internal sealed class BsonDocument
{
    private readonly Dictionary<string, object?> _values = [];

    /// <exception cref="InvalidDataException">The bytes are no document.</exception>
    public static BsonDocument Decode(byte[] data, int start = 0)
    {
        var document = new BsonDocument();
        try
        {
            using var reader = new BsonDataReader(new MemoryStream(data, start, data.Length - start));
            reader.Read();
            while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
            {
                var name = (string)reader.Value!;
                reader.Read();
                // Nobody reads a list or an inner document, but neither may pass for an absent text.
                var isNested = reader.TokenType is JsonToken.StartArray or JsonToken.StartObject;
                document._values[name] = isNested ? reader.TokenType : reader.Value;
                reader.Skip();
            }
            if (reader.TokenType != JsonToken.EndObject)
                throw new InvalidDataException("The document has no end.");
        }
        catch (Exception exception) when (exception is not InvalidDataException) // of any kind: a wrong length asks for 2 GB
        {
            throw new InvalidDataException("The data is no document.", exception);
        }
        return document;
    }

    public object this[string name]
    {
        set => _values[name] = value;
    }

    public bool Has(string name) => _values.ContainsKey(name);

    /// <summary>A whole number, whatever kind of number was sent.</summary>
    public int Int(string name) =>
        Get(name) switch
        {
            long whole => unchecked((int)whole),
            double real => (int)real,
            _ => throw new InvalidDataException($"'{name}' is no number."),
        };

    public string? Text(string name) =>
        Get(name) switch
        {
            null => null,
            string text => text,
            _ => throw new InvalidDataException($"'{name}' is no text."),
        };

    public byte[] Bytes(string name) => Get(name) as byte[] ?? throw new InvalidDataException($"'{name}' has no bytes.");

    public byte[] Encode()
    {
        var data = new MemoryStream();
        using var writer = new BsonDataWriter(data);
        writer.WriteStartObject();
        foreach (var (name, value) in _values)
        {
            writer.WritePropertyName(name);
            writer.WriteValue(value);
        }
        writer.WriteEndObject();
        return data.ToArray();
    }

    private object? Get(string name) =>
        _values.TryGetValue(name, out var value) ? value : throw new InvalidDataException($"There is no '{name}'.");
}
