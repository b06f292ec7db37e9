using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The compact card: what is worn in a place, and pins.</summary>
public sealed class Card_Item_small : Card_Base
{
    public Image imageIcon = null!;

    protected override bool CanName => Row is { } row && ResourceItem.IsBadge(row.type);

    public static Card_Item_small? Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Commons/Card_Item_small", parent)?.GetComponent<Card_Item_small>();

    protected override void Refresh_Frame() => (imageIcon.Sprite, imageFrame.RingColor) = (Row?.sprite, GradeColors.Edge(Row?.grade ?? 0));
}
