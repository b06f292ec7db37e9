using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>One recipe in a dialog of its own, with a button that starts it.</summary>
public sealed class Popup_CraftInfo : UIPopup
{
    public Image imgIcon = null!;
    public Text txtName = null!;
    public Text txtDesc = null!;
    public Text txtTime = null!;

    // Templates with "Icon" and "Name"
    public GameObject cellMaterial = null!;
    public GameObject cellReward = null!;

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
        txtTime.Text = $"{seconds / 60:00}:{seconds % 60:00}";
        Workbench.ShowCells(cellMaterial, resItem.materialItems, FillMaterial);
        Workbench.ShowCells(cellReward, resItem.addItems, FillReward);
    }

    public override void OnOK()
    {
        PlayClick();
        if (resItem != null)
            WorldClient.Get().Ask<StartCraft.Result>(new StartCraft { itemID = resItem.id }, _ => Hide(null), withLoading: true);
    }

    private static void FillMaterial(GameObject cell, ResourceItem.AddItem material)
    {
        var name = Constants.ItemIDs.GetName(material.id, 0, material.count, -1);
        cell.Get<Image>("Icon")!.Sprite = ResourceItem.Get(material.id)?.sprite;
        Workbench.ShowCost(cell.Get<Text>("Name")!, name, OwnedItems.CountOf(material.id) >= material.count);
    }

    private static void FillReward(GameObject cell, ResourceItem.AddItem reward)
    {
        cell.Get<Image>("Icon")!.Sprite = ResourceItem.Get(reward.id)?.sprite;
        cell.Get<Text>("Name")!.Text = Constants.ItemIDs.GetName(reward.id, 0, reward.count, reward.days);
    }
}
