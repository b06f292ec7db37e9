using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A drag to the side turns a model about its own axis.</summary>
[Rectangle]
public sealed class Lobby_PreviewDrag : Component, IDraggable
{
    private const float DegreesPerInch = 100;

    public Transform? target;

    bool IDraggable.OnDragBegin(PointerEvent pointer) => true;

    void IDraggable.OnDrag(PointerEvent pointer)
    {
        if (target.OrNull() is { } model && Host.Current.Display.Dpi is > 0 and var dpi)
            model.LocalRotation *= Quaternion.CreateFromAxisAngle(
                Vector3.UnitY,
                float.DegreesToRadians(-DegreesPerInch * pointer.Delta.X / dpi)
            );
    }

    void IDraggable.OnDragEnd(PointerEvent pointer) { }
}
