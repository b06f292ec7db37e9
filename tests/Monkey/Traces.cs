using System.Runtime.InteropServices;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using SkiaSharp;

namespace Hubbub.Monkey;

/// <summary>Paints the interface as a window does, only where it has changed, and finds what was left behind on the way.</summary>
internal sealed class Traces(Host host) : IDisposable
{
    /// <summary>Of 255. Edges that are painted in two parts differ a little.</summary>
    private const int MinDifference = 40;

    private const int MinPixels = 12;

    private SKSurface? _picture;
    private Size _size;

    public void Paint()
    {
        using var _ = host.Enter();
        var size = host.Display.Size;
        if (size.IsEmpty)
            return; // minimised
        if (size != _size)
        {
            _picture?.Dispose();
            _picture = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
            _size = size;
            host.Interface.RepaintAll();
        }
        host.Interface.Paint(_picture!.Canvas, size);
    }

    /// <returns>The part of the picture that looks otherwise when all is painted anew; empty if none does.</returns>
    public SKRectI Find()
    {
        Paint();
        if (_picture == null || host.Display.Size.IsEmpty)
            return SKRectI.Empty;
        var before = Pixels().ToArray();
        host.Interface.RepaintAll();
        Paint();
        var after = Pixels();
        var (area, count) = (SKRectI.Empty, 0);
        for (var i = 0; i < before.Length; i++)
        {
            if (before[i] == after[i] || !Differ(before[i], after[i]))
                continue;
            var (x, y) = (i % _size.Width, i / _size.Width);
            area = count++ == 0 ? new SKRectI(x, y, x + 1, y + 1) : SKRectI.Union(area, new SKRectI(x, y, x + 1, y + 1));
        }
        return count < MinPixels ? SKRectI.Empty : area;
    }

    public void Dispose() => _picture?.Dispose();

    private ReadOnlySpan<uint> Pixels() => MemoryMarshal.Cast<byte, uint>(_picture!.PeekPixels().GetPixelSpan());

    private static bool Differ(uint a, uint b)
    {
        for (var shift = 0; shift < 32; shift += 8)
            if (Math.Abs((int)(a >> shift & 255) - (int)(b >> shift & 255)) > MinDifference)
                return true;
        return false;
    }
}
