using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// How far the match is. The server decides it; here things begin and end with it.
public sealed partial class Room
{
    private const float SecondsBetweenMatches = 15;

    /// <summary>The sound of the last seconds begins a second before them.</summary>
    private const float SecondsLeftAtSound = 6;

    private const int MinutesBetweenTownReports = 5;

    private float _secondTimer;
    private float _5minTimer;

    public abstract class State : RoomState;

    public int state { get; private set; } = State.DESTROYED;

    /// <summary>Seconds left in this state, -1 when nothing counts them.</summary>
    public float timer { get; private set; }

    public bool isIdle => state == State.IDLE;
    public bool isPlaying => state == State.PLAYING;

    /// <summary>A match has been played since the player came.</summary>
    public bool hasPlayed { get; private set; }

    public bool isStarted => state is >= State.PLAYING and <= State.WILL_ENDED;

    /// <summary>Nothing that a player does counts any more.</summary>
    public bool isDecided => state is State.WILL_ENDED or State.ENDED;

    /// <summary>The player builds this map and is not trying it out.</summary>
    public bool isBuilding => mode == RoomMode.CUSTOM && isIdle && !troom.playMode;

    public void Update(float dt)
    {
        if (timer >= 0)
        {
            if (isPlaying && !isJumpMode && timer >= SecondsLeftAtSound && timer - dt < SecondsLeftAtSound)
                GameManager.Get().PlayFX("timer_5");
            timer = timer - dt < 0 ? -1 : timer - dt;
        }
        modeManager.Update(dt);
        _secondTimer += dt;
        if (_secondTimer >= 1)
        {
            _secondTimer = 0;
            UpdateSecond(1);
        }
        if (observing && observeUnit == null)
            RefreshObserving();
    }

    public void UpdateSecond(float dt)
    {
        _5minTimer += dt;
        if (_5minTimer < MinutesBetweenTownReports * 60)
            return;
        _5minTimer = 0;
        if (mode == RoomMode.TOWN)
            MyPlayer.Get()?.SendIncreaseAchievementByTag(Tag.ACH_IN_TOWN, MinutesBetweenTownReports, 0);
    }

    public void HandleStateChanged(int state)
    {
        if (state == this.state)
            return;
        this.state = state;
        observing = false; // until the player's record says so again
        modeManager.HandleStateChanged(state);
        if (state == State.PLAYING)
            foreach (var choice in Host.Current.Objects.FindAll<Popup_SelectSkill>().Where(static choice => choice.canvasGroup.Alpha > 0))
                choice.OnOK(); // who saw it and chose no faster takes what is marked: behind the choice nobody can run away
        EnterState();
    }

    /// <summary>Opened during the countdown.</summary>
    private static bool IsMenuOpen => Host.Current.Objects.FindFirst<Popup_MatchMenu>() != null;

    private void EnterState()
    {
        hasPlayed |= isPlaying;
        var scene = Get() == this ? Scene_Game.Get() : null; // while it is joined, the scene belongs to the room before it
        switch (state)
        {
            case State.IDLE:
                scene?.myPlayerUnit?.ClearAllCooltimes();
                Popup_GameResult.Open?.SetTimer(WorldClient.Get().serverTime + SecondsBetweenMatches);
                if (Popup_GameResult.Open == null)
                    scene?.Run(scene.HidePodium); // the camera goes behind the player in the next frame
                scene?.observeCamera.isLock = false;
                scene?.cameras.FaceAhead();
                scene?.panelFeed.Clear();
                scene?.SetMoveEnabled(true);
                break;
            case State.FINAL_READY:
                CloseWaitingRoom();
                scene?.cameras.RefreshTopView(this);
                break;
            case State.PLAYING when isPVEMode && scene != null && (IsMenuOpen || !Host.Current.Input.HasFocus):
                Scene_Game.HideEvery<Popup_MatchMenu>(); // from now on the match can wait, and has a menu of its own
                scene.OnClickToPauseButton();
                break;
            case State.PLAYING when mode == RoomMode.CUSTOM:
                GameManager.Get().HideAllPopups<Popup_CustomMode_Tiles>(); // a friend tries the map out, and nobody builds meanwhile
                Scene_Game.HideEvery<Popup_Furniture>();
                break;
            case State.PLAYING when mode == RoomMode.HIDEANDSEEK && scene?.myPlayerUnit?.isThing == false:
                scene.cameras.LookDown();
                break;
            case State.WILL_ENDED:
                ShowEnding(scene, troom.winnerTeam);
                ReportProgress(scene);
                break;
            case State.ENDED:
                ShowResult(scene);
                if (scene != null && (mode != RoomMode.CUSTOM || troom.playMode))
                    Preferences.Set(Constants.Key.PLAY_COUNTER, Preferences.GetInt(Constants.Key.PLAY_COUNTER) + 1);
                Preferences.Flush();
                break;
        }
    }

    /// <summary>
    /// The match has its map. A player who comes to it late, as after a lost connection, finds it as it is: decided, over, or waiting.
    /// </summary>
    public void CatchUp(Scene_Game scene)
    {
        _formerView?.Show(scene);
        if (state == State.WILL_ENDED)
            ShowEnding(scene, troom.winnerTeam);
        else if (state == State.ENDED && Popup_GameResult.Open == null)
            ShowResult(scene);
        else if (_isInterrupted)
            scene.OnClickToPauseButton(); // where a match can wait, it has done so
        _isInterrupted = false;
        if (_formerView is { Unit: var former })
            scene.pause.WhenRunning(() => scene.myPlayerUnit?.TakeOver(former));
        _formerView = null;
    }

    /// <summary>Behind them the player could neither see nor move, and they are for the wait. Who writes goes on.</summary>
    private static void CloseWaitingRoom()
    {
        var game = GameManager.Get();
        var chat = DialogKeys.Get().Top is Popup_GlobalChats { panelChat.ActiveSelf: true } written ? written : null;
        game.GetPopup<Popup_KeySettings>()?.Discard();
        game.HideScreens(without: chat);
        foreach (var popup in Host.Current.Objects.FindAll<UIPopup>())
            if (popup is Popup_GameResult or { closesWithBack: true, isInTheWay: true } && !IsWrittenIn(popup))
                popup.Hide(null);
    }

    private static bool IsWrittenIn(UIPopup popup) =>
        popup.GameObject.GetComponentsInChildren<InputField>().Any(static field => field is { IsEditing: true, Text: not "" });

    private static void ShowEnding(Scene_Game? scene, int winnerTeam)
    {
        Scene_Game.HideEvery<Popup_SelectSkill>(); // it is too late to choose
        Scene_Game.HideEvery<Popup_MatchMenu>(); // it would lie over the end scene
        Scene_Game.HideEvery<Popup_Scoreboard>();
        GameManager.Get().HideAllPopups<Popup_LevelUp>();
        scene?.SetMoveEnabled(false);
        scene?.InitEndScene(winnerTeam == TEAM_HUMAN ? CameraType.HUMAN_ESCAPE : CameraType.HUMAN_DEFEAT);
        scene?.Refresh();
    }

    private void ReportProgress(Scene_Game? scene)
    {
        if (mode == RoomMode.PVE_01_1 && scene != null)
            PlatformManager.Get().Appsflyer_Event_StageAchievend(scene.currentStage);
        if (isPVEMode && troom.winnerTeam == TEAM_HUMAN)
            PlatformManager.Get().Appsflyer_Event_ChpaterAchievend(mode - RoomMode.PVE_01_1 + 1);
    }

    /// <summary>Without a map it has no podium, and the scene may be about to end.</summary>
    private void ShowResult(Scene_Game? scene)
    {
        if (scene?.mapRoot == null)
            return;
        scene.SetMoveEnabled(false);
        GameManager.Get().StopMusic(fadeOut: 0);
        if (!DialogKeys.Get().IsModalOpen && Host.Current.Interface.Focus is { Current: not InputField } focus)
            focus.Clear(); // or the keyboard would be on a button of the match when the next one begins
        var result = GameManager.Get().ShowPopup<Popup_GameResult>();
        result.SetColumns(modeManager);
        result.InitializeWhenEnded(this);
    }
}
