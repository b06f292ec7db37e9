using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Where a room is played. Its map is a scene of its own, which comes and goes beside this one; here are the units in it, the camera that
/// follows the player, and all that is seen and pressed over the world.
/// </summary>
public sealed partial class Scene_Game : Scene_Base, IMatchScene
{
    /// <summary>Popups go here, above the controls, and those of the system above them.</summary>
    public RectTransform popupLayer = null!,
        systemLayer = null!;

    /// <summary>Whoever holds Tab for longer does not want the scores to stay.</summary>
    private const double SecondsOfTap = 0.25;

    private Room? _room;

    /// <summary>When Tab brought up the scores, until it is let go.</summary>
    private double? _glancesSince;

    /// <summary>None while another scene runs.</summary>
    public static Scene_Game? Get() => GameManager.Get().scene.OrNull() as Scene_Game;

    IMatchRoom IMatchScene.room => room;

    /// <summary>The player's room. It stays here when the player has left it, until the next scene comes.</summary>
    public Room room => _room ??= Room.Get() ?? throw new InvalidOperationException("A match needs a room.");

    public bool isPointerOnUI => IsPointerOnUI(-1) || Host.Current.Interface.ObjectAt(Inputs.MousePosition) != null;

    public override bool isMatch => true;

    /// <summary>False once the player has left the room, or joined another one.</summary>
    private bool isInRoom => _room != null && Room.Get() == _room;

    protected override void OnCreate()
    {
        PopupRoot = popupLayer;
        SystemRoot = systemLayer;
        base.OnCreate();
        btCommunity.SetActive(Popup_Community.IsOffered);
        Units.Match.Scene = this;
        EdgeClient.Get().ResetPauseData();
        _room = Room.Get();
        if (_room == null)
            return;
        panelTown.Prepare();
        PreparePVE();
        cameras.RefreshTopView(room);
    }

    protected override void OnStart()
    {
        if (!isInRoom || WorldClient.Get().isClosed)
        {
            GoScene(Scenes.Login);
            return;
        }
        GameManager.Get().StopMusic(fadeOut: 0);
        base.OnStart(); // the packets that were held since the join: among them is the field
        PlatformManager.ShowAD(false);
        WorldClient.Get().unitMoveListener += HandleUnitMove;
        EdgeClient.Get().unitMoveListener += HandleUnitMove;
        InitMap();
        Refresh();
        panelController.SetKeySettings();
        panelTimer.Begin(room);
        Popup_Dead.canRespawn = false;
        Popup_Dead.requiredItemCnt = 0;
        sidePanels.ShowFirst(room);
        Run(WaitForField());
        GameManager.Get().DispatchEvent(GameEventType.GAME_INITIALIZED);
    }

    protected override void OnUpdate()
    {
        if (!isInRoom)
            return;
        if (!bScreenShotMode)
            DpadController.UpdateAll();
        else if (IsPrimaryPressed())
            ScreenShotMode_Off();
        room.Update(Time.Delta);
        panelController.RefreshWeapon();
        HandleTab();
    }

    /// <summary>A player who looks elsewhere should find the match as it was left.</summary>
    protected override void OnApplicationPause(bool paused)
    {
        if (isInRoom)
            OnClickToPauseButton();
        base.OnApplicationPause(paused);
    }

    protected override void OnEscapePressed()
    {
        var isUncovered = DialogKeys.Get().Top == null;
        if (isInRoom && canWatchSelf && isUncovered)
            OnWatchSelf();
        else if (MyBuilder.IsPlacing && !bScreenShotMode && isUncovered)
            panelBuilding.PutFurnitureAway();
        else if (Builder.rangeFrom != null && !bScreenShotMode && isUncovered)
            myPlayerUnit?.GetComponent<Builder>()?.DropRange();
        else
            base.OnEscapePressed();
    }

    protected override void OnReturnPressed()
    {
        if (isInRoom && !Ingameguide.IsDue)
            panelChat.HandleReturn();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        WorldClient.Get().unitMoveListener -= HandleUnitMove;
        EdgeClient.Get().unitMoveListener -= HandleUnitMove;
        Host.Current.Interface.Focus.FollowsTab = true;
        FPSRayActive.ForgetHits();
    }

    public override bool OnBackPressed()
    {
        if (bScreenShotMode)
            ScreenShotMode_Off();
        else if (base.OnBackPressed())
            return true;
        else if (room is { isPVEMode: true, isPlaying: true })
            OnClickToPauseButton();
        else
            GameManager.Get().ShowPopup<Popup_MatchMenu>();
        return true;
    }

    private static bool IsPrimaryPressed()
    {
        for (var i = 0; i < Inputs.Touches.Count; i++)
            if (Inputs.Touches[i].Phase == TouchPhase.Began)
                return true;
        return Host.Current.Input.IsPressed(MouseButton.Left);
    }

    /// <summary>Tab shows the scores and puts them away; to hold it is to glance at them. Only in a dialog does it go from button to button.</summary>
    private void HandleTab()
    {
        Host.Current.Interface.Focus.FollowsTab = !PlayerControls.HasKeys && !_scoreboard.IsAlive();
        var isGlanceOver = _glancesSince is { } since && !Inputs.IsHeld(Key.Tab) && Time.UnscaledNow > since + SecondsOfTap;
        if (!Inputs.IsHeld(Key.Tab))
            _glancesSince = null;
        if (!Inputs.IsPressed(Key.Tab) && !isGlanceOver)
            return;
        if (_scoreboard.IsAlive())
        {
            _scoreboard.Hide(null);
            _scoreboard = null;
        }
        else if (!isGlanceOver && PlayerControls.HasKeys && panelGameUI.ActiveInHierarchy)
        {
            _glancesSince = Time.UnscaledNow;
            OnScoreboard();
        }
    }
}
