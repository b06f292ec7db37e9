using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What a map of its mode needs, and how many of it there are.</summary>
[Rectangle]
public sealed class Panel_BlockLimits : EventBehaviour
{
    public Cell_Amount cellTemplate = null!;

    /// <summary>Stands there instead of rows.</summary>
    public Text txtNone = null!;

    public Color right,
        wrong;

    private readonly Dictionary<ResourceTile, Cell_Amount> _cells = [];
    private int _mode;
    private bool _dirty;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.TILE_MODIFIED)
            _dirty = true;
        else if (e.type is GameEventType.MAP_LOADED or GameEventType.LANGUAGE_CHANGED)
            ListTiles();
    }

    public override void Refresh()
    {
        if (_mode == 0 || Scene_Game.Get() is not { } scene)
            return;
        foreach (var (tile, cell) in _cells)
            Show(tile, cell, scene.terrain.tileCnt.GetValueOrDefault(tile.id));
    }

    protected override void OnStart()
    {
        cellTemplate.SetActive(false);
        base.OnStart();
        if (Scene_Game.Get()?.mapRoot != null)
            ListTiles(); // it shows for the first time after a try-out, and the map has long been there
    }

    /// <summary>A range of a hundred tiles is counted once.</summary>
    protected override void OnUpdate()
    {
        if (!_dirty)
            return;
        _dirty = false;
        Refresh();
    }

    public void Initialize()
    {
        foreach (var cell in _cells.Values)
            cell.GameObject.Destroy();
        _cells.Clear();
        foreach (var tile in ResourceManager.Get().tiles.Values)
            if (tile.LimitIn(_mode) != null)
                _cells[tile] = cellTemplate.Clone(cellTemplate.Transform.Parent, active: true);
        txtNone.SetActive(_cells.Count == 0);
    }

    private void ListTiles()
    {
        _mode = Room.Get()?.troom.customMapMode ?? 0;
        Initialize();
        Refresh();
    }

    private void Show(ResourceTile tile, Cell_Amount cell, int count)
    {
        var limit = tile.LimitIn(_mode)!;
        cell.txtName.Text = tile.name;
        cell.txtState.Text = $"{count}/{limit.max}";
        cell.txtState.Color = count < limit.min || count > limit.max ? wrong : right;
    }
}
