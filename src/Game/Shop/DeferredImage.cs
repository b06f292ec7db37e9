using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// Loads an image's picture only once the image is shown, and one such picture a frame. Finding one means reading its model's file, and a
/// shop full of them would stall its first frame.
/// </summary>
[Rectangle]
public sealed class DeferredImage : Component
{
    private static readonly HostLocal<long> _lastLoadFrame = new();

    private Image _image = null!;
    private LazyLoad<Sprite>? _source,
        _fallback;

    /// <summary>The image is disabled until its picture is there, and stays so without one.</summary>
    /// <param name="fallback">Shown when the source turns out to be missing.</param>
    public static void Show(Image image, LazyLoad<Sprite> source, LazyLoad<Sprite>? fallback = null)
    {
        var deferred = image.GameObject.GetOrAddComponent<DeferredImage>();
        deferred._image = image;
        deferred._source = source;
        deferred._fallback = fallback;
        image.Enabled = false;
        if (source.IsSettled)
            deferred.Load();
        else
            Host.Current.RunInSpareTime(deferred.Prepare);
    }

    /// <summary>In a window that was built ahead of time nothing updates, but somebody will open it soon.</summary>
    private void Prepare()
    {
        if (!IsAlive || _source == null || GameObject.ActiveInHierarchy)
            return;
        Load();
        _image.Sprite?.Texture.Complete();
    }

    protected override void OnUpdate()
    {
        if (_source == null || _lastLoadFrame.Value == Time.Frame)
            return;
        _lastLoadFrame.Value = Time.Frame;
        Load();
    }

    private void Load()
    {
        _image.Sprite = _source?.Get() ?? _fallback?.Get();
        _image.Enabled = _image.Sprite != null;
        _source = null;
    }
}
