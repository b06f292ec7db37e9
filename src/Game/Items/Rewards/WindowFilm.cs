using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Lets cameras draw into the picture beside it, which fills the window. The film follows the window's size.</summary>
public sealed class WindowFilm : Component
{
    private IReadOnlyList<Camera> _cameras = [];
    private RenderTexture? _film;

    public void Show(IReadOnlyList<Camera> cameras)
    {
        _cameras = cameras;
        Fit();
    }

    protected override void OnLateUpdate() => Fit();

    private void Fit()
    {
        var size = Host.Current.Display.Size;
        if (size.Width < 1 || size.Height < 1 || (_film?.Width == size.Width && _film.Height == size.Height))
            return;
        GetComponent<RawImage>()!.Texture = _film = new RenderTexture(size.Width, size.Height);
        foreach (var camera in _cameras)
            camera.Target = _film;
    }
}
