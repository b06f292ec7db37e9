using System.Text.Json;
using System.Text.Json.Serialization;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>
/// Where the window stood, in the window system's units; of a maximised one, where it goes back to. It has a file of its own because
/// the window opens before the preferences are read.
/// </summary>
public sealed partial record WindowPlace(int X, int Y, int Width, int Height, bool IsMaximised)
{
    private const int LongestSide = 16384;

    /// <returns>None when the file is missing or makes no sense.</returns>
    public static WindowPlace? Read(string file)
    {
        try
        {
            var place = File.Exists(file) ? JsonSerializer.Deserialize(File.ReadAllBytes(file), Json.Default.WindowPlace) : null;
            return place is { Width: > 0 and <= LongestSide, Height: > 0 and <= LongestSide } ? place : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Write(string file)
    {
        try
        {
            File.WriteAllBytes(file, JsonSerializer.SerializeToUtf8Bytes(this, Json.Default.WindowPlace));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The window's place could not be saved: {exception.Message}");
        }
    }

    /// <summary>Its code is written at build time: a start has no time to find out how a place is read.</summary>
    [JsonSerializable(typeof(WindowPlace))]
    private sealed partial class Json : JsonSerializerContext;
}
