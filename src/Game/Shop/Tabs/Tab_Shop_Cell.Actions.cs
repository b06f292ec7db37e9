/*
 * Binds the buttons of a shop entry and answers their clicks. Fill runs BindSideButtons and then
 * BindMainButton, so the visible buttons get handlers that fit the current row. Buying goes
 * through the buy dialog or, after a video, through the shop tab's SendBuyItem, while renames and
 * upgrades send their own requests from a dialog. BindMainButton may also replace the price text,
 * which Fill reads afterwards.
 */
namespace Hubbub.Game.Shop;

// What the buttons of a cell do. An action keeps its own row and item: the list may refill the cell while a dialog is open.
public sealed partial class Tab_Shop_Cell
{
    private const int LongestName = 16;

    private bool IsOnAccessoryTab => _shop.tabBar.selected == Tab_Shop.TAB_ACCESSORY;
    /// <summary>
    /// Looks only at the row's own two prices; a row priced just through its priceList counts as
    /// unpriced here.
    /// </summary>
    private bool HasPrice => Row.cashPrice > 0 || Row.price > 0;

    private void BindSideButtons()
    {
        btPreview.SetActive(Row.type == ResourceItem.Type.AVATAR_EMOTION);
        btPreview?.SetOnClick(() => _shop.OnClickItem(Row));
        btHelp.SetActive(Row.type is ResourceItem.Type.GACHA or ResourceItem.Type.SET);
        btHelp?.SetOnClick(() => Popup_GachaInfo.Open(Row));
        btUpgrade.SetActive(Row.upgradable);
        if (btUpgrade == null || !Row.upgradable)
            return;
        btUpgrade.SetOnClick(AskToUpgrade);
        // Without an owned item, level and count are taken as 0. With 3 owned and 5 required the
        // text is "3 / 5".
        var required = Row.upgradeCount.Get(_owned?.level ?? 0, 0);
        txtUpgradeText?.Text = required < 1 ? "0" : $"{_owned?.count ?? 0} / {required}";
    }

    private void BindMainButton()
    {
        // Hidden first, because an earlier row may have left it on; only the owned case below
        // brings it back. The order of the cases matters: a function wins over a video, a video
        // over ownership, ownership over a price.
        OfferMore(false);
        if (Row.function != "")
            button.SetOnClick(RunFunction);
        else if (Row.ContainsTag(Tag.WATCH_AD))
        {
            watchADIcon.SetActive(true);
            txtPrice.Text = Perioditem.WatchAdText(_owned);
            button.SetOnClick(WatchVideo);
        }
        else if (_owned is { } owned)
        {
            txtPrice.Text = OwnershipText(owned);
            button.SetOnClick(() => Use(owned));
            OfferMore(Row.buyable && HasPrice && (Row.type == ResourceItem.Type.STONE_AVATAR || _content?.type == ResourceItem.Type.TRAIL));
        }
        else if (HasPrice)
            button.SetOnClick(() => Tab_Shop.OpenBuyDialog(Row));
        else
            button.SetOnClick(() => _shop.OnClickItem(Row));
    }

    private void OfferMore(bool canBuyMore)
    {
        btBuyMore?.SetActive(canBuyMore);
        btPanelPrice.SetActive(canBuyMore);
        btPanelPrice?.SetOnClick(() => Tab_Shop.OpenBuyDialog(Row));
    }

    private void RunFunction()
    {
        if (Row.function == "ChangeName")
            AskForName();
        else if (Row.function == "ChangeNameColor")
            Tab_Shop.OpenBuyDialog(Row);
    }

    private void AskForName()
    {
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.Initialize(LocalizerUtility.L("Popup_ChangeName"), "", Rename, LongestName, setFocus: false);
        dialog.okText = txtPrice.Text;

        bool Rename(string name) =>
            dialog.Send<BuyChangeName.Result>(new BuyChangeName { name = name }, static _ =>
                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE) // others see it there, too
            );
    }

    private void WatchVideo()
    {
        // Copied now, since Row may be another item by the time the video ends.
        var id = Row.id;
        _shop.btBuy.Interactable = false;
        MopubController.Instance.ShowRewardVideo(isWatched =>
        {
            if (!isWatched)
                return;
            PlatformManager.Get().SendAdViewEventLog("reward");
            _shop.SendBuyItem(id, 0, playGreat: false);
        });
    }

    private void Use(TItem owned)
    {
        _shop.OnClickItem(Row);
        // On the accessory tab a click goes no further than OnClickItem; elsewhere the item is
        // also used at once.
        if (!IsOnAccessoryTab)
            _shop.SendUseItem(owned.id, 0);
    }

    private void AskToUpgrade()
    {
        // The local keeps the confirmed request on the item that was asked about, even if a refill
        // changes _owned.
        if (_owned is not { } owned)
            return;
        Prompts.Confirm(LocalizerUtility.L("AlertUpgradeItem", owned.GetName()), () =>
            WorldClient.Get().Ask<UpgradeItem.Result>(new UpgradeItem { id = owned.id }, withLoading: true)
        );
    }
}
