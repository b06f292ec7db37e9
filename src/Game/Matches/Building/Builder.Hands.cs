namespace Hubbub.Game.Matches;

// What the two build buttons do.
public sealed partial class Builder
{
    /// <summary>Puts or takes one tile. A range that was begun is dropped instead.</summary>
    public void DoBuild()
    {
        if (rangeFrom != null)
            rangeFrom = null;
        else if (_cursor.GameObject.ActiveSelf)
        {
            if (selectedResTile is { } tile && Terrain.tileCnt.GetValueOrDefault(tile.id) >= (tile.LimitIn(Mode)?.max ?? int.MaxValue))
            {
                Refuse();
                return;
            }
            Put(_cursor.pos);
        }
        Rest();
    }

    /// <summary>The first press marks a corner, the second one fills or clears everything between the corners.</summary>
    public void DoBuildRange()
    {
        if (selectedResTile is { HasTemplate: true })
            return;
        if (_cursor.GameObject.ActiveSelf)
        {
            if (rangeFrom is not { } from)
                rangeFrom = _cursor.pos;
            else
            {
                Fill(from, _cursor.pos);
                rangeFrom = null;
            }
        }
        Rest();
    }

    private void Fill(Vector3i from, Vector3i to)
    {
        var (min, max) = (Vector3i.Min(from, to), Vector3i.Max(from, to));
        for (var x = min.x; x <= max.x; x++)
        for (var z = min.z; z <= max.z; z++)
            if (new Vector3i(x, to.y, z) is var cell && CanFill(cell))
                Put(cell);
    }

    /// <summary>Plain blocks give way to others; whatever has an object of its own stays.</summary>
    private bool CanFill(Vector3i cell)
    {
        var present = Terrain.GetMapTile(cell) is { } tile ? ResourceTile.Get((int)tile.tileID) : null;
        return selectedResTile == null
            ? present is not { HasTemplate: true }
            : Terrain.IsBuildable(cell, selectedResTile, BlockDirection.Z_PLUS) || present is { HasTemplate: false, HasMargins: false };
    }

    private void Put(Vector3i cell)
    {
        var block = selectedResTile is { } tile ? new BlockData(Terrain.blockSet.GetBlock(tile.id), GetDirection()) : default;
        Terrain.PutBlock(block, cell, sendPacket: true);
    }

    private void Refuse()
    {
        if (_isAlerted)
            return;
        _isAlerted = true;
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_CustomMode_LimitExceed"), _ => _isAlerted = false);
    }
}
