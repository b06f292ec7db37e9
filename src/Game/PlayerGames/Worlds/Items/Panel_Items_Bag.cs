using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.PlayerGames;

/// <summary>All that the player carries. It slides in from below; what is dragged onto another thing changes places with it.</summary>
[Rectangle]
public sealed class Panel_Items_Bag : EventBehaviour, IKeyLayer
{
    private const int Columns = 10,
        MinRows = 30;
    private const float Height = 300,
        SlideSeconds = 0.5f;

    /// <summary>Each row has a child for each column, named "0" to "9".</summary>
    public UITableView table = null!;

    public Panel_Items panelItems = null!;

    private List<TItem> _filteredItems = [];

    public bool visible { get; private set; }

    public void Toggle()
    {
        visible = !visible;
        if (visible)
            GameObject.SetActive(true);
        DialogKeys.Get().HandlePopupsChanged();
        var place = GameObject.Rectangle!;
        place.KillTweens();
        var slide = place.TweenAnchoredPosition(new Vector2(0, visible ? Height : 0), SlideSeconds);
        if (visible)
            Refresh();
        else
            slide.OnComplete(() => GameObject.SetActive(false));
    }

    public override void Refresh()
    {
        _filteredItems =
            GameObject.ActiveInHierarchy && MyPlayer.Get()?.tplayer.privateBag is { } bag
                ? [Panel_Items_QuickSlot.EmptyHand, .. bag.items]
                : [];
        table.Initialize(Math.Max(MinRows, (_filteredItems.Count + Columns - 1) / Columns), Fill);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_UNIT_UPDATED or GameEventType.MY_ROOM_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnStart()
    {
        base.OnStart();
        panelItems.canDropItem = (item, _) => item.sender.tag == "Storage";
        panelItems.onDropItem = Swap;
    }

    bool IKeyLayer.TakesKeys => visible;

    /// <summary>The mouse reaches the bar below, too; there the keyboard has the digits.</summary>
    bool IKeyLayer.IsModal => true;

    bool IKeyLayer.HandleEscape()
    {
        Toggle();
        return true;
    }

    private void Fill(int row, GameObject line)
    {
        foreach (var (column, cell) in line.GetComponentsInChildren<Panel_Items_Cell>(includeInactive: true).Index())
        {
            (cell.index, cell.panelItems) = (row * Columns + column, panelItems);
            cell.Refresh(_filteredItems.GetSafe(cell.index), selected: false, interactable: true);
        }
    }

    /// <summary>The bag looks different when the server has answered with the new one, which may be in the middle of the next drag.</summary>
    private void Swap(DraggingItem item, int destIndex) =>
        WorldClient
            .Get()
            .SendPacket(
                new SwapPrivateItem
                {
                    srcIndex = MyPlayer.Get()!.bag.FindIndex(owned => owned.id == item.data.id),
                    destIndex = PlaceOf(_filteredItems.GetSafe(destIndex)),
                }
            );

    /// <summary>Where it lies in the bag; -1 for the empty hand and a slot past its end. Empty entries share their id.</summary>
    private static int PlaceOf(TItem? item) => item == null ? -1 : MyPlayer.Get()!.bag.IndexOf(item);
}
