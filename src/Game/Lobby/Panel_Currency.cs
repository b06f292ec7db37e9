using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>All that the player can pay with in one bar, with the coins of events while their shops are open.</summary>
[Rectangle]
public sealed class Panel_Currency : EventBehaviour
{
    internal const int ShopTabForMoney = 4;

    public Text txtGameMoney = null!,
        txtCashMoney = null!,
        txtTraitMoney = null!;
    public Text txtBlockDayCoin = null!,
        txtChristMasCoin = null!;
    public GameObject imgBlockDayCoin = null!,
        imgChristMasCoin = null!;

    public override void Refresh()
    {
        if (MyPlayer.Get()?.wallet is not { } wallet)
            return;
        txtGameMoney.Text = Utility.ToMoneyNum(wallet.gold);
        txtCashMoney.Text = Utility.ToMoneyNum(wallet.blueSoul);
        txtTraitMoney.Text = Utility.ToMoneyNum(wallet.traitPoint);
        Show(txtBlockDayCoin, imgBlockDayCoin, GameData.EndTimeTag.BlackDayEventShopEnd, wallet.GetAmount(CurrencyType.BLACKDAY_COIN));
        Show(txtChristMasCoin, imgChristMasCoin, GameData.EndTimeTag.ChristmasEventShopEnd, wallet.GetAmount(CurrencyType.CHRISTMAS_COIN));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    public void OnShop()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, ShopTabForMoney);
    }

    private static void Show(Text text, GameObject icon, GameData.EndTimeTag end, long amount)
    {
        var isOpen = GameData.Get().IsEventDayEndTime(end);
        text.SetActive(isOpen);
        icon.SetActive(isOpen);
        text.Text = $"{amount}";
    }
}
