using System.Runtime.CompilerServices;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>
/// Shows pictures by their address: those of players, clans and maps from the web, and the game's own behind "res://" and "data://".
/// An element that asks for another picture meanwhile never shows the first one.
/// </summary>
public sealed class TextureManager : SingletonMono_Global<TextureManager>
{
    internal const string DefaultPicture = "default_logo";

    private const string BuiltIn = "res://",
        Downloaded = "data://";

    /// <summary>The rest waits: a list that flies past asks for hundreds of faces.</summary>
    private const int MaxDownloads = 6;

    /// <summary>More than any picture that a player may upload.</summary>
    private const int MaxBytes = 8 << 20;

    private readonly PictureCache _cache = new();
    private readonly Dictionary<string, List<Request>> _downloads = [];

    /// <summary>What each element asked for last. Elements that are gone leave by themselves.</summary>
    private readonly ConditionalWeakTable<PictureGraphic, string> _wanted = [];

    private int _running;

    /// <summary>Stands in for a picture that is on its way or cannot be had.</summary>
    public Sprite? spriteDefault => Host.Current.Sprites.Find(DefaultPicture);

    public static TextureManager Get() => Instance;

    /// <param name="uiImage">May be missing when only the callback wants the picture.</param>
    /// <param name="square">Cuts the picture to its middle.</param>
    /// <param name="cache">Keeps the picture for the next time.</param>
    public void LoadImage(
        string? url,
        Image? uiImage,
        bool square = false,
        bool cache = true,
        Sprite? loadingSprite = null,
        Sprite? failSprite = null,
        Action<Sprite?>? callback = null
    )
    {
        var isLoading = Load(url, uiImage, cache, picture =>
        {
            if (square)
                picture = picture?.Cut(1, 1);
            var sprite = picture ?? failSprite ?? spriteDefault;
            if (uiImage != null)
            {
                uiImage.Sprite = sprite;
                uiImage.Enabled = sprite != null;
            }
            callback?.Invoke(sprite);
        });
        if (isLoading && uiImage != null)
            uiImage.Sprite = loadingSprite ?? spriteDefault;
    }

    public void LoadImage(
        string? url,
        RawImage? uiImage,
        bool cache = true,
        Texture? loadingTex = null,
        Texture? failTex = null,
        Action<Texture?>? callback = null
    )
    {
        var isLoading = Load(url, uiImage, cache, picture =>
        {
            var texture = picture?.Texture ?? failTex;
            if (uiImage != null)
                uiImage.Texture = texture;
            callback?.Invoke(texture);
        });
        if (isLoading && uiImage != null)
            uiImage.Texture = loadingTex;
    }

    /// <summary>Forgets all pictures, so that one that was just replaced on the server is loaded again.</summary>
    public void Clear()
    {
        _cache.Clear();
        _wanted.Clear();
        _downloads.Clear();
    }

    /// <summary>A picture of the game itself; none at any other address.</summary>
    public static Sprite? FindOwn(string? address) =>
        address?.StartsWith(BuiltIn, StringComparison.Ordinal) == true
            ? Host.Current.Sprites.Find(Path.ChangeExtension(address[BuiltIn.Length..], null))
        : address?.StartsWith(Downloaded, StringComparison.Ordinal) == true ? Utility.LoadResource<Sprite>(address[Downloaded.Length..])
        : null;

    private static bool IsOwn(string address) =>
        address.StartsWith(BuiltIn, StringComparison.Ordinal) || address.StartsWith(Downloaded, StringComparison.Ordinal);

    /// <summary>Shows the picture at once if it can be had; otherwise says that it is on its way.</summary>
    private bool Load(string? address, PictureGraphic? element, bool cache, Action<Sprite?> show)
    {
        address ??= "";
        if (element != null)
            _wanted.AddOrUpdate(element, address);

        if (address == "" || IsOwn(address))
            show(FindOwn(address));
        else if (!Uri.TryCreate(address, UriKind.Absolute, out _))
            show(spriteDefault);
        else if (_cache.Find(address) is { } known)
            show(known);
        else
        {
            var request = new Request(element, cache, show);
            if (_downloads.TryGetValue(address, out var waiting))
                waiting.Add(request);
            else
                Run(Download(address, _downloads[address] = [request]));
            return true;
        }
        return false;
    }

    private IEnumerator<Wait?> Download(string address, List<Request> waiting)
    {
        if (_running >= MaxDownloads)
            yield return Wait.Until(() => _running < MaxDownloads);
        Sprite? picture = null;
        if (waiting.Exists(request => IsWanted(request, address)))
        {
            _running++;
            var http = new HttpRequest(address) { MaxBytes = MaxBytes };
            yield return http;
            _running--;
            if (http.Error == null)
            {
                var decoding = ImageTexture.DecodeOnWorker(http.Bytes);
                yield return decoding;
                picture = decoding.Result is { } texture ? new Sprite(texture) : null;
            }
        }

        // After Clear somebody else may wait for a newer picture of this address.
        if (_downloads.GetValueOrDefault(address) != waiting)
            yield break;
        _downloads.Remove(address);
        if (picture != null && waiting.Exists(static request => request.Cache))
            _cache.Add(address, picture);
        foreach (var request in waiting)
            if (IsWanted(request, address))
                Guarded.Run(request.Show, picture);
    }

    private bool IsWanted(Request request, string address) =>
        request.Element == null || request.Element.IsAlive && _wanted.TryGetValue(request.Element, out var wanted) && wanted == address;

    private sealed record Request(PictureGraphic? Element, bool Cache, Action<Sprite?> Show);
}
