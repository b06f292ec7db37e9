/*
 * Offers the summons as sub-tabs, each with two prices and, for a season summon, its progress and
 * bonuses. OnCreate collects the rows and creates the tabs in the same order, so a tab position is
 * an index into items. OnSubTabChanged moves selected, and Refresh redraws from it and from the
 * player's bag. OnBuy opens the buy dialog, while a bonus button sends its request directly
 * through SendBuyItem, which refreshes after a successful answer.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// The summons of the shop tab. The server keeps a season summon's progress in a bag item of the same id: param1 counts the summons,
/// param2 has a bit for each bonus that waits, param3 is the month in which the monthly offer was taken.
/// </summary>
[Rectangle]
public sealed class Tab_Shop_Spawn : EventBehaviour
{
    /// <summary>
    /// Row id of a season summon that HasMonthlyOffer leaves out.
    /// </summary>
    private const int WithoutMonthlyOffer = 7222;

    public UITabBar tabSpawn = null!;
    public Toggle cellSpawnTab = null!;
    public Image imgBack = null!;
    public Text txtName = null!,
        txtDesc = null!,
        txtDesc2 = null!,
        txtBuy1Price = null!,
        txtBuy10Price = null!;
    public GameObject imgBuy1CoinIcon = null!,
        imgBuy1RubyIcon = null!,
        imgBuy10CoinIcon = null!,
        imgBuy10RubyIcon = null!;

    public GameObject panelSeasonGacha = null!,
        panelMonthlyUnlimited = null!;
    public Bar sliderProgress = null!;
    public Text txtProgress = null!;
    public Button panelBuyBonus1 = null!,
        panelBuyBonus2 = null!,
        panelBuyBonus3 = null!;

    private List<ResourceItem> items = [];

    [RuntimeState]
    public ResourceItem? selected { get; private set; }

    /// <summary>The first draw of a month brings something extra, and there was none yet.</summary>
    public static bool HasMonthlyOffer(ResourceItem row) =>
        row.ContainsTag(Tag.SEASON_GACHA)
        && row.id != WithoutMonthlyOffer
        && ProgressOf(row)?.param3 != Utility.GetYearMonthInteger(WorldClient.Get().serverDateTime);

    public override void Refresh()
    {
        // The prices come before the null check, so that labels and icons are cleared when nothing
        // is selected. Entry 0 is for a single draw and entry 1 for ten; OnBuy picks by the same
        // positions.
        ShowPrice(selected?.priceList.GetSafe(0), txtBuy1Price, imgBuy1CoinIcon, imgBuy1RubyIcon);
        ShowPrice(selected?.priceList.GetSafe(1), txtBuy10Price, imgBuy10CoinIcon, imgBuy10RubyIcon);
        if (selected is not { } row)
            return;
        DeferredImage.Show(imgBack, row.spriteBanner, row.sprite);
        txtName.Text = row.name;
        txtDesc.Text = row.desc;
        txtDesc2.Text = row.desc2;
        panelSeasonGacha.SetActive(row.ContainsTag(Tag.SEASON_GACHA));
        panelMonthlyUnlimited.SetActive(HasMonthlyOffer(row));
        if (panelSeasonGacha.ActiveSelf)
            ShowSeason(row, ProgressOf(row));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY) // the offer comes back with a new month
            Refresh();
    }

    public void OnCursor(int offset)
    {
        GameManager.Get().PlayClick();
        if (items.Count == 0)
            return;
        // Wraps around at both ends. With 3 items, going back from 0 gives -1 and so 2, and going
        // on from 2 gives 3 and so 0. Only the tab bar is set here; selected follows in
        // OnSubTabChanged.
        var index = items.IndexOf(selected!) + offset;
        if (index < 0)
            index = items.Count - 1;
        tabSpawn.selected = index < items.Count ? index : 0;
    }

    public void OnGachaInfo()
    {
        if (selected != null)
            Popup_GachaInfo.Open(selected);
    }

    public void OnBuy(int count)
    {
        GameManager.Get().PlayClick();
        if (selected == null)
            return;
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>();
        popup.Initialize(selected, count);
        // Gives -1 when the game data does not list this summon.
        var machine = Array.IndexOf(GameData.Get().GetIntArray("Gacha_Id") ?? [], selected.id);
        // Tickets go before the price entry; with neither, no second description is set here.
        if (GachaCost.Of(selected, machine, count) is { IsTickets: true, Line: { } tickets })
            popup.SetDesc2(tickets);
        else if (selected.priceList.GetSafe(count > 1 ? 1 : 0) is { } entry)
            popup.SetDesc2(LocalizerUtility.L("Gacha_Price_F", entry.priceText));
    }

    /// <param name="param1">The bit of the bonus that is claimed.</param>
    public void SendBuyItem(int id, int param1, bool playGreat) => ShopRequests.Buy(id, param1, result =>
        {
            if (!Popup_BuyItem.HandleBuyCashItemResult(result, playGreat))
                return;
            // The answer may arrive when this tab is gone. Then only the refresh is skipped, and
            // the alert below can still appear.
            this.OrNull()?.Refresh();
            if (result.addItems.Count == 0)
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Shop_Avatar_Alert"));
        });

    protected override void OnCreate()
    {
        items = ShopCatalog.Sorted(
            ResourceManager.Get().items.Values.Where(static row => row.visible && row.ContainsTag(Tag.TAB_SHOP_SPAWN))
        );
        ShopLayout.CreateSubTabs(tabSpawn, cellSpawnTab, items.Select(static row => row.name), OnSubTabChanged);
        selected = items.GetSafe(0);
    }

    /// <summary>
    /// Time and count are not checked, because the item serves as a record here and not as
    /// something to use. Null means that no progress is kept yet, which HasMonthlyOffer takes as an
    /// offer still open.
    /// </summary>
    private static TItem? ProgressOf(ResourceItem row) => MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: false, checkCount: false);

    private void OnSubTabChanged()
    {
        selected = items.GetSafe(tabSpawn.selected);
        Refresh();
    }

    private void ShowPrice(ResourceItem.PriceList? entry, Text label, GameObject coinIcon, GameObject rubyIcon)
    {
        // Coins win over rubies, so at most one icon is lit; a null entry lights neither.
        coinIcon.SetActive(entry is { price: >= 1 });
        rubyIcon.SetActive(entry is { price: < 1, cashPrice: >= 1 });
        // With a summon selected, a missing entry or one with both amounts below 1 reads as free.
        label.Text = entry switch
        {
            { price: >= 1 } => Utility.ToMoneyNum(entry.price),
            { cashPrice: >= 1 } => Utility.ToMoneyNum(entry.cashPrice),
            _ => selected == null ? "" : LocalizerUtility.L("Free"),
        };
    }

    private void ShowSeason(ResourceItem row, TItem? progress)
    {
        var done = progress?.param1 ?? 0;
        // At least 1, so that the division below is never by zero. Progress is capped as well: 35
        // done of 30 fills the bar and is written as 30 of 30.
        var goal = Math.Max(row.param1, 1);
        sliderProgress.Value = Math.Min(1, done / (float)goal);
        txtProgress.Text = LocalizerUtility.L("Gacha_Turns_F", Math.Min(done, goal), goal);
        ShowBonus(panelBuyBonus1, 1, progress);
        ShowBonus(panelBuyBonus2, 2, progress);
        ShowBonus(panelBuyBonus3, 4, progress);
    }

    /// <summary>Only the lowest bonus that waits can be claimed.</summary>
    private void ShowBonus(Button bonus, int bit, TItem? progress)
    {
        // The mask covers this bit and all lower ones, and only this one may be set. With param2 =
        // 6, bit 2 gives 6 & 3 = 2 and is open, while bit 4 gives 6 & 7 = 6 and stays closed until
        // bit 2 is cleared.
        bonus.Interactable = progress != null && (progress.param2 & (bit * 2 - 1)) == bit;
        bonus.SetOnClick(() =>
        {
            GameManager.Get().PlayClick();
            // A claim is a purchase of the summon's own id, with the bonus bit as param1.
            if (progress != null)
                SendBuyItem(progress.dataID, bit, playGreat: true);
        });
    }
}
