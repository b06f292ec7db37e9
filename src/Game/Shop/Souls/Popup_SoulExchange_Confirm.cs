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
        (this.exchangeType, this.exchangeAmountHigh, this.exchangeAmountLow) = (exchangeType, exchangeAmountHigh, exchangeAmountLow);
        (imgExchangeWealth.Shape, txtExchangeQuantity.Text) = exchange;
        (imgToWealth.Shape, txtToQuantity.Text) = toResult;
        txtExchangeSoulToSoul.Text = LocalizerUtility.L($"Popup_SoulExchange_Confirm_{exchangeType}");
    }

    public override void OnClickToOK()
    {
        base.OnClickToOK();
        var type = exchangeType;
        WorldClient
            .Get()
            .SendPacket(
                new ExchangeSoul
                {
                    type = type,
                    amountHigh = exchangeAmountHigh,
                    amountLow = exchangeAmountLow,
                },
                reply =>
                {
                    if (reply?.Get<ExchangeSoul.Result>() is not { } result)
                        return;
                    GameManager
                        .Get()
                        .SpawnPopup_Alert(
                            Popup_Alert.Type.OK,
                            LocalizerUtility.L(
                                result.status < 0 ? "Popup_SoulExchange_Alert_Failed"
                                : type == Popup_SoulExchange_Input.TypeRedSoulToSuperSoul ? "Popup_SoulExchange_Alert_ToSuperSoul"
                                : "Popup_SoulExchange_Alert_ToRedSoul"
                            )
                        );
                    GameManager.Get().DispatchEvent(GameEventType.SOUL_EXCHANGE_COMPLETED);
                },
                withLoading: true
            );
    }
}
