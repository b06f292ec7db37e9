using System.Globalization;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What lies over the world. Each look at it is worked out anew from the room and the player's unit, so it can be done at any time.
public sealed partial class Scene_Game
{
    private const float TimerPause = 0.4f,
        HitSeconds = 0.35f;

    // Controls
    public DpadController lpad = null!;
    public DpadController btJump = null!;
    public DpadController btShot = null!;
    public DpadController btSkill = null!;
    public DpadController btSkill2 = null!;
    public DpadController btZombie = null!;

    /// <summary>Those that the player may put elsewhere.</summary>
    public DpadController[] btCustomKeys = [];

    /// <summary>On the pad's knob: for the newer style, then for the classic one.</summary>
    public Engine.Rendering.Sprite?[] spArrowKey = [];

    public DpadSkillSlot dpadSkillSlot = null!;
    public DpadSkillSlot dpadSkillSlot2 = null!;

    // Parts that come and go
    public GameObject panelGameUI = null!;
    public GameObject panelController = null!;
    public GameObject panelObserver = null!;
    public GameObject Menu = null!;
    public Panel_Health panelHealth = null!;
    public Panel_Top panelTop = null!;
    public Panel_Players panelPlayers = null!;
    public MiniMap miniMap = null!;
    public Panel_Stages panelStages = null!;
    public AutoAttackButton autoAttack = null!;
    public Panel_TownAutoAttackButton panel_TownAutoAttack = null!;
    public Panel_Activating_Event panelMapObjectActivating_Event = null!;
    public Ingameguide guide = null!;
    public Panel_Building panelBuilding = null!;

    /// <summary>Not a part of the screen, but steered from there.</summary>
    public MyBuilder myBuilder = null!;
    public CanvasGroup panelZombieBurst = null!;

    /// <summary>Fills while the player's weapon is loaded again.</summary>
    public Sweep swReload = null!;

    /// <summary>Flashes in the middle when the player has hit somebody.</summary>
    public Icon imgHit = null!;

    // Before the match
    public GameObject panelStartGame = null!;
    public Text txtName = null!;
    public Text txtMode = null!;
    public Button btStart = null!;
    public Button btEditRoom = null!;
    public Button btChangeTeam = null!;
    public Button btChangeWeapon = null!;

    private float _untilTimer;

    /// <summary>Off while the player has something to choose.</summary>
    [RuntimeState]
    public bool visibleController { get; set; } = true;

    private bool isDead => MyPlayerUnit.Get()?.tunit.dead == true;

    public override void Refresh()
    {
        if (_room == null || MyPlayer.Get() is not { } player)
            return;
        var isOver = room.state is Room.State.WILL_ENDED or Room.State.ENDED;
        panelGameUI.SetActive(!isOver && cameraType != CameraType.CUSTOM && Popup_GameResult.Open == null);
        txtMode.Text = LocalizerUtility.L(room.mode == RoomMode.CLAN_HOME ? "Popup_Clan_House" : $"Mode_{room.mode}");
        txtName.Text = room.troom.secret == "" ? room.troom.name : $"{room.troom.name} [{room.troom.secret}]";

        var isMaster = room.troom.masterPlayerID == player.id;
        panelStartGame.SetActive(
            room is { isIdle: true, isBuilding: false, mode: not (RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.NO_RULE) }
        );
        btStart.SetActive(isMaster);
        btEditRoom.SetActive(isMaster);
        btChangeTeam.SetActive(room is { mode: RoomMode.TEMPLE, troom.secret: not "" });
        btChangeWeapon.SetActive(room.isStoryMode);

        if (!isDead)
            Popup_Dead.HandleAlive();
        panelController.SetActive(room.mode == RoomMode.HIDEANDSEEK ? !isDead : visibleController && !room.observing);
        panelObserver.SetActive(room.observing);
        terrain.SetActive(terrain.tileCnt.Count > 0);

        RefreshRecovery();
        RefreshController();
        RefreshRace();
        RefreshCamera();
        panelTop.Refresh();
        panelPlayers.Refresh();
        panelBuilding.Refresh(room);
        _untilTimer = 0;
    }

    private void RefreshController()
    {
        var unit = MyPlayerUnit.Get();
        panelHealth.Show(room.isBuilding || room.isJumpMode ? null : unit);
        btJump.SetActive(!room.isBuilding && !room.isPVEMode);
        btZombie.SetActive(room.isPVEMode);
        autoAttack.GameObject.SetActive(room.isPVEMode);
        panelStages.GameObject.SetActive(room is { isPVEMode: true, isStarted: true });
        btShot.SetActive(!room.isBuilding && !room.isJumpMode);
        var skills = room.isBuilding ? [] : room.myTRoomPlayer.game!.equipSkills;
        dpadSkillSlot.SetSkillDataID(skills.ElementAtOrDefault(0));
        dpadSkillSlot2.SetSkillDataID(skills.ElementAtOrDefault(1));
        RefreshTown();
    }

    public IPad? GetPad(PadKey key) =>
        key switch
        {
            PadKey.Move => lpad,
            PadKey.Jump => btJump,
            PadKey.Shot => btShot,
            PadKey.Skill => btSkill,
            PadKey.Skill2 => btSkill2,
            PadKey.Zombie => btZombie,
            PadKey.Build => panelBuilding.btBuild,
            PadKey.BuildRange => panelBuilding.btBuildRange,
            _ => null,
        };

    bool IMatchScene.isAutoAttackOn => AutoAttackButton.OnAutoAttack;

    bool IMatchScene.isTownAutoAttackOn => panel_TownAutoAttack.OnAutoAttack;

    public IMapMarker AddMarker(MovableUnit unit, Engine.Rendering.Sprite? sprite) => miniMap.Add(unit.Transform, sprite);

    public void ShowHitText()
    {
        imgHit.KillTweens();
        imgHit.SetActive(true);
        imgHit.Alpha = 1;
        imgHit.TweenAlpha(0, HitSeconds).OnComplete(() => imgHit.SetActive(false));
    }

    public void ShowReloading(float seconds, Action done)
    {
        swReload.KillTweens();
        swReload.Amount = 1;
        swReload.TweenAmount(0, seconds).OnComplete(done);
    }

    /// <summary>The screen's edge glows when zombies come near.</summary>
    /// <param name="strength">From 0 to 1.</param>
    public void ShowWarning(bool visible, float strength)
    {
        panelZombieBurst.SetActive(visible);
        if (visible)
            panelZombieBurst.Alpha = strength;
    }

    private void RefreshTimer()
    {
        _untilTimer -= Time.Delta;
        if (_untilTimer > 0)
            return;
        _untilTimer = TimerPause;
        panelTop.ShowTime(
            room.isIdle ? $"{room.troom.players.Count}/{room.troom.maxPlayers}"
            : room.timer > 0 ? string.Create(CultureInfo.InvariantCulture, $"{(int)room.timer / 60}:{(int)room.timer % 60:00}")
            : ""
        );
        if (room.isIdle)
            panelTop.Refresh();
    }
}
