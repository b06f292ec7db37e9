/*
 * Runs the shop panel of one capsule machine, chosen by the panel's category. Initialize may be
 * called again and again: the name, description and prize cells are built once, while prices, the
 * season panel and the free turn are brought up to date each time. The paid turns do not buy
 * directly but open a popup with the machine and the count, and the free turn is handed to the
 * advertisement manager. Where no machine is found, the panel leaves its contents alone and those
 * popups stay closed.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A capsule machine: one turn, ten, or a free one for a video.</summary>
public sealed class Shop_Panel_Gacha : Shop_Panel
{
    private const int MostPrizes = 10;

    public Text txtName = null!,
        txtDesc = null!;

    /// <summary>One of the best things that can fall out.</summary>
    public Panel cellPrize = null!;

    public Button bt_gacha_1 = null!,
        bt_gacha_2 = null!,
        bt_gacha_ad_1 = null!;

    /// <summary>On the free turn.</summary>
    public Perioditem period = null!;

    public Tab_Shop_Spawn panelSeasonGacha = null!;

    private bool _isBuilt;

    /// <summary>
    /// The category's number is the index into the list of ids: SkinGacha takes entry 0, EquipGacha
    /// 1 and AccGacha 2. The order of the enum and of the game data must therefore agree.
    /// </summary>
    private ResourceItem? Machine => ResourceItem.Get(GameData.Get().GetIntArray("Gacha_Id").GetSafe((int)Category));

    public override void Initialize()
    {
        if (Machine is not { } machine)
            return;
        // Build adds clones beside the template, so a second run would show each prize twice.
        if (!_isBuilt)
            Build(machine);
        ShowPrice(bt_gacha_1, GachaCost.Of(machine, 1));
        ShowPrice(bt_gacha_2, GachaCost.Of(machine, 10));
        panelSeasonGacha.Refresh(machine);
        bt_gacha_ad_1.SetActive(AdvertisementManager.Get().hasVideos);
        // The category is cast by number, so the ad units for the machines must keep the same
        // values as the categories.
        bt_gacha_ad_1.Interactable = AdvertisementManager.Get().AvaiableAdRewardItem((AdUnit)Category, period);
    }

    /// <summary>Asks first.</summary>
    public void BuyItme(int count)
    {
        GameManager.Get().Play_Open();
        if (Machine is not { } machine)
            return;
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>();
        popup.Initialize(machine, count);
        popup.SetName($"{machine.name} x{count}");
    }

    public void ClickRewardAd() => AdvertisementManager.Get().ClickRewardAd((AdUnit)Category, null, null, isRewardItem: true);

    public void OnGachaInfo()
    {
        GameManager.Get().PlayClick_Default();
        if (Machine is { } machine)
            GameManager.Get().ShowPopup<Popup_GachaInfo>().Initialize(machine);
    }

    private void Build(ResourceItem machine)
    {
        _isBuilt = true;
        txtName.Text = machine.name;
        txtDesc.Text = machine.desc;
        cellPrize.SetActive(false);
        // The prizes come from the last group, so the machine needs at least one. Ids without an
        // item drop out before the ten are counted, and prizes of equal grade keep the order of
        // the table.
        foreach (
            var prize in machine
                .addItemGroups[^1]
                .addItems.Select(static entry => ResourceItem.Get(entry.id))
                .OfType<ResourceItem>()
                .OrderByDescending(static item => item.grade)
                .Take(MostPrizes)
        )
        {
            var cell = cellPrize.Clone(cellPrize.Transform.Parent, active: true);
            GradeColors.Paint(cell, prize.grade);
            cell.Get<Image>("Icon")!.Sprite = prize.sprite;
        }
    }

    private static void ShowPrice(Button button, GachaCost cost)
    {
        button.Get<Icon>("icon")!.Shape = cost.Icon;
        button.Get<Text>("txPrice")!.Text = Utility.ToMoneyNum(cost.Amount);
    }
}
