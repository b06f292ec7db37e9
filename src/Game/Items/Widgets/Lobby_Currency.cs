using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A bar of balances that its screen keeps up to date. A layout has those of the texts that it needs.</summary>
[Rectangle]
public sealed class Lobby_Currency : Component
{
    public const int ShopTabForMoney = 4;

    public Text? textGameMoney,
        textCashMoney,
        textStaminaMoney,
        textRedSoulMoney;

    /// <summary>The blue souls show only after a click on the red ones.</summary>
    public bool isShowBlueSoulWenClicked;

    private GameObject? BlueSoulField => textCashMoney?.Transform.Parent?.GameObject;

    public void Initialize()
    {
        if (isShowBlueSoulWenClicked)
            BlueSoulField?.SetActive(false);
        Refresh();
    }

    public void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        textGameMoney?.Text = Utility.ToMoneyNum(player.wallet.gold);
        textCashMoney?.Text = Utility.ToMoneyNum(player.wallet.blueSoul);
        textStaminaMoney?.Text = Utility.ToMoneyNum(player.GetItemCountByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false));
        textRedSoulMoney?.Text = Utility.ToMoneyNum(player.wallet.redSoul);
    }

    public void OnShop()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, ShopTabForMoney);
    }

    public void OnClickToRedSoulMoney()
    {
        if (BlueSoulField is { } blueSouls)
            blueSouls.SetActive(!blueSouls.ActiveSelf);
    }
}
