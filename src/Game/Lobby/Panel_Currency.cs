/*
 * Writes the wallet's amounts into the bar and sizes it to the number of event coins on show.
 * Refresh runs again whenever the player's data or the day changes, since a new day can open or
 * close an event shop.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>All that the player can pay with in one bar, with the coins of events while their shops are open.</summary>
[Rectangle]
public sealed class Panel_Currency : EventBehaviour
{
    private const float Height = 42;

    /// <summary>For none, one and two coins of events.</summary>
    private static readonly float[] Widths = [360, 450, 550];

    public Text? txtGameMoney,
        txtCashMoney,
        txtTraitMoney,
        txtBlockDayCoin,
        txtChristMasCoin;
    public GameObject? imgBlockDayCoin,
        imgChristMasCoin;

    /// <summary>How many coins of events are shown.</summary>
    public int priceViewCount { get; private set; }

    public override void Refresh()
    {
        // Without a player or a wallet the bar keeps what it showed last.
        if (MyPlayer.Get()?.wallet is not { } wallet)
            return;
        txtGameMoney?.Text = Utility.ToMoneyNum(wallet.gold);
        txtCashMoney?.Text = Utility.ToMoneyNum(wallet.blueSoul);
        txtTraitMoney?.Text = Utility.ToMoneyNum(wallet.traitPoint);
        // Must be reset before the two calls of Show, which count it up again; otherwise it would
        // run past the end of Widths.
        priceViewCount = 0;
        Show(txtBlockDayCoin, imgBlockDayCoin, GameData.EndTimeTag.BlackDayEventShopEnd, wallet.GetAmount(CurrencyType.BLACKDAY_COIN));
        Show(txtChristMasCoin, imgChristMasCoin, GameData.EndTimeTag.ChristmasEventShopEnd, wallet.GetAmount(CurrencyType.CHRISTMAS_COIN));
        // Only a bar with both coin texts is resized. With one shop open the count is 1 and the
        // width 450.
        if (txtBlockDayCoin != null && txtChristMasCoin != null)
            GameObject.Rectangle!.SizeDelta = new Vector2(Widths[priceViewCount], Height);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public void OnShop()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, Lobby_Currency.ShopTabForMoney);
    }

    private void Show(Text? text, GameObject? icon, GameData.EndTimeTag end, long amount)
    {
        // A bar without this text does not count the coin either.
        if (text == null)
            return;
        var isOpen = GameData.Get().IsEventDayEndTime(end);
        text.SetActive(isOpen);
        icon?.SetActive(isOpen);
        text.Text = $"{amount}";
        if (isOpen)
            priceViewCount++;
    }
}
