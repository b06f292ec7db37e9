/*
 * Pairs a dictionary, for finding a picture, with a linked list, for the order of use; both hold
 * the same nodes, so neither a hit nor an eviction searches the list.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>Pictures from the web by their address. When they become too many, those that were not asked for the longest time go.</summary>
internal sealed class PictureCache
{
    private const long MaxBytes = 64 << 20;

    private readonly Dictionary<string, LinkedListNode<(string Address, Sprite Picture)>> _places = [];
    private readonly LinkedList<(string Address, Sprite Picture)> _latestFirst = [];
    private long _bytes;

    public Sprite? Find(string address)
    {
        if (!_places.TryGetValue(address, out var place))
            return null;
        // Moving the node itself keeps the dictionary's reference to it valid.
        _latestFirst.Remove(place);
        _latestFirst.AddFirst(place);
        return place.Value.Picture;
    }

    public void Add(string address, Sprite picture)
    {
        _places[address] = _latestFirst.AddFirst((address, picture));
        _bytes += SizeOf(picture);
        // A picture that alone exceeds the limit goes too, after all others.
        while (_bytes > MaxBytes && _latestFirst.Last is { } oldest)
        {
            _latestFirst.RemoveLast();
            _places.Remove(oldest.Value.Address);
            _bytes -= SizeOf(oldest.Value.Picture);
        }
    }

    public void Clear()
    {
        _places.Clear();
        _latestFirst.Clear();
        _bytes = 0;
    }

    /// <summary>
    /// Four bytes a pixel: 1024 by 1024 counts 4 MiB, so sixteen such pictures fit.
    /// </summary>
    private static long SizeOf(Sprite picture) => 4L * picture.Texture.Width * picture.Texture.Height;
}
