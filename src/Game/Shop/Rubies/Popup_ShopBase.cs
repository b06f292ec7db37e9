/*
 * Carries out purchases and gifts for the shop windows derived from it. BuyItem looks at the row's
 * function first: a change of name or colour opens its own dialog, and any other row goes to the
 * server as BuyCashItem. That request is sent unjudged, so ShowResult judges the reply itself and
 * then shows what was gained. Gifts take another way, through the store and its callback. Refresh,
 * which a subclass overrides to show its balances, runs on creation and after player or currency
 * updates.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>Buys and gives away what a simple shop window offers. Some rows change the player's name instead of filling the bag.</summary>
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
    public void BuyItem(ResourceItem resItem, bool showAlert)
    {
        PlayClick();
        // The function is compared before showAlert is looked at, so these two kinds of row open
        // their dialog whatever the caller passed.
        if (resItem.function == "ChangeName")
            AskForName(resItem);
        else if (resItem.function == "ChangeNameColor")
            AskForColor(resItem);
        else if (showAlert)
            Prompts.Confirm(LocalizerUtility.L("Popup_BuyItem", resItem.name), () => Buy(resItem));
        else
            Buy(resItem);
    }

    /// <summary>The dialog stays until the store has taken the gift.</summary>
    public void SendGiftItem(ResourceItem resItem)
    {
        PlayClick();
        if (OutsideServices.Store is not { } store)
            return;
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.okText = resItem.priceText;
        dialog.placeholder = LocalizerUtility.L("InputPlayerName");
        dialog.Initialize(
            LocalizerUtility.L("SendGiftTo", resItem.name),
            "",
            receiver =>
            {
                if (!CheckItemAffordable(resItem))
                    return false;
                // This call goes to the store and not through WorldClient, so the loading
                // indicator is switched by hand and must be hidden again on success and failure
                // alike.
                GameManager.Get().ShowLoading();
                store.SendGift(resItem.id, receiver, isSent =>
                {
                    GameManager.Get().HideLoading();
                    // The player may have closed the dialog while the store was working; the alert
                    // below is shown either way.
                    if (isSent && dialog.IsAlive)
                        dialog.Hide(null);
                    GameManager
                        .Get()
                        .SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(isSent ? "SendGift_Done" : "SendGift_Failed"));
                });
                // The outcome is known only in the callback, so OK answers false to keep the
                // dialog open. After a failure the typed name is still there for another try.
                return false;
            },
            LongestName,
            setFocus: false
        );
    }

    /// <summary>Otherwise the player reads what is lacking.</summary>
    public static bool CheckItemAffordable(ResourceItem resItem)
    {
        // Gold is held against price and blueSoul against cashPrice, and both must suffice. Gold
        // comes first, so somebody short of both reads only about coins. With price 0 and
        // cashPrice 50, a wallet of 49 blueSoul is refused and one of 50 passes.
        if (MyPlayer.Get()?.wallet is not { } wallet)
            return false;
        if (wallet.gold < resItem.price)
            return Refuse("AlertNotEnoughCoin");
        return wallet.blueSoul >= resItem.cashPrice || Refuse("AlertNotEnoughRuby");

        static bool Refuse(string key)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
            return false;
        }
    }

    /// <summary>A message is shown as it is, and the status is judged when the player has read it.</summary>
    public virtual void HandleCommonStatus(int status, string? message, bool showAnotherAlert)
    {
        // With a message, the method calls itself once the alert is answered, this time with null,
        // so the second round ends in this first branch.
        if (string.IsNullOrEmpty(message))
            GameManager.Get().HandleCommonStatus(status, null, showAnotherAlert);
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, message, _ => HandleCommonStatus(status, null, showAnotherAlert));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // This runs before the rest of a subclass's OnCreate, so an overridden Refresh must not
        // count on anything set up there.
        Refresh();
    }

    private void Buy(ResourceItem resItem) =>
        WorldClient
            .Get()
            .Ask<BuyCashItem.Result>(new BuyCashItem { itemID = resItem.id }, ShowResult, withLoading: true, judge: Judge.None);

    private void ShowResult(BuyCashItem.Result result)
    {
        // A duplicated request ends without a word: no alert and no reward window.
        if (result.status == StatusCode.DUPLICATED_REQUEST)
            return;
        HandleCommonStatus(result.status, result.message, showAnotherAlert: true);
        if (StatusCode.IsSuccess(result.status) && result.addItems.Count > 0)
            Popup_ItemReward.Open(result.addItems);
    }

    private static void AskForName(ResourceItem resItem)
    {
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.okText = resItem.priceText;
        dialog.Initialize(
            LocalizerUtility.L("ChangeName"),
            MyPlayer.Get()?.@public.name ?? "",
            name =>
                CheckItemAffordable(resItem)
                && dialog.Send<BuyChangeName.Result>(new BuyChangeName { name = name }, static _ =>
                    GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE) // others see it there, too
                ),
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
