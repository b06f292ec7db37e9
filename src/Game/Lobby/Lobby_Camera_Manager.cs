using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Leads the lobby's camera from one view to the next: the menus look at the whole avatar, a bag that covers half of the screen needs him
/// beside it. What the player drags comes on top.
/// </summary>
public sealed class Lobby_Camera_Manager : Component
{
    private const float Seconds = 0.3f;

    public Camera camera_Main = null!;
    public Lobby_View lobbyView = null!, inventoryView = null!;

    /// <summary>What the player turns the avatar and raises the camera with.</summary>
    public Lobby_CameraRotation cameraDrag = null!;

    private Lobby_View _from = null!, _to = null!;
    private float _way = 1;

    protected override void OnCreate()
    {
        _from = _to = lobbyView;
        Aim();
    }

    // Every frame: a screen that turns has other views, and the drag goes on for a while after the finger has left.
    protected override void OnLateUpdate() => Aim();

    /// <summary>The bag opens or closes.</summary>
    public void OnInventory(bool on)
    {
        cameraDrag.IsLock = on;
        cameraDrag.Refresh();
        if (Scene_NewLobby.instance is { } scene)
        {
            if (on) scene.Main_Manager.RefreshCanvasGroupFade(false);
            else scene.Main_Manager.RefreshCanvasGroupFade();
        }
        LookFrom(on ? inventoryView : lobbyView);
    }

    private void LookFrom(Lobby_View view)
    {
        (_from, _to, _way) = (_to, view, 0);
        Host.Current.Tweens.Kill(this);
        Tween.Start(this, static manager => manager._way, static (manager, way) => manager._way = way, 1f, Seconds).Ease(Ease.CubicInOut);
    }

    private void Aim()
    {
        var (from, to) = (_from.Transform, _to.Transform);
        var position = Vector3.Lerp(from.Position, to.Position, _way);
        var rotation = Quaternion.Slerp(from.Rotation, to.Rotation, _way);
        var (middle, raised) = cameraDrag.GetRaise();
        camera_Main.Transform.Position = middle + Vector3.Transform(position - middle, raised);
        camera_Main.Transform.Rotation = raised * rotation;
        camera_Main.FieldOfView = float.Lerp(_from.FieldOfView, _to.FieldOfView, _way);
        camera_Main.Shift = Vector2.Lerp(_from.Shift, _to.Shift, _way);
    }
}
