namespace Hubbub.Game.Voxel;

/// <summary>Sits on the object of a tile and knows its cell.</summary>
public sealed class TerrainTileObject : Component
{
    [RuntimeState]
    public Vector3i pos { get; set; }
}
