using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Web;

/// <summary>
/// Keeps the pictures that players give themselves, their clans and their maps. What it refuses it explains: the player reads the answer.
/// </summary>
/// <param name="others">Answers what is about something else: the web service has one address for everything.</param>
public sealed class LogoServer(string folder, int port = 0, Func<WebRequest, Stream?>? others = null) : WebServer(port)
{
    private const int LongestSide = 250;

    protected override int LongestBody => 1 << 20;

    protected override Stream? Answer(WebRequest request) =>
        (request.Method, request.Path.Split('/')) switch
        {
            ("GET", [var kind, [.. var id, '.', 'j', 'p', 'g']]) when FileOf(kind, id) is { } file && File.Exists(file) => File.OpenRead(
                file
            ),
            ("POST", ["api", var kind, var id, "logo" or "changeLogo"]) when FileOf(kind, id) is { } file => Tell(Take(request, file)),
            _ => Location.Answer(request) ?? others?.Invoke(request),
        };

    private static string? Take(WebRequest request, string file)
    {
        var picture = FileIn(request);
        if (Refusal(picture) is { } reason)
            return reason;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var unfinished = $"{file}.{Guid.NewGuid():N}";
        File.WriteAllBytes(unfinished, picture);
        File.Move(unfinished, file, overwrite: true); // nobody ever gets half a picture
        return null;
    }

    private static string? Refusal(byte[] picture)
    {
        try
        {
            var (width, height) = ImageHelper.GetDimensions(picture);
            if (Math.Max(width, height) > LongestSide)
                return $"This picture has {width} x {height} pixels; {LongestSide} x {LongestSide} fit into the frame.";
            if (ImageHelper.GetImageFormat(picture) == ImageFormat.png)
                PNGImageDataDecoder.Decode(picture, LongestSide);
            return null;
        }
        catch (Exception exception) when (exception is ArgumentException or PNGException)
        {
            return "This file is no picture, or no whole one.";
        }
    }

    private static MemoryStream Tell(string? text) =>
        new(
            JsonSerializer.SerializeToUtf8Bytes(
                text == null
                    ? new Dictionary<string, object> { ["status"] = StatusCode.SUCCESS }
                    : new Dictionary<string, object> { ["status"] = StatusCode.SUCCESS, ["text"] = text }
            )
        );

    /// <summary>The file of a multipart form; empty when there is none.</summary>
    private static byte[] FileIn(WebRequest request)
    {
        if (!MediaTypeHeaderValue.TryParse(request.ContentType, out var type))
            return [];
        var boundary = type.Parameters.FirstOrDefault(parameter => parameter.Name == "boundary")?.Value?.Trim('"');
        if (string.IsNullOrEmpty(boundary))
            return [];

        var end = Encoding.ASCII.GetBytes("\r\n--" + boundary);
        var rest = request.Body.AsSpan();
        while (rest.IndexOf("\r\n\r\n"u8) is >= 0 and var head)
        {
            var names = Encoding.UTF8.GetString(rest[..head]);
            rest = rest[(head + 4)..];
            var length = rest.IndexOf(end);
            if (length < 0)
                return [];
            if (names.Contains("filename", StringComparison.OrdinalIgnoreCase))
                return rest[..length].ToArray();
            rest = rest[length..];
        }
        return [];
    }

    private string? FileOf(string kind, string id) =>
        kind is "players" or "clans" or "maps" && long.TryParse(id, out var number) ? Path.Combine(folder, kind, $"{number}.jpg") : null;
}
