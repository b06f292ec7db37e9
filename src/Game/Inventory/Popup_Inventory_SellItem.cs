/*
 * The chosen items live in sell_Items, and ShowSellItems rebuilds their list, the count, the total
 * and the sell button from it. Initialize empties the choice and then opens the first tab. Card
 * clicks and the choice by grade add items up to sellItem_MaxCount, locking an item removes it,
 * and a player update swaps the items for their current objects. Selling sends the ids after a
 * confirmation, and OnSold then starts over with an empty choice.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The sale screen: the player chooses items, sees what they bring, and sells them together.</summary>
[PopupFolder("Inventory")]
public sealed partial class Popup_Inventory_SellItem : UIPopup_Base
{
    /// <summary>Epic: from this grade on the player is warned before a sale.</summary>
    public const int Grade_UNIQUE = 2;

    /// <summary>The help panel.</summary>
    public GameObject object_Info = null!;

    /// <summary>Stands on the list of the chosen items.</summary>
    public Card_Item_Cell sell_card_Item_Cell = null!;

    public Button btSell = null!;
    public Text text_sell_Counts = null!;
    public Text text_Sell_Result_Gold = null!;

    private readonly List<TItem> sell_Items = [];
    private int sellItem_MaxCount;
    private bool initShow;

    public override void Initialize()
    {
        base.Initialize();
        object_Info.SetActive(false);
        initShow = false;
        // ResetSellItems prints the maximum, and the cards that OpenFirstCategory fills ask
        // IsChosen, so the limit and the empty choice must come before the tabs.
        sellItem_MaxCount = GameData.Get().GetSellItemMaxCount();
        ResetSellItems();
        OpenFirstCategory();
        initShow = true;
    }

    /// <summary>The choice keeps what can still be sold.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.MY_PLAYER_UPDATED || !GameManager.Get().IsOpen(this))
            return;
        // Items are looked up again by id: those not found drop out through OfType, those now
        // locked or no longer spare through IsForSale. The array is built before Clear, since a
        // lazy query read afterwards would find the list empty.
        TItem[] left = [.. sell_Items.Select(static item => OwnedItems.Find(item.id)).OfType<TItem>().Where(IsForSale)];
        sell_Items.Clear();
        sell_Items.AddRange(left);
        Refresh();
        ShowSellItems();
    }

    public override void Hide()
    {
        card_Item_Cell.Clear();
        sell_card_Item_Cell.Clear();
        base.Hide();
    }

    /// <summary>
    /// Serves the cards of both lists, so a click among the chosen items takes one out. A null or
    /// locked item is ignored.
    /// </summary>
    public void OnClickToCardItem(TItem? item)
    {
        if (item is not { locked: false })
            return;
        if (IsChosen(item))
            Choose(item, false);
        else if (IsMax(alert: true))
            return;
        else
            Choose(item, true);
        ShowSellItems();
    }

    /// <summary>
    /// Flips the lock here at once, then tells the server. A chosen item that gets locked leaves
    /// the choice, while unlocking doesn't alter it.
    /// </summary>
    public void OnItemLocked(TItem item)
    {
        item.locked = !item.locked;
        WorldClient.Get().SendPacket(new LockCashItem { itemID = item.id, locked = item.locked });
        card_Item_Cell.GetCard(item.id)?.Refresh_ButtonLockButton();
        if (!item.locked || !IsChosen(item))
            return;
        Choose(item, false);
        ShowSellItems();
    }

    /// <summary>Chooses the items of that grade in the open sub-category that were never upgraded.</summary>
    public void OnClickToAuto(int grade)
    {
        GameManager.Get().PlayClick_Default();
        if (IsMax(alert: true))
            return;
        // The warning appears only if at least one item passes the filter. ChooseAll filters anew
        // when the player confirms, so it works on the list as it is then.
        if (grade >= Grade_UNIQUE && SubCategoryItems.Any(item => !IsChosen(item) && IsUntouched(item, grade)))
            Prompts.Confirm(LocalizerUtility.L("Popup_Inventory_SellItem_UniqueAlert", LocalizerUtility.L($"Grade_{grade}")), () =>
                ChooseAll(grade)
            );
        else
            ChooseAll(grade);
    }

    public void OnClickToReset()
    {
        GameManager.Get().PlayClick_Default();
        StartOver();
    }

    public void OnClickToSell()
    {
        GameManager.Get().PlayClick_Default();
        // With an empty choice both tests fail and no question is asked.
        if (sell_Items.Exists(IsPrecious))
            Prompts.ConfirmForGood(LocalizerUtility.L("Popup_Inventory_SellItem_Alert"), Sell);
        else if (sell_Items.Count > 0)
            ItemWidgets.Confirm("Popup_Inventory_SellItem_Confirm", Sell);
    }

    public void OnClickToInfo() => object_Info.SetActive(!object_Info.ActiveSelf);

    public bool IsMax(bool alert)
    {
        var isFull = sell_Items.Count >= sellItem_MaxCount;
        if (isFull && alert)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Inventory_SellItem_Max"));
        return isFull;
    }

    private static bool IsForSale(TItem item) => !item.locked && OwnedItems.IsSpare(item);

    /// <summary>
    /// Either reason is enough: an item at level 3 with an initLevel of 1 counts even at grade 0.
    /// </summary>
    private static bool IsPrecious(TItem item) => item.GetData() is { } row && (item.level > row.initLevel || row.grade >= Grade_UNIQUE);

    private static bool IsUntouched(TItem item, int grade) =>
        item is { locked: false, options.Count: 0 }
        && OwnedItems.IsListed(item)
        && item.GetData() is { } row
        && row.grade == grade
        && item.level <= row.initLevel;

    /// <summary>
    /// An item without data, or with a negative price, counts as 0 and can't lower the total.
    /// </summary>
    private static long PriceOf(TItem item) =>
        item.GetData() is { } row ? Math.Max(0, GameData.Get().GetItemSellingPrice(row.type, row.grade, item.level)) : 0;

    /// <summary>
    /// Compares ids, not objects, because a player update can bring another object for the same
    /// item.
    /// </summary>
    private bool IsChosen(TItem item) => sell_Items.Exists(chosen => chosen.id == item.id);

    private void Choose(TItem item, bool isChosen)
    {
        if (isChosen)
            sell_Items.Add(item);
        else
            sell_Items.RemoveAll(chosen => chosen.id == item.id);
        // An item of another sub-tab may have no card here; FillCard marks it when that sub-tab is
        // shown.
        card_Item_Cell.GetCard(item.id)?.Refresh_Selected(isChosen);
    }

    private void ChooseAll(int grade)
    {
        // Takes items in their displayed order up to the limit: with 28 of 30 chosen, the first
        // two that match are added and later ones are passed over.
        foreach (var item in SubCategoryItems)
            if (!IsMax(alert: false) && !IsChosen(item) && IsUntouched(item, grade))
                Choose(item, true);
        ShowSellItems();
    }

    private void StartOver()
    {
        // Must come before Refresh, which marks the cards by what is still chosen.
        ResetSellItems();
        Refresh();
    }

    private void ResetSellItems()
    {
        sell_Items.Clear();
        ShowSellItems();
    }

    private void ShowSellItems()
    {
        sell_card_Item_Cell.Show([.. sell_Items], FillSellCard);
        SetTextResult();
    }

    private void FillSellCard(Card_Item card, TItem item)
    {
        card.Initialize(item, clickSoundString: UISounds.Check);
        card.InitCallback(OnClickToCardItem);
        card.SetButtonLockButton(false);
    }

    private void SetTextResult()
    {
        text_Sell_Result_Gold.Text = Utility.ToMoneyNum(sell_Items.Sum(PriceOf));
        text_sell_Counts.Text = $"{sell_Items.Count}/{sellItem_MaxCount}";
        btSell.Interactable = sell_Items.Count > 0;
    }

    private void Sell()
    {
        var request = new SellItem();
        request.materialIDs.AddRange(sell_Items.Select(static item => item.id));
        WorldClient.Get().Ask<SellItem.Result>(request, OnSold, withLoading: true);
    }

    // The items are gone also when they brought nothing, and must not be offered again.
    private void OnSold(SellItem.Result result)
    {
        if (result.addItems.Count > 0)
            Popup_ItemReward.Open(result.addItems).AddCallback_Hide(_ => StartOver());
        else
            StartOver();
    }
}
