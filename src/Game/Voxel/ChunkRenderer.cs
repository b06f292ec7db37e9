using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>Shows a chunk of a map, and is in the way wherever it shows something.</summary>
public sealed class ChunkRenderer : Component
{
    private MeshRenderer _look = null!;
    private MeshCollider _collider = null!;

    /// <summary>Makes the object that stands for a chunk, below the map's.</summary>
    internal static ChunkRenderer CreateChunkRenderer(Vector3i pos, Map map)
    {
        var made = new GameObject($"({pos.x} {pos.y} {pos.z})") { Layer = map.GameObject.Layer };
        made.Transform.SetParent(map.Transform, keepWorldPlacement: false);
        made.Transform.LocalPosition = Chunk.ToWorldPosition(pos, Vector3i.zero);

        var renderer = made.AddComponent<ChunkRenderer>();
        renderer._look = made.AddComponent<MeshRenderer>();
        renderer._look.Materials = map.blockSet.GetMaterials(map.blockSet.atlases.Length);
        made.Tag = GameTags.Wall;
        renderer._collider = made.AddComponent<MeshCollider>();
        return renderer;
    }

    protected override void OnDestroy() => _look.Mesh?.Destroy();

    /// <summary>Takes over a new shape, to be seen and to be bumped into.</summary>
    internal void Build(MeshBuilder built, CollisionMesh? solid)
    {
        _collider.Mesh = solid;
        _collider.Enabled = solid != null;
        _look.Mesh = built.ToMesh(_look.Mesh);
    }

    /// <summary>Takes over new light on the shape that stands.</summary>
    internal void BuildLighting(MeshBuilder built) => _look.Mesh?.SetColors(CollectionsMarshal.AsSpan(built.colors));
}
