using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that materials, sprites and the interface show.</summary>
public abstract class Texture
{
    public abstract int Width { get; }
    public abstract int Height { get; }

    /// <summary>The picture for painting. What a camera draws into has none on a host without graphics.</summary>
    public abstract SKImage? Image { get; }

    /// <summary>Grows when the pixels changed, so that the widgets that show the picture paint it again.</summary>
    public int Version { get; private protected set; }

    /// <summary>Its name on the graphics card; 0 when there is none yet.</summary>
    internal abstract uint Id { get; }

    /// <summary>Draws the pixels now, if they were put off. Not while a frame is being drawn.</summary>
    public virtual void Complete() { }

    /// <summary>
    /// False when the pixels were put off. They come in one of the next frames; the world and that graphic are drawn anew then.
    /// </summary>
    internal virtual bool Request(Graphic? waiting = null) => true;
}
