/*
 * Holds the numbers and names that the game passes on, compares or looks up, as compile-time
 * constants without any state. The other half of this partial class turns the numbers of Grade
 * into texts and colours. Strings such as animator parameters, preference names and layers are
 * matched by their text, so a changed one still compiles and simply no longer finds its
 * counterpart. An assembly that uses a constant keeps its own copy of the value until it is built
 * again.
 */
namespace Hubbub.Game.Core;

/// <summary>Small fixed values that many parts of the game share.</summary>
public static partial class Constants
{
    /// <summary>Room ids that ask the server for a kind of room instead of a certain one.</summary>
    public const int QUICK_JOIN_ROOM_ID = -5000;
    public const int SHOP_ROOM_ID = -6000;
    public const int CLAN_ROOM_ID = -6001;

    public const int MAX_ITEM_LEVEL = 7;
    public const int MAX_CHARACTER_LEVEL = 10;
    /// <summary>
    /// The highest grade itself, not a count: a loop over the grades has to include it. It follows
    /// Grade.LAST, so a new top grade is entered there.
    /// </summary>
    public const int MAX_GRADE = Grade.LAST;
    public const int UNIT_WEAPON_COUNT = 6;

    // Parameters of the units' animators
    public const string keyShoot = "Shoot";
    /// <summary>
    /// Written with an underscore, unlike the other parameters of two words; the text has to match
    /// the animator's letter for letter.
    /// </summary>
    public const string keyShootType = "Shoot_Type";
    public const string keyCancel = "Cancel";
    public const string keyHurt = "Hurt";
    public const string keyScared = "Scared";
    public const string keyLowerState = "LowerState";
    public const string keyUpperState = "UpperState";
    public const string keyAnimationState = "AnimationState";
    public const string keyStateAnimation = "StateAnimation";
    public const string keyJump = "Jump";
    public const string keyDead = "Dead";
    public const string keyMoveType = "MoveType";
    public const string keyInstall = "Install";
    public const string keyBlock = "Block";
    public const string keyStay = "Stay";
    public const string keyEmotion = "Emotion";
    public const string keyGrounded = "Grounded";
    public const string keyRespawn = "Respawn";
    public const string keyAttackSpeed = "AttackSpeed";

    /// <summary>Names of preferences, and of the two kinds of sound that players turn up and down.</summary>
    public static class Key
    {
        public const string BGM = "BGM";
        public const string FX = "FX";
        public const string LOGIN_TYPE = "LOGIN_TYPE";
        public const string SNS_ID = "SNS_ID";
        public const string SNS_LEGACY_ID = "SNS_LEGACY_ID";
        public const string EMAIL = "EMAIL";
        public const string GUEST_SNS_ID = "GUEST_SNS_ID";
        public const string GUEST_SERVER = "GUEST_SERVER";
        /// <summary>
        /// The stored name differs from the constant's. Preferences are found by the stored name,
        /// so making the two alike would lose touch with values already saved.
        /// </summary>
        public const string SELECTED_SERVER_ID = "SELECTED_SERVER_HOST";
        public const string LOBBY_BUBBLE_LEVEL = "LOBBY_BUBBLE_LEVEL";
        public const string PLAY_COUNTER = "PLAY_COUNTER";
        public const string SHOW_RATE_APP_ALERT = "SHOW_RATE_APP_ALERT";
        public const string PLAY_TUTORIAL = "PLAY_TUTORIAL";
        public const string LAST_GOT_VIDEO_AD_REWARD = "LAST_GOT_VIDEO_AD_REWARD";
        public const string NEW_INVENTORY_ITEM = "NEW_INVENTORY_ITEM";
        public const string DAILY_AD_REWARD = "DAILY_AD_REWARD";
        public const string SERVER_DAY = "SERVER_DAY";
    }

    /// <summary>
    /// Layer names, as GameEffectManager.AddEffectToSetLayer takes them. It looks up the number by
    /// name and leaves the effect's layer alone when the result is negative, so a misspelt name
    /// raises no error there.
    /// </summary>
    public static class Layers
    {
        public const string PLATFORMS = "Platforms";
        public const string PLATFORMS_FOR_SKILL = "PlatformsForSkill";
        public const string LADDERS = "Ladders";
        public const string PLAYERS = "Players";
        public const string PLAYERS_HIT = "Players_Hit";
        public const string MAP_EVENTS = "Map_Events";
        public const string DANGERS = "Dangers";
        public const string DROP_ITEMS = "DropItems";
        public const string CARS = "Cars";
        public const string SKILLS = "Skills";
        public const string BOMBS = "Bombs";
    }

    /// <summary>
    /// One bit each, so both fit in one number: 1 | 2 = 3. A further flag would take 4.
    /// </summary>
    public static class FieldFlags
    {
        public const int MOVE_LOCK = 1;
        public const int INSTANT = 2;
    }

    public static class Alert
    {
        public const int NORMAL = 0;
        public const int LEVEL_UP = 1;
    }

    /// <summary>Timed events that give rewards.</summary>
    public static class EventType
    {
        public const int ATTENDANCE_REPEATABLE_7 = 0;
        public const int AD_FREEGOLDS = 1;
    }

    /// <summary>The teams of a unit, a bit for each.</summary>
    public static class TeamTag
    {
        /// <summary>
        /// No bit at all: an &amp; with any tag gives 0, even with INDIVIDUAL itself.
        /// </summary>
        public const uint INDIVIDUAL = 0;
        public const uint HUMAN = 1;
        public const uint ZOMBIE = 2;
        /// <summary>
        /// All 32 bits, so an &amp; finds a common bit with HUMAN, ZOMBIE or any mix of teams, but
        /// not with INDIVIDUAL.
        /// </summary>
        public const uint NETURAL = uint.MaxValue;
    }

    /// <summary>
    /// The numbers are indexes into GradeTexts and GradeColors: NORMAL reads "D" and MYTH "S+".
    /// Reordering them would change the letters and glows that players see.
    /// </summary>
    public static class Grade
    {
        public const int NORMAL = 0;
        public const int RARE = 1;
        public const int EPIC = 2;
        public const int UNIQUE = 3;
        public const int LEGENDARY = 4;
        public const int MYTH = 5;
        public const int LAST = MYTH;
    }
}
