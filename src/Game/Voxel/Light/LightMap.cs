namespace Hubbub.Game.Voxel;

/// <summary>The light of lamps, 1 to 15 in every cell.</summary>
public sealed class LightMap
{
    public const int MIN_LIGHT = 1, MAX_LIGHT = 15;

    public readonly Map3D<byte> lights = new();

    public int GetLight(Vector3i pos) => Math.Max(lights.Get(pos), (byte)MIN_LIGHT);
}
