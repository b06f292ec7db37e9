using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A group of a capsule's contents and how often it comes.</summary>
public sealed class Cell_GachaGroup : UICell
{
    public Image imgTier = null!;
    public Text txtName = null!,
        txtPercent = null!;

    /// <param name="tier">The icon that takes the place of the name.</param>
    public void Show(ResourceItem.AddItemGroup group, Sprite? tier)
    {
        imgTier.Sprite = tier;
        imgTier.SetActive(tier != null);
        txtName.Text = group.name;
        txtName.SetActive(tier == null);
        txtPercent.Text = $"{group.percent:#}%";
    }
}
