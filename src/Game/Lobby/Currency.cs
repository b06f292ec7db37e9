using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>How much the player has of one thing, wherever a screen wants to say it.</summary>
[Rectangle]
public sealed class Currency : EventBehaviour
{
    /// <summary>One of <see cref="ItemIDs"/>: money, stamina or tickets. Others change nothing.</summary>
    public int IDs { get; set; }

    /// <summary>The text on the same object, unless another one is named.</summary>
    public Text? text;

    protected override void OnCreate() => text ??= GetComponent<Text>();

    public override void Refresh()
    {
        if (MyPlayer.Get() is { } player && TextFor(player) is { } amount)
            text?.Text = amount;
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.CURRENCY_UPDATED or GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    /// <summary>Leads to where one gets more of it.</summary>
    public void OnClickToShop_Tab(int idx) => Scene_NewLobby.instance?.Main_Manager.BottomMenu.OnClickToShop_Tab(idx);

    /// <summary>Offers stamina for sale.</summary>
    public void OnBuyItem() => GameManager.Get().ShowPopupCheckCurrency(ItemIDs.DAILY_BUY_ITEM_STAMINA);

    private string? TextFor(MyPlayer player) =>
        IDs switch
        {
            ItemIDs.COIN => Utility.ToMoneyNum(player.wallet.gold),
            ItemIDs.RUBY => Utility.ToMoneyNum(player.wallet.blueSoul),
            ItemIDs.TRAIT_MONEY => Utility.ToMoneyNum(player.wallet.traitPoint),
            ItemIDs.RED_SOUL => Utility.ToMoneyNum(player.wallet.redSoul),
            ItemIDs.STORY_POINT => Utility.ToMoneyNum(player.wallet.GetAmount(CurrencyType.STORY_POINT)),
            ItemIDs.SUMMON_DECORATION => Utility.ToMoneyNum(player.wallet.GetAmount(CurrencyType.SUMMON_DECORATION)),
            ItemIDs.SUMMON_GEAR => Utility.ToMoneyNum(player.wallet.GetAmount(CurrencyType.SUMMON_GEAR)),
            ItemIDs.SUMMON_CHARACTER => Utility.ToMoneyNum(player.wallet.GetAmount(CurrencyType.SUMMON_CHARACTER)),
            ItemIDs.STAMINA => $"{Utility.ToMoneyNum(Count(player))} / {Stamina_Timer.StaminaMax}",
            ItemIDs.SCROLL_DYE or ItemIDs.SCROLL_OPTION => $"{Count(player)}",
            _ => null,
        };

    private int Count(MyPlayer player) => player.GetItemCountByDataID(IDs, checkUntilAt: false, checkCount: false);
}
