/*
 * Shows one item with its title, card, stats, options and the buttons that fit it. Initialize
 * stores the item and its resource row, and Refresh redraws each part from those fields. Clicks
 * change nothing here: Hand passes the stored item to the callbacks from InitCallback, which has
 * to run before Initialize. When the item changes, Refresh_Data goes through Initialize again with
 * the worn state looked up afresh.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Beside the cards of the bag: one item, and what its owner can do with it. The list panel carries the actions out.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Info : UIPopup_Base
{
    public Text textTitle = null!;
    public Transform transBaseItem_Root = null!;
    public RectTransform verticalBox = null!;
    public GameObject statusParent = null!;
    public Inventory_Status_Item status = null!;
    public Inventory_Options_item options = null!;
    public Button buttonEquip = null!;
    public Button buttonUnequip = null!;

    /// <summary>Stands in for the buttons of a worn item that can only be replaced.</summary>
    public GameObject disableEquip = null!;

    public Button buttonEnhance = null!;
    public Button buttonLock = null!;
    public GradeBadge grade = null!;

    private bool isEquipped;
    private TItem? data;
    private ResourceItem? resourceData;
    private Card_Item? baseCardItem;
    private Action<TItem>? callbackEquip;
    private Action<TItem>? callbackLock;
    private Action<TItem>? callbackEnhance;

    /// <summary>
    /// Compares by the order of the enum: types declared after NAMETAG can be taken off, NAMETAG
    /// and those before it cannot. Moving a member of the enum changes this, and a missing row
    /// gives false.
    /// </summary>
    private bool CanTakeOff => resourceData?.type > ResourceItem.Type.NAMETAG;

    public void InitCallback(Action<TItem> equip, Action<TItem> @lock, Action<TItem> enhance)
    {
        callbackEquip = equip;
        callbackLock = @lock;
        callbackEnhance = enhance;
    }

    public void Initialize(TItem data, bool isEquipped)
    {
        this.data = data;
        this.isEquipped = isEquipped;
        resourceData = data.GetData();
        Refresh();
    }

    /// <summary>What the button says is what a click does, also when an answer was slow and the popup was opened before it.</summary>
    public void Refresh_Data(TItem data) => Initialize(data, OwnedItems.IsWorn(data));

    public override void Refresh()
    {
        // The Refresh_ methods below rely on this check for their null-forgiving access. An item
        // without a resource row leaves the earlier contents standing.
        if (data == null || resourceData == null)
            return;
        Refresh_Title();
        Refresh_BaseCardItem();
        Refresh_Status();
        Refresh_Options();
        Refresh_Buttons();
        verticalBox.LayoutNow();
    }

    public void Refresh_Title()
    {
        textTitle.Text = resourceData!.name;
        grade.Show(resourceData.grade);
    }

    public void Refresh_BaseCardItem()
    {
        baseCardItem ??= Card_Item.Spawn(transBaseItem_Root);
        baseCardItem.Initialize(data!, isEquiped: OwnedItems.IsWorn(data!));
        // The card gets the callback as it is now, while this popup's own lock button reads the
        // field at the click.
        baseCardItem.InitCallback(null, callbackLock);
    }

    public void Refresh_Status()
    {
        status.Set(data!, resourceData);
        statusParent.SetActive(status.IsActive());
    }

    public void Refresh_Options() => options.Set(resourceData, data);

    public void Refresh_Buttons()
    {
        buttonEnhance.SetActive(CanEnhance());
        buttonLock.Icon = data is { locked: true } ? "cardLocked" : "cardUnlocked";
        // Just one of the three shows. Not worn: equip. Worn and of a type after NAMETAG: unequip.
        // A worn name tag: neither button, so disableEquip takes their place.
        buttonEquip.SetActive(!isEquipped);
        buttonUnequip.SetActive(isEquipped && CanTakeOff);
        disableEquip.SetActive(!CanEquip());
        baseCardItem?.Refresh_ButtonLockButton();
    }

    public bool CanEnhance() => resourceData?.type == ResourceItem.Type.AVATAR || OwnedItems.IsEquipment(resourceData);

    public bool CanEquip() => CanTakeOff || !isEquipped;

    /// <summary>Both putting on and taking off.</summary>
    public void OnClickToEquip()
    {
        Play_Sub();
        // The item is handed over before the popup closes; locking and enhancing leave it open.
        Hand(callbackEquip);
        Hide();
    }

    public void OnClickToLock()
    {
        Play_Sub();
        Hand(callbackLock);
    }

    public void OnClickToEnhance()
    {
        PlayClick_Default();
        Hand(callbackEnhance);
    }

    private void Hand(Action<TItem>? callback)
    {
        if (data != null)
            callback?.Invoke(data);
    }
}
