/*
 * Gives shop windows their ways to buy and to give. BuyItem goes by the row's function: it opens a
 * dialog for a name or a colour, or leads to Buy, which sends BuyCashItem and leaves the reply to
 * Popup_BuyItem. Gifts go through the store of OutsideServices instead of WorldClient. Refresh
 * runs when the player or his currency is updated.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>Buys and gives away what a simple shop window offers. Some rows change the player's name instead of filling his bag.</summary>
[Rectangle]
public abstract class Popup_ShopBase : UIPopup
{
    private const int LongestName = 255;

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED)
            Refresh();
    }

    /// <param name="showAlert">Asks first, where no other dialog does.</param>
    protected void BuyItem(ResourceItem resItem, bool showAlert)
    {
        GameManager.Get().PlayClick_Default();
        // These three functions open a dialog of their own, so showAlert matters only for rows
        // with another function.
        if (resItem.function == "ChangeName")
            AskForName(resItem);
        else if (resItem.function == "ChangeClanName")
            Popup_ChangeName.OpenForClan(HandleClanRenamed);
        else if (resItem.function == "ChangeNameColor")
            AskForColor(resItem);
        else if (showAlert)
            Prompts.Confirm(LocalizerUtility.L("Popup_BuyItem", resItem.name), () => Buy(resItem));
        else
            Buy(resItem);
    }

    /// <summary>The dialog stays until the store has taken the gift.</summary>
    protected void SendGiftItem(ResourceItem resItem)
    {
        GameManager.Get().PlayClick_Default();
        // Without a store nothing more happens after the click sound; no dialog opens.
        if (OutsideServices.Store is not { } store)
            return;
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        (dialog.okText, dialog.placeholder) = (resItem.priceText, LocalizerUtility.L("InputPlayerName"));
        dialog.Initialize(
            LocalizerUtility.L("SendGiftTo", resItem.name),
            "",
            receiver =>
            {
                // Reads the purse at the moment of confirming. If it holds too little, no gift is
                // sent and the dialog stays open.
                if (!CheckItemAffordable(resItem))
                    return false;
                GameManager.Get().ShowLoading();
                store.SendGift(resItem.id, receiver, isSent =>
                {
                    // Must run after success and failure alike, or the loading display would stay
                    // up.
                    GameManager.Get().HideLoading();
                    // The player may have closed the dialog before the answer came, so it is
                    // hidden only if it still exists. After a failure it stays open.
                    if (isSent && dialog.IsAlive)
                        dialog.Hide(null);
                    GameManager
                        .Get()
                        .SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(isSent ? "SendGift_Done" : "SendGift_Failed"));
                });
                // Runs before the store has answered. False keeps the dialog open; the handler
                // above hides it once the gift is sent.
                return false;
            },
            LongestName,
            setFocus: false
        );
    }

    /// <summary>Otherwise the player reads what he lacks.</summary>
    protected static bool CheckItemAffordable(ResourceItem resItem)
    {
        // Without a player or a wallet nothing is affordable, and no alert appears.
        if (MyPlayer.Get()?.wallet is not { } wallet)
            return false;
        // Both prices must be covered, and exactly enough will do. Coins are checked first: with
        // 50 gold, no redSoul, a price of 100 and a cashPrice of 5, the player reads only about
        // the coins.
        var lack =
            wallet.gold < resItem.price ? "AlertNotEnoughCoin"
            : wallet.redSoul < resItem.cashPrice ? "AlertNotEnoughRuby"
            : null;
        if (lack != null)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(lack));
        return lack == null;
    }

    private static void HandleClanRenamed(Packet? reply)
    {
        // A missing reply, or one without this result, is passed over in silence.
        if (reply?.Get<ChangeClanName.Result>() is { } result)
            GameManager.Get().HandleCommonStatus(result);
    }

    /// <summary>
    /// Buys one piece. A missing reply reaches HandleBuyCashItemResult as null, so that method has
    /// to cope with it.
    /// </summary>
    private static void Buy(ResourceItem resItem) =>
        WorldClient
            .Get()
            .SendPacket(
                new BuyCashItem { itemID = resItem.id, cnt = 1 },
                reply => Popup_BuyItem.HandleBuyCashItemResult(reply?.Get<BuyCashItem.Result>(), resItem: resItem),
                withLoading: true
            );

    /// <summary>
    /// The dialog starts with the present name, or empty without a player.
    /// </summary>
    private static void AskForName(ResourceItem resItem)
    {
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.okText = resItem.priceText;
        dialog.Initialize(
            LocalizerUtility.L("ChangeName"),
            MyPlayer.Get()?.@public.name ?? "",
            name =>
            {
                // When the purse falls short, CheckItemAffordable has already shown the alert and
                // nothing is sent.
                if (CheckItemAffordable(resItem))
                    WorldClient
                        .Get()
                        .Ask<BuyChangeName.Result>(
                            new BuyChangeName { name = name },
                            _ =>
                            {
                                // The reply can arrive after the player has closed the dialog.
                                if (dialog.IsAlive)
                                    dialog.Hide(null);
                                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE); // others see it there, too
                            },
                            withLoading: true
                        );
                // False whether or not a request went out: the dialog stays open until the reply
                // handler hides it, and after a failed check the player can try again.
                return false;
            },
            LongestName,
            setFocus: false
        );
    }

    private static void AskForColor(ResourceItem resItem)
    {
        var dialog = GameManager.Get().ShowPopup<Popup_ChangeColor>();
        dialog.okText = resItem.priceText;
        dialog.Initialize(LocalizerUtility.L("ChangeNameColor"), MyPlayer.Get()?.@public.name ?? "", _ =>
        {
            CheckItemAffordable(resItem);
            return false;
        });
    }
}
