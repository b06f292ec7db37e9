/*
 * Shows the terms for exchanging souls and keeps them fresh with a request every few seconds,
 * after an exchange and on the player's wish. Each successful reply replaces the stored terms,
 * which are redrawn and passed on to the input popup when the player starts an exchange. Without a
 * wallet address a second popup asks for one; once the platform reports it by event, this popup
 * sends the address to the server and shows it when accepted.
 */
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// Red souls become super souls here, and the other way round. The price moves with each exchange, so it is asked for again and again.
/// </summary>
[PopupFolder("SoulExchange")]
public sealed class Popup_SoulExchange : UIPopup_Base
{
    private const float SecondsBetweenRequests = 3;

    /// <summary>So much of a wallet's address is shown from its start, and from its end.</summary>
    private const int ShownEnd = 6;

    public Text txtExchangeID = null!,
        txtMySuperSoul = null!,
        txtRedSoul = null!,
        txtRedSoulExchangeRatio = null!,
        txtDailylimit = null!;

    /// <summary>
    /// The terms of the last successful reply, all 0 until the first one arrives.
    /// </summary>
    private decimal redSoulPool,
        superSoulPool,
        exchangeFee,
        remainAmount;
    private long redSoulOnlyFree;
    private float time;

    private static string WalletAddress => MyPlayer.Get()?.@private.walletAddress ?? "";

    public override void Initialize()
    {
        base.Initialize();
        ShowWallet();
        Refresh();
        if (WalletAddress == "")
            GameManager.Get().SpawnPopup_System<Popup_ExchangeConnect>();
        else
            RequestExchageProperty();
    }

    public override void HandleEvent(GameEvent e)
    {
        // A connected wallet must still be registered with the server. New super souls need just a
        // redraw, but a finished exchange shifts the price, so the terms are fetched without
        // waiting for the timer.
        if (e.type == GameEventType.ETH_ADDRESS_CONNECTED)
            LinkWallet();
        else if (e.type == GameEventType.SUPER_SOUL_UPDATED)
            ShowSouls();
        else if (e.type == GameEventType.SOUL_EXCHANGE_COMPLETED)
            RequestExchageProperty();
    }

    public override void Refresh()
    {
        base.Refresh();
        txtRedSoul.Text = Utility.ToMoneyNum(redSoulOnlyFree);
        ShowSouls();
    }

    public void OnClickToRefresh()
    {
        GameManager.Get().Play_Sub();
        RequestExchageProperty();
    }

    /// <param name="exchangeType">What the player gives, see <see cref="Popup_SoulExchange_Input"/>.</param>
    public void OnClickToExchange(int exchangeType) =>
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_SoulExchange_Input>()
            .Initialize(exchangeType, redSoulPool, superSoulPool, exchangeFee, remainAmount, redSoulOnlyFree);

    protected override void OnUpdate()
    {
        time += Time.Delta;
        if (time < SecondsBetweenRequests)
            return;
        // The timer starts again from 0 and does not carry the rest over, so one frame of 10
        // seconds sends one request and not three.
        time = 0;
        RequestExchageProperty();
    }

    /// <summary>Without an answer the old terms stay until the next request.</summary>
    public void RequestExchageProperty() =>
        WorldClient.Get().Ask<GetExchangeSoulProperty.Result>(new GetExchangeSoulProperty(), StoreTerms, judge: Judge.None);

    private void StoreTerms(GetExchangeSoulProperty.Result terms)
    {
        // The reply may arrive after the popup is gone, and a refused one must not overwrite the
        // stored terms.
        if (!StatusCode.IsSuccess(terms.status) || !IsAlive)
            return;
        redSoulPool = Utility.HighLowToDecimal(terms.redSoulPoolHigh, terms.redSoulPoolLow);
        superSoulPool = Utility.HighLowToDecimal(terms.superSoulPoolHigh, terms.superSoulPoolLow);
        // The fee comes in ten-thousandths: 25 becomes 0.0025, or 0.25 percent.
        exchangeFee = terms.exchangeFee * 0.0001m;
        remainAmount = Utility.HighLowToDecimal(terms.remainAmountHigh, terms.remainAmountLow);
        redSoulOnlyFree = terms.redSoulOnlyFree;
        Refresh();
    }

    private void LinkWallet()
    {
        var request = new SetWalletAddress { address = PlatformManager.Get().GetEthAddress() };
        WorldClient.Get().Ask<SetWalletAddress.Result>(request, OnLinked, withLoading: true, onRefusal: OnRefused);

        void OnLinked(SetWalletAddress.Result _)
        {
            ShowWallet();
            RequestExchageProperty();
        }

        // Or the next opening would show the refused address as linked.
        void OnRefused(SetWalletAddress.Result _)
        {
            MyPlayer.Get()?.@private.walletAddress = "";
            Hide();
        }
    }

    private void ShowWallet()
    {
        var address = WalletAddress;
        // Shortened from 13 characters on: one of 42 becomes its first 6, three dots and its last
        // 6. Up to 12 it is shown whole, as the two ends would otherwise overlap or hide nothing.
        txtExchangeID.Text = address.Length > 2 * ShownEnd ? $"{address[..ShownEnd]}...{address[^ShownEnd..]}" : address;
    }

    private void ShowSouls()
    {
        txtMySuperSoul.Text = Utility.ToMoneyNum(MyPlayer.Get()?.wallet.superSoul ?? 0);
        txtDailylimit.Text = LocalizerUtility.L("Popup_SoulExchange_9", Utility.ToMoneyNum(remainAmount));
        txtRedSoulExchangeRatio.Text = LocalizerUtility.L(
            "Popup_SoulExchange_4",
            superSoulPool > 0 ? Utility.ToMoneyNum(redSoulPool / superSoulPool) : "-"
        );
    }
}

/// <summary>Asks for the wallet without which nobody exchanges souls.</summary>
public sealed class Popup_ExchangeConnect : UIPopup_Base
{
    protected override bool cancelsWithEscape => true;

    public override void OnClickToCancel()
    {
        // Declining the wallet closes the exchange behind this popup too, if it is still there.
        GameManager.Get().GetPopup<Popup_SoulExchange>()?.Hide();
        base.OnClickToCancel();
    }

    public override void OnClickToOK()
    {
        // The result is not handled here: Popup_SoulExchange waits for ETH_ADDRESS_CONNECTED and
        // registers the address then, so it has to stay open.
        PlatformManager.Get().ConnectWalletAddress();
        base.OnClickToOK();
    }
}
