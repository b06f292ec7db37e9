using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

public static class GameUtility
{
    /// <summary>
    /// Dresses the plate of a name in what its player wears there: a picture behind the name, one in its middle, and the room that they
    /// need.
    /// </summary>
    /// <param name="image">Lies behind the name, in the row that holds both.</param>
    public static void LayoutNametag(ResourceItem? resNametag, Image image, float scale)
    {
        image.Sprite = resNametag?.nametagSprite;
        image.Enabled = image.Sprite != null;
        image.Tiled = true;
        if (image.Sprite is { } frame)
            SetHeight(image.GameObject.Rectangle!, frame.Area.Height * scale);
        var nametag = image.GetComponent<Nametag>()!;
        var center = nametag.imgCenter;
        center.Sprite = resNametag?.nametagCenterSprite;
        center.SetActive(center.Sprite != null);
        if (center.Sprite is { } middle)
            center.GameObject.Rectangle!.Size = middle.Area.Size * scale;
        if (image.Transform.Parent?.GameObject.GetComponent<Panel>() is not { } plate)
            return;
        var plain = nametag.PlainPadding ??= plate.Padding;
        var hasPicture = image.Sprite != null || center.Sprite != null; // the plain tag has none, and its name stands in line with other texts
        plate.Padding = hasPicture ? RoomFor(resNametag!.nametagPadding * scale) : plain;
    }

    private static Edges RoomFor(Vector4 padding) => new((int)padding.W, (int)padding.X, (int)padding.Y, (int)padding.Z);

    /// <summary>The frame keeps its width and stays centred on the name.</summary>
    private static void SetHeight(RectTransform frame, float height)
    {
        frame.AnchorMin = frame.AnchorMin with { Y = 0.5f };
        frame.AnchorMax = frame.AnchorMax with { Y = 0.5f };
        frame.Height = height;
    }
}
