using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// The end of a match, in front of the podium. The first page has a table for each side, the second what the player gained. From here the
/// player stays for the next match or goes home.
/// </summary>
public sealed partial class Popup_GameResult : UIPopup, IKeyLayer
{
    public const int TEAM_HUMAN = 1,
        TEAM_ZOMBIE = 2,
        TEAM_BLUE = 1,
        TEAM_RED = 2;

    private const int PodiumPlaces = 3;
    private const float FadeSeconds = 1,
        SecondsToBegin = 2;

    private const string SuccessSound = "SFX_UI_Result_Escape_Success",
        FailSound = "SFX_UI_Result_Escape_Fail",
        HumanSound = "fx_human_win",
        ZombieSound = "fx_zombie_win";

    private static readonly HostLocal<Popup_GameResult?> Current = new();

    public CanvasGroup canvasGroup = null!;
    public Text txtHeader = null!;
    public Text txtMode = null!;
    public Text txtMapName = null!;
    public Particles confetti = null!;

    public GameObject panelTeamResult = null!;
    public GameObject panelPersonalResult = null!;

    // Ready for the next match: on the first page, and on the second
    public Button btOK = null!;
    public Button btOK_2 = null!;

    public Text txtNextMatch = null!;
    public Text txtNext = null!;
    public Text txtOK = null!;

    /// <summary>Below "OK": it leads into the next match.</summary>
    public Text txtReady = null!;

    public Button btLikeMap = null!;
    public GameObject Pve_Buttons = null!;

    /// <summary>What another PvE match costs.</summary>
    public Text txtStamina = null!;

    public GameObject? jumpModeButton;

    private Room? _room;
    private TRoom? _troom;
    private TPlayer? _myTRoomPlayer;
    private double _timerUntil;
    private int? _shownSeconds;

    /// <summary>The one on the screen.</summary>
    public static Popup_GameResult? Open => Current.Value.OrNull();

    public void InitializeWhenEnded(Room? room)
    {
        if (room == null)
            return;
        if (room is { mode: RoomMode.CUSTOM, troom.playMode: false })
            OnOK(); // authors who try out their map want to go on building it
        if (MyPlayerUnit.Get()?.resUnit is { } unit)
        {
            GameManager.Get().StopFX(unit.cheerSound, fadeOutLength: 0);
            GameManager.Get().StopFX(unit.defeatSound, fadeOutLength: 0);
        }
        _room = room;
        _troom = room.troom;
        _myTRoomPlayer = room.myTRoomPlayer;
        btLikeMap.SetActive(room.mode == RoomMode.CUSTOM);
        var header = BeginVerdict(room, _myTRoomPlayer.game!);
        if (!IsAlive)
            return; // closed above: only the sound is left of it
        txtHeader.Text = header == "" ? "" : LocalizerUtility.L(header);
        txtHeader.Transform.Parent!.GameObject.SetActive(header != "");
        confetti.SetActive(HasWon(_myTRoomPlayer));
        txtStamina.Text = Utility.ToMoneyNum(GameData.Get().GetPVE_Use_StaminaQuantity());
        RefreshOnce();
        if (!IsAlive || Scene_Game.Get() is not { } scene)
            return;
        scene.FramePodium(isBesideTable: panelTeamResult.ActiveSelf);
        scene.ShowPodium([.. BestOf(_troom.players).Take(PodiumPlaces)]);
    }

    /// <param name="timerUntil">When the next match begins, on the server's clock.</param>
    public void SetTimer(double timerUntil) => _timerUntil = timerUntil;

    /// <summary>Ready for the next match.</summary>
    public override void OnOK()
    {
        base.OnOK();
        PlayClick_Default();
        if (_room?.mode == RoomMode.TUTORIAL)
            _room.LeaveRoom(returnToLobby: true, forced: false);
        else
            EdgeClient.Get().SendPacket(new RoomPlayerReady());
    }

    /// <summary>On to the rewards, as Return does, and from there out.</summary>
    bool IKeyLayer.HandleEscape()
    {
        if (panelPersonalResult.ActiveSelf)
            OnLeaveRoom();
        else
            DialogKeys.PressPrimary(GameObject);
        return true;
    }

    public void OnLeaveRoom()
    {
        PlayClick_Default();
        _room?.LeaveRoom(returnToLobby: true, forced: false);
    }

    /// <summary>Asks for the same PvE chapter again, in a new room. After a victory the server may open the next one.</summary>
    public void OnReJoinRoom()
    {
        PlayClick_Default();
        if (_room is not { } room || MyPlayer.Get() is not { } player)
            return;
        var stamina = player.GetItemCountByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: true);
        if (stamina < GameData.Get().GetPVE_Use_StaminaQuantity())
        {
            GameManager.Get().ShowPopupCheckCurrency(ItemIDs.DAILY_BUY_ITEM_STAMINA, isAskedFor: false);
            return;
        }
        Play_Sub();
        room.LeaveRoom(returnToLobby: false, forced: false);
        GameManager.Get().JoinRoom(room.mode + Constants.QUICK_JOIN_ROOM_ID);
    }

    public void OnLikeMap()
    {
        PlayClick_Default();
        btLikeMap.Interactable = false;
        WorldClient.Get().SendPacket(new LikeCustomMap { mapID = _room!.troom.customMapID });
    }

    public void OnGotoLobbyShop() => LeaveFor(GameManager.PopupIndex.Shop);

    public void OnGotoLobbyTrait() => LeaveFor(GameManager.PopupIndex.Trait);

    public void OnGotoLobbyInventory() => LeaveFor(GameManager.PopupIndex.Inventory);

    public override void Hide(Action? callback)
    {
        if (Current.Value == this)
            Current.Value = null;
        Scene_Game.Get()?.HidePodium();
        base.Hide(callback);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Current.Value = this;
        jumpModeButton?.SetActive(false);
        var room = Room.Get();
        var isPVE = room?.isPVEMode == true;
        Pve_Buttons.SetActive(isPVE);
        if (isPVE)
        {
            btOK_2.SetActive(false);
            return;
        }
        panelTeamResult.SetActive(true);
        panelPersonalResult.SetActive(false);
        cellZombie.SetActive(false);
        cellHuman.SetActive(false);
        var canPlayAgain = room?.mode != RoomMode.TUTORIAL; // nobody plays the first steps twice in a row: it would do the same as "Leave"
        btOK.SetActive(canPlayAgain);
        txtReady.SetActive(canPlayAgain);
        scrollRectPlayer.Vertical = room?.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP or RoomMode.HIDEANDSEEK;
    }

    protected override void OnStart()
    {
        base.OnStart();
        canvasGroup.TweenAlpha(1, FadeSeconds).Unscaled();
    }

    protected override void OnUpdate()
    {
        var left = _timerUntil == 0 ? 0 : (int)Math.Ceiling(_timerUntil - WorldClient.Get().serverTime);
        if (left == _shownSeconds)
            return;
        _shownSeconds = left;
        var seconds = Math.Max(0, left);
        txtNextMatch.Text =
            seconds > 0 ? LocalizerUtility.L("Popup_GameResult_NextMatch", seconds)
            : left < -SecondsToBegin && WaitsForHost ? Panel_Waiting.TextOf(_room!)
            : "";
        txtNextMatch.Transform.Parent!.GameObject.SetActive(txtNextMatch.Text != "");
        txtNext.Text = WithCountdown("Next", seconds);
        txtOK.Text = WithCountdown("OK", seconds);
    }

    /// <summary>The host has gone back to the room, where the button for the next match is.</summary>
    private bool WaitsForHost => _room is { isIdle: true, troom.masterPlayerID: not 0 } && _room.troom.masterPlayerID != MyPlayer.Get()?.id;

    private static string WithCountdown(string key, int seconds) =>
        seconds == 0 ? LocalizerUtility.L(key) : $"{LocalizerUtility.L(key)} ({seconds})";

    internal static bool HasWon(TPlayer player) => player.game?.endGameState is ZimoGameEndType.VICTORY or ZimoGameEndType.ESCAPE;

    /// <summary>
    /// The first of the winners, and then whoever has earned most: the others, and who has the crown of the losing side. When nobody has won,
    /// all are equal.
    /// </summary>
    private static IEnumerable<TPlayer> BestOf(List<TPlayer> players)
    {
        var first = ByExperience(players).FirstOrDefault(HasWon);
        return first == null
            ? ByExperience(players)
            : ByExperience(players.FindAll(static player => HasWon(player) || player.game?.isMVP == true))
                .OrderByDescending(player => player == first);
    }

    private static string HumanHeader(bool hasWon) => hasWon ? "Mode_Human_Win" : "Mode_Human_Lose";

    private void LeaveFor(GameManager.PopupIndex screen)
    {
        GameManager.Get().lobbyStartVoidPopup.Add(screen);
        OnLeaveRoom();
    }

    /// <summary>Plays the sound of how it ended for the player.</summary>
    /// <returns>The key of the header; empty when nobody has won.</returns>
    private string BeginVerdict(Room room, TPlayerGame me)
    {
        var isVictor = me.endGameState == ZimoGameEndType.VICTORY;
        if (room.isJumpMode || room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD)
        {
            PlayFX(isVictor ? SuccessSound : FailSound);
            return HumanHeader(isVictor);
        }
        if (room.isPVEMode)
        {
            OnNext();
            GameManager.Get().StopMusic(fadeOut: 0);
            GameManager.Get().StopAllEnviromentalSound();
            PlayMusic(isVictor ? SuccessSound : FailSound);
            return isVictor ? "Chapter_Win" : "Chapter_End";
        }
        if (room.mode == RoomMode.ZOMBIE_INFECTION)
        {
            var hasEscaped = me.endGameState == ZimoGameEndType.ESCAPE;
            PlayFX(hasEscaped ? HumanSound : ZombieSound);
            return HumanHeader(hasEscaped);
        }
        return BeginTeamVerdict(room.mode, room.troom.winnerTeam, me.team);
    }

    private string BeginTeamVerdict(int mode, int winner, int team)
    {
        var hasWinner = winner is TEAM_HUMAN or TEAM_ZOMBIE;
        if (mode == RoomMode.HIDEANDSEEK)
            PlayFX(winner == team ? SuccessSound : FailSound);
        else if (hasWinner)
            PlayFX(winner == TEAM_HUMAN ? HumanSound : ZombieSound);
        if (!hasWinner)
            return "";

        var isZombie = team == TEAM_ZOMBIE;
        var hasWon = isZombie == (winner == TEAM_ZOMBIE);
        return mode switch
        {
            RoomMode.HIDEANDSEEK when isZombie => hasWon ? "Hide_Zombie_Victory" : "Hide_Zombie_Lose",
            RoomMode.HIDEANDSEEK => hasWon ? "Hide_Human_Victory" : "Hide_Human_Lose",
            not RoomMode.TEMPLE when isZombie => hasWon ? "Mode_Zombie_Win" : "Mode_Zombie_Lose",
            _ => HumanHeader(hasWon),
        };
    }
}
