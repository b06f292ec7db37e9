using Hubbub.Engine.Audio;

namespace Hubbub.Game.Matches;

/// <summary>What a mode does its own way on the client. Each room has one; modes without a class of their own have this one.</summary>
public partial class ModeManagerBase(Room room) : IHPDisplay
{
    private const float WarningFadeOut = 0.5f;

    private PlayingSound _fxZombieFollowing;

    public virtual bool resultZombieTitle => true;

    /// <summary>String keys for the result's first table: its title, then its three columns. An empty key leaves one blank.</summary>
    public virtual string[] resultZombieColumns => ResultHeadings.Of(_shownMode, isZombie: true);

    public virtual bool resultSurvivorTitle => true;

    /// <summary>The same for the second table.</summary>
    public virtual string[] resultSurvivorColumns => ResultHeadings.Of(_shownMode, isZombie: false);

    /// <summary>The player list groups players by their team.</summary>
    public virtual bool isTeamMode => false;

    public virtual bool isDisplayOtherHP => false;
    public virtual bool isDisplayAllyHP => true;
    public virtual bool isDisplayEnemyHP => true;
    public virtual bool isSingleHP => false;

    // What is sold to the fallen: for the whole team, for one player in an easy story, and for one player elsewhere
    public virtual int teamRecoveryItemID => ItemIDs.TEAM_RECOVERY;
    public virtual int emergencyRecoveryItemID => ItemIDs.EMERGENCY_RECOVERY;
    public virtual int emergencyRecoveryHardItemID => ItemIDs.EMERGENCY_RECOVERY_HARD;

    /// <summary>The one of the two emergency items that this room sells.</summary>
    public int roomRecoveryItemID => room.isStoryEasyMode ? emergencyRecoveryItemID : emergencyRecoveryHardItemID;

    protected Room room { get; } = room;

    private int _shownMode => room.isStoryMode ? room.mode : room.troom.overrideMode;

    /// <summary>None until the game scene has started.</summary>
    protected Scene_Game? _scene { get; private set; }

    public static ModeManagerBase For(Room room) =>
        room.isStoryMode
            ? new ModeManagerStory(room)
            : room.troom.overrideMode switch
            {
                RoomMode.ZOMBIE_INFECTION => new ModeManagerZombieInfection(room),
                RoomMode.ESCAPE => new ModeManagerEscape(room),
                RoomMode.TEMPLE => new ModeManagerTemple(room),
                RoomMode.NEW_ESCAPE => new ModeManagerNewEscape(room),
                RoomMode.JUMP => new ModeManagerJump(room),
                RoomMode.CUSTOM => new ModeManagerCustom(room),
                RoomMode.TUTORIAL => new ModeManagerTutorial(room),
                _ => new ModeManagerBase(room),
            };

    public virtual void Update(float dt) { }

    public virtual void Destroy() => StopWarningSound();

    /// <summary>Runs before the room's own handling of the new state.</summary>
    public virtual void HandleStateChanged(int state) { }

    public virtual void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.GAME_INITIALIZED)
            return;
        _scene = Scene_Game.Get();
        _scene?.Run(CheckZombie(_scene));
    }

    public virtual void OnEndLoadMap(WelcomeField welcomeField) { }

    public virtual void OnPause(bool pause) { }

    private void StopWarningSound()
    {
        _fxZombieFollowing.Stop(WarningFadeOut);
        _fxZombieFollowing = default;
    }
}
