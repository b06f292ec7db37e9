using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>Shows a chunk of a map, and is in the way where its blocks are solid.</summary>
public sealed class ChunkRenderer : Component
{
    private MeshRenderer _look = null!;
    private MeshCollider _collider = null!;

    /// <summary>Makes the object that stands for a chunk, below the map's.</summary>
    internal static ChunkRenderer CreateChunkRenderer(Chunk chunk)
    {
        var (map, at) = (chunk.map, chunk.position);
        var made = new GameObject($"({at.x} {at.y} {at.z})") { Layer = map.GameObject.Layer };
        made.Transform.SetParent(map.Transform, keepWorldPlacement: false);
        made.Transform.LocalPosition = Chunk.ToWorldPosition(at, Vector3i.zero);

        var renderer = made.AddComponent<ChunkRenderer>();
        renderer._look = made.AddComponent<MeshRenderer>();
        renderer._look.Materials = map.blockSet.Materials;
        made.Tag = GameTags.Wall;
        renderer._collider = made.AddComponent<MeshCollider>();
        return renderer;
    }

    protected override void OnDestroy() => _look.Mesh?.Destroy();

    /// <summary>Takes over a new shape, to be seen and to be bumped into.</summary>
    internal void Show(MeshBuilder built, CollisionMesh? solid)
    {
        _collider.Mesh = solid;
        _collider.Enabled = solid != null;
        if (built.vertices.Count == 0)
        {
            _look.Mesh?.Destroy();
            _look.Mesh = null;
            return;
        }
        var mesh = _look.Mesh ??= new Mesh();
        mesh.SetVertices(Span(built.vertices), Span(built.normals), Span(built.uv), Span(built.colors), Span(built.details));
        mesh.SubMeshCount = built.indices.Count;
        for (var i = 0; i < built.indices.Count; i++)
            mesh.SetTriangles(Span(built.indices[i]), i);
    }

    /// <summary>Takes over new light on the shape that stands.</summary>
    internal void ShowLight(MeshBuilder built) => _look.Mesh?.SetColors(Span(built.colors));

    private static ReadOnlySpan<T> Span<T>(List<T> list) => CollectionsMarshal.AsSpan(list);
}
