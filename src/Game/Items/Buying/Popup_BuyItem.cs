using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The question before every purchase: what it is, for how long, and what it costs.</summary>
public sealed class Popup_BuyItem : UIPopup_Base
{
    /// <summary>Holds a copy of the cell for each rental period.</summary>
    public GameObject panelDays = null!;

    /// <summary>The template of a rental period, on a toggle.</summary>
    public Cell_Period prefabDaysCell = null!;

    public Text txtName = null!;

    /// <summary>The question, with the price.</summary>
    public Text txtDesc = null!;

    /// <summary>Something to know besides, such as how many are left today.</summary>
    public Text txtDesc2 = null!;

    /// <summary>A picture that the caller brings. It takes the place of <see cref="face"/>.</summary>
    public Image Icon = null!;

    public CardFace face = null!;
    public Text txtItemDesc = null!;
    public Button buttonOk = null!;

    private readonly List<Toggle> riceList = [];
    private int _selectedDays;
    private ResourceItem _resItem = null!;
    private int _count;
    private bool isBuyAction = true;
    private Action? callback;
    private Func<string>? _remaining;

    public override void Initialize()
    {
        base.Initialize();
        prefabDaysCell.SetActive(false);
        txtDesc2.SetActive(false);
        _remaining = null;
    }

    public override void HandleEvent(GameEvent e)
    {
        if (_remaining != null && e.type is (GameEventType.CHANGE_DAY or GameEventType.MY_PLAYER_UPDATED))
            SetDesc2(_remaining());
    }

    /// <param name="showPriceList">Lets the player choose among the item's rental periods.</param>
    /// <param name="callback">Runs after a successful purchase.</param>
    /// <param name="isBuyAction">False only asks: OK runs the callback and sends nothing.</param>
    public void Initialize(
        ResourceItem resItem,
        int count = 1,
        bool showPriceList = false,
        Sprite? icon = null,
        Action? callback = null,
        bool isBuyAction = true
    )
    {
        _resItem = resItem;
        _count = count;
        _selectedDays = 0;
        this.callback = callback;
        this.isBuyAction = isBuyAction;
        txtName.Text = resItem.name;
        buttonOk.Interactable = buttonOk.IsDefault = true;
        ShowItem(icon);
        ShowPriceList(showPriceList ? resItem.priceList : []);
        txtDesc.Text = LocalizerUtility.L("Popup_BuyItem_Desc") + PriceLine(resItem, count);
        buttonOk.Label = LocalizerUtility.L(IsGift(resItem) ? "Popup_BuyItem_Take" : "Popup_BuyItem_OK");
    }

    public void SetName(string name) => txtName.Text = name;

    public void SetDesc2(string desc)
    {
        txtDesc2.Text = desc;
        txtDesc2.SetActive(true);
    }

    /// <param name="line">Says how many are left. It is asked again when another day begins or the player's record changes.</param>
    public void ShowRemaining(Func<string> line)
    {
        _remaining = line;
        SetDesc2(line());
    }

    /// <summary>Shows the outcome of a purchase, from whichever screen it was made: the items, or why there are none.</summary>
    /// <param name="l">Null when no reply came.</param>
    /// <param name="playGreat">Has no effect: the grades of the items choose the cut-scene.</param>
    /// <param name="resItem">The bought row, if its cut-scene may play.</param>
    /// <returns>Whether the purchase was made.</returns>
    public static bool HandleBuyCashItemResult(BuyCashItem.Result? l, bool playGreat = false, ResourceItem? resItem = null)
    {
        if (l == null || l.status == StatusCode.DUPLICATED_REQUEST)
            return false;
        GameManager.Get().HideLoading();
        if (!GameManager.Get().HandleCommonStatus(l))
            return false;
        if (l.addItems.Count == 0)
            return true;
        Popup_ItemReward.MarkNew(l.addItems);
        if (Cinematic_Reward.Spawn(resItem, CheckUniqeItem(l)) is { } cinematic)
            cinematic.Initialize(() => OnBuyCashItemResult(l.addItems, cinematic));
        else
            Popup_ItemReward.Open(l.addItems);
        return true;
    }

    /// <summary>Whether one of the granted items is epic or better.</summary>
    public static bool CheckUniqeItem(BuyCashItem.Result l) =>
        l.addItems.Exists(static item => item.GetData()?.grade >= Popup_ItemReward.GreatGrade);

    /// <summary>Opens the reveal over the cut-scene, which ends with it.</summary>
    public static void OnBuyCashItemResult(IReadOnlyList<TItem> items, Cinematic_Reward? cinematic) =>
        Popup_ItemReward.OpenOver(cinematic, items, isAdReward: false);

    public override void OnClickToCancel()
    {
        GameManager.Get().Play_Close();
        Hide();
    }

    public override void OnClickToOK()
    {
        GameManager.Get().PlayClick_Default();
        if (isBuyAction)
        {
            Buy();
            return;
        }
        var confirmed = callback;
        Hide();
        confirmed?.Invoke();
    }

    /// <summary>Some things cost nothing the first time.</summary>
    public static bool IsFree(ResourceItem row) =>
        row.ContainsTag(Tag.FREE_IF_PARAM1_ZERO) && MyPlayer.Get()?.bag.Exists(item => item.dataID == row.id && item.param1 != 0) != true;

    private static bool IsGift(ResourceItem row) => row is { priceList.Count: 0, cashPrice: < 1, price: < 1 };

    private static string PriceLine(ResourceItem row, int count)
    {
        var pieces = IsFree(row) ? 0 : count;
        return row switch
        {
            { priceList.Count: > 0 } => "",
            { cashPrice: >= 1 } => $"\n({LocalizerUtility.L("CashMoney_F", row.cashPrice * pieces)})",
            { price: >= 1 } => $"\n({LocalizerUtility.L("GameMoney_F", row.price * pieces)})",
            _ => "",
        };
    }

    private void Buy()
    {
        var bought = _resItem;
        var onBought = callback;
        buttonOk.Interactable = false;
        var request = new BuyCashItem
        {
            itemID = bought.id,
            days = _selectedDays,
            cnt = _count,
        };
        WorldClient
            .Get()
            .Ask<BuyCashItem.Result>(request, OnResult, withLoading: true, judge: Judge.None, onEnd: () =>
                this.OrNull()?.buttonOk.Interactable = true
            );

        void OnResult(BuyCashItem.Result result)
        {
            Hide();
            if (!HandleBuyCashItemResult(result, playGreat: false, bought))
                return;
            onBought?.Invoke();
            PlatformManager.Get().LogEvent("shop", "buy_item", "", bought.id);
        }
    }

    private void ShowItem(Sprite? icon)
    {
        Icon.SetActive(icon != null);
        Icon.Sprite = icon;
        if (icon != null)
            Icon.SetNativeSize();
        face.SetActive(icon == null);
        face.Show(_resItem.grade, _resItem.sprite, _count > 1 ? LocalizerUtility.L("Count_F", _count) : "");
        txtItemDesc.Text = _resItem.desc;
        txtItemDesc.SetActive(_resItem.desc != "");
    }

    private void ShowPriceList(IReadOnlyList<ResourceItem.PriceList> prices)
    {
        foreach (var cell in riceList)
            cell.GameObject.DestroyNow();
        riceList.Clear();
        panelDays.SetActive(prices.Count > 0);
        foreach (var price in prices)
        {
            var cell = prefabDaysCell.Clone(prefabDaysCell.Transform.Parent, active: true);
            var toggle = cell.GetComponent<Toggle>()!;
            cell.Show(price);
            toggle.Changed.Add(isOn =>
            {
                if (isOn)
                    _selectedDays = price.days;
            });
            riceList.Add(toggle);
        }
        if (riceList.Count > 0)
            riceList[0].IsOn = true;
    }
}
