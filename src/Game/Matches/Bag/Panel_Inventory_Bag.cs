/*
 * Draws the player's bag and sends requests about the chosen thing. Refresh reads the room's items
 * and hands them to Show, which settles the selection, fills the cells and then the description
 * and buttons. A click on a cell stores its id and calls Refresh again. Using and dropping only
 * send the stored id; the list itself is not changed here.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// The places of the bag, and what can be done with the chosen thing. Dragging moves things about; see <see cref="DragObject"/>.
/// </summary>
[Rectangle]
public sealed class Panel_Inventory_Bag : Component
{
    /// <summary>The first ones are at hand.</summary>
    private const int AtHand = 4;

    /// <summary>
    /// 0 means that nothing is chosen. Being static, the choice outlives the panel.
    /// </summary>
    private static readonly HostLocal<long> _selectedItemID = new();

    public Cell_BagItem prefabCell = null!;

    public Color atHandColor;
    public Text txtBtText = null!;
    public Text txtName = null!;
    public Text txtDesc = null!;

    /// <summary>What is told of the chosen thing, or of a bag without any.</summary>
    public GameObject objChosen = null!,
        objEmpty = null!;

    public Button btUse = null!;
    public Button btDecompose = null!;
    public Button btDestroy = null!;

    private readonly List<Cell_BagItem> _cells = [];

    /// <summary>Puts something on the ground.</summary>
    public static void Drop(long itemID) =>
        EdgeClient.Get().Ask<DropBagItem.Result>(new DropBagItem { itemID = itemID }, withLoading: true, judge: Judge.Quiet);

    public void Refresh()
    {
        if (Room.Get() is { } room)
            Show([.. room.myTRoomPlayerItems.Select(item => item.titem)]);
    }

    public void Show(IReadOnlyList<TItem> items)
    {
        prefabCell.SetActive(false);
        // Cells are only added. When the list gets shorter, the spare ones are shown with null as
        // empty places.
        while (_cells.Count < items.Count)
            _cells.Add(prefabCell.Clone(prefabCell.Transform.Parent, active: true));
        var used = items.Where(item => item.GetData() != null).ToArray();
        // Keeps the choice while that item is still there, otherwise falls back to the first item
        // with data. The id is stored before the loop, because each cell compares itself with it.
        var selected = Array.Find(used, item => item.id == _selectedItemID.Value) ?? used.FirstOrDefault();
        _selectedItemID.Value = selected?.id ?? 0;

        for (var i = 0; i < _cells.Count; i++)
            Show(_cells[i], i, i < items.Count ? items[i] : null);
        txtBtText.Text = $"{LocalizerUtility.L("Popup_Inventory_Bag")} ({used.Length}/{items.Count})";
        txtName.Text = selected?.GetData()?.name ?? "-";
        txtDesc.Text = selected?.GetData()?.desc ?? "";
        objChosen.SetActive(selected != null);
        objEmpty.SetActive(selected == null);
        btUse.SetActive(selected != null);
        btDecompose.Interactable = selected?.GetData()?.ContainsTag(Tag.DECOMPOSABLE) == true;
        btDestroy.Interactable = selected != null;
    }

    public void OnUseItem()
    {
        if (_selectedItemID.Value != 0)
            EdgeClient.Get().SendPacket(new UseGameItem { id = _selectedItemID.Value });
    }

    public void OnDropItem()
    {
        if (_selectedItemID.Value != 0)
            Drop(_selectedItemID.Value);
    }

    /// <summary>Servers know no request for it during a match.</summary>
    public void OnDecomposeItem() { }

    private void Show(Cell_BagItem cell, int index, TItem? item)
    {
        // An empty place gives null here, which does not equal 0, so it is not marked when nothing
        // is chosen.
        cell.Show(index, item, isSelected: item?.id == _selectedItemID.Value);
        if (index < AtHand)
            cell.Button.Color = cell.Button.OffColor = atHandColor;
        // Replaces the handler, since the cell may hold another item than before. item is not null
        // on a click, as Cell_BagItem turns the button off for a place without data.
        cell.Button.Clicked.Set(() =>
        {
            _selectedItemID.Value = item!.id;
            Refresh();
        });
    }
}
