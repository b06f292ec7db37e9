namespace Hubbub.Game.Voxel;

/// <summary>Where the front of a placed block looks.</summary>
public enum BlockDirection : byte
{
    Z_PLUS,
    X_PLUS,
    Z_MINUS,
    X_MINUS,
}
