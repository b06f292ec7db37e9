namespace network;

partial class TGameStrings
{
    /// <summary>The game's own word for a key, spelt like the field, or none where the client's own stands in.</summary>
    public string? Find(string key) => GetType().GetProperty(key)?.GetValue(this) is string { Length: > 0 } word ? word : null;
}
