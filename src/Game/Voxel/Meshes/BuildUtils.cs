using System.Runtime.InteropServices;

namespace Hubbub.Game.Voxel;

/// <summary>The small steps that all builders share. They write into the lists' own memory, which stays from chunk to chunk.</summary>
internal static class BuildUtils
{
    /// <summary>Two triangles over four corners. They meet between the first and the third, or turned, between the other two.</summary>
    public static void AddFaceIndices(List<int> indices, int start, bool turned) =>
        AddIndices(indices, turned ? [3, 2, 1, 0, 3, 1] : [2, 1, 0, 3, 2, 0], start);

    public static void AddIndices(List<int> list, ReadOnlySpan<int> indices, int offset)
    {
        var added = Extend(list, indices.Length);
        for (var i = 0; i < added.Length; i++)
            added[i] = indices[i] + offset;
    }

    public static void AddVertices(List<Vector3> list, ReadOnlySpan<Vector3> vertices, Vector3 offset)
    {
        var added = Extend(list, vertices.Length);
        for (var i = 0; i < added.Length; i++)
            added[i] = vertices[i] + offset;
    }

    /// <summary>
    /// The corners of a picture in the order of a face's corners, beginning with the one that <paramref name="turns"/> names.
    /// </summary>
    public static void AddFaceUV(List<Vector2> uv, in Rect picture, int turns = 0)
    {
        var (min, max) = (picture.Min, picture.Max);
        var added = Extend(uv, 4);
        added[-turns & 3] = max with { Y = min.Y };
        added[1 - turns & 3] = max;
        added[2 - turns & 3] = min with { Y = max.Y };
        added[3 - turns & 3] = min;
    }

    /// <summary>The same value for the four corners of a face.</summary>
    public static void AddFour<T>(List<T> list, T value) => Extend(list, 4).Fill(value);

    public static Span<T> Extend<T>(List<T> list, int count)
    {
        var start = list.Count;
        CollectionsMarshal.SetCount(list, start + count);
        return CollectionsMarshal.AsSpan(list)[start..];
    }
}
