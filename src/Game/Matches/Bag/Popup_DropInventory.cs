using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A bag that somebody left behind, to take things out of.</summary>
public sealed class Popup_DropInventory : UIPopup
{
    /// <summary>Its children are "Icon" and "Count".</summary>
    public Button prefabCell = null!;

    public Text txtName = null!;

    private readonly List<Button> _cells = [];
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
        if (_bag == null || Room.Get() == null)
            return;
        txtName.Text = _bag.name;
        for (var i = 0; i < _cells.Count; i++)
            Show(_cells[i], i < _bag.items.Count ? _bag.items[i] : null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabCell.SetActive(false);
    }

    private static void Show(Button cell, TItem? item)
    {
        var row = item?.GetData();
        cell.SetActive(row != null);
        if (row == null)
            return;
        cell.Get<Image>("Icon")?.Sprite = row.sprite;
        cell.Get<Text>("Count")?.Text = item!.count > 1 ? item.count.ToString(CultureInfo.InvariantCulture) : "";
        cell.Interactable = true;
        cell.Clicked.Set(() =>
        {
            cell.Interactable = false;
            EdgeClient.Get().SendPacket(new GetDropItem { dropItemID = item!.id }, _ => cell.OrNull()?.Interactable = true);
        });
    }
}
