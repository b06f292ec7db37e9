using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

public static class ImageHelper
{
    /// <summary>The size of a picture by its first bytes, without loading the rest.</summary>
    /// <exception cref="ArgumentException">It is no picture.</exception>
    public static Size GetDimensions(byte[] file) =>
        ImageTexture.SizeOf(file) ?? throw new ArgumentException("Could not recognise image format.", nameof(file));
}
