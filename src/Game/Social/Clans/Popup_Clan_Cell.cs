/*
 * Draws one shop item and lets the player buy it. The Initialize overload decides the kind: a
 * TItem that the clan has is offered to a member, a ResourceItem is offered for clan money. Both
 * fill the common parts through Show and set the click through Offer; Withdraw takes it away
 * again. OnUpdate counts down items with an end time and withdraws them when it has passed. Buy
 * confirms, sends the request and asks the clan window to update.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>An item of the clan's shop: one that members can buy, or one that the clan can add.</summary>
[Rectangle]
public sealed class Popup_Clan_Cell : Component
{
    private const long Day = Utility.SecondsOfDay,
        Hour = 3600,
        Minute = 60;

    /// <summary>Marks a purchase that the clan pays for.</summary>
    private const int ForClan = 1;

    public GameObject contents = null!;
    public Button button = null!;
    public Image sprite = null!;
    public Text txtName = null!,
        txtLimit = null!,
        txtTimer = null!;

    /// <summary>Covers what cannot be bought.</summary>
    public GameObject disabled = null!;

    /// <summary>What it costs the clan to add the item.</summary>
    public GameObject clanPrice = null!;

    public GameObject? clanIconCoin,
        clanIconSoul,
        clanIconClanMoney,
        clanIconClanPoint;
    public Text txtClanPrice = null!;

    // What it costs a member.
    public GameObject? iconCoin,
        iconSoul,
        iconClanMoney,
        iconClanPoint;
    public Text txtPrice = null!,
        parenthesisOpen = null!,
        parenthesisClose = null!;

    /// <summary>
    /// Null for an item that the clan can add. ShowCountdown then returns at once and leaves the
    /// text with the days alone.
    /// </summary>
    private TItem? _titem;
    /// <summary>
    /// The whole seconds last written to the timer, so that the text changes once a second and not
    /// at each update.
    /// </summary>
    private double _shownSeconds;

    /// <summary>Days, rounded up; on the last day hours, minutes and seconds.</summary>
    public static string FormatTimer(double seconds)
    {
        if (seconds <= 0)
            return "--:--:--";
        var left = (long)seconds;
        // With a day of 86400 seconds, 90000 gives 90000 / 86400 + 1 = 2 days. Below a day the
        // parts are not padded: 3725 gives 1:2:5.
        return left >= Day ? DaysText(left / Day + 1) : $"{left / Hour}:{left % Hour / Minute}:{left % Minute}";
    }

    /// <summary>An item that the clan has, for a member to buy.</summary>
    public void Initialize(TItem titem)
    {
        _titem = titem;
        // NaN equals nothing, itself included, so the first ShowCountdown writes the timer
        // whatever the cell showed before.
        _shownSeconds = double.NaN;
        var row = titem.GetData()!;
        var player = MyPlayer.Get()!;
        // A member who holds 2 of at most 5 has 3 left and reads 3/5. A negative maximum means no
        // limit: Show hides the text, and the test below passes whatever is left.
        var left = row.maxCount - player.GetItemCountByDataID(row.id, checkUntilAt: true, checkCount: false);
        Show(row, $"{left}/{row.maxCount}", isForClan: false);
        txtTimer.SetActive(titem.untilAt != 0);
        // Two limits apply: the purchases left of this item, and the room for the first item that
        // it grants.
        if ((row.maxCount < 0 || left > 0) && HasRoomFor(player, row))
            Offer(() => Buy(row, new BuyCashItem { itemID = row.id }));
        else
            Withdraw();
        // This has to follow Offer. If the end time has already passed, the countdown withdraws
        // what was just offered.
        ShowCountdown();
    }

    /// <summary>An item that the clan can add for some days.</summary>
    public void Initialize(ResourceItem resItem)
    {
        _titem = null;
        Show(resItem, $"{resItem.maxCount}", isForClan: true);
        // Only the first price counts, and the list must have one, or the index fails.
        var price = resItem.priceList[0];
        clanIconCoin?.SetActive(false);
        clanIconSoul?.SetActive(false);
        clanIconClanMoney?.SetActive(true);
        clanIconClanPoint?.SetActive(false);
        txtClanPrice.Text = Utility.ToMoneyNum(price.clanMoneyPrice);
        txtTimer.SetActive(price.days != 0);
        txtTimer.Text = DaysText(price.days);
        Offer(() =>
        {
            // The role is looked up at the click, so a change since the cell was drawn counts.
            // Other members get an alert instead of the purchase.
            if (ClanPanel.IsLeading)
                Buy(resItem, new BuyCashItem { itemID = resItem.id, param1 = ForClan });
            else
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Scene_ClanShop_MasterSubMasterOnly"));
        });
    }

    protected override void OnUpdate() => ShowCountdown();

    private void Show(ResourceItem row, string limit, bool isForClan)
    {
        sprite.Sprite = row.sprite;
        txtName.Text = row.name;
        txtLimit.SetActive(row.maxCount >= 0);
        txtLimit.Text = limit;
        clanPrice.SetActive(isForClan);
        // Prices for members show an icon for each currency with a price above zero, so several
        // can be visible at once.
        iconCoin?.SetActive(row.price > 0);
        iconSoul?.SetActive(row.cashPrice > 0);
        iconClanMoney?.SetActive(false);
        iconClanPoint?.SetActive(row.clanPointPrice > 0);
        txtPrice.Text = row.priceText;
        parenthesisOpen.SetActive(isForClan);
        parenthesisClose.SetActive(isForClan);
    }

    private void ShowCountdown()
    {
        if (_titem is not { untilAt: not 0 })
            return;
        var left = _titem.untilAt - WorldClient.Get().serverTime;
        // With 12.9 seconds left the floor is 12, and nothing is written again until it falls to
        // 11.
        if (Math.Floor(left) == _shownSeconds)
            return;
        _shownSeconds = Math.Floor(left);
        txtTimer.Text = FormatTimer(left);
        if (left <= 0)
            Withdraw();
    }

    private void Offer(Action purchase)
    {
        disabled.SetActive(false);
        button.SetOnClick(purchase);
    }

    private void Withdraw()
    {
        disabled.SetActive(true);
        // Besides showing the cover, the purchase is taken off the button, so a click that reaches
        // it buys nothing.
        button.Clicked.Clear();
    }

    private static void Buy(ResourceItem row, BuyCashItem request) =>
        Prompts.Confirm(LocalizerUtility.L("AlertBuyItem", row.name), () => WorldClient
                .Get()
                .Ask<BuyCashItem.Result>(request, withLoading: true, judge: Judge.None, onReply: result =>
                {
                    Popup_BuyItem.HandleBuyCashItemResult(result, row.ContainsTag(Tag.PLAY_GREAT));
                    // The window is asked to update after every reply, without a look at the
                    // result. If it has been closed meanwhile, the call is skipped.
                    GameManager.Get().GetPopupNew<Popup_Clan>()?.RequestUpdate();
                }));

    /// <summary>False when the player already holds as many of the first granted item as anybody may.</summary>
    private static bool HasRoomFor(MyPlayer player, ResourceItem row) =>
        row.addItems.Count == 0
        || ResourceItem.Get(row.addItems[0].id) is not { maxCount: >= 0 } granted
        || player.GetItemByDataID(granted.id, checkUntilAt: false, checkCount: false) is not { } held
        || held.count < granted.maxCount;

    private static string DaysText(long days) => LocalizerUtility.L("Time_F", days, LocalizerUtility.L("Time_Days"));
}
