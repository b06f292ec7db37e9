/*
 * Draws the craft slots and collects what they made. Refresh reads each slot from the Workbench:
 * an idle one leads to the recipes tab, and FillBusy draws one with a recipe. OpenCraftNow
 * collects a finished craft at once but asks before it pays for a running one, and both answers
 * end in HandleCollected. Initialize must run before an idle slot is clicked, since it finds the
 * Popup_Craft that switches tabs.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The craft slots: each is idle, counts down, or waits to be collected.</summary>
public sealed class Panel_Craft_Craft : UIPanel_New
{
    /// <summary>In slot order.</summary>
    public Cell_CraftSlot[] cellCrafts = [];

    private Popup_Craft craft = null!;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        craft = parent.GetComponent<Popup_Craft>()!;
    }

    public override void Refresh()
    {
        foreach (var (i, cell) in cellCrafts.Index())
        {
            var slot = Workbench.SlotAt(i);
            var recipe = slot.param1 > 0 ? ResourceItem.Get(slot.param1) : null;
            // If the slot's recipe has no data row, neither panel shows: the slot is not idle, but
            // there is nothing to draw.
            cell.panelInProgress.SetActive(recipe != null);
            cell.btIdle.SetActive(slot.param1 == 0);
            cell.btIdle.SetOnClick(ShowRecipes);
            if (recipe != null)
                FillBusy(cell, slot, recipe);
        }
    }

    /// <summary>Collects a finished craft; a running one can be finished at once for souls.</summary>
    public void OpenCraftNow(int slot)
    {
        PlayClick_Default();
        // Read again at the click, because the craft may have ended since the last Refresh, and
        // the price depends on the time left.
        var item = Workbench.SlotAt(slot);
        if (Workbench.GetSecondsLeft(item) == 0)
            Collect(slot, buyNow: false);
        else
            Prompts.Confirm(LocalizerUtility.L("Alert_OpenCraftNow", Workbench.GetFinishPrice(item)), () => Collect(slot, buyNow: true));
    }

    private static void FillBusy(Cell_CraftSlot cell, TItem slot, ResourceItem recipe)
    {
        var isRunning = Workbench.GetSecondsLeft(slot) > 0;
        cell.txtName.Text = recipe.name;
        cell.imgIcon.Sprite = recipe.sprite;
        cell.untilAt.targetTimeAt = slot.untilAt;
        cell.txtPrice.Text = isRunning ? Utility.ToMoneyNum(Workbench.GetFinishPrice(slot)) : "";
        // Just one of the two buttons shows, depending on whether time is left.
        cell.btFinish.SetActive(isRunning);
        cell.btCollect.SetActive(!isRunning);
    }

    private void ShowRecipes()
    {
        PlayClick();
        craft.SetStateTabBar((int)Popup_Craft.E_CRAFT_TYPE.RECIPE);
    }

    private void Collect(int slot, bool buyNow) =>
        WorldClient
            .Get()
            .Ask<GetCraftReward.Result>(new GetCraftReward { slot = slot, buyNow = buyNow }, HandleCollected, withLoading: true);

    private void HandleCollected(GetCraftReward.Result result)
    {
        Refresh();
        // An answer without items redraws the slots but opens no reward popup.
        if (result.addItems.Count > 0)
            Popup_ItemReward.Open(result.addItems);
    }
}
