using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>The short way for a screen to put a picture by its address into an element.</summary>
public static class TextureManagerUtility
{
    /// <inheritdoc cref="TextureManager.LoadImage(string, Image, bool, bool, Sprite, Sprite, Action{Sprite})"/>
    public static void LoadImage(
        this Image image,
        string? url,
        bool square = false,
        bool cache = true,
        Sprite? loadingSprite = null,
        Sprite? failSprite = null,
        Action<Sprite?>? callback = null
    ) => TextureManager.Get().LoadImage(url, image, square, cache, loadingSprite, failSprite, callback);

    public static void LoadImage(
        this RawImage image,
        string? url,
        bool cache = true,
        Texture? loadingTex = null,
        Texture? failTex = null,
        Action<Texture?>? callback = null
    ) => TextureManager.Get().LoadImage(url, image, cache, loadingTex, failTex, callback);
}
