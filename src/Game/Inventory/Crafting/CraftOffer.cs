using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Something that the craft shop has brought.</summary>
[Rectangle]
public sealed class CraftOffer : Component
{
    public Image icon = null!;
    public Text txtName = null!,
        txtCount = null!;

    /// <summary>Says the price, with the sign of its money.</summary>
    public Button btBuy = null!;

    /// <summary>Says how much cheaper it is.</summary>
    public Panel sale = null!;

    /// <summary>It was sold.</summary>
    public GameObject objSold = null!;

    /// <param name="offer">The item in <c>param1</c>, so many in <c>param2</c>, for <c>param3</c> gold; a negative price is in souls.</param>
    public void Show(TItem offer)
    {
        var row = ResourceItem.Get(offer.param1);
        var isSold = offer.id > 0 && offer.param1 == 0;
        GameObject.SetActive(isSold || row != null && !IsFull(row));
        objSold.SetActive(isSold);
        btBuy.SetActive(!isSold);
        (icon.Sprite, txtName.Text) = (row?.sprite, row?.name ?? LocalizerUtility.L("PurchaseCompleted"));
        txtCount.Text = isSold ? "" : LocalizerUtility.L("Count_F", offer.param2);
        btBuy.Icon = offer.param3 < 0 ? "soul" : "coin";
        btBuy.Label = Utility.ToMoneyNum(Math.Abs((long)offer.param3));
        sale.SetActive(offer.param4 is 1 or 2);
        sale.Label = $"-{offer.param4 * 20}%";
    }

    /// <summary>The player cannot carry more of it.</summary>
    private static bool IsFull(ResourceItem row) => row.maxCount >= 0 && Workbench.CountOf(row.id) >= row.maxCount;
}
