using System.Globalization;
using System.Text.Json;

namespace Hubbub.Game.Core;

/// <summary>Reads the JSON of web servers, whose values may be missing or of another kind.</summary>
internal static class ServerJson
{
    public static JsonElement? ReadObject(string text)
    {
        try
        {
            var json = JsonElement.Parse(text, new JsonDocumentOptions { AllowTrailingCommas = true });
            return json.ValueKind == JsonValueKind.Object ? json : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static string? Text(this JsonElement json, string key) =>
        json.TryGetProperty(key, out var value) && value.ValueKind != JsonValueKind.Null ? value.ToString() : null;

    /// <summary>0 for what is missing or no whole number.</summary>
    public static long Number(this JsonElement json, string key) =>
        long.TryParse(json.Text(key), CultureInfo.InvariantCulture, out var number) ? number : 0;
}
