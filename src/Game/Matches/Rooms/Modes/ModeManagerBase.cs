namespace Hubbub.Game.Matches;

/// <summary>What a mode does its own way on the client. Each room has one; modes without a class of their own have this one.</summary>
public class ModeManagerBase(Room room) : IHPDisplay
{
    private readonly PursuitWarning _warning = new(room);

    // The numbers below the result: knocked out, helped, collected. A key for each, by the side the player was on
    public virtual IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_Hit", "Popup_GameResult_Rescue", "Popup_GameResult_GotParts"];
    public virtual IReadOnlyList<string> resultZombieColumns =>
        ["Popup_GameResult_CatchHuman", "Popup_GameResult_PreventRescue", "Popup_GameResult_Attacked"];

    /// <summary>Above them.</summary>
    public virtual IReadOnlyList<string> resultIcons => ["zombie", "stone", "heart"];

    /// <summary>The numbers themselves.</summary>
    public virtual IReadOnlyList<string> GetCounts(TPlayerGame game) =>
        [Utility.ToMoneyNum(game.kills), Utility.ToMoneyNum(game.assists), Utility.ToMoneyNum(game.getParts)];

    /// <summary>Players belong to one of two teams from the start.</summary>
    public virtual bool isTeamMode => false;

    public virtual bool isDisplayOtherHP => false;
    public virtual bool isDisplayAllyHP => true;
    public virtual bool isDisplayEnemyHP => true;
    public virtual bool isSingleHP => false;

    /// <summary>What it costs to get up again: for the whole team, or for the player alone.</summary>
    public int teamRecoveryItemID => 33009;

    public int emergencyRecoveryItemID => room.isStoryEasyMode ? 33006 : 33007;

    protected Room room { get; } = room;

    public static ModeManagerBase For(Room room) =>
        room.isStoryMode
            ? new ModeManagerStory(room)
            : room.troom.overrideMode switch
            {
                RoomMode.ZOMBIE_INFECTION => new ModeManagerZombieInfection(room),
                RoomMode.TEMPLE => new ModeManagerTemple(room),
                RoomMode.NEW_ESCAPE => new ModeManagerNewEscape(room),
                RoomMode.JUMP => new ModeManagerJump(room),
                RoomMode.TUTORIAL => new ModeManagerTutorial(room),
                RoomMode.CUSTOM => new ModeManagerCustom(room),
                RoomMode.HIDEANDSEEK => new ModeManagerHideAndSeek(room),
                RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD => new ModeManagerFootsteps(room),
                _ when room.isPVEMode => new ModeManagerPVE(room),
                _ => new ModeManagerBase(room),
            };

    public virtual void Update(float dt) => _warning.Update(dt);

    /// <summary>Before the room does anything about it.</summary>
    public virtual void HandleStateChanged(int state) { }

    public virtual void HandleEvent(GameEvent e) { }

    public virtual void OnEndLoadMap(WelcomeField welcomeField) { }

    public virtual void OnPause(bool pause) { }

    public virtual void Destroy() => _warning.Stop();
}
