/*
 * Lists the contents of one bag: Initialize keeps it and makes enough cells, and Refresh fills
 * them again at each room update.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A bag that somebody left behind, to take things out of.</summary>
public sealed class Popup_DropInventory : UIPopup
{
    public Cell_DropItem prefabCell = null!;

    public Text txtName = null!;

    private readonly List<Cell_DropItem> _cells = [];
    private TDropItemBag? _bag;

    public void Initialize(TDropItemBag bag)
    {
        _bag = bag;
        while (_cells.Count < bag.items.Count)
            _cells.Add(prefabCell.Clone(prefabCell.Transform.Parent, active: true));
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        // Refresh may be called before Initialize has given a bag.
        if (_bag == null || Room.Get() == null)
            return;
        txtName.Text = _bag.name;
        // Cells past the end get null and hide: with 5 cells and 3 items, those at 3 and 4.
        for (var i = 0; i < _cells.Count; i++)
            _cells[i].Show(i < _bag.items.Count ? _bag.items[i] : null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabCell.SetActive(false);
    }
}
