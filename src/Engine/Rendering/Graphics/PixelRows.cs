namespace Hubbub.Engine.Rendering.Graphics;

internal static class PixelRows
{
    /// <summary>Turns a picture upside down: OpenGL's first row is the lowest, everybody else's the highest.</summary>
    public static void Flip(Span<byte> pixels, int rowBytes)
    {
        var kept = new byte[rowBytes];
        for (int low = 0, high = pixels.Length - rowBytes; low < high; low += rowBytes, high -= rowBytes)
        {
            var first = pixels.Slice(low, rowBytes);
            var last = pixels.Slice(high, rowBytes);
            first.CopyTo(kept);
            last.CopyTo(first);
            kept.CopyTo(last);
        }
    }
}
