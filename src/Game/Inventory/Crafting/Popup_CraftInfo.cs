/*
 * Shows a single recipe, found by its id, and starts it when the player confirms. Initialize must
 * run before OnOK, because it stores the row that the request names and fills the texts and the
 * cells of materials and rewards. The dialog closes when the server answers, not at the click.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>One recipe in a dialog of its own, with a button that starts it.</summary>
public sealed class Popup_CraftInfo : UIPopup
{
    public Image imgIcon = null!;
    public Text txtName = null!;
    public Text txtDesc = null!;
    public Text txtTime = null!;

    // Templates
    public Cell_Goods cellMaterial = null!;
    public Cell_Goods cellReward = null!;

    /// <summary>
    /// Null until Initialize finds a row, and again after an unknown id; OnOK then sends nothing.
    /// </summary>
    private ResourceItem? resItem;

    public void Initialize(int dataID)
    {
        resItem = ResourceItem.Get(dataID);
        if (resItem == null)
            return;
        var seconds = (int)resItem.time;
        imgIcon.Sprite = resItem.sprite;
        txtName.Text = resItem.name;
        txtDesc.Text = resItem.desc;
        // Minutes and seconds, with no hours split off: 95 seconds read "01:35" and 3700 read
        // "61:40".
        txtTime.Text = $"{seconds / 60:00}:{seconds % 60:00}";
        ItemWidgets.ShowCopies(cellMaterial, resItem.materialItems, FillMaterial);
        ItemWidgets.ShowCopies(cellReward, resItem.addItems, FillReward);
    }

    public override void OnOK()
    {
        PlayClick();
        if (resItem != null)
            WorldClient.Get().Ask<StartCraft.Result>(new StartCraft { itemID = resItem.id }, _ => Hide(null), withLoading: true);
    }

    private static void FillMaterial(Cell_Goods cell, ResourceItem.AddItem material)
    {
        // The count is part of the name text, so this one text carries both the amount needed and
        // whether the player owns enough.
        var name = Constants.ItemIDs.GetName(material.id, 0, material.count, -1);
        cell.imgIcon.Sprite = ResourceItem.Get(material.id)?.sprite;
        Workbench.ShowCost(cell.txtName, name, OwnedItems.CountOf(material.id) >= material.count);
    }

    private static void FillReward(Cell_Goods cell, ResourceItem.AddItem reward)
    {
        cell.imgIcon.Sprite = ResourceItem.Get(reward.id)?.sprite;
        cell.txtName.Text = Constants.ItemIDs.GetName(reward.id, 0, reward.count, reward.days);
    }
}
