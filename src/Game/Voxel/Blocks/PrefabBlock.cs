namespace Hubbub.Game.Voxel;

/// <summary>A tile that is shown by an object of its own and leaves nothing to the chunk's mesh.</summary>
public sealed class PrefabBlock : Block
{
    public required Rect face { get; init; }

    public override Rect GetPreviewFace() => face;

    internal override void Build(in CellView cell, MeshBuilder mesh) { }
}
