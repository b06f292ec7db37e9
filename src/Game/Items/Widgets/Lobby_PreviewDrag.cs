using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A drag to the side turns a model about its own axis, and so do the keys that look around in a match.</summary>
[Rectangle]
public sealed class Lobby_PreviewDrag : Component, IDraggable
{
    private const float DegreesPerInch = 100;

    public Transform? target;

    protected override void OnUpdate()
    {
        if (MouseLook.KeyDelta.X is not 0 and var pixels && Host.Current.Objects.FindAll<Lobby_PreviewDrag>()[^1] == this)
            Turn(pixels);
    }

    bool IDraggable.OnDragBegin(PointerEvent pointer) => true;

    void IDraggable.OnDrag(PointerEvent pointer) => Turn(pointer.Delta.X);

    void IDraggable.OnDragEnd(PointerEvent pointer) { }

    private void Turn(float pixels)
    {
        if (target.OrNull() is { } model && Host.Current.Display.Dpi is > 0 and var dpi)
            model.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(-DegreesPerInch * pixels / dpi));
    }
}
