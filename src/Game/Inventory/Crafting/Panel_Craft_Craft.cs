namespace Hubbub.Game.Inventory;

/// <summary>The places of the workbench, and what is being made there.</summary>
public sealed class Panel_Craft_Craft : UIPanel_New
{
    /// <summary>In the order of the places.</summary>
    public CraftSlot[] cellCrafts = [];

    public override void Refresh()
    {
        foreach (var (i, cell) in cellCrafts.Index())
            cell.Show(Workbench.SlotAt(i));
    }

    public void ChooseRecipe() => objParent!.GetComponent<Popup_Craft>()!.SetStateTabBar(Popup_Craft.RECIPE);

    /// <summary>Takes what is done. Anything else can be had now, for souls.</summary>
    public void OpenCraftNow(int slot)
    {
        GameManager.Get().PlayClick_Default();
        var item = Workbench.SlotAt(slot);
        if (Workbench.GetSecondsLeft(item) <= 0)
            Take(slot, buyNow: false);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Alert_OpenCraftNow", Workbench.GetPrice(item)), answer =>
                {
                    if (answer == 1)
                        Take(slot, buyNow: true);
                });
    }

    private static void Take(int slot, bool buyNow) =>
        WorldClient
            .Get()
            .Ask<GetCraftReward.Result>(
                new GetCraftReward { slot = slot, buyNow = buyNow },
                static result => Popup_ItemReward.Open(result.addItems),
                withLoading: true
            );
}
