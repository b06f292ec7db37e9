/*
 * Lets the player tick spare items and spends them as experience for the base item. Initialize and
 * Follow take in the base item and its possible materials, and ShowAll draws everything from them.
 * A touch on a card goes to OfferRiches, which changes selectedIDs and has Refresh_EXP work out
 * the sum, the bars, the cost and the button. After a successful request OnEnhanced reads the base
 * item anew, drops the used materials and redraws. The private drawing methods rely on HasData
 * having been checked by their caller.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Turns the items that the player ticks into experience for one item, for gold.</summary>
public sealed class Panel_Inventory_Enhance : UpgradePanel
{
    public Text textTitle = null!;
    public Transform transBaseItem_Root = null!;
    public RectTransform verticalBox = null!;
    public Inventory_Options_item? options;
    public Text txtEXP = null!;

    /// <summary>What the ticked materials add.</summary>
    public Text txtNewEXP = null!;

    public Bar sliderEXP = null!;

    /// <summary>The bar as it would be with the ticked materials.</summary>
    public Bar? sliderNewEXP;

    public GameObject statusParent = null!;
    public Inventory_Status_Item status = null!;
    public Text txtGoldCost = null!;
    public Graphic disableEnahncement = null!;
    public Button btnEnahncement = null!;
    public UITableView uitableView = null!;
    public Card_Item_Cell card_Item_Cell = null!;
    public Particles? uIParticleButton;
    public GameObject? uiLevelupEffect;

    /// <summary>
    /// Holds ids, not items, so the ticks outlast a new set of item objects in Follow.
    /// </summary>
    private readonly HashSet<long> selectedIDs = [];
    private TItem? baseData;
    private TItem[]? subDatas;
    private TItem[] sortdatas = [];
    private ResourceItem? baseResourceData;
    private Card_Item? baseCardItem;
    private int dropOrderValue;
    private bool isDescending = true;
    /// <summary>
    /// Worked out by Refresh_EXP from the ticks. OfferRiches and the button read it, so each change
    /// of the ticks must be followed by that call.
    /// </summary>
    private long selectedEXPAmount;

    private bool HasData => baseData != null && baseResourceData != null && subDatas != null;

    /// <summary>What the item needs for its next level; below 1 at its last.</summary>
    private int RequiredEXP => EXPOf("UpgradeEXPs_Grade_", baseData!);

    private bool IsBelowMaxLevel => baseData!.level < baseResourceData!.maxLevel;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        selectedIDs.Clear();
        UnActiveUIEffect();
    }

    public void Initialize(TItem? baseData, TItem[] subDatas, int dropOrder, bool isDescending)
    {
        dropOrderValue = dropOrder;
        this.isDescending = isDescending;
        selectedIDs.Clear();
        this.baseData = baseData;
        baseResourceData = baseData?.GetData();
        this.subDatas = subDatas;
        textTitle.Text = TitleFor(baseResourceData);
        UnActiveUIEffect();
        Refresh();
    }

    /// <summary>
    /// Starts the list at its top, unlike Follow, which leaves the scroll position alone.
    /// </summary>
    public override void Refresh()
    {
        if (!HasData)
            return;
        OnTopScrollView();
        ShowAll();
    }

    /// <summary>
    /// Takes in changed items without clearing the ticks; SortCard then drops those whose material
    /// has left the list.
    /// </summary>
    public override void Follow(TItem item, TItem[] materials)
    {
        baseData = item;
        baseResourceData = item.GetData();
        subDatas = materials;
        if (HasData)
            ShowAll();
    }

    public override void Hide()
    {
        base.Hide();
        baseData = null;
        baseResourceData = null;
        subDatas = null;
        selectedIDs.Clear();
        UnActiveUIEffect();
        card_Item_Cell.Clear();
    }

    public void RefreshSort(int order, bool isDescending)
    {
        dropOrderValue = order;
        this.isDescending = isDescending;
        if (!HasData)
            return;
        // Sorting comes first because it fills the list that the cards show and may drop ticks
        // that the sum would still count.
        SortCard();
        SpawnSubCards();
        Refresh_EXP();
        OnTopScrollView();
    }

    public void OnTopScrollView() => uitableView.ScrollsToTop();

    public Card_Item? GetCard(long id) => card_Item_Cell.GetCard(id);

    /// <summary>Ticks or unticks a material. More can be ticked until the bar is full; the last one may overfill it.</summary>
    public void OfferRiches(TItem data)
    {
        if (!HasData || GetCard(data.id) is not { } card)
            return;
        // Remove succeeds for a ticked material, which unticks it; otherwise it is a request to
        // tick.
        if (!selectedIDs.Remove(data.id))
        {
            // The test looks at the sum before this material. With 40 of 100 and 50 ticked, 90
            // still lets in one worth 30, which makes 120; the next one is refused.
            if (!IsBelowMaxLevel || baseData!.exp + selectedEXPAmount >= RequiredEXP)
            {
                // Tells a bar that is full for now from an item that has no further level.
                var isFull = IsBelowMaxLevel && RequiredEXP > 0;
                GameManager
                    .Get()
                    .ShowToast(LocalizerUtility.L(isFull ? "Panel_Inventory_Enhance_Full" : "Panel_Inventory_Enhance_Highest"));
                return;
            }
            selectedIDs.Add(data.id);
        }
        card.Refresh_Selected(selectedIDs.Contains(data.id));
        Refresh_EXP();
    }

    public void OnClickToEnhance()
    {
        PlayClick_Default();
        if (baseData is not { } item)
            return;
        // Kept from before the request, because the item is read anew before the effects compare
        // the levels.
        var previousLevel = item.level;
        uiLevelupEffect?.SetActive(false);
        UpgradeRequest.For(item.id, UpgradeItemType.UPGRADE_ACCESSORY, selectedIDs).Send(_ => OnEnhanced(previousLevel));
    }

    private void OnEnhanced(int previousLevel)
    {
        // The panel may have been hidden while the reply was on its way.
        if (!HasData)
            return;
        // The copy may be null if the item is gone; HasData is then false and Refresh at the end
        // draws nothing.
        baseData = OwnedItems.CopyOf(baseData!.id);
        // The used materials are taken out by hand, and this must come before the ticks are
        // cleared, since they tell which ones were used.
        subDatas = Array.FindAll(subDatas!, item => !selectedIDs.Contains(item.id));
        selectedIDs.Clear();
        card_Item_Cell.Clear();

        Burst(uIParticleButton);
        uiLevelupEffect?.SetActive(true);
        if (baseData != null && options?.PlayEffect(baseResourceData!, previousLevel, baseData.level) == true)
            Play_SFX_UI_Option_Change();
        Play_SFX_UI_Upgrade();
        Refresh();
    }

    /// <summary>
    /// SortCard leads, for the cards and the sum depend on its list and on the ticks it leaves. The
    /// layout is settled last, when the sizes of the contents are known.
    /// </summary>
    private void ShowAll()
    {
        SortCard();
        SpawnBaseCard();
        SpawnSubCards();
        Refresh_Status();
        Refresh_Options();
        Refresh_EXP();
        verticalBox.LayoutNow();
    }

    private void UnActiveUIEffect()
    {
        uIParticleButton.SetActive(false);
        uiLevelupEffect?.SetActive(false);
    }

    /// <summary>A material that drops out of the list loses its tick: the player could no longer take it back.</summary>
    private void SortCard()
    {
        sortdatas = Panel_Inventory.SortingOrderTItem(subDatas!, OwnedItems.IsSpare, dropOrderValue, isDescending);
        selectedIDs.IntersectWith(sortdatas.Select(static item => item.id));
    }

    /// <summary>
    /// The base card is spawned once and then only filled again.
    /// </summary>
    private void SpawnBaseCard() => (baseCardItem ??= Card_Item.Spawn(transBaseItem_Root)).Display(baseData!);

    private void SpawnSubCards() =>
        card_Item_Cell.Show(sortdatas, (card, item) => card.OfferAsMaterial(item, selectedIDs.Contains(item.id), OfferRiches));

    private void Refresh_Status()
    {
        status.Set(baseData!, baseResourceData);
        // The frame follows the state that Set leaves the status in, so no empty frame remains.
        statusParent.SetActive(status.IsActive());
    }

    private void Refresh_Options() => options?.Set(baseResourceData, baseData);

    private void Refresh_EXP()
    {
        var required = RequiredEXP;
        // A material that the player no longer owns counts as nothing.
        selectedEXPAmount = selectedIDs.Sum(id => OwnedItems.Find(id) is { } material ? EXPOf("EXPs_Grade_", material) : 0L);
        var predicted = baseData!.exp + selectedEXPAmount;
        txtEXP.Text = required < 1 ? "Max" : $"{predicted} / {required}";
        txtNewEXP.Text = selectedEXPAmount < 1 ? "" : $"(+ {selectedEXPAmount})";
        // Without a next level the bars are simply full, which also avoids a division by zero.
        // With 40 of 100 and 50 ticked, this bar stands at 0.4 and the predicted one at 0.9.
        sliderEXP.Value = required < 1 ? 1 : (float)baseData.exp / required;
        sliderNewEXP?.Value = required < 1 ? 1 : (float)predicted / required;
        RefreshEnhanceButton();
    }

    private void RefreshEnhanceButton()
    {
        // The price is per point of experience: 50 points at 3 gold each cost 150.
        var cost = selectedEXPAmount * GameData.Get().GetItemEnhanceCost(baseResourceData!);
        Workbench.ShowCost(txtGoldCost, Utility.ToMoneyNum(cost), Gold >= cost);
        // Needs a level to gain, at least one tick and enough gold; a cost of zero passes whatever
        // the purse holds.
        Allow(btnEnahncement, disableEnahncement, IsBelowMaxLevel && selectedIDs.Count > 0 && (cost < 1 || Gold >= cost));
    }

    /// <summary>The family of the list follows the base item; grade and level are those of the item asked about.</summary>
    private int EXPOf(string list, TItem item)
    {
        var family = baseResourceData!.type == ResourceItem.Type.AVATAR ? "Avatar" : "Accessory";
        // Lists start at level 1, so level 3 reads index 2, and Max keeps a level of 0 at the
        // first entry. For an accessory as base, a material of grade 2 is looked up in
        // AccessoryEXPs_Grade_2.
        return GameData.Get().GetIntArray($"{family}{list}{item.GetData()?.grade}").GetSafe(Math.Max(0, item.level - 1));
    }
}
