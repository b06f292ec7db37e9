/*
 * Keeps six atlas rectangles and works out which of them a placed cube shows on a side of its
 * cell, while CubeBuilder makes the mesh.
 */
namespace Hubbub.Game.Voxel;

/// <summary>A full cube with six faces of its own, turned by the facing it was placed with.</summary>
public sealed class Cube : Block
{
    public required Rect forward { get; init; }
    public required Rect back { get; init; }
    public required Rect right { get; init; }
    public required Rect left { get; init; }
    public required Rect up { get; init; }
    public required Rect down { get; init; }

    /// <summary>
    /// Init sets alpha from the atlas, so BlockSet reads the traits after it; earlier a glass cube
    /// would count as opaque.
    /// </summary>
    private protected override CellTraits Shape => alpha ? CellTraits.ClearCube : CellTraits.OpaqueCube;

    public override bool IsSolid() => true;

    public override Rect GetPreviewFace() => forward;

    internal override void Build(in CellView cell, MeshBuilder mesh) => CubeBuilder.Build(this, cell, mesh);

    public Rect GetFace(CubeFace face, BlockDirection direction) =>
        TransformFace(face, direction) switch
        {
            CubeFace.Front => forward,
            CubeFace.Back => back,
            CubeFace.Right => right,
            CubeFace.Left => left,
            CubeFace.Top => up,
            _ => down,
        };

    /// <summary>Which of its own faces a turned cube shows on a side of its cell.</summary>
    public static CubeFace TransformFace(CubeFace face, BlockDirection direction)
    {
        if (face is CubeFace.Top or CubeFace.Bottom)
            return face;
        // The sum is taken before the &, which wraps it to 0 to 3. Facing X_PLUS (1), side Right
        // (1) gives 0 and shows forward; side Front (0) gives 3 and shows left.
        return (QuarterTurns(face) + 4 - (int)direction & 3) switch
        {
            0 => CubeFace.Front,
            1 => CubeFace.Right,
            2 => CubeFace.Back,
            _ => CubeFace.Left,
        };
    }

    /// <summary>
    /// Counts in the order of BlockDirection; CubeFace has Back before Right, so a cast would turn
    /// cubes wrongly.
    /// </summary>
    private static int QuarterTurns(CubeFace side) =>
        side switch
        {
            CubeFace.Front => 0,
            CubeFace.Right => 1,
            CubeFace.Back => 2,
            _ => 3,
        };
}
