namespace Hubbub.Game.Voxel;

/// <summary>The light of lamps, 1 to 15 in every cell.</summary>
public sealed class LightMap
{
    public const int MIN_LIGHT = 1,
        MAX_LIGHT = 15;

    /// <summary>What light loses from one cell to the next; twice as much on its way out of a block.</summary>
    public const int STEP_LIGHT = 1;

    public readonly Map3D<byte> lights = new();

    public int GetLight(Vector3i pos) => Math.Max(lights.Get(pos), (byte)MIN_LIGHT);
}
