/*
 * Shows both sides of a soul exchange and, on OK, asks the server to make it. Initialize has to
 * run before OK can be pressed, since the request is built from the direction and the two halves
 * of the amount stored there; the quantities on show are ready-made text that is not read back.
 * Report then turns the status of the answer into an alert and an event.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The last look at an exchange of souls before it is made.</summary>
[PopupFolder("SoulExchange")]
public sealed class Popup_SoulExchange_Confirm : UIPopup_Base
{
    public Icon imgExchangeWealth = null!,
        imgToWealth = null!;
    public Text txtExchangeQuantity = null!,
        txtToQuantity = null!,
        txtExchangeSoulToSoul = null!;

    private int exchangeType,
        exchangeAmountLow;
    private long exchangeAmountHigh;

    public void Initialize(
        int exchangeType,
        (string Icon, string Quantity) exchange,
        (string Icon, string Quantity) toResult,
        long exchangeAmountHigh,
        int exchangeAmountLow
    )
    {
        this.exchangeType = exchangeType;
        this.exchangeAmountHigh = exchangeAmountHigh;
        this.exchangeAmountLow = exchangeAmountLow;
        (imgExchangeWealth.Shape, txtExchangeQuantity.Text) = exchange;
        (imgToWealth.Shape, txtToQuantity.Text) = toResult;
        txtExchangeSoulToSoul.Text = LocalizerUtility.L($"Popup_SoulExchange_Confirm_{exchangeType}");
    }

    public override void OnClickToOK()
    {
        base.OnClickToOK();
        var request = new ExchangeSoul
        {
            type = exchangeType,
            amountHigh = exchangeAmountHigh,
            amountLow = exchangeAmountLow,
        };
        // Report takes the type from the request, so a later Initialize of this popup can't change
        // which text the answer gets.
        WorldClient
            .Get()
            .Ask<ExchangeSoul.Result>(request, result => Report(request.type, result.status), withLoading: true, judge: Judge.None);
    }

    private static void Report(int type, int status)
    {
        var key = (StatusCode.IsSuccess(status), type) switch
        {
            (false, _) => "Popup_SoulExchange_Alert_Failed",
            (_, Popup_SoulExchange_Input.TypeRedSoulToSuperSoul) => "Popup_SoulExchange_Alert_ToSuperSoul",
            _ => "Popup_SoulExchange_Alert_ToRedSoul",
        };
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
        // Goes out after a failure, too, so a listener can't take it as proof that souls have
        // moved.
        GameManager.Get().DispatchEvent(GameEventType.SOUL_EXCHANGE_COMPLETED);
    }
}
