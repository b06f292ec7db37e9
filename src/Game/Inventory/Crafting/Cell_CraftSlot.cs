using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A craft slot: idle, or at work on a recipe.</summary>
public sealed class Cell_CraftSlot : UICell
{
    public Button btIdle = null!;
    public GameObject panelInProgress = null!;
    public Image imgIcon = null!;
    public Text txtName = null!;
    public TextTimeLeft untilAt = null!;

    /// <summary>Finishes a running craft, for what stands on it.</summary>
    public GameObject btFinish = null!;

    public Text txtPrice = null!;

    /// <summary>Takes the place of the other button when the craft is done.</summary>
    public GameObject btCollect = null!;
}
