/*
 * Draws one recipe of a list: the caller says whether it is selected, but the cell itself asks the
 * Workbench whether the player has the materials.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

public sealed class Cell_Recipe : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!;
    public GameObject objSelected = null!;

    /// <summary>The mark of what can be crafted now.</summary>
    public GameObject objNew = null!;

    public void Show(ResourceItem recipe, bool isSelected)
    {
        imgIcon.Sprite = recipe.sprite;
        txtName.Text = recipe.name;
        objSelected.SetActive(isSelected);
        objNew.SetActive(Workbench.HasMaterials(recipe));
    }
}
