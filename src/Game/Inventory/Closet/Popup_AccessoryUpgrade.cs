/*
 * Keeps a copy of one owned accessory together with its data row, and draws the pages from both.
 * Initialize must come first, since Refresh does nothing until Take has set the two. Later the
 * copy is replaced in three ways: by the answer to an upgrade through Send and Take, by an update
 * of the player through HandleEvent, and by the DyePage, which reports back through the IDyeHost
 * methods. A change of tab only redraws. The slots of the details popup are hidden in OnCreate and
 * come back in OnDestroy.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Upgrades one accessory of the closet on three pages: enhancement, options and dye. It works on a copy of the item.</summary>
public sealed partial class Popup_AccessoryUpgrade : UIPopup, IDyeHost
{
    private const int DyeTab = 2;
    private const int TicketShopTab = 7;
    private const float DimmedAlpha = 0.2f;

    public UITabBar tab = null!;
    public CanvasGroup tabCanvasGroup = null!;
    public CanvasGroup canvasGroup = null!;

    // The item, as the enhancement page and the option page show it.
    public Text txtTier = null!,
        txtTier2 = null!;
    public Text txtName = null!,
        txtName2 = null!;
    public Image imgIcon = null!,
        imgIcon2 = null!;
    public Image? imgGrade,
        imgGrade2;
    public GameObject[] goStars = [],
        goStars2 = [];

    /// <summary>The first option, the dye, and the other two options.</summary>
    public Text[] txtOptions = [];

    /// <summary>The three options.</summary>
    public Text[] txtOptions2 = [];

    public Text txtOptionRecipeCount = null!;
    public Text txtDyeRecipeCount = null!;

    public Button btAddOptions = null!;

    /// <summary>The template of a possible option.</summary>
    public Cell_Stat cellHelpOption = null!;

    /// <summary>Shown while none of the player's weapons has the level that the item's options need.</summary>
    public GameObject panelMinLevel = null!;

    public Text txtMinLevel = null!;
    public DyePage page = null!;

    /// <summary>The drag area over the avatar.</summary>
    public Graphic imgAvatar = null!;

    private TItem? _titem;
    private ResourceItem? _resItem;

    public void Initialize(long id)
    {
        // An unknown id, or an item without a data row, closes the popup before anything is drawn.
        // ShowPossibleOptions below therefore finds _resItem set.
        if (OwnedItems.CopyOf(id) is not { } item || item.GetData() == null)
        {
            Hide(null);
            return;
        }
        Take(item);
        ShowPossibleOptions();
    }

    public override void OnCancel()
    {
        // A cancel is ignored while the dye spinner turns, so the popup is still there when the
        // colour is revealed.
        if (!page.dyeSpinner.spinning)
            base.OnCancel();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type != GameEventType.MY_PLAYER_UPDATED)
            return;
        // During a draw the old copy stays, so that an early update does not give the colour away
        // before the spinner stops. OnRevealEnded takes the dyed item afterwards.
        if (!page.IsDrawing && OwnedItems.CopyOf(_titem?.id ?? 0) is { } item)
        {
            _titem = item; // an upgrade whose answer got lost shows all the same
            page.Follow(item);
        }
        // Runs even if the copy was not replaced, because the scroll counts may have changed too.
        Refresh();
    }

    public override void Refresh()
    {
        if (_titem == null || _resItem == null || MyPlayer.Get() is not { } player)
            return;
        txtOptionRecipeCount.Text = $"{OwnedItems.CountOf(ItemIDs.SCROLL_OPTION)}";
        txtDyeRecipeCount.Text = $"{OwnedItems.CountOf(ItemIDs.SCROLL_DYE)}";
        // The item is set before the event goes out, so that a handler that runs at once finds
        // this accessory and not the one before it.
        ShopPreview.selectedItemID = _titem;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        if (tab.selected == DyeTab)
        {
            page.Refresh();
            // On the dye page the avatar wears the colour being tried, not the one that the item
            // has.
            LobbyScene.Current?.Skin?.TintAccessory(_resItem.type, page.PreviewColor);
            return;
        }
        if (page.IsPreviewing) // what the avatar wears anyway is not put on anew, and would keep that colour
            LobbyScene.Current?.Skin?.TintAccessory(_resItem.type, page.CurrentColor);
        // If the options need weapon level 10 and the best weapon has 9, the panel shows.
        // OnAddOptions reads the panel's state, so it then sends nothing.
        panelMinLevel.SetActive(player.maxWeaponLevel < _resItem.minWeaponLevel);
        ItemWidgets.Dim(btAddOptions, OwnedItems.CountOf(ItemIDs.SCROLL_OPTION) < 1);
        txtMinLevel.Text = $"{LocalizerUtility.L("Popup_Acceossory_Enhance_Option_Desc_5")} {_resItem.minWeaponLevel}";
        ShowMaterials();
        ShowItem(_titem, _resItem);
        ShowExperience();
    }

    public void OnAddOptions()
    {
        PlayClick();
        // An option upgrade uses no other accessories, hence the empty list of materials.
        if (!panelMinLevel.ActiveSelf)
            ItemWidgets.Confirm("AlertUpgradeAccessoryOptions", () => Send(UpgradeItemType.OPTION_ACCESSORY, []));
    }

    public void OnHelp()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertHelpAccessory"));
    }

    public void OnShop()
    {
        Popup_AccessoryDetails.Current?.Hide(null);
        Hide(null);
        LobbyScene.Current?.OnSelectShop(TicketShopTab);
    }

    public void OnDyeColor(int cursor)
    {
        PlayClick();
        page.Step(cursor);
    }

    public void OnResetDye() => page.AskForReset(UISounds.Click);

    public void OnRandomDye() => page.AskForRandomColor(UISounds.Click);

    /// <summary>
    /// Locks the popup and dims its tabs for the reveal. OnRevealEnded has to undo both, or the
    /// popup would stay locked.
    /// </summary>
    void IDyeHost.OnRevealStarted()
    {
        canvasGroup.Interactable = false;
        tabCanvasGroup.Alpha = DimmedAlpha;
    }

    void IDyeHost.OnRevealEnded()
    {
        canvasGroup.Interactable = true;
        tabCanvasGroup.Alpha = 1;
        TakeDyedItem();
    }

    void IDyeHost.OnColorReset() => TakeDyedItem();

    protected override void OnCreate()
    {
        base.OnCreate();
        tab.onChanged.Add(Refresh);
        Popup_AccessoryDetails.Current?.objSlots.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        dropOrder.Options = AccessoryGrid.OrderLabels();
        imgAvatar.GetComponent<Lobby_PreviewDrag>()!.target = LobbyScene.Current?.PreviewTarget;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Popup_AccessoryDetails.Current?.objSlots.SetActive(true);
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_RESET);
    }

    private void Take(TItem item)
    {
        _titem = item;
        _resItem = item.GetData();
        // The accessories chosen as materials may be used up by the upgrade that led here, so the
        // choice starts empty.
        _selectedIDs.Clear();
        page.Load(item, this);
        Refresh();
    }

    /// <summary>
    /// Takes over the item that the dye page holds, so that the other pages draw the new dye, and
    /// lets the details popup redraw itself.
    /// </summary>
    private void TakeDyedItem()
    {
        _titem = page.data;
        _selectedIDs.Clear();
        Popup_AccessoryDetails.Current?.Refresh();
    }

    private void Send(int type, IEnumerable<long> materials)
    {
        // The local copy fixes the id for the answer, whatever _titem holds by then.
        if (_titem is not { } item)
            return;
        UpgradeRequest
            .For(item.id, type, materials)
            .Send(_ =>
            {
                // The popup may be closed before the answer comes, and the item may be gone. In
                // both cases nothing is drawn.
                if (IsAlive && OwnedItems.CopyOf(item.id) is { } upgraded)
                    Take(upgraded);
            });
    }

    private void ShowItem(TItem item, ResourceItem row)
    {
        txtName.Text = txtName2.Text = row.name;
        imgIcon.Sprite = imgIcon2.Sprite = item.GetSprite();
        txtTier.Text = txtTier2.Text = AccessoryGrid.TierText(row);
        imgGrade?.Sprite = AccessoryGrid.GradeSprite(row);
        imgGrade2?.Sprite = AccessoryGrid.GradeSprite(row);
        goStars.ShowLevel(item.level);
        goStars2.ShowLevel(item.level);

        // The two pages number their lines differently, as the dye takes the second place on the
        // first page: option 1 goes to txtOptions[2] but to txtOptions2[1]. The arrays need at
        // least four and three texts.
        txtOptions[0].Text = txtOptions2[0].Text = AccessoryFeatures.OptionLine(item, 0);
        txtOptions[1].Text = AccessoryFeatures.DyeLine(item);
        txtOptions[2].Text = txtOptions2[1].Text = AccessoryFeatures.OptionLine(item, 1);
        txtOptions[3].Text = txtOptions2[2].Text = AccessoryFeatures.OptionLine(item, 2);
    }

    /// <summary>
    /// Needs the data row, so it runs after Take. An option list that is not found gives no lines.
    /// </summary>
    private void ShowPossibleOptions() =>
        ItemWidgets.ShowCopies(
            cellHelpOption,
            OptionRange.Of(ResourceItem.Get(_resItem!.optionListID)?.addStats ?? []),
            static (line, range) => line.Show(StatTexts.Name(range.Stat), range.ValueText)
        );
}
