/*
 * Fills one sale cell with a background by grade, a price, a picture and a name, and opens the
 * purchase popup on a click. Initialize stores the item and the callback that OnClick reads, so it
 * has to run first. The callback is only handed on to Popup_BuyItem.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>An item for sale in a grid or a strip.</summary>
public sealed class Cell_ShopItemBase : UICell
{
    private const int TrailBackground = 3,
        OtherBackground = 4;

    /// <summary>For the grades 0 to 2, then for better trails, then for all else.</summary>
    public GameObject?[] go_backImage = [];

    public Image image_Icon = null!,
        image_PriceIcon = null!;
    public Text text_Name = null!,
        text_PriceText = null!;

    /// <summary>Coins, then cash.</summary>
    public Sprite?[] array_CurrencyIcon = [];

    private ResourceItem item = null!;
    private Action? callBack;

    /// <param name="callback">Runs after a purchase.</param>
    public void Initialize(ResourceItem item, Action? callback)
    {
        this.item = item;
        callBack = callback;
        SetGrade(item);
        SetPriceIcon(item);
        DeferredImage.Show(image_Icon, item.sprite);
        text_Name.Text = item.name;
    }

    public void SetGrade(ResourceItem item)
    {
        // The first match wins, so the grade goes before the type: a trail of grade 1 gets
        // background 1, a trail of grade 3 gets background 3, and another item of grade 3 gets
        // background 4.
        var shown = item switch
        {
            { grade: >= 0 and <= 2 } => item.grade,
            { type: ResourceItem.Type.TRAIL } => TrailBackground,
            _ => OtherBackground,
        };
        foreach (var (i, background) in go_backImage.Index())
            background?.SetActive(i == shown); // a reused cell still shows its last item's
    }

    public void SetPriceIcon(ResourceItem item)
    {
        // Free means that both prices are 0. Otherwise coins go first: with a price of 100 and a
        // cashPrice of 5 the cell shows only the 100.
        if (item is { price: 0, cashPrice: 0 })
        {
            image_PriceIcon.SetActive(false);
            text_PriceText.Text = LocalizerUtility.L("Item_Free");
        }
        else if (item.price >= 1)
            ShowPrice(array_CurrencyIcon.GetSafe(0), item.price);
        else if (item.cashPrice >= 1)
            ShowPrice(array_CurrencyIcon.GetSafe(1), item.cashPrice);
    }

    public void OnClick()
    {
        var owned = MyPlayer.Get()?.GetItemByDataID(item.id, checkUntilAt: true, checkCount: true);
        // An avatar held with days -1 and an emotion held at all only write to the log. An avatar
        // held with days 7 still opens the popup.
        if (item.type == ResourceItem.Type.STONE_AVATAR && owned is { days: -1 })
            Debug.Log("무제한임.");
        else if (item.type == ResourceItem.Type.AVATAR_EMOTION && owned != null)
            Debug.Log("갖고 있음.");
        else
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(item, showPriceList: true, callback: callBack);
    }

    private void ShowPrice(Sprite? currency, int amount)
    {
        // A free item shown in this cell before has hidden the icon, so it must be turned on
        // again.
        image_PriceIcon.SetActive(true);
        image_PriceIcon.Sprite = currency;
        text_PriceText.Text = Utility.ToMoneyNum(amount);
    }
}
