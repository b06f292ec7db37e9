namespace Hubbub.Game.Items;

/// <summary>The compact card of slot strips and badge rows.</summary>
public sealed class Card_Item_small : Card_Base
{
    /// <summary>Where the picture of an avatar sits; all others are centred.</summary>
    public Vector2 avatarIconOffset = new(0, -30);

    public static Card_Item_small Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Commons/Card_Item_small", parent)!.GetComponent<Card_Item_small>()!;

    protected override bool CanName() => resourceData is { } row && ResourceItem.IsBadge(row.type);

    protected override void Refresh_Frame() => imageFrame.RingColor = (GradeColors.FrameOf(FrameGrade) ?? GradeColors.NoGrade).Edge;

    protected override void Refresh_Icon()
    {
        base.Refresh_Icon();
        imageIcon.GameObject.Rectangle!.AnchoredPosition = resourceData?.type == ResourceItem.Type.AVATAR ? avatarIconOffset : Vector2.Zero;
    }
}
