namespace Hubbub.Game.Voxel;

/// <summary>The light of the sun.</summary>
internal sealed class SunLightComputer(Map map) : LightFlood(map)
{
    protected override Map3D<byte> Lights => Map.sunLightmap.lights;

    protected override int OwnLight(Vector3i cell) => Map.sunLightmap.IsSunLight(cell.x, cell.y, cell.z) ? LightMap.MAX_LIGHT : 0;

    public void ComputeRayAtPosition(int x, int z) => Map.sunLightmap.SetSunHeight(Map.GetMaxY(x, z) + 1, x, z);

    public void RecomputeLightAtPosition(Vector3i pos)
    {
        var before = Map.sunLightmap.GetSunHeight(pos.x, pos.z);
        ComputeRayAtPosition(pos.x, pos.z);
        var now = Map.sunLightmap.GetSunHeight(pos.x, pos.z);

        // Everything between the old and the new end of the ray has come into the sun or into the shade.
        for (var y = Math.Min(before, now); y < Math.Max(before, now); y++)
            UpdateLight(pos with { y = y });
        UpdateLight(pos);
        RemoveLight();
    }
}
