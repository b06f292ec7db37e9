using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Where a player-made game runs. Its scripts have a layer of the interface for themselves. If its server sends a field, that is a world of
/// blocks to run about in; without one the game is what its scripts show.
/// </summary>
public partial class Scene_World : Scene_Base
{
    private const int FrameRate = 60;

    /// <summary>Hands the way home to the next scene while this one loads itself again.</summary>
    private static readonly HostLocal<(string Address, int Port)?> HomeOverReload = new();

    /// <summary>Popups go here, above all that belongs to the game, and those of the system above them.</summary>
    public RectTransform popupLayer = null!,
        systemLayer = null!;

    /// <summary>What scripts show lies here.</summary>
    public RectTransform scriptRoot = null!;

    /// <summary>Their alerts: above the game, but below the button that leaves it.</summary>
    public RectTransform scriptAlertLayer = null!;

    /// <summary>The controls of the block world, and what else only makes sense there.</summary>
    public GameObject panelWorld = null!;

    public Panel_WorldGameTop panelTop = null!;
    public Panel_Items_Bag panelBag = null!;
    public WorldTerrain terrain = null!;

    /// <summary>The backdrop before the field and behind it.</summary>
    public Transform nearShore = null!,
        farShore = null!;

    public Camera tpsCamera = null!;
    public bl_LocalOrbitCamera orbit = null!;
    public DpadController leftController = null!,
        btJump = null!;

    /// <summary>The server of the lobby. The game has one of its own.</summary>
    private (string Address, int Port) _home;

    private PlayerControls _controls = null!;
    private int _usualFrameRate = Host.Current.TargetFrameRate;
    private bool _isLeaving,
        _isReloading,
        _wasReloaded;

    /// <summary>None while another scene runs.</summary>
    public static Scene_World? Get() => GameManager.Get().scene.OrNull() as Scene_World;

    /// <summary>A game without a block world is played with what it puts on the screen.</summary>
    public override bool hasMenuKeys => !panelWorld.ActiveSelf;

    /// <summary>Where the player wants to go, right and forward.</summary>
    internal Vector2 Push => txtChatInput.IsEditing ? default : _controls.Direction;

    internal bool IsJumpHeld => !txtChatInput.IsEditing && _controls.IsHeld(PadKey.Jump);

    protected override void OnCreate()
    {
        PopupRoot = popupLayer;
        SystemRoot = systemLayer;
        _wasReloaded = HomeOverReload.Value != null;
        _home = HomeOverReload.Value ?? (WorldClient.Get().address, WorldClient.Get().port);
        HomeOverReload.Value = null;
        base.OnCreate();
        _controls = new PlayerControls(key =>
            key switch
            {
                PadKey.Move => leftController,
                PadKey.Jump => btJump,
                _ => null,
            }
        );
        foreach (
            var hidden in (GameObject[])
                [panelWorld, myPlayerUnit.GameObject, panelHarvestTime, txtChatInput.GameObject, panelEmoticons.GameObject]
        )
            hidden.SetActive(false);
        WorldClient.Get().unitMoveListener += HandleUnitMove;
        EdgeClient.Get().unitMoveListener += HandleUnitMove;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _usualFrameRate = Host.Current.TargetFrameRate;
        Host.Current.TargetFrameRate = FrameRate;
        GameManager.Get().ShowLoading_F();
        AssetBundleManager
            .Get()
            .DownloadAll(null, (isThere, _, error) =>
            {
                if (isThere)
                    AssetBundleManager
                        .Get()
                        .LoadAll((isLoaded, _, reason) => Begin(isLoaded, "AssetBundleManager load failed.\n" + reason));
                else
                    Begin(false, "AssetBundleManager download failed.\n" + error);
            });
    }

    public override void Refresh() => panelTop.Refresh();

    protected override void OnUpdate()
    {
        DpadController.UpdateAll();
        MyPlayingGame.Get()?.Update();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        MyPlayingGame.Get()?.scriptManager.WatchStage();
    }

    protected override void OnReturnPressed() => OpenChatByKey();

    protected override void OnDestroy()
    {
        base.OnDestroy();
        WorldClient.Get().unitMoveListener -= HandleUnitMove;
        EdgeClient.Get().unitMoveListener -= HandleUnitMove;
        if (!_isReloading)
            EndGame();
        Host.Current.TargetFrameRate = _usualFrameRate;
    }

    public override bool OnBackPressed()
    {
        if (!base.OnBackPressed())
            OnMenu();
        return true;
    }

    public void OnBag()
    {
        GameManager.Get().Play_Sub();
        panelBag.Toggle();
    }

    /// <summary>Asks whether to leave the game.</summary>
    public void OnMenu()
    {
        GameManager.Get().Play_Open();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Games_Leave"), answer =>
            {
                if (answer == 1)
                    GoHome();
            });
    }

    /// <summary>From behind the player's unit, or through its eyes: the same way as before.</summary>
    public void OnChangeCamera()
    {
        GameManager.Get().Play_Sub();
        if (myPlayerUnit.cameraType == WorldCameraType.TPS_CAMERA)
        {
            myPlayerUnit.cameraType = WorldCameraType.FPS_CAMERA;
            myPlayerUnit.Transform.LocalRotation = Rotation.FromEuler(0, orbit.rotationYAxis, 0);
        }
        else
        {
            myPlayerUnit.cameraType = WorldCameraType.TPS_CAMERA;
            orbit.SetView(myPlayerUnit.Transform.LocalEuler.Y, orbit.rotationXAxis);
        }
        myPlayerUnit.RefreshCamera();
    }

    /// <summary>Signed in on both servers: at the game's own, or at home again.</summary>
    protected override void SetEtc()
    {
        if (_isLeaving)
            GoScene(Scenes.Lobby);
    }

    private void GoHome()
    {
        EndGame();
        GameManager.Get().DestroyRoom();
        _isLeaving = true;
        ShowLoading();
        WorldClient.Get().Connect(_home.Address, _home.Port);
    }

    private static void EndGame()
    {
        GameManager.Get().myGame?.Destroy();
        GameManager.Get().myGame = null;
    }

    /// <summary>The alert lies below the menu button: a player who does not want to wait for the server can go home at any time.</summary>
    private void TellLoss(string reason, Action goOn)
    {
        CloseConnections();
        HideLoading();
        GameManager
            .Get()
            .AlertThen(
                LocalizerUtility.L(reason),
                () =>
                {
                    if (IsAlive && !_isLeaving && !_isReloading)
                        goOn();
                },
                scriptAlertLayer
            );
    }

    private void Reload()
    {
        _isReloading = true;
        HomeOverReload.Value = _home;
        GameManager.Get().DestroyRoom();
        GoScene(Scenes.World, forced: true);
    }

    private void Begin(bool isReady, string fault)
    {
        HideLoading();
        if (!isReady)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, fault.TrimEnd());
        else if (MyPlayingGame.Get() is { } game)
            Run(game);
        else if (Config.fixHost is { } server && server.Contains(':'))
            WorldClient.Get().Connect(server, WorldClient.Get().address);
    }

    private void Run(MyPlayingGame game)
    {
        try
        {
            game.Run(this);
        }
        catch (FormatException exception)
        {
            Log.Warning($"The game cannot begin: {exception.Message}"); // for its maker
            GameManager.Get().AlertThen(LocalizerUtility.L("Games_NoServer"), GoHome);
        }
    }
}
