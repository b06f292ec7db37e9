/*
 * Fills the shop panel of one capsule machine and turns its buttons into a purchase popup or a
 * video request. The inherited Initialize calls Fill while the panel is active. Fill finds the
 * machine through Category, rewrites texts and prizes only when the machine differs from the last
 * one described, and renews prices and the video button each time. Category is the shared key: it
 * indexes Gacha_Id, goes into the price lookup and is cast to AdUnit, so these orders have to
 * agree.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A capsule machine: one draw, ten, or a free one for a video.</summary>
public sealed class Shop_Panel_Gacha : Shop_Panel
{
    private const char NoBreakSpace = '\u00A0';

    private const int MaxPrizes = 10;

    public Text txtName = null!,
        txtDesc = null!,
        txtRates = null!;
    public Image imgMachine = null!;

    /// <summary>The best that can come out.</summary>
    public CellRow prizes = null!;

    public DrawPrice Gacha_One = null!,
        Gacha_Ten = null!;

    public Button Gacha_Ad_One = null!;

    /// <summary>The wait for the next free draw.</summary>
    public Perioditem period = null!;

    public GameObject btProbability = null!;

    private ResourceItem? _described;

    public override string Remark =>
        Machine is { } machine && !Tab_Shop_Spawn.HasMonthlyOffer(machine)
            ? LocalizerUtility.L("Popup_Shop_Keeper_NextMonth")
            : base.Remark;

    /// <summary>
    /// Relies on the gacha categories standing first in Panel_Category: one added after
    /// PanelCategory_AccGacha would not count.
    /// </summary>
    private bool IsGacha => Type == Panel_Type.PanelType_Gacha && Category <= Panel_Category.PanelCategory_AccGacha;

    /// <summary>
    /// Looked up again at each use. It is null for a panel of another kind or when Gacha_Id is
    /// absent or too short: with two ids, PanelCategory_AccGacha (2) has no machine.
    /// </summary>
    private ResourceItem? Machine =>
        IsGacha && GameData.Get().GetIntArray("Gacha_Id") is { } ids && (int)Category < ids.Length
            ? ResourceItem.Get(ids[(int)Category])
            : null;

    protected override void Fill()
    {
        if (Machine is not { } machine)
            return;
        if (machine != _described)
            Describe(machine);
        Gacha_One.Show(GachaCost.Of(machine, (int)Category, 1));
        Gacha_Ten.Show(GachaCost.Of(machine, (int)Category, 10));
        // Without videos the button is gone; with them it stays visible, and only whether it can
        // be clicked depends on this category's reward.
        Gacha_Ad_One.SetActive(AdvertisementManager.Get().hasVideos);
        Gacha_Ad_One.Interactable = AdvertisementManager.Get().AvaiableAdRewardItem((AdUnit)Category, period);
    }

    public void BuyItme(int count)
    {
        if (Machine is not { } machine)
            return;
        GameManager.Get().Play_Open();
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>();
        popup.Initialize(machine, count);
        popup.SetName($"{machine.name} x{count}");
        // Without a price line the popup's second description is left as it is.
        if (GachaCost.Of(machine, (int)Category, count).Line is { } price)
            popup.SetDesc2(price);
    }

    public void ClickRewardAd()
    {
        if (IsGacha)
            AdvertisementManager.Get().ClickRewardAd((AdUnit)Category, Popup_Shop.HandleAdReward, null, isRewardItem: true);
    }

    private void Describe(ResourceItem machine)
    {
        _described = machine;
        txtName.Text = machine.name;
        txtDesc.Text = machine.desc;
        // Spaces within a group become no-break spaces, so a line can wrap only at the separators.
        // A group "Rare" with 2.5 gives "Rare 2.5%".
        txtRates.Text = string.Join(
            "  ·  ",
            machine.addItemGroups.Select(static group => $"{group.name} {group.percent:0.##}%".Replace(' ', NoBreakSpace))
        );
        btProbability.SetActive(Links.Has(Popup_Shop.ProbabilityUrl));
        DeferredImage.Show(imgMachine, machine.spriteBanner, machine.sprite);
        // The group with the lowest percentage supplies the prizes, or the machine's own items if
        // it has no groups. Unknown ids drop out and duplicates count once before the highest
        // grades are taken.
        var rarest = machine.addItemGroups.MinBy(static group => group.percent)?.addItems ?? machine.addItems;
        var best = rarest.Select(static entry => ResourceItem.Get(entry.id)).OfType<ResourceItem>().Distinct();
        prizes.Show([.. best.OrderByDescending(static item => item.grade).Take(MaxPrizes)], static (cell, prize) =>
            cell.GetComponent<Cell_Prize>()!.Show(prize)
        );
    }
}
