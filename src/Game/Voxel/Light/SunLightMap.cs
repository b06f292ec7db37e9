namespace Hubbub.Game.Voxel;

/// <summary>
/// The light of the sun, 1 to 15 in every cell. It falls straight down each column to the first block and spreads from there.
/// Where nothing was ever built the sky is open: pieces of the map exist only where there is shade.
/// </summary>
public sealed class SunLightMap
{
    /// <summary>The lowest height of each column that the sun reaches unhindered.</summary>
    public readonly Map2D<int> rays = new();
    public readonly Map3D<byte> lights = new(LightMap.MAX_LIGHT);

    public int GetSunHeight(int x, int z) => rays.Get(x, z);

    public void SetSunHeight(int height, int x, int z) => rays.Set(height, x, z);

    public bool IsSunLight(int x, int y, int z) => GetSunHeight(x, z) <= y;

    public int GetLight(Vector3i pos) => Math.Max(lights.Get(pos), (byte)LightMap.MIN_LIGHT);
}
