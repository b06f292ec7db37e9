namespace Hubbub.Game.Matches;

// What the two build buttons do.
public sealed partial class Builder
{
    private const int Removes = 0,
        Puts = 1;

    /// <summary>What the next build puts.</summary>
    [RuntimeState]
    public Block? selectedBlock { get; set; }

    /// <summary>Puts or takes one tile. A range that was begun is dropped instead.</summary>
    public void DoBuild()
    {
        if (rangeFrom != null)
            MarkCorner(null);
        else if (_cursor.GameObject.ActiveSelf)
        {
            if (
                selectedResTile is { } tile
                && Terrain.tileCnt.TryGetValue(tile.id, out var count)
                && count >= (tile.LimitIn(Mode)?.max ?? int.MaxValue)
            )
            {
                Refuse();
                return;
            }
            Put(_cursor.pos);
        }
        else
            TellWhyNot();
        Rest();
    }

    /// <summary>The first press marks a corner, the second one fills or clears everything between the corners.</summary>
    public void DoBuildRange()
    {
        if (selectedResTile is { HasTemplate: true })
        {
            _scene.panelCenterLabel.Show(LocalizerUtility.L("Building_OnlyBlocks"), Color.White);
            return;
        }
        if (_cursor.GameObject.ActiveSelf)
        {
            if (rangeFrom is not { } from)
                MarkCorner(_cursor.pos);
            else
            {
                Fill(from, _cursor.pos);
                MarkCorner(null);
            }
        }
        else
            TellWhyNot();
        Rest();
    }

    public void DropRange()
    {
        MarkCorner(null);
        Rest();
    }

    /// <summary>Tells the player how to go on for as long as there is one corner.</summary>
    private void MarkCorner(Vector3i? corner)
    {
        if (rangeFrom == corner)
            return; // the line may say something else
        rangeFrom = corner;
        _scene.panelCenterLabel.Show(corner == null ? null : LocalizerUtility.L("Building_OtherCorner"), Color.White);
    }

    /// <summary>There is no cursor.</summary>
    private void TellWhyNot()
    {
        if (GetFrontCursor() == null)
            _scene.panelCenterLabel.Show(LocalizerUtility.L("Building_TooFar"), Color.White);
        else if (selectedResTile != null)
            _scene.panelCenterLabel.Show(LocalizerUtility.L("Building_NoPlace"), Color.White);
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

    /// <param name="number">1 puts the selected block, 0 empties the cell.</param>
    public void BuildButton(Vector3i point, int number, long itemID)
    {
        if (Room.Get()?.isBuilding != true)
            return;
        if (number == Puts)
            Terrain.PutBlock(new BlockData(selectedBlock, GetDirection()), point, sendPacket: true, itemID);
        else if (number == Removes)
            Terrain.PutBlock(default(BlockData), point, sendPacket: true);
    }

    /// <summary>Opens a door, or closes it.</summary>
    public static void HandleTouchedTile(TGameMapTile touchedTile, GameObject? touchedObject)
    {
        if (ResourceTile.Get((int)touchedTile.tileID)?.ContainsTag(Tag.TILE_DOOR) != true)
            return;
        var opens = touchedTile.state != 1;
        touchedTile.state = opens ? 1 : 0;
        touchedObject?.Transform.LocalEuler = new Vector3(0, opens ? 90 : 0, 0);
    }

    private void Put(Vector3i cell)
    {
        selectedBlock = selectedResTile is { } tile ? Terrain.blockSet.GetBlock(tile.id) : null;
        BuildButton(cell, selectedResTile == null ? Removes : Puts, itemID: 0);
    }

    private void Refuse()
    {
        if (!isBuildAlert)
            return;
        isBuildAlert = false;
        GameManager.Get().AlertThen(LocalizerUtility.L("Popup_CustomMode_LimitExceed"), () => isBuildAlert = true);
    }
}
