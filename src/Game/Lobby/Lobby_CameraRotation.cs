using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The free part of the screen. A drag leads the view around the avatar, and so do the keys that look around in a match; a quick swipe, or a click on the avatar, puts the menus away.
/// </summary>
[Rectangle]
public sealed class Lobby_CameraRotation : Component, IDraggable, IClickable
{
    private const float MinTurn = 0.01f,
        AvatarRadius = 1,
        FullTurn = 360;

    // Degrees
    public float angleMinY = 0,
        angleMaxY = 15;

    /// <summary>The share of the way that the view catches up in a frame.</summary>
    public float lerpSpeed = 0.1f;

    /// <summary>Degrees for each inch of a drag.</summary>
    public float moveSpeed = 20;

    /// <summary>Pixels in the last frame of a drag, above which it was a swipe.</summary>
    public float changeCaptureUI = 150;

    /// <summary>What turns: the point in the avatar's middle that the camera goes around.</summary>
    public Transform target = null!;

    /// <summary>While a screen stands beside the avatar, the view stays.</summary>
    [RuntimeState]
    public bool IsLock;

    private float angleX,
        angleY,
        currentAngleX,
        currentAngleY;

    /// <summary>The view has not caught up with the drag yet.</summary>
    public bool CanRotating => MathF.Abs(angleX - currentAngleX) > MinTurn || MathF.Abs(angleY - currentAngleY) > MinTurn;

    /// <summary>How far the view is turned from where it rests.</summary>
    internal Quaternion Turn => target.Rotation * Quaternion.Inverse(target.Parent?.Rotation ?? Quaternion.Identity);

    /// <summary>Back to how it was before any drag.</summary>
    public void Refresh()
    {
        angleX = angleY = currentAngleX = currentAngleY = 0;
        target.LocalRotation = Quaternion.Identity;
    }

    /// <summary>The degrees for a drag of so many pixels.</summary>
    public float GetRotation(float baseValue) => Host.Current.Display.Dpi is > 0 and var dpi ? baseValue / dpi * moveSpeed % FullTurn : 0;

    public static void ShowCaptureScreen() => Scene_NewLobby.instance?.ChangeMainOrCapture(false);

    protected override void OnUpdate()
    {
        if (MouseLook.KeyDelta is var pixels && pixels != default && !IsLock && DialogKeys.Get().Top == null)
            Push(GetRotation(pixels.X), GetRotation(-pixels.Y));
        if (!CanRotating)
            return;
        var step = Math.Clamp(lerpSpeed, 0, 1);
        currentAngleX += (angleX - currentAngleX) * step;
        currentAngleY += (angleY - currentAngleY) * step;
        target.LocalEuler = new Vector3(currentAngleY, currentAngleX, 0);
    }

    void IClickable.OnPointerClick(PointerEvent pointer)
    {
        if (!IsLock && IsOnAvatar(pointer.Position))
            ShowCaptureScreen();
    }

    bool IDraggable.OnDragBegin(PointerEvent pointer)
    {
        if (IsLock)
            return false;
        (angleX, angleY) = (currentAngleX, currentAngleY);
        return true;
    }

    void IDraggable.OnDrag(PointerEvent pointer)
    {
        if (!IsLock)
            Push(GetRotation(pointer.Delta.X), GetRotation(-pointer.Delta.Y));
    }

    void IDraggable.OnDragEnd(PointerEvent pointer)
    {
        if (IsLock)
            return;
        if (MathF.Abs(pointer.Delta.X) > changeCaptureUI)
            ShowCaptureScreen();
        Push(pointer.Delta.X % FullTurn, -pointer.Delta.Y % FullTurn); // a last flick: pixels count as degrees
    }

    private void Push(float yaw, float pitch)
    {
        angleX += yaw;
        angleY = Math.Clamp(angleY + pitch, angleMinY, angleMaxY);
    }

    private bool IsOnAvatar(Vector2 pixel)
    {
        if (Camera.Main is not { } camera)
            return false;
        var ray = camera.ScreenToRay(pixel);
        return Vector3.Cross(ray.Direction, target.Position - ray.Origin).Length() < AvatarRadius;
    }
}
