/*
 * Holds the two pictures of a cactus, slice for top and bottom and side for the rest, and leaves
 * the mesh to CactusBuilder.
 */
namespace Hubbub.Game.Voxel;

/// <summary>A cube whose sides stand a little inside its cell.</summary>
public sealed class Cactus : Block
{
    public required Rect side { get; init; }
    public required Rect slice { get; init; }

    /// <summary>
    /// Not OpaqueCube, which would hide neighbouring faces that show past the inset sides.
    /// </summary>
    private protected override CellTraits Shape => CellTraits.Cactus;

    public override bool IsSolid() => true;

    public override Rect GetPreviewFace() => side;

    internal override void Build(in CellView cell, MeshBuilder mesh) => CactusBuilder.Build(this, cell, mesh);

    public Rect GetFace(CubeFace face) => face is CubeFace.Top or CubeFace.Bottom ? slice : side;
}
