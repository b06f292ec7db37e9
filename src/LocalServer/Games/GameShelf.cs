using System.Text.Json;
using System.Web;

namespace Hubbub.LocalServer.Games;

/// <summary>The list of player-made games, and their files, as the game's web service has them.</summary>
public sealed class GameShelf(Server server)
{
    /// <summary>Answers "api/games?language=Korean" and "games/pairs.zip?language=Korean"; null for anything else.</summary>
    public Stream? Open(string path) => Find(path) is { } found ? new MemoryStream(found) : null;

    private byte[]? Find(string path)
    {
        var (file, query) = path.Split('?', 2) is [var name, var rest] ? (name, rest) : (path, "");
        var language = HttpUtility.ParseQueryString(query)["language"] ?? "";
        if (file == "api/games") return List(language);
        return server.Games.FirstOrDefault(game => file == $"games/{game.Source.ID}.zip")?.Source.Pack(language);
    }

    private byte[] List(string language) => JsonSerializer.SerializeToUtf8Bytes(new
    {
        status = 0,
        games = server.Games.Select(game => new
        {
            id = game.Source.ID, name = game.Source.In(language).Name, desc = game.Source.In(language).Desc, creator = game.Source.Creator,
            picture = game.Source.Picture, host = $":{game.Port}", file = $"games/{game.Source.ID}.zip",
        }),
    });
}
