/*
 * Fills a catalogue cell from a resource row and opens the item's tooltip on a click, at the place
 * that was pressed.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>An accessory in the catalogue, with the player's level.</summary>
public sealed class Cell_CatalogueItem : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!;

    public void Show(ResourceItem row)
    {
        // With both checks off, a copy that ran out still supplies the level. Without any copy, a
        // blank item stands in for the label and tooltip.
        var item = MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: false, checkCount: false) ?? new TItem { dataID = row.id };
        imgIcon.Sprite = row.sprite;
        txtName.Text = $"{row.name} +{item.level}";
        var button = GetComponent<Button>()!;
        GradeColors.Paint(button, row.grade);
        button.SetOnClick(() =>
        {
            PlayClick();
            Popup_ItemTooltip.Show(item, Host.Current.Interface.Focus.PressPosition);
        });
    }
}
