namespace Hubbub.LocalServer.Content;

/// <summary>Offers a packed folder to clients on this machine.</summary>
public sealed class ContentServer : IDisposable
{
    private readonly string _folder;
    private readonly WebServer _web;

    /// <inheritdoc cref="WebServer(Func{string, Stream?}, int)"/>
    public ContentServer(string folder, int port = 0)
    {
        _folder = Path.GetFullPath(folder);
        _web = new WebServer(Open, port);
    }

    /// <summary>What clients are told with <c>--content</c>.</summary>
    public string Address => _web.Address;

    public void Dispose() => _web.Dispose();

    /// <summary>The file at an address, unless it lies outside the folder.</summary>
    private FileStream? Open(string address)
    {
        var file = Path.GetFullPath(Path.Combine(_folder, address.Split('?')[0]));
        return file.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file) ? File.OpenRead(file) : null;
    }
}
