using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>Collects the mesh of a chunk in lists that keep their memory for the next one.</summary>
public sealed class MeshBuilder
{
    private static readonly Vector3[] Normals =
    [
        Vector3.UnitZ,
        -Vector3.UnitZ,
        Vector3.UnitX,
        -Vector3.UnitX,
        Vector3.UnitY,
        -Vector3.UnitY,
    ];

    /// <summary>Measured from the chunk's first cell.</summary>
    public readonly List<Vector3> vertices = [];
    public readonly List<Vector2> uv = [];
    public readonly List<Vector3> normals = [];

    /// <summary>Lamp light in red, green and blue, sun light in alpha.</summary>
    public readonly List<Vector4> colors = [];

    /// <summary>
    /// For every corner of a face, at which edges its surface ends (<see cref="FaceEnds"/>), and above that how its picture is turned.
    /// </summary>
    public readonly List<float> details = [];

    /// <summary>One list of triangles for each sub-mesh.</summary>
    public readonly List<List<int>> indices = [];

    /// <summary>Collects new colours for a mesh whose shape stays.</summary>
    public bool OnlyLight { get; private set; }

    public static Vector3 Normal(CubeFace face) => Normals[(int)face];

    public void Clear(bool onlyLight = false)
    {
        OnlyLight = onlyLight;
        vertices.Clear();
        uv.Clear();
        normals.Clear();
        colors.Clear();
        details.Clear();
        foreach (var list in indices)
            list.Clear();
    }

    /// <summary>The triangles of an atlas; blocks whose atlas is unknown share the first one's.</summary>
    public List<int> GetIndices(int atlasId)
    {
        var index = Math.Max(0, atlasId);
        while (indices.Count <= index)
            indices.Add([]);
        return indices[index];
    }

    /// <summary>Fills the mesh, or a new one. With nothing to draw it is destroyed, and there is none.</summary>
    public Mesh? ToMesh(Mesh? mesh)
    {
        if (vertices.Count == 0)
        {
            mesh?.Destroy();
            return null;
        }
        mesh ??= new Mesh();
        mesh.SetVertices(Span(vertices), Span(normals), Span(uv), Span(colors), Span(details));
        mesh.SubMeshCount = indices.Count;
        for (var i = 0; i < indices.Count; i++)
            mesh.SetTriangles(Span(indices[i]), i);
        return mesh;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal void AddFace(in CellView cell, CubeFace face, ReadOnlySpan<Vector3> corners, int atlasId, in Rect picture, int turns = 0)
    {
        var light = BuildUtils.Extend(colors, 4);
        for (var corner = 0; corner < light.Length; corner++)
            light[corner] = cell.LightAt(face, corner);
        if (OnlyLight)
            return;

        // The edge between the two triangles runs through the darker corners, so that shade looks the same on all sides of a block.
        var turned = Brightness(light[0]) + Brightness(light[2]) > Brightness(light[1]) + Brightness(light[3]);
        BuildUtils.AddFaceIndices(GetIndices(atlasId), vertices.Count, turned);
        BuildUtils.AddVertices(vertices, corners, cell.Center);
        BuildUtils.AddFour(normals, Normal(face));
        BuildUtils.AddFaceUV(uv, picture, turns);
        BuildUtils.AddFour(details, cell.EndsOf(face) | turns << 4);
    }

    private static ReadOnlySpan<T> Span<T>(List<T> list) => CollectionsMarshal.AsSpan(list);

    private static float Brightness(Vector4 light) => light.X + light.W;
}
