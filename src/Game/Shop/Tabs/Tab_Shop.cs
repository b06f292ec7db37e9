/*
 * Shows the chosen shop tab as a table in sections, or one of three panels for summons and events
 * in its place. OnCreate listens for game events and builds the sub-tabs; OnStart measures the
 * columns and picks a first tab if none is chosen. Refresh then does the main work: it has
 * ShopPage.Of fill _page and gives the table CountRows and FillRow, which both read _page and
 * columns. Changes of tab, updates of the player and successful purchases lead back to Refresh,
 * which also brings the buy button up to date.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The shop page of the room-list lobby: the item table by tabs, the summons and the event shops.</summary>
[Rectangle]
public sealed partial class Tab_Shop : ShopPreview
{
    public const int TAB_HUMAN = 0,
        TAB_ZOMBIE = 1,
        TAB_STONE = 2,
        TAB_DECORATION = 3,
        TAB_CURRENCY = 4,
        TAB_EMOTION = 5,
        TAB_NAMETAG = 6,
        TAB_PACKAGE = 7,
        TAB_STORY_MODE = 8,
        TAB_ACCESSORY = 9,
        TAB_SPAWN = 10,
        TAB_TRAIL = 11,
        TAB_EVENT = 12,
        TAB_CHRISTMASEVENT = 13;

    /// <summary>
    /// Numbers of the table's sections. CountRows gives 0 for those not named here, so they stay
    /// empty.
    /// </summary>
    private const int PackageSection = 1,
        FeaturedSection = 2,
        GridSection = 5,
        CurrencySection = 6;

    public UITabBar tabBar = null!,
        tabEmotionBar = null!,
        tabAccessoryTierBar = null!;

    /// <summary>The templates of the sub-tabs.</summary>
    public Toggle cellEmotionTab = null!,
        cellAccessoryTierTab = null!;

    public UIMultiSectionTableView table = null!;

    /// <summary>The list with what belongs to it; one of the other three panels takes its place.</summary>
    public GameObject panelList = null!;

    public GameObject panelTabSpawn = null!,
        panelTabEvent = null!,
        panelTabChristmasEvent = null!;

    /// <summary>The type icon of avatars.</summary>
    public Sprite spriteClothes = null!;

    /// <summary>
    /// The value of columns holds only until OnStart measures the table; maxColumns is the upper
    /// limit for that.
    /// </summary>
    public int maxColumns = 6,
        columns = 4;

    /// <summary>
    /// Positions match those of the sub-tabs, which OnCreate builds from these arrays, so the
    /// selected index of a bar leads straight to its id.
    /// </summary>
    private int[] emotionAvatarIDs = [],
        accessoryTierIDs = [];
    private ShopPage _page = new([], [], []);

    private int EmotionAvatarID => emotionAvatarIDs.GetSafe(Math.Max(tabEmotionBar.selected, 0));

    // The bar selects its first sub-tab only when it is first shown.
    private int TierID => accessoryTierIDs.GetSafe(Math.Max(tabAccessoryTierBar.selected, 0));

    public override void Refresh()
    {
        // Without a player or a selected tab everything stays as it is.
        if (MyPlayer.Get() is not { } player || tabBar.selected is not (>= 0 and var tab))
            return;
        panelTabEvent.SetActive(tab == TAB_EVENT);
        panelTabChristmasEvent.SetActive(tab == TAB_CHRISTMASEVENT);
        panelTabSpawn.SetActive(tab == TAB_SPAWN);
        panelList.SetActive(tab is not (TAB_EVENT or TAB_CHRISTMASEVENT or TAB_SPAWN));
        // Reads what the line above has just set. The columns are checked because RowsOf divides
        // by them.
        if (!panelList.ActiveSelf || columns < 1)
            return;
        // The player may own the offered item by now, which can take it off sale.
        RefreshOffer();
        // Other tabs get the avatar's id as well, but ShopPage looks at it only on the emotion
        // tab.
        _page = ShopPage.Of(ShopCatalog.Listed, tab, tab == TAB_ACCESSORY ? TierID : EmotionAvatarID, player);
        table.Initialize(CountRows, FillRow);
    }

    /// <summary>
    /// OnClickItem sets both _offered and the selection before it dispatches
    /// TAB_SHOP_ITEM_SELECTED, so the two can be compared here. The first click on a hat puts it on
    /// and the offer stays; the second clears selectedHatID, IsTriedOn turns false and the offer is
    /// withdrawn.
    /// </summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.TAB_SHOP_SELECT_TAB && e.args[0] is int tab)
        {
            LobbyScene.Current?.ShowUnit(isHuman: true);
            tabBar.selected = tab;
        }
        else if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
        else if (e.type == GameEventType.CHANGE_DAY)
            OfferEvents();
        else if (
            e.type == GameEventType.TAB_SHOP_ITEM_RESET
            || e.type == GameEventType.TAB_SHOP_ITEM_SELECTED && _offered != null && !IsTriedOn(_offered)
        )
            WithdrawOffer(); // a second click took it off, or the closet did
    }

    public void InitCell(GameObject cell, ResourceItem resItem)
    {
        cell.SetActive(true);
        // The cell has to carry a Tab_Shop_Cell, in the single sections as well as in the grid.
        cell.GetComponent<Tab_Shop_Cell>()!.Fill(this, resItem);
    }

    public void SendBuyItem(int id, int param1, bool playGreat) => ShopRequests.Buy(id, param1, result =>
        {
            // The result is handled first, even if the page is gone by then; only the refresh
            // needs a living page.
            if (Popup_BuyItem.HandleBuyCashItemResult(result, playGreat) && IsAlive)
                Refresh();
        });

    public void SendUseItem(long id, int param1) => ShopRequests.Use(id, param1, () => this.OrNull()?.Refresh());

    protected override void OnCreate()
    {
        GameManager.Get().AddListener(this); // a tab may be asked for before the first frame
        // The selection is static and outlives a page, so a new one would otherwise start with
        // what was tried on before.
        selectedItemID = null;
        var data = GameData.Get();
        OfferEvents();
        emotionAvatarIDs = data.GetIntArray("AvatarEmotions") ?? [];
        // An id without an item still gets a tab, with an empty label, so that the later positions
        // don't shift.
        var avatars = emotionAvatarIDs.Select(static id => ResourceItem.Get(id)?.name ?? "");
        ShopLayout.CreateSubTabs(tabEmotionBar, cellEmotionTab, avatars, OnEmotionTabChanged);
        accessoryTierIDs = data.GetIntArray("AccessoryTiers") ?? [];
        ShopLayout.CreateSubTabs(tabAccessoryTierBar, cellAccessoryTierTab, accessoryTierIDs.Select(LabelOfTier), ShowFromTop);
        tabBar.onChanged.Add(OnTabChanged);
        btBuy.Interactable = false;
    }

    protected override void OnStart()
    {
        // Measured before a first tab is picked below, so that the rows of that tab are counted
        // with the real number of columns.
        columns = ShopLayout.ColumnsOf(table, maxColumns);
        base.OnStart();
        // A tab that HandleEvent has already selected is kept.
        if (tabBar.selected < 0)
            tabBar.selected = TAB_SPAWN;
    }

    /// <summary>
    /// Runs at creation and again on CHANGE_DAY, so a page left open overnight asks anew whether
    /// each event shop is offered.
    /// </summary>
    private void OfferEvents()
    {
        var data = GameData.Get();
        tabBar.Offer(TAB_EVENT, data.IsEventDayEndTime(GameData.EndTimeTag.BlackDayEventShopEnd), TAB_SPAWN);
        tabBar.Offer(TAB_CHRISTMASEVENT, data.IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventShopEnd), TAB_SPAWN);
    }

    /// <summary>
    /// Tier 0 gets the event's name and tiers 1 and 2 share one; tier 3 has no title, hence no key,
    /// and gets the general label with its number.
    /// </summary>
    private static string LabelOfTier(int tierID) =>
        GetLocalizeKey(setTitleText(tierID)) is { } key ? LocalizerUtility.L(key) : LocalizerUtility.L("Tab_Shop_Accessory_Tier_F", tierID);

    /// <summary>The series that a tier belongs to; later tiers have none.</summary>
    private static string? setTitleText(int tierID) =>
        tierID switch
        {
            0 => "Event",
            1 or 2 => "Coffret",
            _ => null,
        };

    private static string? GetLocalizeKey(string? title) =>
        title switch
        {
            "Event" => "Tab_Shop_Accessory_Event",
            "Coffret" => "Tab_Shop_Accessory_Coffret",
            _ => null,
        };

    /// <summary>
    /// Packages and featured items take a row each; the rest share rows, so 10 items in 4 columns
    /// take 3. They appear in the currency section on the currency tab and in the grid section on
    /// the others, never in both.
    /// </summary>
    private int CountRows(int section) =>
        (section, tabBar.selected) switch
        {
            (PackageSection, _) => _page.Packages.Count,
            (FeaturedSection, _) => _page.Featured.Count,
            (GridSection, not TAB_CURRENCY) or (CurrencySection, TAB_CURRENCY) => ShopLayout.RowsOf(_page.Items.Count, columns),
            _ => 0,
        };

    /// <summary>
    /// The indexes fit because CountRows counted the same _page; Refresh replaces it and sets up
    /// the table again in one go. The last branch serves the grid and the currency section alike.
    /// </summary>
    private void FillRow(int section, int row, GameObject cell)
    {
        if (section == PackageSection)
            InitCell(cell, _page.Packages[row]);
        else if (section == FeaturedSection)
            InitCell(cell, _page.Featured[row]);
        else
            ShopLayout.FillRow(cell, row, columns, _page.Items, InitCell);
    }

    /// <summary>
    /// For a change of tab or sub-tab. Player updates and purchases call Refresh alone and don't
    /// ask the table to scroll.
    /// </summary>
    private void ShowFromTop()
    {
        Refresh();
        table.ScrollsToTop();
    }
}
