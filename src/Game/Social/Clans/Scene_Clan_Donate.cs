/*
 * Shows the clan's money and the donation history, and sends donations of coins or cash money.
 * Refresh draws sums and buttons from the player and the window's clan, while RefreshHistory is
 * given the history from outside. Both buttons go through Donate, which confirms, sends and leaves
 * the reply to HandleAnswer.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Donations to the clan, in two fixed sums, and their history.</summary>
public sealed class Scene_Clan_Donate : ClanPanel
{
    public const int DONATE_GAME_MONEY = 500,
        DONATE_CASH_MONEY = 20;

    /// <summary>
    /// Limits the coin donations only; the button for cash money does not look at it.
    /// </summary>
    private const int MaxADay = 10;

    public UITableView tableDonateHistory = null!;
    public GameObject txtNoDonateHistory = null!;
    public Text txtClanMoney = null!,
        txtDonateGameMoney = null!;
    public Button btDonateGameMoney = null!,
        btDonateCashMoney = null!;

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player || popupClan?.tclan is not { } clan)
            return;
        // The CLAN_DONATE items that the player holds stand for the donations made: with 3 of them
        // the text offers 10 - 3 = 7 more.
        var count = player.GetItemCountByDataID(ItemIDs.CLAN_DONATE, checkUntilAt: true, checkCount: false);
        txtClanMoney.Text = Utility.ToMoneyNum(clan.clanMoney);
        txtDonateGameMoney.Text = LocalizerUtility.L("Scene_ClanDonate_DonateCoin", MaxADay - count);
        var isDone = count >= MaxADay;
        // At the limit that reason is given even if coins are short too, since more coins would
        // not help.
        btDonateGameMoney.Allow(
            player.wallet.gold >= DONATE_GAME_MONEY && !isDone,
            isDone ? "Popup_Events_Tomorrow" : "AlertNotEnoughCoin"
        );
        // With none the button is hidden, from 1 to 19 it is shown but not allowed, and from 20 it
        // works.
        btDonateCashMoney.SetActive(player.wallet.blueSoul > 0); // few have any
        btDonateCashMoney.Allow(player.wallet.blueSoul >= DONATE_CASH_MONEY, "AlertNotEnoughRuby");
    }

    public void RefreshHistory(ClanDonateHistory history)
    {
        var count = history.playerNames.Count;
        txtNoDonateHistory.SetActive(count == 0);
        tableDonateHistory.SetActive(count > 0);
        // Without entries the sum that Refresh wrote stays, and the hidden table is not filled.
        if (count == 0)
            return;
        txtClanMoney.Text = Utility.ToMoneyNum(history.clanMoney);
        tableDonateHistory.Initialize(count, (row, cell) => cell.GetComponent<Cell_ClanDonation>()!.Show(history, row));
    }

    public void OnClickToDonateGameMoney() =>
        Donate("Popup_Clan_CoinDonate", DONATE_GAME_MONEY, new ClanDonate { gameMoney = DONATE_GAME_MONEY });

    public void OnClickToDonateCashMoney() =>
        Donate("Popup_Clan_SoulDonate", DONATE_CASH_MONEY, new ClanDonate { cashMoney = DONATE_CASH_MONEY });

    /// <summary>
    /// The amount is only for the question; what is sent stands in the donation, so callers must
    /// pass the same sum in both. A reply after the panel is gone is dropped.
    /// </summary>
    private void Donate(string question, int amount, ClanDonate donation) =>
        Prompts.Confirm(LocalizerUtility.L(question, amount), () =>
            WorldClient.Get().SendPacket(donation, _ => this.OrNull()?.HandleAnswer(), withLoading: true)
        );

    /// <summary>The window hears the new history as it hears those of others. What each member has given is in the clan.</summary>
    private void HandleAnswer()
    {
        // Draws at once from the data at hand, then turns to the window, which may be gone by now.
        Refresh();
        popupClan.OrNull()?.Follow();
    }
}
