using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// A main tab of the bag: sub-tabs with their counts above a grid of cards. Subclasses say which items each sub-tab holds.
/// </summary>
public abstract partial class Panel_Inventory : UIPanel_New
{
    public Toggle[] toggleTabs = [];

    /// <summary>The labels of the sub-tabs, which take the ink of their tab's state.</summary>
    public Text[] toggleTexts = [];

    public UITableView uitableView = null!;
    public Card_Item_Cell card_Item_Cell = null!;

    private readonly List<string> tabStringKeys = [];
    private Popup_Inventory_New? parent;

    /// <summary>As the bag has them. Sorted anew from here, equal cards stand as they will after the next update.</summary>
    private TItem[] _items = [];

    private TItem[] datas = [];
    private int currentTab = -1;
    private int order;
    private bool isDescending = true;
    private bool enableClickSound;

    /// <summary>The grid has scrolled to the worn item since this sub-tab was opened.</summary>
    private bool activeView;

    public abstract bool CanSpawnItem(ResourceItem resItem, int index);

    public virtual int GetDefaultTabIndex() => 0;

    /// <summary>What the keys of this panel's labels contain in the game data.</summary>
    public virtual string GetTabStringKeyTitle() => "";

    public void Initialize(TItem[] datas, int order, bool isDescending)
    {
        parent = objParent?.GetComponent<Popup_Inventory_New>();
        _items = datas;
        enableClickSound = false;
        currentTab = -1;
        SortCard(order, isDescending);
        SetTabStringKeys();

        var first = GetDefaultTabIndex();
        toggleTabs.SwitchOnOnly(first);
        OnClickToTab();
        enableClickSound = true;
    }

    public override void Refresh()
    {
        SetTabTexts();
        Spawn_Cards();
    }

    public override void Hide()
    {
        base.Hide();
        activeView = false;
        popupInfo?.Hide();
        popupMangement?.Hide();
        card_Item_Cell.Clear();
    }

    /// <summary>The player's record has changed. The sub-tab stays, and the open popups follow.</summary>
    public void Refresh_Data(TItem[] items)
    {
        _items = items;
        SortCard(order: null, isDescending: null);
        Refresh();
        RefreshPopups();
    }

    public void RefreshSortCard(int? order, bool isDescending)
    {
        OnTopScrollView();
        SortCard(order, isDescending);
        Refresh();
    }

    /// <summary>A value that is left out stays as it was.</summary>
    public void SortCard(int? order, bool? isDescending)
    {
        this.order = order ?? this.order;
        this.isDescending = isDescending ?? this.isDescending;
        datas = SortingOrderTItem(_items, OwnedItems.IsListed, this.order, this.isDescending);
    }

    public void SetTab(int index)
    {
        popupInfo?.Hide();
        if (index == currentTab)
            return;
        activeView = false;
        currentTab = index;
        OnTopScrollView();
        Refresh();
    }

    /// <summary>The beginning of the sub-tab that holds it.</summary>
    public void ShowFirstWith(TItem item)
    {
        var tab = Array.FindIndex([.. toggleTabs.Index()], each => item.GetData() is { } row && CanSpawnItem(row, each.Index));
        if (tab < 0)
            return;
        toggleTabs.SwitchOnOnly(tab);
        SetTab(tab);
        OnTopScrollView();
    }

    public void OnClickToTab()
    {
        if (enableClickSound)
            Play_Sub();
        SetTab(Array.FindIndex(toggleTabs, static toggle => toggle.IsOn));
    }

    public void OnTopScrollView() => uitableView.ScrollsToTop();

    /// <summary>The place of the first of those characters that the item belongs to; 0 when it belongs to none.</summary>
    protected static int TabOfCharacter(TItem? item, Tag[] characters) =>
        item?.GetData() is { } row ? Math.Max(0, Array.FindIndex(characters, row.ContainsTag)) : 0;

    protected static bool IsOfCharacter(ResourceItem row, Tag[] characters, int index) =>
        row.visible && index >= 0 && index < characters.Length && row.ContainsTag(characters[index]);

    private IEnumerable<TItem> ItemsOf(int tab) => datas.Where(item => item.GetData() is { } row && CanSpawnItem(row, tab));

    private void SetTabStringKeys()
    {
        if (tabStringKeys.Count > 0 || GameData.Get().GetDict("Inventory_Tab_StringKey") is not { } labels)
            return;
        foreach (var (key, label) in labels)
            if (key.Contains(GetTabStringKeyTitle(), StringComparison.Ordinal))
                tabStringKeys.Add(label);
    }

    private void SetTabTexts()
    {
        foreach (var (i, key) in tabStringKeys.Take(toggleTexts.Length).Index())
            toggleTexts[i].Text = $"{LocalizerUtility.L(key)}\n{ItemsOf(i).Count()}";
    }

    private void Spawn_Cards()
    {
        if (popupMangement != null)
            return; // it is rebuilt when the upgrade popup closes
        var shown = ItemsOf(currentTab).ToArray();
        card_Item_Cell.Show(shown, FillCard);
        if (activeView || shown.Length == 0)
            return;
        card_Item_Cell.ScrollTo(Math.Max(0, Array.FindIndex(shown, OwnedItems.IsWorn)));
        activeView = true;
    }

    private void FillCard(Card_Item card, TItem item)
    {
        var isWorn = OwnedItems.IsWorn(item);
        card.Initialize(item, isWorn, isWorn);
        card.InitCallback(OnItemInfo, OnItemLocked, OnPlayEmotion);
        card.RemoveEffect();
    }
}
