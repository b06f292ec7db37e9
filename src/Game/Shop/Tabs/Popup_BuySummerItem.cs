/*
 * Asks whether to buy an item with event coins, sends the purchase and closes only when it has
 * succeeded. Initialize must run before OnOK and isCheckEventBox, which work from the item, coin,
 * period and count that it stores. The answer goes through OnResult to
 * HandleBuyEventCashItemResult, which is static and needs no open popup; it shows the items
 * received and tells OnResult whether to hide and log.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The question before a purchase with event coins. It stays until one succeeds.</summary>
public sealed class Popup_BuySummerItem : UIPopup
{
    private static readonly int[] eventBoxIdList = [7810, 7811];

    public Image ImgPrice = null!;

    /// <summary>The black day's coin, then that of Christmas.</summary>
    public Sprite?[] arrImgPrice = [];

    public Text txtName = null!,
        txtPrice = null!,
        txtDesc = null!,
        txtItemDesc = null!;
    public CardFace face = null!;

    private ResourceItem _resItem = null!;
    private int _currencyType,
        _selectedDays,
        _count;
    private bool isEventAction;

    /// <param name="currencyType">The item id of the coin.</param>
    /// <param name="day">0 for an item without a period.</param>
    public void Initialize(ResourceItem resItem, int currencyType, int day, int count, bool showPriceList)
    {
        _resItem = resItem;
        _currencyType = currencyType;
        _selectedDays = day;
        _count = count;
        // Reads _resItem, so it has to follow that assignment.
        isEventAction = isCheckEventBox();
        txtName.Text = NameOf(resItem, day);
        face.Show(resItem.grade, resItem.sprite, count > 1 ? LocalizerUtility.L("Count_F", count) : "");
        // For another coin the picture stays as it was.
        if (currencyType is ItemIDs.CHRISTMAS_COIN or ItemIDs.BLACKDAY_COIN)
            ImgPrice.Sprite = arrImgPrice.GetSafe(currencyType == ItemIDs.CHRISTMAS_COIN ? 1 : 0);
        if (showPriceList)
            txtPrice.Text = resItem.EventPriceText;
        txtDesc.Text = LocalizerUtility.L("Popup_BuyItem_Desc");
        txtItemDesc.Text = resItem.desc;
    }

    public bool isCheckEventBox() => eventBoxIdList.Contains(_resItem.id);

    public override void OnOK()
    {
        PlayClick();
        var request = new BuyEventCashItem
        {
            itemID = _resItem.id,
            days = _selectedDays,
            cnt = _count,
            currenyTypeID = _currencyType,
        };
        WorldClient.Get().Ask<BuyEventCashItem.Result>(request, OnResult, withLoading: true, judge: Judge.None);
    }

    /// <param name="playGreat">Has no effect.</param>
    /// <param name="isEvent">The items come with the opening effect of the event boxes.</param>
    /// <returns>Whether the purchase was made.</returns>
    public static bool HandleBuyEventCashItemResult(BuyEventCashItem.Result l, bool playGreat, bool isEvent)
    {
        // A duplicate is turned away before HandleCommonStatus gets to see it; it counts as no
        // purchase, so the popup stays open.
        if (l.status == StatusCode.DUPLICATED_REQUEST || !GameManager.Get().HandleCommonStatus(l))
            return false;
        // A success that brings no items opens nothing but still returns true.
        if (l.addItems.Count > 0)
            Popup_GotItems.Open(l.addItems, playGreat: false, Acc: false, Event: isEvent);
        return true;
    }

    internal static string NameOf(ResourceItem row, int day) => day == 0 ? row.name : $"{row.name} {LocalizerUtility.L("Day_F", day)}";

    private void OnResult(BuyEventCashItem.Result result)
    {
        if (!HandleBuyEventCashItemResult(result, playGreat: false, isEventAction))
            return;
        // The player may have closed the popup while the request was under way; the purchase is
        // logged all the same.
        if (IsAlive)
            Hide(null);
        PlatformManager.Get().LogEvent("shop", "buy_halloween_item", "", _resItem.id);
    }
}
