/*
 * Draws one place of the bag from an item that may be missing, and lets it be clicked only when
 * the item has data.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A place of the player's bag.</summary>
public sealed class Cell_BagItem : UICell
{
    public GameObject objSelected = null!,
        objEquipped = null!,
        objBadge = null!;
    public Text txtCount = null!;

    public Button Button => field ??= GetComponent<Button>()!;

    public void Show(int index, TItem? item, bool isSelected)
    {
        var isUsed = item?.GetData() != null;
        var slot = GetComponent<DropObject>()!;
        slot.index = index;
        slot.Refresh(item);
        objSelected.SetActive(isUsed && isSelected);
        // isUsed implies that there is an item, and && stops before item is read otherwise.
        objEquipped.SetActive(isUsed && Room.IsEquippedGameItem(item!.id));
        objBadge.SetActive(isUsed && item!.count > 1);
        txtCount.Text = item?.count.ToString(CultureInfo.InvariantCulture) ?? "";
        Button.Interactable = isUsed;
    }
}
