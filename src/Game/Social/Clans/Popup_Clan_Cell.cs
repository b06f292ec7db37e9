using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Something in the clan's shop.</summary>
[Rectangle]
public sealed class Popup_Clan_Cell : Component
{
    private const long Day = 86400,
        Hour = 3600,
        Minute = 60;

    public GameObject contents = null!;
    public Button button = null!;
    public Image sprite = null!;
    public Text txtName = null!,
        txtLimit = null!,
        txtTimer = null!;
    public GameObject objTimer = null!;

    private Popup_Clan _popupClan = null!;
    private TItem? _titem;

    /// <summary>"2 days" for more than one; below, hours, minutes and seconds.</summary>
    public static string FormatTimer(double seconds)
    {
        if (seconds <= 0)
            return "--:--:--";
        var left = (long)seconds;
        return left >= Day ? DaysText(left / Day + 1) : $"{left / Hour}:{left % Hour / Minute}:{left % Minute}";
    }

    /// <summary>What the clan has, for a member to buy.</summary>
    public void Initialize(TItem titem, Popup_Clan popupClan)
    {
        var row = titem.GetData()!;
        Show(row, popupClan);
        _titem = titem;
        var player = MyPlayer.Get()!;
        var left = row.maxCount - player.GetItemCountByDataID(row.id, checkUntilAt: true, checkCount: false);
        txtLimit.Text = row.maxCount < 0 ? "" : $"{left}/{row.maxCount}";
        objTimer.SetActive(titem.untilAt != 0);
        button.Icon =
            row.clanPointPrice > 0 ? "heart"
            : row.cashPrice > 0 ? "soul"
            : "coin";
        button.Label = Utility.ToMoneyNum(Math.Max(row.clanPointPrice, Math.Max(row.cashPrice, row.price)));
        button.Interactable = (row.maxCount < 0 || left > 0) && !IsOver && HasRoomFor(player, row);
        button.SetOnClick(() => Buy(row, forClan: false));
        ShowTimer();
    }

    /// <summary>What the clan could have. The price is for so many days.</summary>
    public void Initialize(ResourceItem resItem, Popup_Clan popupClan)
    {
        Show(resItem, popupClan);
        var price = resItem.priceList[0];
        txtLimit.Text = resItem.maxCount < 0 ? "" : $"{resItem.maxCount}";
        objTimer.SetActive(price.days != 0);
        txtTimer.Text = DaysText(price.days);
        button.Icon = "wallet";
        button.Label = Utility.ToMoneyNum(price.clanMoneyPrice);
        button.Interactable = true;
        button.SetOnClick(() =>
        {
            if (MyPlayer.Get()?.clanRole >= ClanRole.SUB_MASTER)
                Buy(resItem, forClan: true);
            else
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Scene_ClanShop_MasterSubMasterOnly"));
        });
    }

    protected override void OnUpdate() => ShowTimer();

    private bool IsOver => _titem is { untilAt: not 0 } && WorldClient.Get().serverTime >= _titem.untilAt;

    private void Show(ResourceItem row, Popup_Clan popupClan)
    {
        (_popupClan, _titem) = (popupClan, null);
        sprite.Sprite = row.sprite;
        txtName.Text = row.name;
    }

    private void ShowTimer()
    {
        if (_titem is not { untilAt: not 0 })
            return;
        txtTimer.Text = FormatTimer(_titem.untilAt - WorldClient.Get().serverTime);
        if (IsOver)
            button.Interactable = false;
    }

    private void Buy(ResourceItem row, bool forClan) => Prompts.Confirm(LocalizerUtility.L("AlertBuyItem", row.name), () => WorldClient
                .Get()
                .SendPacket(
                    new BuyCashItem { itemID = row.id, param1 = forClan ? 1 : 0 },
                    reply =>
                    {
                        Popup_BuyItem.HandleBuyCashItemResult(reply?.Get<BuyCashItem.Result>());
                        _popupClan.RequestUpdate();
                    },
                    withLoading: true
                ));

    private static bool HasRoomFor(MyPlayer player, ResourceItem row) =>
        row.addItems.Count == 0
        || ResourceItem.Get(row.addItems[0].id) is not { maxCount: >= 0 } given
        || player.GetItemCountByDataID(given.id, checkUntilAt: false, checkCount: false) < given.maxCount;

    private static string DaysText(long days) => $"{days} {LocalizerUtility.L("Time_Days")}";
}
