using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>The parts of the screen that have to be painted again, as a few rectangles that do not waste much.</summary>
internal sealed class DamagedArea
{
    private const int Most = 6;

    private readonly List<SKRectI> _parts = new(Most + 1);

    public List<SKRectI> Parts => _parts;
    public bool IsEmpty => _parts.Count == 0;

    public void Clear() => _parts.Clear();

    public void Add(SKRectI part)
    {
        if (part.Width <= 0 || part.Height <= 0)
            return;

        // Joining two that overlap may make them overlap a third one.
        for (var i = 0; i < _parts.Count; i++)
        {
            if (Waste(_parts[i], part) > 0)
                continue;
            part = SKRectI.Union(_parts[i], part);
            _parts.RemoveAt(i);
            i = -1;
        }
        _parts.Add(part);
        if (_parts.Count > Most)
            JoinCheapestPair();
    }

    private void JoinCheapestPair()
    {
        var (first, second, least) = (0, 1, long.MaxValue);
        for (var i = 0; i < _parts.Count; i++)
        for (var j = i + 1; j < _parts.Count; j++)
            if (Waste(_parts[i], _parts[j]) is var waste && waste < least)
                (first, second, least) = (i, j, waste);
        var joined = SKRectI.Union(_parts[first], _parts[second]);
        _parts.RemoveAt(second);
        _parts.RemoveAt(first);
        Add(joined);
    }

    /// <summary>The pixels that only the joined rectangle covers, less those that both would paint twice.</summary>
    private static long Waste(SKRectI a, SKRectI b) => Pixels(SKRectI.Union(a, b)) - Pixels(a) - Pixels(b);

    private static long Pixels(SKRectI area) => (long)area.Width * area.Height;
}
