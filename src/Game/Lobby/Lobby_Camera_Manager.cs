using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Leads the lobby's camera from one view to the next: the menus look at the whole avatar, a bag that covers half of the screen needs him
/// beside it, and without menus one comes closer. What the player drags comes on top.
/// </summary>
public sealed class Lobby_Camera_Manager : Component
{
    private const float Seconds = 0.3f;

    public Camera camera_Main = null!;

    /// <summary>Cameras that are switched off: they only say where to look from.</summary>
    public Camera lobbyView = null!,
        captureView = null!,
        inventoryView = null!,
        shopView = null!,
        fittingView = null!;

    /// <summary>What would stand behind or over a screen beside the avatar.</summary>
    public GameObject[] inTheWay = [];

    /// <summary>What the player turns the avatar and raises the camera with.</summary>
    public Lobby_CameraRotation cameraDrag = null!;

    private Camera _view = null!;
    private Pose _start,
        _shown;
    private float _way = 1;

    protected override void OnCreate()
    {
        _view = lobbyView;
        Aim();
    }

    // Every frame: a screen that turns has other views, and the drag goes on for a while after the finger has left.
    protected override void OnLateUpdate() => Aim();

    /// <summary>The bag opens or closes.</summary>
    public void OnInventory(bool on) => LookAside(on ? inventoryView : null);

    /// <summary>The player goes to the stall of the shop, or comes back.</summary>
    public void OnShop(bool on) => LookAside(on ? shopView : null);

    /// <summary>The avatar tries something on in the shop.</summary>
    public void OnFitting() => LookAside(fittingView);

    /// <summary>The menus come or go.</summary>
    public void OnCapture(bool on) => LookFrom(on ? captureView : lobbyView);

    private void LookAside(Camera? view)
    {
        cameraDrag.IsLock = view != null;
        foreach (var hidden in inTheWay)
            hidden.SetActive(view == null);
        if (view != null)
            Scene_NewLobby.instance?.Main_Manager.RefreshCanvasGroupFade(false);
        else
            Scene_NewLobby.instance?.Main_Manager.RefreshCanvasGroupFade();
        LookFrom(view ?? lobbyView);
    }

    private void LookFrom(Camera view)
    {
        if (view == _view)
            return;
        (_view, _start, _way) = (view, _shown, 0);
        cameraDrag.Refresh();
        this.KillTweens();
        Tween.Start(this, static manager => manager._way, static (manager, way) => manager._way = way, 1f, Seconds).Ease(Ease.CubicInOut);
    }

    private void Aim()
    {
        _shown = Pose.Between(_start, Pose.Of(_view), _way);
        var (middle, raised) = cameraDrag.GetRaise();
        camera_Main.Transform.Position = middle + Vector3.Transform(_shown.Position - middle, raised);
        camera_Main.Transform.Rotation = raised * _shown.Rotation;
        (camera_Main.FieldOfView, camera_Main.Shift) = (_shown.FieldOfView, _shown.Shift);
    }

    private readonly record struct Pose(Vector3 Position, Quaternion Rotation, float FieldOfView, Vector2 Shift)
    {
        public static Pose Of(Camera view) => new(view.Transform.Position, view.Transform.Rotation, view.FieldOfView, view.Shift);

        public static Pose Between(in Pose from, in Pose to, float way) =>
            way >= 1
                ? to
                : new Pose(
                    Vector3.Lerp(from.Position, to.Position, way),
                    Quaternion.Slerp(from.Rotation, to.Rotation, way),
                    float.Lerp(from.FieldOfView, to.FieldOfView, way),
                    Vector2.Lerp(from.Shift, to.Shift, way)
                );
    }
}
