using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

// What the lobby's character tries on, and the button that buys it.
public sealed partial class Tab_Shop
{
    /// <summary>Where an item comes from that is not sold here; the first tag that it has counts.</summary>
    private static readonly (Tag Tag, string Key)[] Sources =
    [
        (Tag.BUY_FROM_GACHA, "PurchaseFromGacha"),
        (Tag.BUY_FROM_EVENT, "PurchaseFromEvent"),
        (Tag.BUY_FROM_CRAFT, "PurchaseFromCraft"),
        (Tag.BUY_FROM_MONTHLY_PASS, "PurchaseFromMonthlyPass"),
    ];

    public Button btBuy = null!;
    public Text txtBtBuy = null!;

    /// <summary>What was clicked last, as long as it is tried on. It is what the button offers.</summary>
    private ResourceItem? _offered;

    public void OnClickItem(ResourceItem resItem)
    {
        btBuy.SetActive(!resItem.ContainsTag(Tag.DEFAULT));
        _offered = resItem;
        RefreshOffer();
        switch (resItem.type)
        {
            case ResourceItem.Type.HAT:
                selectedHatID = Toggled(selectedHatID);
                break;
            case ResourceItem.Type.FACE:
                selectedFaceID = Toggled(selectedFaceID);
                break;
            case ResourceItem.Type.BACK:
                selectedBackID = Toggled(selectedBackID);
                break;
            case ResourceItem.Type.TRAIL:
                selectedTrailID = Toggled(selectedTrailID);
                break;
            default:
                selectedItemID = new TItem { dataID = resItem.id };
                break;
        }
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        txtBtBuy.Text = LocalizerUtility.L(Array.Find(Sources, source => resItem.ContainsTag(source.Tag)).Key ?? "Purchase");

        TItem? Toggled(TItem? worn) => worn?.dataID == resItem.id ? null : new TItem { dataID = resItem.id };
    }

    public void ShowBuyItem()
    {
        if (_offered is { } row)
            OpenBuyDialog(row);
    }

    internal static void OpenBuyDialog(ResourceItem row) =>
        GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(row, showPriceList: true);

    private static bool IsTriedOn(ResourceItem row) =>
        new[] { selectedItemID, selectedHatID, selectedFaceID, selectedBackID, selectedTrailID }.Any(item => item?.dataID == row.id);

    private void OnTabChanged()
    {
        ShowFromTop();
        if (MyPlayer.Get() is not { } player)
            return;
        ClearSelections();
        WithdrawOffer();
        Preview(
            tabBar.selected switch
            {
                TAB_HUMAN or TAB_ACCESSORY or TAB_TRAIL => player.@public.avatar,
                TAB_ZOMBIE => player.@public.zombieAvatar,
                TAB_EMOTION => new TItem { dataID = EmotionAvatarID },
                _ => null, // what was tried on before comes off, too
            }
        );
    }

    private void OnEmotionTabChanged()
    {
        ShowFromTop();
        WithdrawOffer();
        Preview(new TItem { dataID = EmotionAvatarID });
    }

    /// <summary>What is the player's for good is not for sale again, unless one can have several.</summary>
    private void RefreshOffer() =>
        btBuy.Interactable =
            _offered is { priceList.Count: > 0, buyable: true }
            && (
                _offered.countable
                || MyPlayer.Get()?.GetItemByDataID(_offered.id, checkUntilAt: true, checkCount: true) is not { untilAt: 0 }
            );

    /// <summary>The selection is about to be another one than the button was set up for.</summary>
    private void WithdrawOffer()
    {
        _offered = null;
        btBuy.SetActive(false);
    }

    private static void Preview(TItem? item)
    {
        selectedItemID = item;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }
}
