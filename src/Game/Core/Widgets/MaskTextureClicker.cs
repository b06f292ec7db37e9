using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Tells which part of a picture was touched. A second picture, which nobody sees, paints each part in a red of its own.</summary>
[Rectangle]
public sealed class MaskTextureClicker : Component, IPressable
{
    /// <summary>Part k is painted with (k + 1) × 10 of 255 parts of red.</summary>
    [RuntimeState]
    public ImageTexture? texture;

    /// <summary>Hears the number of the part; -1 for a place between them.</summary>
    [RuntimeState]
    public Action<int>? onClick;

    public void OnPointerDown(PointerEvent pointer)
    {
        var box = GameObject.Rectangle!;
        if (texture == null || !box.TryFromScreen(pointer.Position, out var point))
            return;
        var share = (point - box.Rect.Min) / box.Size;
        onClick?.Invoke((int)(texture.ColorAt(share.X, 1 - share.Y).R * 255) / 10 - 1);
    }

    public void OnPointerUp(PointerEvent pointer) { }
}
