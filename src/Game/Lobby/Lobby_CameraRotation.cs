using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The free part of the screen. A drag to the side turns the avatar, one downwards lets the camera look from higher up, and a quick swipe
/// or a tap on him puts the menus away.
/// </summary>
[Rectangle]
public sealed class Lobby_CameraRotation : Component, IDraggable, IClickable
{
    private const float Still = 0.01f,
        AvatarRadius = 1;

    // Degrees
    public float angleMinY = 0,
        angleMaxY = 15;

    /// <summary>How quickly the view follows the finger: the share of the way that is left after a second is e to the minus this.</summary>
    public float lerpSpeed = 6.3f;

    /// <summary>Degrees for each inch of a drag.</summary>
    public float moveSpeed = 60;

    /// <summary>Pixels in the last frame of a drag, above which it was a swipe.</summary>
    public float changeCaptureUI = 150;

    /// <summary>What turns.</summary>
    public Transform target = null!;

    private float _rest,
        _angleX,
        _angleY,
        _currentAngleX,
        _currentAngleY;

    /// <summary>While a screen stands beside the avatar, a drag only turns him.</summary>
    [RuntimeState]
    public bool IsLock;

    protected override void OnCreate() => _rest = target.LocalEuler.Y;

    protected override void OnUpdate()
    {
        if (MathF.Abs(_angleX - _currentAngleX) <= Still && MathF.Abs(_angleY - _currentAngleY) <= Still)
            return;
        var step = 1 - MathF.Exp(-lerpSpeed * Time.Delta);
        _currentAngleX += (_angleX - _currentAngleX) * step;
        _currentAngleY += (_angleY - _currentAngleY) * step;
        target.LocalEuler = new Vector3(0, _rest + _currentAngleX, 0);
    }

    /// <summary>Back to how it was before any drag.</summary>
    public void Refresh() => (_angleX, _angleY) = (0, 0);

    /// <summary>How far the camera is turned about the avatar, and the point that it is turned about.</summary>
    internal (Vector3 Middle, Quaternion Turn) GetRaise()
    {
        var middle = target.Position + Vector3.UnitY;
        return (middle, Quaternion.CreateFromAxisAngle(-Vector3.UnitX, _currentAngleY * MathF.PI / 180));
    }

    void IClickable.OnPointerClick(PointerEvent pointer)
    {
        if (!IsLock && IsOnAvatar(pointer.Position))
            Scene_NewLobby.instance?.ChangeMainOrCapture(false);
    }

    bool IDraggable.OnDragBegin(PointerEvent pointer)
    {
        (_angleX, _angleY) = (_currentAngleX, _currentAngleY);
        return true;
    }

    void IDraggable.OnDrag(PointerEvent pointer)
    {
        if (Host.Current.Display.Dpi is not (> 0 and var dpi))
            return;
        var moved = pointer.Delta / dpi * moveSpeed;
        _angleX -= moved.X;
        if (!IsLock)
            _angleY = Math.Clamp(_angleY - moved.Y, angleMinY, angleMaxY);
    }

    void IDraggable.OnDragEnd(PointerEvent pointer)
    {
        if (!IsLock && MathF.Abs(pointer.Delta.X) > changeCaptureUI)
            Scene_NewLobby.instance?.ChangeMainOrCapture(false);
        _angleX -= pointer.Delta.X; // a last push, which fades out
    }

    private bool IsOnAvatar(Vector2 pixel)
    {
        if (Camera.Main is not { } camera)
            return false;
        var ray = camera.ScreenToRay(pixel);
        return Vector3.Cross(ray.Direction, target.Position + Vector3.UnitY - ray.Origin).Length() < AvatarRadius;
    }
}
