using System.Globalization;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Web;

/// <summary>
/// Keeps the pictures that players give themselves, their clans and their maps. What it refuses it explains: the player reads the answer.
/// </summary>
/// <remarks>The web service has one address for everything, so the list of player-made games is answered here, too.</remarks>
public sealed class LogoServer(string folder, Server server, int port = 0) : WebServer(port)
{
    private static readonly Text TooLarge = new("Server_Pictures_TooLarge");
    private static readonly Text NoPicture = new("Server_Pictures_NoPicture");
    private static readonly Text NoSpace = new("Server_Pictures_NoSpace");

    private readonly GameShelf _shelf = new(server);
    private readonly Lock _writing = new();

    /// <summary>How many bytes all pictures together may take.</summary>
    public long Capacity { get; init; } = 64 << 20;

    protected override int LongestBody => 1 << 20;

    protected override Stream? Answer(WebRequest request) =>
        (request.Method, request.Path.Split('/')) switch
        {
            ("GET", [var kind, [.. var id, '.', 'j', 'p', 'g']]) when FileOf(kind, id) is { } file && File.Exists(file) => File.OpenRead(
                file
            ),
            ("GET", ["players", var name]) => Embedded.Find($"Faces/{name}"), // the social bots', whom others only know by their lines
            ("GET", ["maps", var name]) => Embedded.Find($"Pictures/sample{name}"),
            ("POST", ["api", var kind, var id, "logo" or "changeLogo"])
                when FileOf(kind, id) is { } file && server.Inspect(() => FindOwner(kind, long.Parse(id))) is { } owner => Tell(
                Take(FileIn(request), file, owner.Language)
            ),
            _ => Location.Answer(request) ?? _shelf.Answer(request),
        };

    /// <summary>Somebody who may change that picture and is signed in. The request itself does not say who sends it.</summary>
    private Player? FindOwner(string kind, long id) =>
        server.Players.All.FirstOrDefault(player =>
            player.World != null
            && kind switch
            {
                "players" => player.ID == id,
                "clans" => server.SocialStore.ClanOf(player.ID) is { } clan
                    && clan.ID == id
                    && clan.Find(player.ID)!.Role >= ClanRole.SUB_MASTER,
                _ => server.Maps.FindOwn(player, id) != null,
            }
        );

    /// <returns>Why the picture is refused; none when it is stored.</returns>
    private string? Take(byte[] picture, string file, string language)
    {
        if (Check(picture, language) is { } reason)
            return reason;
        lock (_writing)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            var others = new DirectoryInfo(folder)
                .EnumerateFiles("*.jpg", SearchOption.AllDirectories)
                .Where(other => other.FullName != Path.GetFullPath(file));
            if (others.Sum(static other => other.Length) + picture.Length > Capacity)
                return NoSpace.In(language);
            File.WriteAllBytes(file + ".new", picture);
            File.Move(file + ".new", file, overwrite: true); // nobody ever gets half a picture
            return null;
        }
    }

    private static string? Check(byte[] picture, string language)
    {
        try
        {
            var (width, height) = ImageHelper.GetDimensions(picture);
            if (Math.Max(width, height) > Limits.PictureSide)
                return string.Format(CultureInfo.InvariantCulture, TooLarge.In(language), width, height, Limits.PictureSide);
            if (ImageHelper.GetImageFormat(picture) == ImageFormat.png)
                PNGImageDataDecoder.Decode(picture, Limits.PictureSide);
            return null;
        }
        catch (Exception exception) when (exception is ArgumentException or PNGException)
        {
            return NoPicture.In(language);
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
            if (names.Replace("\"", "").Contains("name=file", StringComparison.OrdinalIgnoreCase))
                return rest[..length].ToArray();
            rest = rest[length..];
        }
        return [];
    }

    private string? FileOf(string kind, string id) =>
        kind is "players" or "clans" or "maps" && long.TryParse(id, out var number) ? Path.Combine(folder, kind, $"{number}.jpg") : null;
}
