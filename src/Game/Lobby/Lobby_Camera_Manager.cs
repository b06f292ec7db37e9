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
        shopView = null!;

    /// <summary>What would stand behind or over a screen beside the avatar.</summary>
    public GameObject[] inTheWay = [];

    /// <summary>Turns the avatar while a screen stands beside him.</summary>
    public Lobby_PreviewDrag previewDrag = null!;

    private Scene_NewLobby _scene = null!;
    private Lobby_CameraRotation cameraRotation = null!;
    private Camera _view = null!;
    private Pose _start;
    private float _way = 1;

    /// <summary>What the screens beside the avatar turn.</summary>
    public Transform Camera_MeshPivot => _scene.Map_Manager.TrUnitSpawnRoot;

    public void Initialize(Scene_NewLobby scene, Lobby_CameraRotation cameraRotation)
    {
        _scene = scene;
        this.cameraRotation = cameraRotation;
        previewDrag.target = Camera_MeshPivot;
        _view = lobbyView;
        Aim();
    }

    /// <summary>Back to the view of the menus.</summary>
    public void Refresh()
    {
        LookFrom(lobbyView);
        _scene.Map_Manager.RefreshSpawnRoot(Seconds);
    }

    // Every frame: a screen that turns has other views, and the drag goes on for a while after the finger has left.
    protected override void OnLateUpdate() => Aim();

    /// <summary>The bag opens or closes.</summary>
    public void OnInventory(bool on) => LookAside(on ? inventoryView : null);

    /// <summary>The player goes to the stall of the shop, or comes back.</summary>
    public void OnShop(bool on) => LookAside(on ? shopView : null);

    /// <summary>The menus come or go.</summary>
    public void OnCapture(bool on) => LookFrom(on ? captureView : lobbyView);

    private void LookAside(Camera? view)
    {
        cameraRotation.IsLock = view != null;
        previewDrag.SetActive(view != null);
        foreach (var hidden in inTheWay)
            hidden.SetActive(view == null);
        if (view == null)
        {
            _scene.Main_Manager.RefreshCanvasGroupFade();
            Refresh();
            return;
        }
        _scene.Main_Manager.RefreshCanvasGroupFade(false);
        _scene.Map_Manager.RefreshCanvasGroupFade(false);
        LookFrom(view, isWatched: view == inventoryView);
    }

    /// <param name="isWatched">The avatar follows the camera with his eyes until it is there.</param>
    private void LookFrom(Camera view, bool isWatched = false)
    {
        if (view == _view)
            return;
        _view = view;
        _start = Pose.Of(camera_Main); // with what the player has dragged, so that nothing jumps
        _way = 0;
        cameraRotation.Refresh();
        _scene.Map_Manager.OnLookAtMainCamera(isWatched);
        this.KillTweens();
        Tween
            .Start(this, static manager => manager._way, static (manager, way) => manager._way = way, 1f, Seconds)
            .Ease(Ease.CubicInOut)
            .OnComplete(() => _scene.Map_Manager.OnLookAtMainCamera(false));
    }

    private void Aim()
    {
        var pose = Pose.Between(_start, Pose.Of(_view), _way);
        var middle = cameraRotation.target.Position;
        var turn = cameraRotation.Turn;
        camera_Main.Transform.Position = middle + Vector3.Transform(pose.Position - middle, turn);
        camera_Main.Transform.Rotation = turn * pose.Rotation;
        camera_Main.FieldOfView = pose.FieldOfView;
        camera_Main.Shift = pose.Shift;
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
