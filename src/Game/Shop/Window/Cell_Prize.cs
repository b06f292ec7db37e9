/*
 * Paints its panel by the prize's grade, shows the picture and leaves the name to the panel's
 * hint.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Something good that a capsule may hold.</summary>
public sealed class Cell_Prize : UICell
{
    public Image imgIcon = null!;

    public void Show(ResourceItem prize)
    {
        var panel = GetComponent<Panel>()!;
        GradeColors.Paint(panel, prize.grade);
        panel.Hint = prize.name;
        DeferredImage.Show(imgIcon, prize.sprite);
    }
}
