namespace Hubbub.Game.Voxel;

/// <summary>Water and its like: only the faces towards empty cells are drawn, so a pond is one body.</summary>
public sealed class Fluid : Block
{
    public required Rect face { get; init; }

    private protected override CellTraits Shape => CellTraits.Fluid;

    public override Rect GetPreviewFace() => face;

    internal override void Build(in CellView cell, MeshBuilder mesh) => FluidBuilder.Build(this, cell, mesh);
}
