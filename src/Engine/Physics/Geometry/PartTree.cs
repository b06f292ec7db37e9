namespace Hubbub.Engine.Physics.Geometry;

/// <summary>Sorts the parts of a mesh into boxes within boxes, so that a search looks at few of them.</summary>
internal sealed class PartTree
{
    private const int PartsInLeaf = 4;

    private readonly Node[] _nodes;
    private readonly int[] _order;
    private int _nodeCount;

    public PartTree(ReadOnlySpan<Bounds> parts)
    {
        _order = new int[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            _order[i] = i;
        _nodes = new Node[Math.Max(1, parts.Length * 2 - 1)];
        if (parts.Length > 0)
            AddNode(parts, 0, parts.Length);
    }

    /// <summary>The box around everything; nothing at all is a point at the origin.</summary>
    public Bounds Bounds => _nodes[0].Box;

    public void Find(in Reach area, List<int> found)
    {
        if (_nodeCount > 0)
            Find(0, area, found);
    }

    private void Find(int at, in Reach area, List<int> found)
    {
        ref readonly var node = ref _nodes[at];
        if (!area.Touches(node.Box))
            return;
        if (node.Count == 0)
        {
            Find(at + 1, area, found);
            Find(node.Second, area, found);
        }
        else
            for (var i = 0; i < node.Count; i++)
                found.Add(_order[node.First + i]);
    }

    // The first half of a node follows it directly; only the place of the second is written down.
    private void AddNode(ReadOnlySpan<Bounds> parts, int first, int count)
    {
        var at = _nodeCount++;
        Bounds box = parts[_order[first]],
            centers = new(box.Center, box.Center);
        for (var i = first + 1; i < first + count; i++)
        {
            ref readonly var part = ref parts[_order[i]];
            box = box.Union(part);
            centers = centers.Union(new Bounds(part.Center, part.Center));
        }
        _nodes[at] = new Node(box, first, count, 0);
        if (count <= PartsInLeaf)
            return;

        var near = Split(parts, first, count, centers);
        AddNode(parts, first, near);
        _nodes[at] = new Node(box, first, 0, _nodeCount);
        AddNode(parts, first + near, count - near);
    }

    /// <summary>Moves the parts on the near side of the middle to the front and counts them.</summary>
    private int Split(ReadOnlySpan<Bounds> parts, int first, int count, in Bounds centers)
    {
        var size = centers.Size;
        var axis =
            size.X >= size.Y && size.X >= size.Z ? 0
            : size.Y >= size.Z ? 1
            : 2;
        var middle = centers.Center[axis];
        int left = first,
            right = first + count - 1;
        while (left <= right)
            if (parts[_order[left]].Center[axis] < middle)
                left++;
            else
                (_order[left], _order[right]) = (_order[right--], _order[left]);
        var near = left - first;
        return near > 0 && near < count ? near : count / 2; // all in one place: any half will do
    }

    private readonly record struct Node(Bounds Box, int First, int Count, int Second);
}
