namespace Hubbub.Game.PlayerGames;

/// <summary>The first things of the player's bag, at hand. The first slot is the empty hand.</summary>
public sealed class Panel_Items_QuickSlot : Panel_Items
{
    private static readonly HostLocal<TItem?> Selected = new();

    public Panel_Items_Cell[] cells = [];

    private int _selectedIndex;

    /// <summary>What the player holds; none from an empty slot.</summary>
    public static TItem? selectedItem
    {
        get => Selected.Value;
        private set => Selected.Value = value;
    }

    /// <summary>Stands before the items of a bag: the hand without anything in it.</summary>
    internal static TItem EmptyHand => new() { id = long.MaxValue, useCloudResource = true };

    public void SelectQuickSlot(int index)
    {
        _selectedIndex = index;
        Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayer.Get()?.tplayer.privateBag is not { } bag)
            return;
        TItem[] items = [EmptyHand, .. bag.items];
        for (var i = 0; i < cells.Length; i++)
        {
            (cells[i].index, cells[i].panelItems) = (i, this);
            cells[i].Refresh(items.GetSafe(i), selected: i == _selectedIndex, interactable: true);
        }
        if (cells.GetSafe(_selectedIndex) is { } chosen)
            selectedItem = chosen.titem;
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnStart()
    {
        onClick = index =>
        {
            GameManager.Get().Play_Sub();
            SelectQuickSlot(index);
        };
        base.OnStart();
    }
}
