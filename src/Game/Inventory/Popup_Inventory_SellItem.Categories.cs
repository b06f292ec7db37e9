/*
 * Two levels of tabs narrow the player's bag to the cards on offer. Switching on a main tab
 * selects its first sub-tab, and a change of sub-tab scrolls to the top and calls Refresh, which
 * sorts the bag into currentCategoryItems, renews the sub-tab labels and shows the cards. Both tab
 * indexes are -1 until a tab is selected. The choice of items made elsewhere in the class decides
 * which cards FillCard marks.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

// The list that the player chooses from, with its tabs and its order.
public sealed partial class Popup_Inventory_SellItem
{
    /// <summary>
    /// A tab's position is cast to this type, so the members must keep the order of toggleTabs and
    /// TabKeyPrefixes.
    /// </summary>
    public enum CategoryIndex
    {
        Costume,
        Pursuer,
        Gear,
    }

    private const int SubCategoryCount = 5;
    private static readonly string[] TabKeyPrefixes = ["Costume_", "Pursuer_", "Accessory_"];

    public Dropdown dropOrder = null!;
    public ToggleGroup toggleTabGroup = null!;
    public Toggle[] toggleTabs = [];
    public ToggleGroup sub_ToggleTabGroup = null!;
    public Toggle[] sub_TogglTabs = [];

    /// <summary>The labels of the sub-tabs, which take the ink of their tab's state.</summary>
    public Text[] sub_Toggle_Texts = [];

    public UITableView uitableView = null!;
    public Card_Item_Cell card_Item_Cell = null!;

    private TItem[] currentCategoryItems = [];
    private int currentCategoryIndex = -1;
    private int currentSubCategoryIndex = -1;
    /// <summary>
    /// True when the next pick in the order list has to sort from the highest. It is false after
    /// opening, so repeated picks of the first order give ascending, descending, ascending.
    /// </summary>
    private bool isSortingChange;
    private bool isDescending = true;

    private CategoryIndex Category => (CategoryIndex)currentCategoryIndex;

    private IEnumerable<TItem> SubCategoryItems => ItemsOf(currentSubCategoryIndex);

    public override void Refresh()
    {
        SetCategoryData();
        card_Item_Cell.Show([.. SubCategoryItems], FillCard);
    }

    public void OnTopScrollView() => uitableView.ScrollsToTop();

    public void OnClickToDroporder() => GameManager.Get().Play_Sub();

    /// <summary>Another order was picked: it starts with the highest.</summary>
    public void OnClickToSorting() => isSortingChange = true;

    /// <summary>Picking the same order again turns it round.</summary>
    public void OnClickToDroporderItem()
    {
        GameManager.Get().Play_Sub();
        // The flag becomes the direction before it flips: after OnClickToSorting it is true, so
        // the list turns descending, and the next pick of that order turns it ascending.
        isDescending = isSortingChange;
        isSortingChange = !isSortingChange;
        Refresh();
    }

    public bool CanSpawnSubcategoryItem(TItem item, ResourceItem row, int subCategory)
    {
        // Without a player no item counts as equipped. The range check must stay ahead of the
        // switch, which uses subCategory as an index into Kinds.
        if (!row.visible || MyPlayer.Get()?.IsEquipped(item.id) == true || subCategory is < 0 or >= SubCategoryCount)
            return false;
        return Category switch
        {
            CategoryIndex.Costume => row.ContainsTag(Tag.DOROTHY + subCategory),
            CategoryIndex.Pursuer => row.ContainsTag(Tag.GRUB + subCategory),
            CategoryIndex.Gear => row.type == Panel_Inventory_Accessory.Kinds[subCategory],
            _ => false,
        };
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tab in toggleTabs)
            tab.Changed.Add(OnCategoryChanged);
        foreach (var tab in sub_TogglTabs)
            tab.Changed.Add(OnSubCategoryChanged);
    }

    private void OpenFirstCategory()
    {
        // With -1 in both indexes even tab 0 counts as a change, so switching it on below leads
        // all the way to Refresh.
        currentCategoryIndex = currentSubCategoryIndex = -1;
        isSortingChange = false;
        isDescending = true;
        dropOrder.Options = ItemWidgets.OrderLabels();
        dropOrder.SetWithoutNotify(0);
        toggleTabGroup.Clear();
        toggleTabs[0].IsOn = true;
    }

    private void OnCategoryChanged(bool isOn)
    {
        if (!isOn || !SelectTab(toggleTabs, ref currentCategoryIndex))
            return;
        // Sub-tab 0 may have been open in the old category too. Without this reset SelectTab would
        // find 0 before and after, and the old category's cards would stay.
        currentSubCategoryIndex = -1;
        sub_ToggleTabGroup.Clear();
        sub_TogglTabs[0].IsOn = true;
    }

    private void OnSubCategoryChanged(bool isOn)
    {
        if (!isOn || !SelectTab(sub_TogglTabs, ref currentSubCategoryIndex))
            return;
        OnTopScrollView();
        Refresh();
    }

    /// <returns>Whether another tab is on than before.</returns>
    private bool SelectTab(Toggle[] bar, ref int current)
    {
        if (initShow)
            GameManager.Get().Play_Sub();
        var before = current;
        current = Array.FindIndex(bar, static tab => tab.IsOn);
        return current != before;
    }

    private void SetCategoryData()
    {
        // Comes first because ItemsOf counts from this array. Without a prefix or a label table
        // the list is still renewed, and just the labels stay as they were.
        currentCategoryItems = Panel_Inventory.SortingOrderTItem(MyPlayer.Get()?.bag ?? [], IsInCategory, dropOrder.Value, isDescending);
        if (
            TabKeyPrefixes.GetSafe(currentCategoryIndex) is not { } prefix
            || GameData.Get().GetDict("Inventory_Tab_StringKey") is not { } labels
        )
            return;
        // Labels go to the sub-tabs by position: the third matching key names sub-tab 2, so the
        // table must keep the order of the sub-categories.
        var keys = labels.Where(label => label.Key.Contains(prefix, StringComparison.Ordinal)).Take(sub_Toggle_Texts.Length);
        foreach (var (i, label) in keys.Index())
            sub_Toggle_Texts[i].Text = $"{LocalizerUtility.L(label.Value)}\n{ItemsOf(i).Count()}";
    }

    private bool IsInCategory(TItem item) =>
        OwnedItems.IsListed(item)
        && item.GetData() is { } row
        && Category switch
        {
            CategoryIndex.Costume => row.type == ResourceItem.Type.AVATAR,
            CategoryIndex.Pursuer => row.type == ResourceItem.Type.ZOMBIE_AVATAR,
            CategoryIndex.Gear => Panel_Inventory_Accessory.Kinds.Contains(row.type),
            _ => false,
        };

    /// <summary>
    /// The filter runs anew on each enumeration, and a sub-category of -1 yields nothing.
    /// </summary>
    private IEnumerable<TItem> ItemsOf(int subCategory) =>
        currentCategoryItems.Where(item => item.GetData() is { } row && CanSpawnSubcategoryItem(item, row, subCategory));

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, IsChosen(item), clickSoundString: UISounds.Check);
        card.InitCallback(OnClickToCardItem, OnItemLocked);
        card.RemoveEffect();
    }
}
