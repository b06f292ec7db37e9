/*
 * Draws one emotion and offers to buy it when it is not owned and has a price.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>An emotion, with a button for those that the player does not own.</summary>
public sealed class Cell_Emotion : UICell
{
    public Image imgFace = null!;
    public Text txtName = null!;
    public Button btBuy = null!;

    public void Show(ResourceItem emotion, bool isOwned)
    {
        imgFace.Sprite = emotion.sprite;
        txtName.Text = emotion.name;
        // Coins win where both prices are set: price 100 with cashPrice 5 shows "coin" and 100,
        // price 0 with cashPrice 5 shows "soul" and 5.
        btBuy.SetActive(!isOwned && emotion.buyable && (emotion.price >= 1 || emotion.cashPrice > 0));
        btBuy.Icon = emotion.price >= 1 ? "coin" : "soul";
        btBuy.Label = Utility.ToMoneyNum((long)(emotion.price >= 1 ? emotion.price : emotion.cashPrice));
        btBuy.SetOnClick(() => GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(emotion, showPriceList: true));
    }
}
