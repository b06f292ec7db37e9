/*
 * Shows one item row in the shop list, with its price or, if the player has it, the state of the
 * owned copy. Fill is the entry point and may run again on the same cell for another row, so its
 * steps also switch off what the earlier row left on. It first stores the shop, row, set content
 * and owned item, which the later steps and the click handlers read. The price text is settled in
 * two stages, by ShowPriceOrLevel and then by BindMainButton.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One entry of the shop tab: an item row with what the player owns of it. A template may lack what is optional here.</summary>
[Rectangle]
public sealed partial class Tab_Shop_Cell : Component
{
    private const float NotOwnedAlpha = 0.5f;

    public Button button = null!;
    public CanvasGroup? canvasGroup;
    public Text txtName = null!,
        txtPrice = null!;
    public Text? txtDesc,
        txtLevel,
        txtUpgradeText,
        txtPreviewName;
    public Image imgTypeIcon = null!,
        imgIcon = null!;
    public Graphic? imgBorder;
    public Image? imgGrade,
        imgPreviewName;

    /// <summary>The player's name in a name tag or a colour, in the place of the icon.</summary>
    public GameObject? panelPreviewName;

    /// <summary>Gone where an item has no price, because it is not sold here.</summary>
    public GameObject? panelPrice;

    /// <summary>The mark of what is equipped.</summary>
    public GameObject selected = null!;

    /// <summary>Fills the price plate of an owned item that has nothing to say there.</summary>
    public GameObject? txtOwned;

    public GameObject cashMoneyIcon = null!,
        gameMoneyIcon = null!,
        watchADIcon = null!;

    /// <summary>Lies over the price, and buys more of what is owned.</summary>
    public Button? btPanelPrice;

    public GameObject? btBuyMore;
    public Button? btUpgrade,
        btPreview,
        btHelp;

    private Tab_Shop _shop = null!;

    /// <summary>What an accessory set stands for.</summary>
    private ResourceItem? _content;

    private TItem? _owned;

    public ResourceItem Row { get; private set; } = null!;

    internal void Fill(Tab_Shop shop, ResourceItem row)
    {
        _shop = shop;
        Row = row;
        var isSet = row.ContainsTag(Tag.ACCESSORY_SET);
        _content = isSet ? ResourceItem.Get(ShopPage.FirstContentOf(row)) : null;
        // A set counts as owned when its first content is; the set's own id is not looked up. If
        // it has no content, the lookup uses id 0.
        _owned = MyPlayer.Get()?.GetItemByDataID(isSet ? _content?.id ?? 0 : row.id, checkUntilAt: true, checkCount: true);
        ShowItem();
        ShowNamePreview();
        ShowPriceOrLevel();
        BindSideButtons();
        BindMainButton();
        // These two lines read txtPrice.Text, so they must follow BindMainButton. An owned item
        // with an empty text gets txtOwned on the plate; an item neither owned nor priced loses
        // the plate.
        txtOwned?.SetActive(_owned != null && txtPrice.Text == "");
        panelPrice?.SetActive(_owned != null || txtPrice.Text != "");
    }

    private void ShowItem()
    {
        // A set takes the name of its content once that is owned.
        txtName.Text = _owned != null && _content != null ? _content.name : Row.name;
        txtDesc?.Text = Row.desc;
        // Undoes the dimming of an earlier row; DimIfWearable runs later and may lower it again.
        canvasGroup?.Alpha = 1;
        imgTypeIcon.Sprite = ShopLayout.IsClothes(Row) ? _shop.spriteClothes : null;
        imgTypeIcon.Enabled = imgTypeIcon.Sprite != null;
        DeferredImage.Show(imgIcon, Row.sprite);
        ShopLayout.ShowGrade(Row, imgBorder, imgGrade);
        var isEquipped = _owned != null && MyPlayer.Get()!.IsEquipped(_owned.id);
        selected.SetActive(isEquipped);
        imgTypeIcon.Color = isEquipped ? new Color(0, 1, 0) : Color.White;
    }

    private void ShowNamePreview()
    {
        // Without this panel the template keeps the ordinary icon, even for name tags and colours.
        if (panelPreviewName == null)
            return;
        var isName = Row.type is ResourceItem.Type.NAMETAG or ResourceItem.Type.NAME_COLOR;
        panelPreviewName.SetActive(isName);
        imgIcon.SetActive(!isName);
        if (!isName)
            return;
        // A name tag is previewed on itself, a colour on the default tag.
        var nametag = Row.type == ResourceItem.Type.NAMETAG ? Row : ResourceItem.Get(ItemIDs.DEFAULT_NAMETAG);
        if (imgPreviewName != null)
            GameUtility.LayoutNametag(nametag, imgPreviewName, 1);
        txtPreviewName?.Text = GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", Row.color);
    }

    private void ShowPriceOrLevel()
    {
        cashMoneyIcon.SetActive(false);
        gameMoneyIcon.SetActive(false);
        watchADIcon.SetActive(false);
        txtLevel?.Text = "";
        // An owned row without a function gets no price text here. BindMainButton then writes it
        // in its video or ownership case, so the text of an earlier row cannot survive.
        if (_owned == null || Row.function != "")
        {
            DimIfWearable();
            ShowPrice();
        }
        else if (Row.ContainsTag(Tag.SHOW_LEVEL))
            txtLevel?.Text = $"Lv.{_owned.level}";
    }

    private void DimIfWearable()
    {
        if (
            !ShopLayout.IsClothes(Row)
            && Row.type is not (ResourceItem.Type.STONE_AVATAR or ResourceItem.Type.NAMETAG or ResourceItem.Type.AVATAR_EMOTION)
        )
            return;
        // Takes back the clothes icon that ShowItem enabled, so this has to run after it.
        imgTypeIcon.Enabled = false;
        canvasGroup?.Alpha = NotOwnedAlpha;
    }

    private void ShowPrice()
    {
        // A free item keeps its currency icon but shows 0 as the amount.
        var isFree = Popup_BuyItem.IsFree(Row);
        // Cash comes first: with cashPrice 5 and price 100, only the cash price is shown.
        if (Row.cashPrice >= 1)
        {
            cashMoneyIcon.SetActive(true);
            txtPrice.Text = LocalizerUtility.L("CashMoney_F", isFree ? 0 : Row.cashPrice);
        }
        else if (Row.price >= 1)
        {
            gameMoneyIcon.SetActive(true);
            txtPrice.Text = LocalizerUtility.L("GameMoney_F", isFree ? 0 : Row.price);
        }
        else
        {
            // In the list an amount of 0 counts as a price and a negative one does not. Both icons
            // can be lit at once, while the text comes from the first entry alone.
            cashMoneyIcon.SetActive(Row.priceList.Any(static entry => entry.cashPrice >= 0));
            gameMoneyIcon.SetActive(Row.priceList.Any(static entry => entry.price >= 0));
            txtPrice.Text = Row.priceList.GetSafe(0)?.priceText ?? "";
        }
    }

    private string OwnershipText(TItem owned)
    {
        // The first match wins, so a package with an end time shows the time left and not that it
        // was purchased.
        if (owned.untilAt != 0)
            return Utility.ToPrettyFormat(Perioditem.TimeLeftOf(owned));
        if (Row.ContainsTag(Tag.PACKAGE))
            return LocalizerUtility.L("Purchased");
        // Adds up the listed bag entries of this row, not just the one in owned: stacks of 3 and 2
        // give "x5".
        if (Row.type == ResourceItem.Type.STONE_AVATAR && owned.id > 0)
            return $"x{MyPlayer.Get()!.bag.Where(item => item.dataID == Row.id && OwnedItems.IsListed(item)).Sum(static item => item.count)}";
        if (Row.ContainsTag(Tag.BUY_FROM_MONTHLY_PASS))
            return LocalizerUtility.L("MonthlyPass_Equipped");
        // The empty text is what makes Fill show txtOwned.
        return IsOnAccessoryTab ? "" : LocalizerUtility.L("Price_Infinite");
    }
}
