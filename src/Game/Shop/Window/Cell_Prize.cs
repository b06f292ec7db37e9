using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Something good that a capsule may hold.</summary>
public sealed class Cell_Prize : UICell
{
    public Image imgIcon = null!;

    public void Show(ResourceItem prize)
    {
        GradeColors.Paint(GetComponent<Panel>()!, prize.grade);
        DeferredImage.Show(imgIcon, prize.sprite);
    }
}
