using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A product of a catalogue: its picture, limit, badges, contents and price.</summary>
public sealed class Cell_ShopProduct : UICell
{
    /// <summary>Behind the pictures; a single item paints it by its grade.</summary>
    public Panel? plate;

    public Image back = null!,
        icon = null!;
    public Text txtName = null!;

    /// <summary>One line for each content entry.</summary>
    public CellRow contents = null!;

    /// <summary>How often one can buy it.</summary>
    public Text Condition = null!;

    public GameObject objCondition = null!;
    public GameObject c_tag = null!,
        tag_limited = null!,
        tag_free = null!,
        tag_special = null!,
        r_tag = null!;
    public Text discount = null!;

    /// <summary>One of them shows what it costs: souls, or a video.</summary>
    public Button Price = null!,
        bt_package_ad = null!;

    public Perioditem period = null!;

    public ResourceItem Product { get; private set; } = null!;

    private bool IsForVideo => Product.ContainsTag(Tag.AD_REWARD);

    public void Initialize(ResourceItem product)
    {
        Product = product;
        ShowPictures();
        txtName.Text = product.name;
        Condition.Text = Localizer.Get().Localize($"Shop_Limite_{product.limite}", "");
        objCondition.SetActive(Condition.Text != "");
        ShowBadges();
        period.SetItemId(product.id);
        ShowPrice();
        OfferVideo(IsForVideo && !period.IsWaiting);
        contents.Show(product.addItems, static (line, entry) => line.GetComponent<Text>()!.Text = Describe(entry));
    }

    public override void OnClickToButton()
    {
        if (period.IsWaiting)
            return;
        if (IsForVideo)
            WatchVideo();
        else
            OpenBuyDialog();
    }

    private static string Describe(ResourceItem.AddItem entry)
    {
        var name = ResourceItem.Get(entry.id)?.name ?? "";
        if (entry.days > 0)
            return $"{name} ({LocalizerUtility.L(entry.days < 2 ? "Day_F" : "Days_F", entry.days)})";
        return entry.count > 1 ? $"{name} {LocalizerUtility.L("Count_F", entry.count)}" : name;
    }

    private void ShowPictures()
    {
        if (plate != null && Product.addItems.Count == 0)
            GradeColors.Paint(plate, Product.grade);
        DeferredImage.Show(icon, Product.sprite);
        // A row without a background of its own names its icon, which would then show twice.
        back.SetActive(Product.spriteBack.Name != ItemPictures.PathOf(Product.id));
        DeferredImage.Show(back, Product.spriteBack);
    }

    /// <summary>Something to rent names the shortest time's price.</summary>
    private void ShowPrice()
    {
        var rent = Product.priceList.GetSafe(0);
        var price = ItemPrice.Of(Product.price, Product.cashPrice) ?? ItemPrice.Of(rent?.price ?? -1, rent?.cashPrice ?? -1);
        Price.Icon = price is { Currency: CurrencyType.GOLD } ? "coin" : "soul";
        Price.Label = Utility.ToMoneyNum((long)(price?.Amount ?? 0));
    }

    private void ShowBadges()
    {
        c_tag.SetActive(Product.tagnew);
        tag_limited.SetActive(Product.tagtype == tagtype.Limited);
        tag_free.SetActive(Product.tagtype == tagtype.Free);
        tag_special.SetActive(Product.tagtype == tagtype.Special);
        r_tag.SetActive(Product.discount != 0);
        discount.Text = $"{Product.discount}%";
    }

    private void OfferVideo(bool canWatch)
    {
        bt_package_ad.SetActive(canWatch);
        Price.SetActive(!canWatch);
    }

    private void WatchVideo() =>
        AdvertisementManager
            .Get()
            .ClickRewardAd(
                AdUnit.Daily_Soul_Package,
                Popup_Shop.HandleAdReward,
                isSuccess =>
                {
                    if (isSuccess && IsAlive)
                        OfferVideo(false);
                },
                isRewardItem: true
            );

    /// <summary>Only a set is sold under its own id; any other product with contents stands for the last of them.</summary>
    private void OpenBuyDialog()
    {
        var entry = Product.type == ResourceItem.Type.SET ? null : Product.addItems.LastOrDefault();
        if ((entry == null ? Product : ResourceItem.Get(entry.id)) is not { } offered)
            return;
        GameManager.Get().Play_Open();
        GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(offered, entry?.count ?? 1, showPriceList: true);
    }
}
