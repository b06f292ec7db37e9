using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A product on a shelf, with all that there is to know before one touches it.</summary>
public sealed class Cell_ShopProduct : UICell
{
    /// <summary>Behind the picture; it shows how good a single thing is.</summary>
    public Panel? back;

    public Image icon = null!;
    public Text txtName = null!;

    /// <summary>What is inside.</summary>
    public Text? txtContents;

    /// <summary>How often one can have it.</summary>
    public Text Condition = null!;

    public GameObject objCondition = null!;
    public GameObject c_tag = null!,
        tag_limited = null!,
        tag_free = null!,
        tag_special = null!;

    /// <summary>How much is off, and what it costs on other days.</summary>
    public Panel r_tag = null!;

    public Text? txtOldPrice;

    /// <summary>What it costs: money, or a video.</summary>
    public Button Price = null!,
        bt_package_ad = null!;

    public Perioditem period = null!;

    /// <summary>The player has it already.</summary>
    public GameObject? objOwned;

    /// <summary>The avatar has it on, to see how it looks.</summary>
    public GameObject? objTried;

    private ResourceItem _product = null!;
    private Action<ResourceItem>? _touched;
    private bool _isEvent;

    public ResourceItem Product => _product;

    private bool IsForVideo => _product.ContainsTag(Tag.AD_REWARD);

    /// <summary>What one has or has not. Of everything else there can be more.</summary>
    private bool IsOnceForAll => _product.type is ResourceItem.Type.TRAIL or ResourceItem.Type.NAMETAG or ResourceItem.Type.NAME_COLOR;

    /// <param name="touched">Hears touches next to the price; without anybody to hear them they buy, too.</param>
    /// <param name="isEvent">It costs coins of the event.</param>
    public void Initialize(ResourceItem product, Action<ResourceItem>? touched = null, bool isEvent = false)
    {
        (_product, _touched, _isEvent) = (product, touched, isEvent);
        icon.Sprite = product.sprite;
        icon.SetActive(icon.Sprite != null);
        if (back != null && product.type != ResourceItem.Type.SET)
            GradeColors.Paint(back, product.grade);
        txtName.Text = product.name;
        txtContents?.Text = string.Join(
            ", ",
            product.addItems.Select(static item =>
                ResourceItem.Get(item.id)?.name + (item.count > 1 ? $" {LocalizerUtility.L("Count_F", item.count)}" : "")
            )
        );
        Condition.Text = Localizer.Get().Localize($"Shop_Limite_{product.limite}", "");
        objCondition.SetActive(Condition.Text != "");
        c_tag.SetActive(product.tagnew);
        tag_limited.SetActive(product.tagtype == tagtype.Limited);
        tag_free.SetActive(product.tagtype == tagtype.Free);
        tag_special.SetActive(product.tagtype == tagtype.Special);
        r_tag.Label = $"−{product.discount}%";
        r_tag.SetActive(product.discount != 0);
        txtOldPrice?.Text = $"<s>{Utility.ToMoneyNum(MathF.Round(product.cashPrice / (1 - product.discount / 100f)))}</s>";
        txtOldPrice.SetActive(product.discount is > 0 and < 100);
        ShowPrice();
        period.SetItemId(product.id);
        Refresh();
    }

    private void ShowPrice()
    {
        if (_isEvent)
        {
            Price.Icon = EventShop.Icon;
            Price.Label = Utility.ToMoneyNum(_product.eventPrice);
            return;
        }
        var price = ItemPrice.Of(_product.price, _product.cashPrice).GetValueOrDefault();
        Price.Icon = price.Currency == CurrencyType.RED_SOUL ? "soul" : "coin";
        Price.Label = Utility.ToMoneyNum(price.Amount);
    }

    /// <summary>A video pays for it, as long as the last one is used up.</summary>
    public override void Refresh()
    {
        var canWatch = IsForVideo && !period.IsWaiting;
        bt_package_ad.SetActive(canWatch);
        Price.SetActive(!canWatch);
        var isOwned = MyPlayer.Get()?.bag.Exists(item => item.dataID == _product.id && item is { count: > 0, untilAt: 0 }) == true;
        objOwned?.SetActive(isOwned);
        Price.Interactable = !period.IsWaiting && !(isOwned && IsOnceForAll);
    }

    public void OnClickToCard()
    {
        if (_touched != null)
            _touched(_product);
        else
            OnClickToButton();
    }

    public override void OnClickToButton()
    {
        if (period.IsWaiting)
            return;
        if (_isEvent)
            EventShop.Buy(_product);
        else if (IsForVideo)
            AdvertisementManager.Get().ClickRewardAd(AdUnit.Daily_Soul_Package, null, null, isRewardItem: true);
        else
        {
            GameManager.Get().Play_Open();
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(_product, showPriceList: true);
        }
    }
}
