/*
 * Drives the upgrade window: the caller hands over an item and a list, SetSubDatas narrows that
 * list to two sets of materials, and the toggles decide which panel is shown. A tab click runs
 * through OnClickToTab and SetTab to Refresh, which sets up the shown panel afresh, while
 * Refresh_Data passes a changed record to the open panel without setting it up again. The
 * parameterless Initialize resets the sorting and sound flags, so it has to run before the one
 * that takes the item.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// Where the player upgrades one item. It picks the tabs and the materials that suit the item; its panels send the requests.
/// </summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Management : UIPopup_Base
{
    /// <summary>
    /// The numbers serve as indexes into toggleTabs, the panels and Explanations, so a new or moved
    /// entry has to be matched in all three.
    /// </summary>
    public enum TabIndex
    {
        Enhance,
        Promotion,
        AddOption,
        LevelUp,
        Dye,
    }

    private const string ProbabilityLink = "Probability_Url";

    /// <summary>By tab; the dye tab has none.</summary>
    private static readonly string[] Explanations =
    [
        "Popup_Inventory_Management_Boost_Desc",
        "Popup_Inventory_Management_Upgrade_Desc",
        "Popup_Inventory_Management_AddOpt_Desc",
        "Popup_Inventory_Management_LV_Desc",
    ];

    public Toggle[] toggleTabs = [];
    public Text textTitle = null!;
    public RectTransform userCurrency = null!;
    public Lobby_Tickets tickets = null!;
    public Dropdown dropOrder = null!;
    public GameObject button_info = null!;

    /// <summary>The explanation box.</summary>
    public GameObject info = null!;

    public Text text_info = null!;
    public GameObject buttonProbability = null!;

    private TItem? baseData;
    private TItem[] subDatas = [];
    private TItem[] promotionSubDatas = [];
    /// <summary>
    /// Stays false until the first tab is up, so that opening the window plays no click sound.
    /// </summary>
    private bool initShow;
    /// <summary>
    /// Holds the direction that the next pick will take, true being highest first. From the opening
    /// state (false, shown descending), a pick gives ascending and stores true, and the pick after
    /// that gives descending and stores false.
    /// </summary>
    private bool isSortingChange;
    private bool isDescending = true;

    public Panel_Inventory_Enhance panel_Inventory_Enhance => PanelOf<Panel_Inventory_Enhance>(TabIndex.Enhance);
    public Panel_Inventory_Promotion panel_Inventory_Promotion => PanelOf<Panel_Inventory_Promotion>(TabIndex.Promotion);
    public Panel_Inventory_Option panel_Inventory_Option => PanelOf<Panel_Inventory_Option>(TabIndex.AddOption);
    public Panel_Inventory_LevelUp panel_Inventory_LevelUp => PanelOf<Panel_Inventory_LevelUp>(TabIndex.LevelUp);
    public Panel_Inventory_Dye panel_Inventory_Dye => PanelOf<Panel_Inventory_Dye>(TabIndex.Dye);

    private TabIndex ShownTab => (TabIndex)currentTabIndex;
    private ResourceItem? BaseRow => baseData?.GetData();
    private bool IsCostume => BaseRow?.type == ResourceItem.Type.AVATAR;

    public override void Initialize()
    {
        base.Initialize();
        initShow = false;
        isSortingChange = false;
        isDescending = true;
        button_info.SetActive(true);
        info.SetActive(false);
        dropOrder.Options = ItemWidgets.OrderLabels();
        dropOrder.SetWithoutNotify(0);
    }

    /// <param name="subDatas">The list that the item was picked from.</param>
    public void Initialize(TItem? baseData, TItem[] subDatas)
    {
        // Has to come first: the filtering, the title and the tab checks below all read the item's
        // row through this field.
        this.baseData = baseData;
        this.subDatas = subDatas;
        SetSubDatas(subDatas);
        textTitle.Text = LocalizerUtility.L(IsCostume ? "Popup_Inventory_Management_Title_1" : "Popup_Inventory_Management_Title_2");
        toggleTabs[(int)TabIndex.AddOption].SetActive(IsCanAddOption());
        toggleTabs[(int)TabIndex.LevelUp].SetActive(IsCanLevelup());
        toggleTabs[(int)TabIndex.Dye].SetActive(IsCanDye());
        // No tab has this index, so SetTab can't take Enhance for already shown and return before
        // filling its panel.
        currentTabIndex = -1;
        toggleTabs.SwitchOnOnly((int)TabIndex.Enhance);
        OnClickToTab();
        initShow = true;
    }

    public override void Release()
    {
        base.Release();
        HideAllTabs();
        baseData = null;
        subDatas = promotionSubDatas = [];
    }

    /// <summary>The edge server reads the changed item only at a login.</summary>
    public override void Hide()
    {
        // Asked before closing, so that hiding a window that isn't open sends no event.
        var wasOpen = GameManager.Get().IsOpen(this);
        base.Hide();
        if (wasOpen)
            GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override void Refresh()
    {
        RefreshWealth();
        dropOrder.SetActive(ShownTab is TabIndex.Enhance or TabIndex.Promotion);
        switch (ShownTab)
        {
            case TabIndex.Enhance:
                panel_Inventory_Enhance.Initialize(baseData, subDatas, dropOrder.Value, isDescending);
                break;
            case TabIndex.Promotion:
                panel_Inventory_Promotion.Initialize(baseData, promotionSubDatas, dropOrder.Value, isDescending);
                break;
            case TabIndex.AddOption:
                panel_Inventory_Option.Initialize(baseData);
                break;
            case TabIndex.LevelUp:
                panel_Inventory_LevelUp.Initialize(baseData);
                break;
            case TabIndex.Dye:
                panel_Inventory_Dye.Initialize(baseData);
                break;
        }
    }

    /// <summary>The player's record has changed: what was lacking may have been bought, or what seemed to have failed has come.</summary>
    public void Refresh_Data(TItem? baseData, TItem[] datas)
    {
        this.baseData = baseData;
        SetSubDatas(datas);
        RefreshWealth();
        if (baseData == null)
            return;
        // Follow keeps the ticks and list positions that Initialize in Refresh would not promise
        // to keep. The dye tab is reached through its page instead.
        if (GetUITab(currentTabIndex) is UpgradePanel panel)
            panel.Follow(baseData, ShownTab == TabIndex.Promotion ? promotionSubDatas : subDatas);
        else if (ShownTab == TabIndex.Dye)
            panel_Inventory_Dye.page.Follow(baseData);
    }

    /// <summary>Picks the materials of enhancement and of promotion. Only the latter may include the item itself.</summary>
    public void SetSubDatas(TItem[] datas)
    {
        // Without a row there is nothing to compare with, so both lists stay as they were.
        if (BaseRow is not { } row)
            return;
        // Locked items are dropped here, before the split, so neither enhancement nor promotion
        // can offer them.
        var family = Array.FindAll(datas, item => !item.locked && IsSameFamily(row, item.GetData()));
        subDatas = Array.FindAll(family, item => item.id != baseData!.id);
        promotionSubDatas = Array.FindAll(family, static item => item.GetData()!.grade <= Panel_Inventory_Promotion.HighestGrade);
    }

    public void SetTab(int index)
    {
        // Runs before the early return, so clicking the tab that is already shown still closes the
        // explanation.
        button_info.SetActive(index != (int)TabIndex.Dye);
        info.SetActive(false);
        if (index == currentTabIndex)
            return;
        // Refresh chooses the panel by the current tab, so the switch has to precede it.
        ShowTab(index);
        Refresh();
    }

    public void RefreshWealth()
    {
        tickets.Refresh();
        userCurrency.LayoutNow();
    }

    /// <summary>
    /// A costume gets the option and level tabs, an accessory the option and dye tabs; an item that
    /// is neither keeps just Enhance and Promotion.
    /// </summary>
    public bool IsCanAddOption() => IsCostume || OwnedItems.IsAccessory(BaseRow);

    public bool IsCanLevelup() => IsCostume;

    public bool IsCanDye() => OwnedItems.IsAccessory(BaseRow);

    public void OnClickToTab()
    {
        if (initShow)
            Play_Sub();
        SetTab(Array.FindIndex(toggleTabs, static toggle => toggle.IsOn));
    }

    public void OnClickToDroporder() => Play_Sub();

    /// <summary>Another order was picked: it starts with the highest.</summary>
    public void OnClickToSort() => isSortingChange = true;

    /// <summary>Picking the same order again turns it round.</summary>
    public void OnClickToDroporderItem()
    {
        Play_Sub();
        isDescending = isSortingChange;
        isSortingChange = !isSortingChange;
        if (ShownTab == TabIndex.Promotion)
            panel_Inventory_Promotion.RefreshSort(dropOrder.Value, isDescending);
        else if (ShownTab == TabIndex.Enhance)
            panel_Inventory_Enhance.RefreshSort(dropOrder.Value, isDescending);
    }

    public void OnClickToInfo()
    {
        // An index past the last key, such as 4 for Dye, leaves the previous text in place.
        if (Explanations.GetSafe(currentTabIndex) is { } key)
            text_info.Text = LocalizerUtility.L(key);
        buttonProbability.SetActive(Links.Has(ProbabilityLink));
        info.SetActive(true);
    }

    public void OpenProbabilityTable() => Links.Open(ProbabilityLink);

    /// <summary>
    /// Equipment accepts any other equipment as material, whatever its type; everything else needs
    /// exactly the same type.
    /// </summary>
    private static bool IsSameFamily(ResourceItem row, ResourceItem? other) =>
        OwnedItems.IsEquipment(row) ? OwnedItems.IsEquipment(other) : other?.type == row.type;

    private T PanelOf<T>(TabIndex tab)
        where T : UIPanel_New => (T)GetUITab((int)tab)!;
}
