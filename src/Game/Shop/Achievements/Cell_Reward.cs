using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One of the things that a task brings.</summary>
public sealed class Cell_Reward : UICell
{
    public Image imgItem = null!;
    public Text txtCount = null!;

    /// <summary>For things without a picture.</summary>
    public Sprite? spriteDefault;

    /// <summary>Disappears when there is none.</summary>
    public void Show(ResourceItem.AddItem? reward)
    {
        this.SetActive(reward != null);
        if (reward == null)
            return;
        imgItem.Sprite = ResourceItem.Get(reward.id)?.sprite.Get() ?? spriteDefault;
        txtCount.Text = reward.count >= 1 ? Utility.ToMoneyNum(reward.count) : "";
    }
}
