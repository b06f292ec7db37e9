namespace Hubbub.Game.Voxel;

/// <summary>The light of lamps.</summary>
internal sealed class LightComputer(Map map) : LightFlood(map)
{
    protected override Map3D<byte> Lights => Map.lightmap.lights;
    protected override int OwnLight(Vector3i cell) => Map.GetBlock(cell).GetLight();

    public void RecomputeLightAtPosition(Vector3i pos)
    {
        Reset(pos);
        Flow();
    }
}
