using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The tiles at hand: the first cell takes things away, the others hold what the player has put into them from the palette.
/// </summary>
[Rectangle]
public sealed class Panel_Tiles : EventBehaviour
{
    private const int Removes = 0,
        Nothing = -1;

    public Cell_Tile[] cells = [];

    /// <summary>Shown as long as there is nothing to build with.</summary>
    public GameObject hint = null!;

    private static Popup_CustomMode_Tiles? Palette => GameManager.Get().GetPopup<Popup_CustomMode_Tiles>();

    public static int GetRegisteredTileID(int index) => index == 0 ? Removes : Preferences.GetInt(KeyOf(index), Nothing);

    public static void SetRegisteredTileID(int index, int tileID)
    {
        if (index != 0)
            Preferences.Set(KeyOf(index), tileID);
    }

    public override void Refresh()
    {
        var room = Room.Get();
        GameObject.SetActive(room?.isBuilding == true);
        if (room?.isBuilding != true)
            return;
        var tiles = Enumerable.Range(0, cells.Length).Select(i => TileOf(i, room.troom.customMapMode)).ToArray();
        for (var i = 0; i < cells.Length; i++)
            Show(cells[i], i, tiles[i]);
        hint.SetActive(!Array.Exists(tiles, tile => tile > 0) && Palette == null);
    }

    public void OnMore()
    {
        GameManager.Get().PlayFX("click");
        GameManager.Get().HideAllPopups<Popup_CustomMode_Tiles>();
        GameManager.Get().SpawnPopup_Normal<Popup_CustomMode_Tiles>();
        Refresh(); // the hint makes way for the slots
    }

    /// <summary>Picks what is in that cell, as a click does; false for an empty one.</summary>
    public bool Pick(int index)
    {
        if (TileOf(index, Room.Get()?.troom.customMapMode ?? 0) == Nothing)
            return false;
        cells[index].Button.Press();
        return true;
    }

    /// <summary>A tile that this kind of map does not have leaves its cell empty.</summary>
    private static int TileOf(int index, int mode)
    {
        var id = GetRegisteredTileID(index);
        return id != Removes && ResourceTile.Get(id)?.IsAllowedIn(mode) != true ? Nothing : id;
    }

    private void Show(Cell_Tile cell, int index, int tileID)
    {
        cell.objSelected!.SetActive(tileID == (Builder.selectedResTile?.id ?? Removes));
        cell.imgIcon?.Sprite = ResourceTile.Get(tileID)?.sprite;
        cell.Button.Clicked.Set(() => Choose(index, tileID));
    }

    private void Choose(int index, int tileID)
    {
        if (Palette is { } palette && Popup_CustomMode_Tiles.SelectedTileID >= 0)
        {
            SetRegisteredTileID(index, Popup_CustomMode_Tiles.SelectedTileID);
            palette.Forget();
        }
        else if (tileID == Nothing)
            return;
        else
        {
            GameManager.Get().PlayFX("click");
            Builder.instance?.SelectResTile(ResourceTile.Get(tileID));
        }
        Refresh();
    }

    private static string KeyOf(int index) => $"RegisteredTile_{index}";
}
