/*
 * Shows the visible recipes in a table and the chosen one beside it, with its time, rewards and
 * materials. Initialize reads the list from Workbench and picks its first row; Refresh draws from
 * these two fields. A click on a row goes to Choose, which changes the selection and calls
 * Refresh. OnCraft asks the server to start the chosen recipe, and the reply turns the window to
 * its craft tab.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What the player knows how to make, and what the chosen recipe takes and gives.</summary>
public sealed class Panel_Craft_Recipe : UIPanel_New
{
    /// <summary>Its rows have "Icon", "Name", "Selected" and "New", the mark of what can be made now.</summary>
    public UITableView tableReceipes = null!;

    public Image imgRecipeIcon = null!;
    public Text txtRecipeName = null!,
        txtRecipeDesc = null!,
        txtRecipeTime = null!;
    public CellRow rewards = null!,
        materials = null!;

    private List<ResourceItem> _recipes = [];
    private ResourceItem? _selectedRecipe;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        // The list is a snapshot. The indexes that the table hands to FillRow and Choose point
        // into it, so it must not change without a new table setup.
        _recipes = [.. Workbench.Recipes.Where(static row => row.visible)];
        _selectedRecipe = _recipes.FirstOrDefault();
    }

    public override void Refresh()
    {
        // Set up again at each refresh, so that the "Selected" and "New" marks of the rows follow
        // the selection and the bag.
        tableReceipes.Initialize(_recipes.Count, FillRow, Choose);
        if (_selectedRecipe is not { } recipe)
            return;
        imgRecipeIcon.Sprite = recipe.sprite;
        (txtRecipeName.Text, txtRecipeDesc.Text) = (recipe.name, recipe.desc);
        txtRecipeTime.Text = Utility.BeautyTimeHMS((int)recipe.time);
        rewards.Show(recipe.addItems, static (cell, reward) => cell.GetComponent<GoodsCell>()!.Show(reward.id, TextFor(reward)));
        materials.Show(recipe.materialItems, static (cell, material) =>
            cell.GetComponent<GoodsCell>()!.ShowNeed(material.id, material.count)
        );
    }

    public void OnCraft()
    {
        GameManager.Get().PlayClick_Default();
        if (_selectedRecipe == null)
            return;
        var popup = objParent!.GetComponent<Popup_Craft>()!;
        WorldClient
            .Get()
            .Ask<StartCraft.Result>(
                new StartCraft { itemID = _selectedRecipe.id },
                _ => popup.SetStateTabBar(Popup_Craft.CRAFT),
                withLoading: true
            );
    }

    /// <summary>
    /// Days win over the count: 7 days with a count of 1 reads as seven days, while 0 days with a
    /// count of 20 reads as twenty pieces.
    /// </summary>
    private static string TextFor(ResourceItem.AddItem reward) =>
        reward.days >= 1 ? LocalizerUtility.L("Days_F", reward.days) : LocalizerUtility.L("Count_F", reward.count);

    private void FillRow(int index, GameObject cell)
    {
        var recipe = _recipes[index];
        cell.Get<Image>("Icon")!.Sprite = recipe.sprite;
        cell.Get<Text>("Name")!.Text = recipe.name;
        cell.Get("Selected")!.SetActive(recipe == _selectedRecipe);
        cell.Get("New")!.SetActive(Workbench.HasMaterials(recipe));
    }

    private void Choose(int index)
    {
        GameManager.Get().PlayClick_Default();
        _selectedRecipe = _recipes[index];
        Refresh();
    }
}
