using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A place of the workbench: free, at work, or with something to take.</summary>
[Rectangle]
public sealed class CraftSlot : Component
{
    public GameObject panel_Idle = null!,
        panel_Inprogress = null!;
    public Image icon = null!;
    public Text txtName = null!;
    public TextTimeLeft untilAt = null!;

    public Button btNow = null!,
        btTake = null!;

    /// <summary>What it costs to wait no longer.</summary>
    public Text txtPrice = null!;

    private TItem _slot = new();

    public void Show(TItem slot)
    {
        _slot = slot;
        var recipe = slot.param1 > 0 ? ResourceItem.Get(slot.param1) : null;
        panel_Idle.SetActive(slot.param1 == 0);
        panel_Inprogress.SetActive(recipe != null);
        (icon.Sprite, txtName.Text) = (recipe?.sprite, recipe?.name ?? "");
        untilAt.targetTimeAt = slot.untilAt;
        ShowPrice();
    }

    protected override void OnUpdate() => ShowPrice();

    /// <summary>It falls while the player waits.</summary>
    private void ShowPrice()
    {
        var isDone = Workbench.GetSecondsLeft(_slot) <= 0;
        btTake.SetActive(isDone);
        btNow.SetActive(!isDone);
        txtPrice.Text = Utility.ToMoneyNum(Workbench.GetPrice(_slot));
    }
}
