/*
 * Fills one slot from an item and the player's unit; a null item clears the picture, the text and
 * both markers.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A place of the bag at hand.</summary>
public sealed class Cell_Shortcut : UICell
{
    public Image imgIcon = null!;
    public Text txtCount = null!;
    public GameObject objEquipped = null!,
        objSelected = null!;

    public void Show(TItem? item, MyPlayerUnit unit)
    {
        var row = item?.GetData();
        imgIcon.Sprite = row?.sprite.Get();
        imgIcon.SetActive(imgIcon.Sprite != null);
        txtCount.Text = row == null ? "" : unit.GetWeaponByID(item!.id)?.leftAmmoText ?? "";
        objEquipped.SetActive(item != null && Room.IsEquippedGameItem(item.id));
        // Without an item there is no row, so testing the row first keeps item!.id from throwing.
        objSelected.SetActive(row != null && unit.tunit.clothes?.weapon?.id == item!.id);
    }
}
