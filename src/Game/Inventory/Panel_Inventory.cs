using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Shows one section of the bag: a tab for each of its shelves, and the items there as cards.</summary>
public sealed partial class Panel_Inventory : UIPanel_New
{
    /// <summary>Each has an image "Picture" and a text "Count".</summary>
    public WordTab[] toggleTabs = [];

    public Card_Item_Cell grid = null!;
    public Dropdown dropOrder = null!;

    /// <summary>Says that a shelf is empty.</summary>
    public GameObject textEmpty = null!;

    private BagSection _section = BagSection.Costumes;
    private Func<TItem, bool> _keeps = static _ => true;
    private Action<Card_Item, TItem> _fill = static (_, _) => { };
    private int _currentTab;
    private bool _isDescending = true;

    /// <summary>What lies on the chosen shelf.</summary>
    [RuntimeState]
    public IReadOnlyList<TItem> Shown { get; private set; } = [];

    /// <param name="keeps">Leaves out items that this screen has no use for.</param>
    /// <param name="fill">Makes a card show its item.</param>
    public void Initialize(Func<TItem, bool> keeps, Action<Card_Item, TItem> fill)
    {
        (_keeps, _fill, _isDescending) = (keeps, fill, true);
        dropOrder.Options = [.. new[] { "Filter_Latest", "Filter_Star", "Filter_Rarity" }.Select(static key => LocalizerUtility.L(key))];
    }

    /// <summary>Opens a section on the shelf of what the player wears, and shows him that first.</summary>
    public void Show(BagSection section)
    {
        _section = section;
        var worn = BagSection.Visible.FirstOrDefault(item => section.ShelfOf(item) >= 0 && MyPlayer.Get()!.IsEquipped(item.id));
        _currentTab = -1;
        ShowShelf(Math.Max(0, section.ShelfOf(worn)));
    }

    /// <summary>The bag or what the cards say of it has changed.</summary>
    public override void Refresh()
    {
        var items = SortingOrderTItem(BagSection.Visible, _keeps, dropOrder.Value, _isDescending);
        for (var i = 0; i < toggleTabs.Length; i++)
            RefreshTab(toggleTabs[i], i, items);
        Shown = [.. items.Where(item => _section.ShelfOf(item) == _currentTab)];
        textEmpty.SetActive(Shown.Count == 0);
        grid.Show(Shown, _fill);
    }

    /// <summary>Only what the cards in view say has changed.</summary>
    public void RefreshCards() => grid.Refresh();

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        ShowShelf(index);
    }

    public void OnClickToDroporder() => GameManager.Get().Play_Sub();

    /// <summary>Another order begins with the best; the same one again turns it round.</summary>
    public void OnClickToSorting() => _isDescending = false;

    public void OnClickToDroporderItem()
    {
        GameManager.Get().Play_Sub();
        _isDescending = !_isDescending;
        Refresh();
        grid.ScrollTo(0);
    }

    private void ShowShelf(int index)
    {
        if (index == _currentTab)
            return;
        _currentTab = index;
        toggleTabs[index].IsOn = true;
        Refresh();
        grid.ScrollTo(Math.Max(0, Shown.Index().FirstOrDefault(static entry => MyPlayer.Get()!.IsEquipped(entry.Item.id)).Index));
    }

    private void RefreshTab(WordTab tab, int shelf, TItem[] items)
    {
        tab.SetActive(shelf < _section.Shelves.Length);
        if (shelf >= _section.Shelves.Length)
            return;
        var picture = _section.Shelves[shelf].Picture;
        var isIcon = picture.StartsWith("Icons/", StringComparison.Ordinal);
        tab.Icon = isIcon ? picture["Icons/".Length..] : "";
        tab.Get<Image>("Picture")!.Sprite = isIcon ? null : Utility.LoadResource<Engine.Rendering.Sprite>(picture);
        tab.Get<Image>("Picture").SetActive(!isIcon);
        tab.Label = _section.GetLabel(shelf);
        tab.Get<Text>("Count")!.Text = $"{items.Count(item => _section.ShelfOf(item) == shelf)}";
        tab.ShowWord();
    }
}
