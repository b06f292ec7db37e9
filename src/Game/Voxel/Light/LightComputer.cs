/*
 * Feeds the shared flood with the light that blocks give off, either around one changed cell or
 * for the whole map at once.
 */
namespace Hubbub.Game.Voxel;

/// <summary>The light of lamps.</summary>
internal sealed class LightComputer(Map map) : LightFlood(map)
{
    protected override Map3D<byte> Lights => Map.lightmap.lights;

    protected override int OwnLight(Vector3i cell) => Map.GetBlock(cell).GetLight();

    public void RecomputeLightAtPosition(Vector3i pos)
    {
        // Must come first: it fills the lists that RemoveLight works through and empties.
        UpdateLight(pos);
        RemoveLight();
    }

    /// <summary>Lights all lamps of a map whose cells are still dark.</summary>
    public void LightAll()
    {
        if (!Map.blockSet.blockSet.Any(block => block is { light: > 0 }))
            return;
        // In a dark cell Fade raises the level to the lamp's own and queues it as a source, so a
        // single Scatter spreads all lamps together.
        foreach (var chunk in Map.chunks)
            for (var i = 0; i < chunk?.Cells.Length; i++)
                if (Chunk.Unpack(Map.blockSet, chunk.Cells[i]).GetLight() > 0)
                    Fade(Chunk.ToWorldPosition(chunk.position, Chunk.FromIndex(i)));
        Scatter();
    }
}
