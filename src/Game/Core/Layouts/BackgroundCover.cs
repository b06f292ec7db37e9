using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Lets the picture on its object cover the whole parent. It keeps its shape, and what is too much lies outside.</summary>
public sealed class BackgroundCover : Fitter
{
    /// <summary>How large the whole picture is.</summary>
    internal Vector2 ShownSize
    {
        get
        {
            var room = (Transform.Parent as RectTransform)?.Size ?? Vector2.Zero;
            if (GetComponent<Image>()?.Sprite?.Size is not { Y: > 0 } picture)
                return room;
            var ratio = picture.X / picture.Y;
            return room.X > room.Y * ratio ? new Vector2(room.X, room.X / ratio) : new Vector2(room.Y * ratio, room.Y);
        }
    }

    protected override void Fit(RectTransform rectangle) => rectangle.Size = ShownSize;
}

/// <summary>Stays over the same place of a background, however much of it is seen.</summary>
public sealed class BackgroundCoverPosition : Fitter
{
    public BackgroundCover? cover;

    /// <summary>The place, from the middle of the picture, as a share of its size.</summary>
    public float posX,
        posY;

    protected override void Fit(RectTransform rectangle)
    {
        if (cover.IsAlive())
            rectangle.AnchoredPosition = cover.ShownSize * new Vector2(posX, posY);
    }
}
