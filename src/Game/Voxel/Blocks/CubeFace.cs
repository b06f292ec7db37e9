/*
 * Names the sides of a cell and a cube's own faces.
 */
namespace Hubbub.Game.Voxel;

public enum CubeFace
{
    Front,
    Back,
    Right,
    Left,
    Top,
    Bottom,
}
