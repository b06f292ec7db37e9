/*
 * Lists the owned items of the chosen tab's kind and lets the player wear, lock or upgrade them.
 * Clicks send packets or change the selection, and Refresh then redraws the grid, the selected
 * item, the slots and the option totals from the player's record. When MY_PLAYER_UPDATED arrives,
 * the selection is looked up again before the redraw. The selection and the row of slots in front
 * are shared state: the latter also decides where an equipped item goes.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The closet of the room-list lobby: costumes and accessories by kind, what is worn, and one selected item. It awaits no answers, and
/// redraws when the player's record changes.
/// </summary>
public sealed partial class Popup_AccessoryDetails : UIPopup
{
    public const int TAB_AVATAR = 0;
    public const int TAB_HAT = 1;
    public const int TAB_FACE = 2;
    public const int TAB_BACK = 3;
    public const int TAB_TRAIL = 4;

    public UITabBar tab = null!;
    public UITableView tableItems = null!;
    public GameObject panelSelected = null!;
    public Image imgSelectedIcon = null!;
    public Text txtSelectedName = null!;
    public Text txtSelectedTier = null!;
    public Image txtSelectedGrade = null!;
    public Icon imgSelectedLocked = null!;
    public GameObject[] goSelectedStars = [];
    public Text[] txtSelectedOptions = [];
    public Button btEquipSelected = null!;

    /// <summary>The drag area over the avatar.</summary>
    public Graphic imgAvatar = null!;

    public Dropdown dropOrder = null!;

    /// <summary>The bag's own record; the last one of an item that has left the bag.</summary>
    private TItem? _selectedItem;

    /// <summary>None while the closet is closed.</summary>
    public static Popup_AccessoryDetails? Current => Host.Current.Objects.FindFirst<Popup_AccessoryDetails>();

    /// <summary>
    /// TAB_FACE has no case of its own: it falls to the default, as would any index not listed.
    /// </summary>
    private ResourceItem.Type Kind =>
        tab.selected switch
        {
            TAB_AVATAR => ResourceItem.Type.AVATAR,
            TAB_HAT => ResourceItem.Type.HAT,
            TAB_BACK => ResourceItem.Type.BACK,
            TAB_TRAIL => ResourceItem.Type.TRAIL,
            _ => ResourceItem.Type.FACE,
        };

    /// <summary>The edge server reads the player's clothes only at a login.</summary>
    public override void OnCancel()
    {
        base.OnCancel();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type != GameEventType.MY_PLAYER_UPDATED)
            return;
        // Looked up again by id, as an update may bring new records. If the bag no longer has the
        // item, the old record stays on show.
        _selectedItem = OwnedItems.Find(_selectedItem?.id ?? 0) ?? _selectedItem;
        Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        // Set before the event goes out, so that a handler reading it finds the player's current
        // avatar.
        ShopPreview.selectedItemID = player.@public.avatar;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        tableItems.ShowGrid([.. AccessoryGrid.ItemsOf(Kind, dropOrder.Value)], FillCell);
        ShowSelected();
        ShowSlots(player.tplayer.clothes);
        ShowOptionTotals(player.tplayer.clothes);
    }

    /// <param name="id">0 selects nothing.</param>
    public void SelectItem(long id)
    {
        _selectedItem = OwnedItems.Find(id);
        Refresh();
    }

    /// <summary>
    /// Redraws nothing but the panel; the grid and slots wait for the next Refresh.
    /// </summary>
    public void Reset()
    {
        _selectedItem = null;
        panelSelected.SetActive(false);
    }

    /// <summary>Puts the item into the row of slots that is in front, or takes it off.</summary>
    public void OnEquipSelected()
    {
        PlayClick();
        if (_selectedItem is not { } item)
            return;
        // param1 is 0 for the main row and 1 for the skins; param2 is 1 to take off and 0 to put
        // on. Taking off a worn hat with the skins in front thus sends 1 and 1.
        WorldClient
            .Get()
            .SendPacket(
                new UseCashItem
                {
                    itemID = item.id,
                    param1 = _isMainOrSkin ? 0 : 1,
                    param2 = OwnedItems.IsWorn(item) ? 1 : 0,
                }
            );
        // Clears the selection without waiting; the changed clothes show once MY_PLAYER_UPDATED
        // triggers a redraw.
        SelectItem(0);
    }

    public void OnLockSelected()
    {
        PlayClick();
        if (_selectedItem == null)
            return;
        // Flipped in the local record first, so the redraw shows it at once and the packet carries
        // the new value, not the old one.
        _selectedItem.locked = !_selectedItem.locked;
        Refresh();
        WorldClient.Get().SendPacket(new LockCashItem { itemID = _selectedItem.id, locked = _selectedItem.locked });
    }

    public void OnDetailsSelected()
    {
        PlayClick();
        // Stops when nothing is selected, the row is missing or the item has no option list.
        if (_selectedItem?.GetData() is not { optionListID: not 0 })
            return;
        // The id has to be read before Reset clears the selection.
        ShowPopup<Popup_AccessoryUpgrade>().Initialize(_selectedItem.id);
        Reset();
    }

    public void OnHelp()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Accessory_Help"));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        panelSelected.SetActive(false);
        // Added ahead of Refresh, so the new tab is drawn without the selection of the old one.
        tab.onChanged.Add(Reset);
        tab.onChanged.Add(Refresh);
        // Without a lobby scene the target is null.
        imgAvatar.GetComponent<Lobby_PreviewDrag>()!.target = LobbyScene.Current?.PreviewTarget;
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The position of a label is the order number that AccessoryGrid.ItemsOf switches on, so
        // both must keep the same sequence.
        dropOrder.Options = AccessoryGrid.OrderLabels();
    }

    /// <summary>Of the first copy that is still good, whichever copy the cell shows.</summary>
    private static string TimeLeft(ResourceItem row) =>
        MyPlayer.Get()!.GetItemByDataID(row.id, checkUntilAt: true, checkCount: true) is { untilAt: not 0 } rented
            ? Utility.ToPrettyFormat(Utility.FromSeconds(rented.untilAt) - WorldClient.Get().serverDateTime)
            : LocalizerUtility.L("Price_Infinite");

    private void FillCell(GameObject place, TItem item)
    {
        var row = item.GetData()!;
        var cell = place.GetComponent<Cell_Accessory>()!;
        cell.Show(item, OwnedItems.IsWorn(item), () => OnClickCell(item));
        // Has to follow Show, which writes the plain name and tier that these lines replace.
        if (tab.selected == TAB_AVATAR)
            cell.txtName.Text = $"{row.name}\n{TimeLeft(row)}";
        // Leaves out the "EP.0" that a row without a tier would show.
        if (row.tierID < 1)
            cell.txtTier.Text = "";
    }

    private void OnClickCell(TItem item)
    {
        PlayClick();
        // A costume is put on by the click itself and does not become the selection; other kinds
        // are selected first and worn through OnEquipSelected.
        if (item.GetData()?.type == ResourceItem.Type.AVATAR)
            WorldClient.Get().SendPacket(new UseCashItem { itemID = item.id });
        else
            SelectItem(item.id);
    }

    private void ShowSelected()
    {
        var row = _selectedItem?.GetData();
        // A missing row compares as false, so the panel hides with no selection as well as for an
        // item whose optionListID is 0.
        panelSelected.SetActive(row?.optionListID > 0);
        if (_selectedItem is not { } item || row == null)
            return;
        txtSelectedName.Text = row.name;
        imgSelectedIcon.Sprite = item.GetSprite();
        txtSelectedTier.Text = AccessoryGrid.TierText(row);
        txtSelectedGrade.Sprite = AccessoryGrid.GradeSprite(row);
        btEquipSelected.Label = LocalizerUtility.L(
            OwnedItems.IsWorn(item) ? "Popup_Acceossory_UnequipButton" : "Popup_Acceossory_EquipButton"
        );
        imgSelectedLocked.Color = AccessoryGrid.LockColor(item);
        goSelectedStars.ShowLevel(item.level);
        // The index of the text field is the slot number, so the order of the fields decides which
        // level requirement each line shows.
        foreach (var (slot, line) in txtSelectedOptions.Index())
            line.Text = AccessoryFeatures.OptionLine(item, slot);
    }
}
