using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>All tiles that a map of this mode may have. The player takes one here and puts it into a cell of the bar.</summary>
public sealed class Popup_CustomMode_Tiles : UIPopup_Base, IKeyLayer
{
    private const int Columns = 2,
        None = -1;

    private static readonly HostLocal<int> Selected = new(() => None);

    public Toggle[] tileTabButtons = [];

    /// <summary>Each row is a <see cref="GridLine"/> of <see cref="Cell_Tile"/>.</summary>
    public UITableView tableBlocks = null!;

    public Text desc = null!;

    private ILookup<int, ResourceTile>? _tiles;
    private int _tab;

    /// <summary>The mouse reaches the bar below, too; there the keyboard has the digits.</summary>
    bool IKeyLayer.IsModal => true;

    /// <summary>-1 for none.</summary>
    public static int SelectedTileID => Selected.Value;

    public override void Initialize()
    {
        base.Initialize();
        InitTiles();
        _tab = None;
        SelectTab(0);
        Scene_Game.Get()?.panelBuilding.btnStartTest.SetActive(false);
    }

    public override void Release()
    {
        base.Release();
        Selected.Value = None;
        Scene_Game.Get()?.Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.LANGUAGE_CHANGED)
            return;
        _tiles = null; // the rows were read anew
        InitTiles();
        Refresh();
    }

    public void SelectTab(int tab)
    {
        for (var i = 0; i < tileTabButtons.Length; i++)
            tileTabButtons[i].SetWithoutNotify(i == tab);
        if (tab == _tab)
            return; // what was chosen on it stays
        _tab = tab;
        Forget();
        tableBlocks.ScrollsToTop();
    }

    /// <summary>Nothing is chosen.</summary>
    public void Forget()
    {
        Selected.Value = None;
        Refresh();
    }

    public override void Refresh()
    {
        var tiles = _tiles?[_tab].ToArray() ?? [];
        desc.Text = ResourceTile.Get(SelectedTileID)?.desc ?? "";
        tableBlocks.Initialize((tiles.Length + Columns - 1) / Columns, (row, line) =>
            line.GetComponent<GridLine>()!.Show(tiles, row, Columns, Show)
        );
    }

    public void InitTiles() => _tiles ??= AllowedTiles().ToLookup(static tile => tile.tab);

    /// <summary>Those with the highest order come first.</summary>
    internal static IEnumerable<ResourceTile> AllowedTiles()
    {
        var mode = Room.Get()?.troom.customMapMode ?? 0;
        return ResourceManager
            .Get()
            .tiles.Values.Where(tile => tile.visible && tile.IsAllowedIn(mode))
            .OrderByDescending(tile => tile.order)
            .ThenBy(tile => tile.id);
    }

    private void Show(GameObject place, ResourceTile tile)
    {
        var cell = place.GetComponent<Cell_Tile>()!;
        cell.imgIcon!.Sprite = tile.sprite;
        cell.txtName!.Text = tile.name;
        cell.objSelected!.SetActive(tile.id == SelectedTileID);
        cell.Button.Clicked.Set(() =>
        {
            GameManager.Get().Play_Sub();
            Selected.Value = tile.id == SelectedTileID ? None : tile.id; // a second tap puts it back
            Refresh();
            Scene_Game.Get()?.panelBuilding.panelTiles.Refresh();
        });
    }
}
