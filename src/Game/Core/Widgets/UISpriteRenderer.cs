using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Shows the picture of a renderer of the world in the interface, wherever that one goes and whatever it becomes.</summary>
[Rectangle]
public sealed class UISpriteRenderer : Component
{
    public SpriteRenderer spriteRenderer = null!;
    public Image image = null!;

    /// <summary>The renderer leaves the showing to this component.</summary>
    public void Init()
    {
        spriteRenderer.Enabled = false;
        Enabled = true;
        UpdateMesh();
    }

    /// <summary>Takes the size and the pivot of the picture, in units of the world.</summary>
    public void UpdateMesh()
    {
        image.Enabled = image.Sprite != null;
        if (image.Sprite is not { } sprite)
            return;
        GameObject.Rectangle!.Size = sprite.Size;
        GameObject.Rectangle.Pivot = sprite.Pivot;
    }

    protected override void OnLateUpdate()
    {
        if (!spriteRenderer.IsAlive)
            return;
        if (image.Sprite != spriteRenderer.Sprite)
        {
            image.Sprite = spriteRenderer.Sprite;
            UpdateMesh();
        }
        image.Color = spriteRenderer.Color;

        var source = spriteRenderer.Transform;
        (Transform.Position, Transform.Rotation) = (source.Position, source.Rotation);
        var isPart = source.Parent?.GameObject.GetComponent<SpriteRenderer>() != null;
        Transform.LocalScale = isPart ? source.LocalScale * source.Parent!.LocalScale : source.LocalScale;
    }
}
