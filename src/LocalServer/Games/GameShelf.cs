/*
 * Answers GET requests for the list of games and for a single game's archive, both built anew from
 * the server's games at each request; the file path in a list entry is the path that fetches its
 * archive here.
 */
using System.Text.Json;

namespace Hubbub.LocalServer.Games;

/// <summary>
/// The list of player-made games and their files, as the game's web service has them: "api/games/Korean", "games/Korean/pairs.zip".
/// </summary>
internal sealed class GameShelf(Server server)
{
    /// <summary>
    /// Null for any other method or path, and for a file name that is no game's ID with .zip behind
    /// it.
    /// </summary>
    public Stream? Answer(WebRequest request) =>
        (request.Method, request.Path.Split('/')) switch
        {
            ("GET", ["api", "games", var language]) => new MemoryStream(List(language)),
            ("GET", ["games", var language, var file])
                when server.Games.FirstOrDefault(game => file == game.Source.ID + ".zip") is { } game => new MemoryStream(
                game.Source.Pack(language, server.Options.ProjectKey)
            ),
            _ => null,
        };

    /// <summary>
    /// The host is only a colon and the game's port, without a machine name.
    /// </summary>
    private byte[] List(string language) =>
        JsonSerializer.SerializeToUtf8Bytes(
            new
            {
                status = StatusCode.SUCCESS,
                games = server.Games.Select(game => new
                {
                    id = game.Source.ID,
                    name = game.Source.In(language).Name,
                    desc = game.Source.In(language).Desc,
                    creator = game.Source.Creator,
                    picture = game.Source.Picture,
                    host = $":{game.Port}",
                    file = $"games/{language}/{game.Source.ID}.zip",
                }),
            }
        );
}
