using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The question before every purchase: what it is, for how long, and what it costs.</summary>
public sealed class Popup_BuyItem : UIPopup_Base, IStandIn
{
    /// <summary>What is on offer, as it will lie in the bag.</summary>
    public Card_Item card = null!;

    public Text txtName = null!;
    public Text txtDesc = null!;

    /// <summary>Something to know besides, such as how many are left today.</summary>
    public Text txtDesc2 = null!;

    /// <summary>How long it can be rented, with a copy of the cell for each price.</summary>
    public GameObject panelDays = null!;

    /// <summary>Its children are "Label" and "Price".</summary>
    public Toggle prefabDaysCell = null!;

    public Button buttonOk = null!;

    private readonly List<Toggle> _priceCells = [];
    private ResourceItem _resItem = null!;
    private Action? _callback;
    private int _count,
        _selectedDays;
    private bool _isBuyAction;

    /// <param name="showPriceList">Lets the player choose among the item's prices.</param>
    /// <param name="callback">Runs after the purchase.</param>
    /// <param name="isBuyAction">False only asks: the callback does the rest.</param>
    public void Initialize(
        ResourceItem resItem,
        int count = 1,
        bool showPriceList = false,
        Action? callback = null,
        bool isBuyAction = true
    )
    {
        (_resItem, _count, _callback, _isBuyAction, _selectedDays) = (resItem, count, callback, isBuyAction, 0);
        card.Initialize(new TItem { dataID = resItem.id, count = count });
        txtName.Text = resItem.name;
        txtDesc.Text = resItem.desc;
        txtDesc2.SetActive(false);
        buttonOk.Interactable = true;
        ShowPrice(resItem.cashPrice, resItem.price);
        ShowPriceList(showPriceList ? resItem.priceList : []);
    }

    public void SetName(string name) => txtName.Text = name;

    public void SetDesc2(string desc)
    {
        txtDesc2.Text = desc;
        txtDesc2.SetActive(true);
    }

    /// <summary>What the player sees of a purchase, from wherever he made it: what he got, or why not.</summary>
    /// <param name="result">None when no answer came.</param>
    /// <param name="resItem">What was bought, if the player may want the same again.</param>
    /// <returns>Whether the purchase was made.</returns>
    public static bool HandleBuyCashItemResult(BuyCashItem.Result? result, ResourceItem? resItem = null)
    {
        if (result == null || result.status == StatusCode.DUPLICATED_REQUEST)
            return false;
        if (!GameManager.Get().HandleCommonStatus(result))
            return false;
        if (result.addItems.Count == 0)
            return true;
        var again = resItem?.type == ResourceItem.Type.GACHA ? resItem : null;
        if (!Cinematic_Reward.Play(resItem, result.addItems, again))
            Popup_ItemReward.Open(result.addItems, again);
        return true;
    }

    public override void OnClickToCancel()
    {
        GameManager.Get().Play_Close();
        Hide();
    }

    public override void OnClickToOK()
    {
        GameManager.Get().PlayClick_Default();
        if (_isBuyAction)
            Buy();
        else
        {
            Hide();
            _callback?.Invoke();
        }
    }

    public void FillWithStandIns()
    {
        LobbySamples.Prepare();
        Initialize(ResourceItem.Get(51001)!);
    }

    /// <summary>Without an answer the dialog stays, so that the player sees that nothing has happened.</summary>
    private void Buy()
    {
        var (resItem, callback) = (_resItem, _callback);
        buttonOk.Interactable = false;
        WorldClient
            .Get()
            .SendPacket(
                new BuyCashItem
                {
                    itemID = resItem.id,
                    days = _selectedDays,
                    cnt = _count,
                },
                reply =>
                {
                    buttonOk.Interactable = true;
                    if (reply == null)
                        return;
                    Hide();
                    if (!HandleBuyCashItemResult(reply.Get<BuyCashItem.Result>(), resItem))
                        return;
                    callback?.Invoke();
                    PlatformManager.Get().LogEvent("shop", "buy_item", "", resItem.id);
                },
                withLoading: true
            );
    }

    private void ShowPriceList(IReadOnlyList<ResourceItem.PriceList> prices)
    {
        foreach (var cell in _priceCells)
            cell.GameObject.DestroyNow();
        _priceCells.Clear();
        panelDays.SetActive(prices.Count > 0);
        prefabDaysCell.SetActive(false);
        foreach (var price in prices)
        {
            var cell = prefabDaysCell.Clone(prefabDaysCell.Transform.Parent, active: true);
            cell.Get<Text>("Label")!.Text = LocalizerUtility.L(price.days < 2 ? "Day_F" : "Days_F", price.days);
            cell.Get<Text>("Price")!.Text = price.priceText;
            cell.Changed.Add(isOn =>
            {
                if (isOn)
                    Choose(price);
            });
            _priceCells.Add(cell);
        }
        if (_priceCells.Count > 0)
            _priceCells[0].IsOn = true;
    }

    private void Choose(ResourceItem.PriceList price)
    {
        _selectedDays = price.days;
        ShowPrice(price.cashPrice, price.price);
    }

    private void ShowPrice(int souls, int gold)
    {
        var price = ItemPrice.Of(gold, souls).GetValueOrDefault();
        var amount = (long)price.Amount * _count;
        var icon = price.Currency == CurrencyType.RED_SOUL ? "soul" : "coin";
        if (_resItem.type == ResourceItem.Type.GACHA && GachaCost.Of(_resItem, _count) is var turns)
        {
            icon = turns.Icon;
            amount = turns.Amount;
        }
        else if (amount == 0)
            icon = "";
        buttonOk.Icon = icon;
        buttonOk.Label = amount > 0 ? Utility.ToMoneyNum(amount) : LocalizerUtility.L("Common_OK");
    }
}
