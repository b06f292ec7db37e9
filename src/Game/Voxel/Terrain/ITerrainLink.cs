using Hubbub.Game.Data;
using network;

namespace Hubbub.Game.Voxel;

/// <summary>What the terrain asks of the rest of the game.</summary>
public interface ITerrainLink
{
    ResourceTile? GetTile(int id);

    /// <summary>Asks the server to put a tile. The reply is none when the connection was lost or nothing came in time.</summary>
    void Send(PutMapTile request, Action<PutMapTile.Result?> reply);

    void OnTileModified();
    void OnTileSelected(TGameMapTile? tile);
}
