/*
 * Names the numbers that describe events in player-made games. A start condition tells when an
 * event begins, a ZimoMapEventCommand what each step does, and the selector, comparison and
 * variable classes what a command's arguments mean. The remaining enums describe how things move
 * and how monsters behave. Only ZimoCompareType.ToString computes anything; the rest is fixed
 * numbering, where a changed order gives existing data another meaning.
 */
namespace Hubbub.Game.Core;

// What the events of games made by players mean by their numbers.

/// <summary>What a command does.</summary>
public enum ZimoMapEventCommand
{
    /// <summary>
    /// Members without a number count on from the one before. Inserting one in the middle shifts
    /// those after it up to the next written number, where two names can silently share a value:
    /// one more before Teleport (19) would make it 20, the same as SetEventPosition.
    /// </summary>
    Chat = 0,
    Selection,
    Input,
    ChatOptions,
    InputButton,
    Wait,
    Comment,
    If,
    Repeat,
    RepeatBreak,
    /// <summary>
    /// Skips 10, since RepeatBreak is 9. The later written numbers leave no gap; they equal what
    /// counting on would give.
    /// </summary>
    DeleteEvent = 11,
    GlobalEvent,
    Label,
    GotoLabel,
    SetVariable,
    SetTimer,
    AddGameMoney,
    AddItem,
    Teleport,
    SetEventPosition = 20,
    ScrollScreen,
    MapOptions,
    ShowAnimation,
    Visible,
    MovePath,
    WaitForMovePath,
    FadeScreenOut,
    FadeScreenIn,
    ColorScreen,
    Flash = 30,
    Shake,
    ShowPicture,
    MovePicture,
    RotatePicture,
    ColorPicture,
    HidePicture,
    SetWeather,
    PlayBGM,
    FadeBGM,
    PlayBGS = 40,
    FadeBGS,
    SaveBGM_BGS,
    RestoreBGM_BGS,
    PlayME,
    PlaySE,
    StopSE,
    Shop,
    SetStat,
    Damage,
    SetDead = 50,
    Script,
    SpawnMonster,
    EventBreak,
    Tone,
    SetPanorama,
    SetCharacter,
    SetJob,
    RemoveItem,
    Heal,
    AddSkill = 60,
    ShowEmoticon,
    SetFog,
    RemoveGameMoney,
    UseCube,
    SetSelfSwitch,
    Say,
    SetTeamTag,
    SelectItem,
    SetWorldVariable,
    ShowNotification = 70,
    SetItemLevel,
    SetHomePosition,
    RemoveSkill,
    AmbientLight,
    SetDirection,
    ResetPlayerLevelEXP,
    SellShop,
    SetQuickSlot,
    AddEXP,
    SetRanking = 80,
    ShowRankings,
    SetItemOptions,
    ShowController,
    SetFieldVariable,
    RemoveEXP,
    SetFatigue,
    ShowUI,
    ShowStorage,
    SpawnPet,
    CancelPetSummon = 90,
    UnregisterPet,
    ChangePet,
    UseCoupon,
    SetClanRaking,
    ShowClanRankings,
    SetSkillLevel,
    PlayerEndGame,
    /// <summary>
    /// This is 98, so a command added after it gets 99 and moves no other.
    /// </summary>
    ShowScoreboard,
}

/// <summary>Whom a command means. From 0 on it is a player's own number.</summary>
public static class TargetPlayerSelector
{
    public const int TEAM_4 = -8;
    public const int TEAM_3 = -7;
    public const int TEAM_2 = -6;
    /// <summary>
    /// Team n is -4 - n: team 1 is -5 and team 4 is -8.
    /// </summary>
    public const int TEAM_1 = -5;
    public const int OTHER_TEAMS = -4;
    public const int SAME_TEAM = -3;
    public const int ALL_PLAYERS = -2;
    public const int CURRENT_PLAYER = -1;
    /// <summary>
    /// Player numbers start at 0, one below the label: a third player would be 2.
    /// </summary>
    public const int PLAYER_1 = 0;
}

/// <summary>Comparisons in commands.</summary>
public static class ZimoCompareType
{
    /// <summary>
    /// "new" because the name hides object.Equals. Inside this class, Equals therefore means the
    /// number 0, as in the switch below.
    /// </summary>
    public new const int Equals = 0;
    public const int NotEquals = 1;
    public const int MoreThanEquals = 2;
    public const int LessThanEquals = 3;
    public const int MoreThan = 4;
    public const int LessThan = 5;

    /// <summary>
    /// A number without a comparison comes back as its own digits instead of failing: 4 gives
    /// "&gt;", 9 gives "9".
    /// </summary>
    public static string ToString(int id) =>
        id switch
        {
            Equals => "=",
            NotEquals => "!=",
            MoreThanEquals => ">=",
            LessThanEquals => "<=",
            MoreThan => ">",
            LessThan => "<",
            _ => $"{id}",
        };
}

/// <summary>Who shares a variable.</summary>
public static class ZimoVariableType
{
    public const int UNKNOWN = -1;
    public const int PLAYER = 0;
    public const int WORLD = 1;
    public const int FIELD = 2;
}

/// <summary>What starts an event of a map.</summary>
public enum ZimoMapEventStartCondition
{
    Enter,
    Automatic,
    PlayerTouch,
    EventTouch,
    Manual,
    Parallel,
    AutomaticMap,
}

/// <summary>What starts an event that belongs to no map.</summary>
public enum ZimoGlobalEventStartCondition
{
    /// <summary>
    /// Only Automatic (1) and Manual (4) have the same number as in ZimoMapEventStartCondition. 2,
    /// for example, is PlayerLevelUp here but PlayerTouch there, so the two enums can't be cast
    /// into each other.
    /// </summary>
    Default,
    Automatic,
    PlayerLevelUp,
    PlayerDead,
    Manual,
    PlayerJoined,
    Trigger,
}

public enum ZimoMapEventMoveStyle
{
    Static,
    Random,
    Approach,
    Custom,
}

/// <summary>
/// Runs from slow to fast, 0 to 5, without a middle step between Slow (2) and Fast (3).
/// </summary>
public enum ZimoMapMoveSpeed
{
    Slowest,
    Slower,
    Slow,
    Fast,
    Faster,
    Fastest,
}

public enum ZimoMapMoveFrequency
{
    Lowest,
    Lower,
    Low,
    High,
    Higher,
    Highest,
}

/// <summary>Whether a monster begins a fight.</summary>
public enum ZimoAttackType
{
    None,
    PreAttack,
    CounterAttack,
}

/// <summary>What a monster's own rules are asked at.</summary>
public enum ZimoAIEventType
{
    /// <summary>
    /// Starts below zero, which makes AI_UPDATE 0 and the enum's default; the value can't serve
    /// directly as an array index.
    /// </summary>
    AI_INIT = -1,
    AI_UPDATE,
    AI_ATTACKED,
    AI_DEAD,
}
