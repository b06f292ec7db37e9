using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Where a layer has paint, in tiles. The rest of it is clear and need not be laid over anything.</summary>
public sealed class CoveredArea
{
    private const int Columns = 64,
        Rows = 64;

    /// <summary>A bit for each tile, the top row first.</summary>
    private readonly ulong[] _rows = new ulong[Rows];
    private readonly List<SKRectI> _parts = [];
    private SKRectI _screen;
    private int _tileWidth,
        _tileHeight;

    /// <summary>Rectangles of pixels that do not overlap. They are valid until the next call.</summary>
    internal List<SKRectI> FindParts()
    {
        _parts.Clear();
        for (int top = 0, bottom; top < Rows; top = bottom)
        {
            bottom = top + 1;
            while (bottom < Rows && _rows[bottom] == _rows[top])
                bottom++;
            for (var left = _rows[top]; left != 0; )
            {
                var first = BitOperations.TrailingZeroCount(left);
                var end = first + BitOperations.TrailingZeroCount(~(left >> first));
                _parts.Add(new SKRectI(first * _tileWidth, top * _tileHeight, end * _tileWidth, bottom * _tileHeight));
                left &= ~Bits(first, end - 1);
            }
        }
        return _parts;
    }

    internal void Clear(Size screen)
    {
        Array.Clear(_rows);
        _screen = SKRectI.Create(screen.Width, screen.Height);
        _tileWidth = (screen.Width + Columns - 1) / Columns;
        _tileHeight = (screen.Height + Rows - 1) / Rows;
    }

    internal void Add(SKRectI area)
    {
        area = SKRectI.Intersect(area, _screen);
        if (area.Width <= 0 || area.Height <= 0)
            return;
        var columns = Bits(area.Left / _tileWidth, (area.Right - 1) / _tileWidth);
        for (var row = area.Top / _tileHeight; row <= (area.Bottom - 1) / _tileHeight; row++)
            _rows[row] |= columns;
    }

    private static ulong Bits(int first, int last) => ulong.MaxValue << first & ulong.MaxValue >> Columns - 1 - last;
}
