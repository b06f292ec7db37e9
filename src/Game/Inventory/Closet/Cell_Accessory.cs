/*
 * Draws one item into a grid cell and leaves the click to the caller, so the closet and the
 * upgrade popup can share it.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>An owned costume or accessory in a grid.</summary>
public sealed class Cell_Accessory : UICell
{
    public Text txtName = null!,
        txtTier = null!;
    public Image imgIcon = null!,
        imgGrade = null!;

    /// <summary>Has the colour of an item that was dyed.</summary>
    public Panel panelDye = null!;

    public Icon imgLocked = null!;
    public GameObject[] goStars = [];
    public GameObject objSelected = null!;

    public void Show(TItem item, bool isSelected, Action onClick)
    {
        // The item must have a resource row; nothing below copes without one.
        var row = item.GetData()!;
        txtName.Text = row.name;
        txtTier.Text = AccessoryGrid.TierText(row);
        imgIcon.Sprite = item.GetSprite();
        imgGrade.Sprite = AccessoryGrid.GradeSprite(row);
        // The caller decides what the mark means: worn in the closet, ticked as material in the
        // upgrade popup.
        objSelected.SetActive(isSelected);
        goStars.ShowLevel(item.level);
        // A colour of 0 counts as not dyed and hides the panel.
        panelDye.SetActive(item.color1 != 0);
        panelDye.Color = Utility.ColorFrom(item.color1);
        imgLocked.SetActive(item.locked);
        imgLocked.Color = AccessoryGrid.LockColor(item);
        GetComponent<Button>()!.SetOnClick(onClick);
    }
}
