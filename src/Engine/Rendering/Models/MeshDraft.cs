using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>The mesh that is being built. Its lists are kept for the next one: memory that nobody has used yet is slow.</summary>
internal sealed class MeshDraft
{
    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Vector2> Uv { get; } = [];
    public List<Vector4> Colors { get; } = [];
    public List<int> Indices { get; } = [];

    /// <summary>Clears it, with room for so much.</summary>
    public void Begin(int vertices, int indices)
    {
        Begin(Positions, vertices);
        Begin(Normals, vertices);
        Begin(Uv, 0);
        Begin(Colors, vertices);
        Begin(Indices, indices);
    }

    /// <summary>Gives back the lists' memory, which is as large as the largest mesh of the scene.</summary>
    public void Forget()
    {
        Begin(0, 0);
        (Positions.Capacity, Normals.Capacity, Uv.Capacity, Colors.Capacity, Indices.Capacity) = (0, 0, 0, 0, 0);
    }

    public Mesh ToMesh()
    {
        var mesh = new Mesh { IsDraft = true };
        mesh.SetVertices(Span(Positions), Span(Normals), Span(Uv), Span(Colors));
        mesh.SetTriangles(Span(Indices));
        mesh.IsDraft = false;
        return mesh;

        static ReadOnlySpan<T> Span<T>(List<T> list) => CollectionsMarshal.AsSpan(list);
    }

    private static void Begin<T>(List<T> list, int room)
    {
        list.Clear();
        if (list.Capacity < room)
            list.Capacity = room; // no more than that: a list that grows by itself would take twice as much
    }
}
