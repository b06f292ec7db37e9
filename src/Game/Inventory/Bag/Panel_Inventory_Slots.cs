/*
 * Mirrors the player's record: Refresh passes each worn item to SetSlot, which fills that slot's
 * card or clears it. Cards are kept by slot index in dic_CardItemSmall, so a slot has at most one
 * and reuses it until it is emptied.
 */
namespace Hubbub.Game.Inventory;

/// <summary>What the player wears, each in its slot beside the avatar.</summary>
public sealed class Panel_Inventory_Slots : UIPanel_New
{
    public const int SlotWeaponIndex = 0;
    public const int SlotWeaponHat = 1;
    public const int SlotWeaponArmor = 2;
    public const int SlotWeaponFace = 3;
    public const int SlotWeaponZmobieAvatar = 4;
    public const int SlotWeaponBag = 5;
    public const float ItemScale = 0.8f;

    public Transform[] slots = [];

    private readonly Dictionary<int, Card_Item_small> dic_CardItemSmall = [];

    public override void Refresh()
    {
        var self = MyPlayer.Get()?.@public;
        var clothes = MyPlayer.Get()?.tplayer.clothes;
        SetSlot(SlotWeaponIndex, self?.stoneAvatar);
        SetSlot(SlotWeaponHat, clothes?.hat);
        SetSlot(SlotWeaponArmor, clothes?.armor);
        SetSlot(SlotWeaponFace, clothes?.face);
        SetSlot(SlotWeaponZmobieAvatar, self?.zombieAvatar);
        SetSlot(SlotWeaponBag, clothes?.back);
    }

    /// <summary>Shows the item as it lies in the bag.</summary>
    public void SetSlot(int index, TItem? item)
    {
        // An index with no Transform in slots is passed over, so a layout may have fewer than six.
        if (index >= slots.Length)
            return;
        // The worn item serves only for its id; the card gets the bag's record, and an item
        // missing from the bag leaves the slot empty.
        if (item == null || OwnedItems.Find(item.id) is not { } owned)
        {
            ClearSlot(index);
            return;
        }
        if (!dic_CardItemSmall.TryGetValue(index, out var card))
            dic_CardItemSmall[index] = card = Card_Item_small.Spawn(slots[index]);
        card.Transform.LocalScale = new Vector3(ItemScale);
        card.Initialize(owned);
        card.SetButtonLockButton(false);
    }

    /// <summary>
    /// The card leaves the dictionary before it is hidden, so the next item in this slot spawns one
    /// of its own.
    /// </summary>
    private void ClearSlot(int index)
    {
        if (!dic_CardItemSmall.Remove(index, out var card))
            return;
        card.Transform.LocalScale = Vector3.One; // its next user expects the full size
        card.Hide();
    }
}
