using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;

namespace Hubbub.Game.Voxel;

/// <summary>All that one thread needs to build chunks, and what it built last.</summary>
internal sealed class ChunkWorkplace
{
    private static readonly Vector3 HalfCell = new(0.5f);

    private readonly ChunkBuilder _builder = new();
    private readonly SolidBoxes _solids = new();
    private readonly List<Bounds> _boxes = [];

    public MeshBuilder Mesh => _builder.meshData;

    /// <summary>None when nothing is in the way.</summary>
    public CollisionMesh? Solid { get; private set; }

    /// <summary>Builds the shape, or only its colours when that is enough.</summary>
    public void Build(Chunk chunk)
    {
        _builder.Build(chunk, onlyLight: !chunk.dirty);
        if (!chunk.dirty)
            return;

        _solids.Find(chunk);
        _boxes.Clear();
        foreach (var box in _solids.Boxes)
            _boxes.Add(new Bounds(box.Min - HalfCell, box.Max + HalfCell));
        Solid =
            _boxes.Count + _builder.Obstacles.Count == 0
                ? null
                : CollisionMesh.From(
                    CollectionsMarshal.AsSpan(_boxes),
                    CollectionsMarshal.AsSpan(Mesh.vertices),
                    CollectionsMarshal.AsSpan(_builder.Obstacles)
                );
    }
}
