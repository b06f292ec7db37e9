using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Hubbub.Game.Data;

/// <summary>What the content server says about itself, in "status.json".</summary>
internal sealed record ContentStatus
{
    /// <summary>Grows with each publication, so that nobody gets an old copy from a cache.</summary>
    [JsonPropertyName("version")]
    public long Version { get; init; }

    /// <summary>The client that players have. A newer one is being tried out and gets content of its own.</summary>
    [JsonPropertyName("liveVersion")]
    public string? LiveVersion { get; init; }

    /// <summary>Says that the servers are closed, and why.</summary>
    [JsonPropertyName("inspection")]
    public string? Inspection { get; init; }

    /// <summary>Bundles that this content has beside the usual ones.</summary>
    [JsonPropertyName("assetBundles")]
    public IReadOnlyList<string> AssetBundles { get; init; } = [];

    /// <summary>Where the bundles lie, when that is not beside this file.</summary>
    [JsonPropertyName("basePath")]
    public string? BasePath { get; init; }

    public bool IsValid =>
        LiveVersion == null || LiveVersion.Split('.').All(part => int.TryParse(part, CultureInfo.InvariantCulture, out _));
}

/// <summary>What a bundle has to be, in a file beside it.</summary>
internal sealed record BundleManifest
{
    [JsonPropertyName("md5")]
    public string Md5 { get; init; } = "";

    [JsonPropertyName("size")]
    public long Size { get; init; }

    /// <summary>The sum also becomes part of a file's name.</summary>
    public bool IsComplete => Size > 0 && Md5.Length == 32 && Md5.All(char.IsAsciiHexDigit);
}

internal static class ServerJson
{
    private static readonly JsonSerializerOptions Tolerant = new() { NumberHandling = JsonNumberHandling.AllowReadingFromString };

    /// <summary>None when the text is something else.</summary>
    public static T? Read<T>(string text)
        where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Tolerant);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
