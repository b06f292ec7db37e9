namespace Hubbub.LocalServer.Web;

/// <summary>Offers a packed folder as what is live: clients are told of it with <c>--content</c>.</summary>
public sealed class ContentServer(string folder, int port = 0) : WebServer(port)
{
    private const string Live = "live/";

    private readonly string _folder = Path.GetFullPath(folder);

    protected override Stream? Answer(WebRequest request)
    {
        if (request.Method != "GET" || !request.Path.StartsWith(Live, StringComparison.Ordinal))
            return null;
        var file = Path.GetFullPath(Path.Combine(_folder, request.Path[Live.Length..]));
        var isInside = file.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
        return isInside && File.Exists(file) ? File.OpenRead(file) : null;
    }
}
