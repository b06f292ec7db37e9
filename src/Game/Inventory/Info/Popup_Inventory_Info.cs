/*
 * Shows one item and hands its buttons' clicks to callbacks, changing nothing itself. The owner
 * calls InitCallback once and Initialize for each item to show. Refresh fills in the whole popup
 * and ends with Refresh_Buttons, which the owner can also call alone when only the lock has
 * changed.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Beside the cards of the bag: everything about one item, and what its owner can do with it.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Info : UIPopup_Base
{
    public Panel plate = null!;
    public Image picture = null!;
    public GradeBadge grade = null!;
    public Text textLevel = null!;
    public Text textTitle = null!;
    public Inventory_Status_Item status = null!;
    public Inventory_Options_item options = null!;

    /// <summary>Its icon is lit while the item is locked.</summary>
    public Toggle buttonLock = null!;

    public Button buttonEquip = null!,
        buttonUnequip = null!,
        buttonEnhance = null!;

    /// <summary>Instead of the way to take off what can only be replaced.</summary>
    public GameObject disableEquip = null!;

    /// <summary>
    /// Initialize must set it before any refresh, as both refresh methods read it without a null
    /// check.
    /// </summary>
    private TItem _data = null!;
    private Action<TItem>? _equip,
        _lock,
        _enhance;

    public void InitCallback(Action<TItem> equip, Action<TItem> @lock, Action<TItem> enhance) =>
        (_equip, _lock, _enhance) = (equip, @lock, enhance);

    public void Initialize(TItem data)
    {
        _data = data;
        Refresh();
    }

    public override void Refresh()
    {
        // An item without a row leaves the previous contents standing.
        if (_data.GetData() is not { } row)
            return;
        GradeColors.Paint(plate, row.grade);
        picture.Sprite = row.sprite;
        grade.Show(row.grade);
        textLevel.Text = _data.level > 0 ? $"+{_data.level}" : "";
        textTitle.Text = row.name;
        status.Set(_data, row);
        options.Set(row, _data);
        Refresh_Buttons();
    }

    /// <summary>
    /// Takes the row for granted: Refresh has checked it, but a direct caller must know that the
    /// item has one.
    /// </summary>
    public void Refresh_Buttons()
    {
        var row = _data.GetData()!;
        var isWorn = MyPlayer.Get()?.IsEquipped(_data.id) == true;
        // Rests on the numeric order of the enum: types up to and including NAMETAG can only be
        // replaced. A new type's place in the enum therefore decides which button a worn item
        // gets.
        var canTakeOff = row.type > ResourceItem.Type.NAMETAG;
        // A worn item never shows this button; it gets either buttonUnequip or disableEquip.
        buttonEquip.SetActive(!isWorn && (row.usable || ResourceItem.IsInventoryItem(row.type)));
        buttonEquip.Label = LocalizerUtility.L(row.usable ? "Popup_ItemTooltip_Use" : "Popup_Acceossory_EquipButton");
        buttonUnequip.SetActive(isWorn && canTakeOff);
        disableEquip.SetActive(isWorn && !canTakeOff);
        var isPaint = row.type == ResourceItem.Type.NAME_COLOR;
        buttonEnhance.SetActive(isPaint || Popup_Inventory_Management.CanImprove(row));
        buttonEnhance.Label = LocalizerUtility.L(isPaint ? "Popup_Inventory_OtherColor" : "Popup_Inventory_Improve");
        buttonLock.SetActive(Popup_Inventory_Management.CanImprove(row) || row.type == ResourceItem.Type.ZOMBIE_AVATAR);
        // Set without notifying, so that showing the state does not count as the player's toggling
        // it.
        buttonLock.SetWithoutNotify(_data.locked);
    }

    public void OnClickToEquip()
    {
        GameManager.Get().Play_Sub();
        _equip?.Invoke(_data);
    }

    public void OnClickToLock()
    {
        GameManager.Get().Play_Sub();
        _lock?.Invoke(_data);
    }

    public void OnClickToEnhance()
    {
        GameManager.Get().PlayClick_Default();
        _enhance?.Invoke(_data);
    }
}
