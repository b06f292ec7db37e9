using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Turns a previewed model about its own vertical axis while the player drags over this area.</summary>
[Rectangle]
public class Lobby_PreviewDrag : Component, IDraggable
{
    private const float DegreesPerInch = 100;

    /// <summary>Set by the screen that shows the model.</summary>
    public Transform? target;

    public virtual bool OnDragBegin(PointerEvent pointer) => true;

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (target.IsAlive() && Host.Current.Display.Dpi is > 0 and var dpi)
            target.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(-DegreesPerInch * pointer.Delta.X / dpi));
    }

    public virtual void OnDragEnd(PointerEvent pointer) { }
}
