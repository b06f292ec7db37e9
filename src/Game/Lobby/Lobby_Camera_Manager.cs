using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Leads the lobby's camera from one view to the next: the menus look at the whole avatar, a bag that covers half of the screen needs the
/// avatar beside it, and without menus one comes closer. What the player drags comes on top.
/// </summary>
public sealed class Lobby_Camera_Manager : Component
{
    private const float SecondsOfMove = 0.3f;

    // Shares of the way to the avatar. Who stands nearer fades between the first two, before getting into the picture; things nearer than
    // the last are cut away. It leaves all the ground that one sees.
    private const float ShareOfSolid = 0.9f,
        ShareOfGone = 0.75f,
        ShareOfNothing = 0.5f;

    private const float MinNear = 0.1f;

    /// <summary>In blocks: so high a hat fits into the usual picture. The feet are that part of it below its middle.</summary>
    private const float HatInPicture = 0.45f,
        ShareBelowMiddle = 0.38f;

    public Camera camera_Main = null!;

    /// <summary>Cameras that are switched off: they only say where to look from.</summary>
    public Camera lobbyView = null!,
        captureView = null!,
        inventoryView = null!,
        shopView = null!;

    /// <summary>What would stand behind or over a screen beside the avatar.</summary>
    public GameObject[] inTheWay = [];

    /// <summary>Turns the avatar while a screen stands beside it.</summary>
    public Lobby_PreviewDrag previewDrag = null!;

    /// <summary>The views that open screens have asked for; the newest holds.</summary>
    private readonly List<Camera> _asides = [];

    /// <summary>Who stands about on the square, and what they wear.</summary>
    private BlockFigure[] _others = [];

    private Scene_NewLobby _scene = null!;
    private Lobby_CameraRotation cameraRotation = null!;
    private Camera _view = null!;
    private Pose _start;
    private float _way = 1,
        _roomForHat;
    private bool _isInBag,
        _isInShop;

    /// <summary>The size of the window in which the open bag has marked the avatar's place.</summary>
    private Size? _bagSize;

    /// <summary>A screen stands beside the avatar or the shopkeeper.</summary>
    public bool IsAside => _asides.Count > 0;

    /// <summary>What the screens beside the avatar turn.</summary>
    public Transform Camera_MeshPivot => _scene.Map_Manager.TrUnitSpawnRoot;

    public void Initialize(Scene_NewLobby scene, Lobby_CameraRotation cameraRotation)
    {
        _scene = scene;
        this.cameraRotation = cameraRotation;
        previewDrag.target = Camera_MeshPivot;
        _others = [.. inTheWay.SelectMany(static thing => thing.GetComponentsInChildren<BlockFigure>(includeInactive: true))];
        _view = lobbyView;
        Aim();
    }

    /// <summary>Back to the view of the menus.</summary>
    public void Refresh()
    {
        ResetOrbit();
        _scene.Map_Manager.OnLookAtMainCamera(false);
        MovePos(lobbyView, SecondsOfMove);
        _scene.Map_Manager.RefreshSpawnRoot(SecondsOfMove);
    }

    // Every frame: a screen that turns has other views, and the drag goes on for a while after the finger has left.
    protected override void OnLateUpdate() => Aim();

    /// <summary>The bag opens or closes. The avatar goes where the bag has left room.</summary>
    public void OnInventory(bool on)
    {
        _bagSize = on && Popup_Inventory_New.modelPosition != Vector3.Zero ? Host.Current.Display.Size : null;
        LookAside(inventoryView, on, ref _isInBag);
    }

    /// <summary>The player goes to the stall of the shop, or comes back.</summary>
    public void OnShop(bool on) => LookAside(shopView, on, ref _isInShop);

    /// <summary>One more screen stands beside the avatar, or one less.</summary>
    public void MakeRoom(bool on) => LookAside(inventoryView, on);

    /// <summary>The menus come or go. The view stays as far around the avatar as the player has led it.</summary>
    public void OnCapture(bool on)
    {
        _roomForHat = Math.Max(0, (_scene.Map_Manager.Skin?.HatHeight ?? 0) - HatInPicture);
        MovePos(on ? captureView : lobbyView, SecondsOfMove);
    }

    /// <summary>Leads the camera from where it is to one of the views.</summary>
    /// <param name="callback">Runs when it is there, unless another move has begun.</param>
    public void MovePos(Camera view, float duration, Action? callback = null)
    {
        _start = Unturned();
        _view = view;
        _way = 0;
        this.KillTweens();
        Tween
            .Start(this, static manager => manager._way, static (manager, way) => manager._way = way, 1f, duration)
            .Ease(Ease.CubicInOut)
            .OnComplete(() => callback?.Invoke());
    }

    private void LookAside(Camera view, bool on, ref bool isOn)
    {
        if (isOn == on)
            return;
        isOn = on;
        LookAside(view, on);
    }

    private void LookAside(Camera view, bool on)
    {
        if (on)
            _asides.Add(view);
        else if (_asides.LastIndexOf(view) is >= 0 and var last)
            _asides.RemoveAt(last);
        cameraRotation.IsLock = IsAside;
        previewDrag.SetActive(IsAside);
        foreach (var hidden in inTheWay)
            hidden.SetActive(!IsAside);
        _scene.Main_Manager.RefreshCanvasGroupFade();
        if (!IsAside)
        {
            Refresh();
            return;
        }
        _scene.Map_Manager.RefreshCanvasGroupFade(false);
        ResetOrbit();
        _scene.Map_Manager.OnLookAtMainCamera(_asides[^1] == inventoryView);
        MovePos(_asides[^1], SecondsOfMove, () => _scene.Map_Manager.OnLookAtMainCamera(false));
    }

    /// <summary>The next move begins with what the player has dragged, so that nothing jumps.</summary>
    private void ResetOrbit()
    {
        _start = Pose.Of(camera_Main);
        _way = 0;
        _scene.Map_Manager.RefreshCamera();
    }

    /// <summary>Where the camera would be without the player's drag.</summary>
    private Pose Unturned() => Pose.Between(_start, Goal(), _way);

    private void Aim()
    {
        var pose = Unturned();
        var middle = cameraRotation.target.Position;
        var turn = cameraRotation.Turn;
        camera_Main.Transform.Position = middle + Vector3.Transform(pose.Position - middle, turn);
        camera_Main.Transform.Rotation = turn * pose.Rotation;
        camera_Main.FieldOfView = pose.FieldOfView;
        camera_Main.Shift = pose.Shift;
        ClearWay(middle);
    }

    /// <summary>A drag leads the camera behind the others on the square, a lamp or a whole stall, which would hide the avatar.</summary>
    private void ClearWay(Vector3 avatar)
    {
        var eye = camera_Main.Transform;
        var depth = Vector3.Dot(avatar - eye.Position, eye.Forward);
        camera_Main.Near = Math.Max(MinNear, depth * ShareOfNothing);
        foreach (var other in _others)
        {
            var share = Vector3.Dot(other.Transform.Position - eye.Position, eye.Forward) / depth;
            other.Alpha = Math.Clamp((share - ShareOfGone) / (ShareOfSolid - ShareOfGone), 0, 1);
        }
    }

    private Pose Goal()
    {
        var goal = Pose.Of(_view);
        if (_view == captureView)
            return WithRoomForHat(goal);
        if (_view != inventoryView || _bagSize is not { Width: > 0 } size || size != Host.Current.Display.Size)
            return goal;
        return goal with { Shift = goal.Shift with { X = Popup_Inventory_New.modelPosition.X / size.Width - 0.5f } };
    }

    /// <summary>The picture widens at its upper edge; the feet stay where they are, above the buttons.</summary>
    private Pose WithRoomForHat(Pose pose)
    {
        var distance = Vector3.Distance(pose.Position, _scene.Map_Manager.TrUnitSpawnRoot.Position);
        var slope = MathF.Tan(pose.FieldOfView * MathF.PI / 360);
        var wider = slope + _roomForHat / 2 / distance;
        return pose with
        {
            FieldOfView = MathF.Atan(wider) * 360 / MathF.PI,
            Shift = pose.Shift - new Vector2(0, ShareBelowMiddle * (1 - slope / wider)),
        };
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
