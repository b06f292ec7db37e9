/*
 * Gathers three copies of one item and trades them for what the server grants. The first copy
 * chosen becomes the target, firstSelectData, and narrows the list to its equals; OfferRiches
 * keeps the target, the choice and the cards in step. After the request OnPromoted removes the
 * used copies and starts the effect, whose end, EndEffect, opens the reward popup. The granted
 * items wait in resultItems for that, and the panel stays covered until the popup closes. A null
 * in subDatas marks the panel as hidden.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The player picks three copies of one item at its last level, and the server gives a better item for them.</summary>
public sealed class Panel_Inventory_Promotion : UpgradePanel
{
    /// <summary>Rare; nothing above it can be promoted.</summary>
    public const int HighestGrade = 1;

    private const int Copies = 3;
    private const int MinLevel = 5;

    public Text textTitle = null!;
    public Transform effect_transform = null!;

    /// <summary>A slot for each chosen copy.</summary>
    public Transform[] transBaseItem_Roots = [];

    /// <summary>Covers the panel during the effect and the reward popup.</summary>
    public GameObject block = null!;

    public Text txtGoldCost = null!;
    public Graphic disablePromotion = null!;
    public Button btnPromotion = null!;
    public UITableView uitableView = null!;
    public Card_Item_Cell card_Item_Cell = null!;

    private readonly HashSet<long> selectedIDs = [];
    /// <summary>
    /// One card for each slot, spawned at first need and then reused.
    /// </summary>
    private readonly List<Card_Item> materialCardItems = [];
    /// <summary>
    /// Carries the granted items from the reply over to the end of the effect.
    /// </summary>
    private readonly List<TItem> resultItems = [];

    /// <summary>The target: it names the request and narrows the list.</summary>
    private TItem? firstSelectData;

    private TItem[]? subDatas;
    private TItem? baseData;
    private TItem[] sortdatas = [];
    private int dropOrderValue;
    private bool isDescending = true;
    private EffectController? _effect;

    /// <summary>
    /// In the order of subDatas, not in that of the touches. It needs subDatas to be set.
    /// </summary>
    private IEnumerable<TItem> Chosen => subDatas!.Where(item => selectedIDs.Contains(item.id));

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        selectedIDs.Clear();
    }

    public void Initialize(TItem? baseData, TItem[] subDatas, int dropOrder, bool isDescending)
    {
        // Whatever was chosen for the item before is forgotten here; Follow keeps the choice
        // instead.
        firstSelectData = null;
        selectedIDs.Clear();
        dropOrderValue = dropOrder;
        this.isDescending = isDescending;
        this.subDatas = subDatas;
        this.baseData = baseData;
        textTitle.Text = TitleFor(baseData?.GetData());
        Refresh();
    }

    public override void Refresh()
    {
        if (subDatas == null)
            return;
        OnTopScrollView();
        ShowAll();
    }

    public override void Follow(TItem item, TItem[] materials)
    {
        baseData = item;
        subDatas = materials;
        // Chosen copies that are no longer among the materials lose their place.
        selectedIDs.IntersectWith(materials.Select(static material => material.id));
        // The target is taken from the new items by its id, so its level is the present one. If it
        // is gone, the first copy still chosen takes over.
        firstSelectData = Chosen.FirstOrDefault(chosen => chosen.id == firstSelectData?.id) ?? Chosen.FirstOrDefault();
        ShowAll();
    }

    /// <summary>An effect that is cut short still leads to its reward.</summary>
    public override void Hide()
    {
        base.Hide();
        subDatas = null;
        firstSelectData = null;
        ClearSubCardItems();
        _effect?.FinishAndDestroy(forceKill: true);
        block.SetActive(false);
    }

    public void RefreshSort(int order, bool isDescending)
    {
        dropOrderValue = order;
        this.isDescending = isDescending;
        // The order is kept even while the panel has no items to sort.
        if (subDatas == null)
            return;
        SortCard();
        SpawnSubCards();
        OnTopScrollView();
    }

    public void OnTopScrollView() => uitableView.ScrollsToTop();

    public Card_Item? GetCard(long id) => card_Item_Cell.GetCard(id);

    public void ClearSubCardItems() => card_Item_Cell.Clear();

    /// <summary>Copies count also when the list hides them, as it does a worn one.</summary>
    public bool IsCanPromotionItem(TItem? item) =>
        item?.GetData() is { grade: <= HighestGrade } row
        && item.level >= row.maxLevel
        && subDatas?.Count(other => other.dataID == item.dataID && other.level == row.maxLevel) >= Copies;

    /// <summary>Chooses a copy, or takes it back.</summary>
    public void OfferRiches(TItem data)
    {
        if (GetCard(data.id) is not { } card)
            return;
        // A chosen copy is taken back; otherwise it joins, unless three are already in, when the
        // touch does nothing.
        if (!selectedIDs.Remove(data.id))
        {
            if (selectedIDs.Count >= Copies)
                return;
            selectedIDs.Add(data.id);
        }

        // A target that is taken back hands its role on, so that the request never names an item that is not chosen.
        var hadTarget = firstSelectData != null;
        if (!hadTarget || firstSelectData!.id == data.id)
            firstSelectData = Chosen.FirstOrDefault();
        // Having a target or not decides which items the list shows. The first copy narrows the
        // list and taking back the last one widens it, so both rebuild it; a second or third copy
        // changes only its card, the slots and the button.
        if (hadTarget != (firstSelectData != null))
        {
            ClearSubCardItems();
            Refresh();
            return;
        }
        card.Refresh_Selected(selectedIDs.Contains(data.id));
        SpawnMaterialCard();
        RefreshPromotionButton();
    }

    public void OnClickToPromotion()
    {
        PlayClick_Default();
        if (firstSelectData == null)
            return;
        // Noted at the click, as the choice is cleared before the reply is worked through.
        var usesBase = baseData != null && selectedIDs.Contains(baseData.id);
        UpgradeRequest
            .For(firstSelectData.id, UpgradeItemType.PROMOTION, selectedIDs)
            .Send(result => OnPromoted(result.addItems, usesBase));
    }

    public void EndEffect()
    {
        // Forgotten first, so that Hide does not finish an effect that has already ended.
        _effect = null;
        // The popup gets a list of its own, because resultItems is emptied when it closes.
        Popup_ItemReward
            .Open([.. resultItems])
            .AddCallback_Hide(_ =>
            {
                block.SetActive(false);
                resultItems.Clear();
            });
    }

    private void OnPromoted(List<TItem> granted, bool usedBase)
    {
        // The used copies are taken out by hand, while selectedIDs still names them. After Hide
        // there is no list, and Refresh below returns early.
        subDatas = subDatas?.Where(item => !selectedIDs.Contains(item.id)).ToArray();
        selectedIDs.Clear();
        firstSelectData = null;
        resultItems.Clear();
        ClearSubCardItems();
        if (granted.Count > 0)
        {
            resultItems.AddRange(granted);
            // If the base item was among those spent, the inventory moves its selection to the
            // first granted item.
            if (usedBase && OwnedItems.Find(granted[0].id) is { } successor)
                LobbyScene.Current?.SelectInInventory(successor);
            PlayEffect();
        }
        Refresh();
    }

    /// <summary>
    /// The order matters for the first two: SortCard fills the list that SpawnSubCards draws.
    /// </summary>
    private void ShowAll()
    {
        SortCard();
        SpawnSubCards();
        SpawnMaterialCard();
        RefreshPromotionButton();
    }

    private void PlayEffect()
    {
        Play_SFX_UI_Promote();
        _effect = GameEffectManager
            .AddEffect(E_GAME_EFFECT.LOBBY, "fx_badge_merger", parent: effect_transform, isLocal: true, onCallbackComplete: EndEffect)
            ?.GetComponent<EffectController>();
        // Covers the panel only if there is an effect to wait for.
        block.SetActive(_effect != null);
    }

    private void SortCard()
    {
        var candidates = Panel_Inventory.SortingOrderTItem(subDatas!, IsCandidate, dropOrderValue, isDescending);
        // What can be promoted goes to the front. The sort is stable, so the chosen order holds
        // within both groups.
        sortdatas = [.. candidates.OrderByDescending(IsCanPromotionItem)];
    }

    /// <summary>
    /// Without a target each spare item is offered, even one that cannot be promoted yet; with one,
    /// only copies of it at their last level.
    /// </summary>
    private bool IsCandidate(TItem item) =>
        OwnedItems.IsSpare(item)
        && (firstSelectData == null || (item.dataID == firstSelectData.dataID && item.level >= item.GetData()!.maxLevel));

    private void SpawnSubCards() => card_Item_Cell.Show(sortdatas, FillCard);

    private void FillCard(Card_Item card, TItem item)
    {
        card.OfferAsMaterial(item, selectedIDs.Contains(item.id), OfferRiches);
        // Items that cannot be promoted stay in the list but carry a block.
        card.SetActiveBlock(!IsCanPromotionItem(item));
    }

    private void SpawnMaterialCard()
    {
        if (materialCardItems.Count == 0)
            materialCardItems.AddRange(transBaseItem_Roots.Select(Card_Item.Spawn));
        // Fills the slots from the front and hides the rest: with two copies chosen, the third
        // slot shows no card.
        var chosen = Chosen.ToArray();
        foreach (var (i, card) in materialCardItems.Index())
        {
            card.SetActive(i < chosen.Length);
            if (i < chosen.Length)
                card.Display(chosen[i]);
        }
    }

    private void RefreshPromotionButton()
    {
        var row = firstSelectData?.GetData();
        // The price goes by the grade of the target and is 0 while there is none.
        long cost = row == null ? 0 : GameData.Get().GetIntArray("PromotionGoldCost").GetSafe(row.grade);
        Workbench.ShowCost(txtGoldCost, Utility.ToMoneyNum(cost), Gold >= cost);
        // Without a target the row is null and the grade test fails, so the level after it is read
        // only when a target exists.
        var isReady = selectedIDs.Count == Copies && row?.grade <= HighestGrade && firstSelectData!.level >= MinLevel;
        Allow(btnPromotion, disablePromotion, isReady && Gold >= cost);
    }
}
