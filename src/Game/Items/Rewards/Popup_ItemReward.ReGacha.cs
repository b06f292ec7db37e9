/*
 * Offers the same draw again once the cards are revealed. After a draw, Reveal calls ShowReGacha,
 * which prices the row of the current GachaType for as many items as were just shown and keeps in
 * canBuy whether the player can pay. BuyItme reads that flag and opens either an alert or the
 * purchase dialog. Both are handed MakeWay, which closes this popup.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

// The offer to draw again as many times as before.
public sealed partial class Popup_ItemReward
{
    public GameObject redSoulMoney = null!;

    /// <summary>The button that draws again, with its number of draws and their price.</summary>
    public GameObject objReGacha = null!;

    public Text txCount = null!,
        txPrice = null!;
    public Image imgPrice = null!;

    /// <summary>The balances of the three kinds of tickets: character, equipment, accessory.</summary>
    public GameObject[] tickets = [];

    public Sprite[] ticketsIcon = [];

    /// <summary>Stands beside a price in red souls.</summary>
    public Sprite? gachaIcon;

    private bool canBuy;

    private int GachaIndex => (int)GachaType - 1;

    /// <summary>
    /// The cast to uint turns the -1 of Gacha_None into a huge number, so one comparison rejects
    /// both ends of the list; Gacha_Equipment (2) reads ids[1].
    /// </summary>
    private ResourceItem? GachaRow =>
        GameData.Get().GetIntArray("Gacha_Id") is { } ids && (uint)GachaIndex < ids.Length ? ResourceItem.Get(ids[GachaIndex]) : null;

    public void BuyItme()
    {
        if (!canBuy || GachaRow is not { } gacha)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("-118"), _ => MakeWay(), Transform);
            return;
        }
        var dialog = GameManager.Get().SpawnPopup<Popup_BuyItem>(Transform);
        dialog.Initialize(gacha, itemDatas.Count, callback: MakeWay);
        dialog.SetName($"{gacha.name} x{itemDatas.Count}");
        if (GachaCost.Of(gacha, GachaIndex, itemDatas.Count).Line is { } price)
            dialog.SetDesc2(price);
    }

    private void MakeWay()
    {
        GameManager.Get().Play_Open();
        Hide();
    }

    private void ShowReGacha()
    {
        // Initialize has already hidden the button and the balances, so returning here leaves them
        // hidden.
        if (_isAdReward)
            return;
        objReGacha.SetActive(true);
        redSoulMoney.SetActive(true);
        foreach (var (i, ticket) in tickets.Index())
        {
            ticket.GetComponent<EventBehaviour>()?.Refresh();
            ticket.SetActive(i == GachaIndex);
        }

        // A count such as 5, or a draw without a row, leaves the button visible but blank, and
        // clicking it brings the alert.
        if (itemDatas.Count is not (1 or 10) || GachaRow is not { } gacha)
        {
            canBuy = false;
            imgPrice.Sprite = null;
            txCount.Text = txPrice.Text = "";
            return;
        }
        var cost = GachaCost.Of(gacha, GachaIndex, itemDatas.Count);
        canBuy = cost.CanPay;
        imgPrice.Sprite = cost.IsTickets ? ticketsIcon.GetSafe(GachaIndex) : gachaIcon;
        txCount.Text = LocalizerUtility.L(itemDatas.Count == 1 ? "Gacha_Once" : "Gacha_Ten");
        // A negative amount leaves the price empty.
        txPrice.Text = cost.Amount >= 0 ? Utility.ToMoneyNum(cost.Amount) : "";
    }
}
