namespace Hubbub.Game.Voxel;

/// <summary>Two upright pictures that cross: grass, flowers.</summary>
public sealed class Cross : Block
{
    public required Rect face { get; init; }

    public override Rect GetPreviewFace() => face;

    internal override void Build(in CellView cell, MeshBuilder mesh) => CrossBuilder.Build(this, cell, mesh);
}
