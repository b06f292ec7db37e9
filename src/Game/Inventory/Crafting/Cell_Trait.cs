/*
 * Draws a trait from its data row and from what the caller says about it, without asking for the
 * player.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A trait in its category's row.</summary>
public sealed class Cell_Trait : UICell
{
    private const float NotLearnedAlpha = 0.3f;

    public Button button = null!;
    public Image imgIcon = null!;
    public Text txtName = null!;
    public GameObject objEquipped = null!,
        objSelected = null!;

    public void Show(ResourceItem trait, bool isLearned, bool isEquipped, Action onClick)
    {
        imgIcon.Sprite = GlobalData.Get().ValidateSprite(trait.sprite);
        // Grey and opacity are set in both cases, so a cell that is shown again does not keep its
        // former look.
        imgIcon.Greyscale = !isLearned;
        imgIcon.Color = Color.White.WithAlpha(isLearned ? 1 : NotLearnedAlpha);
        txtName.Text = trait.name;
        objEquipped.SetActive(isEquipped);
        button.SetOnClick(onClick);
    }
}
