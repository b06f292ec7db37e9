/*
 * Lists the outcomes of requests as int constants and wraps one such number in an object. The sign
 * alone decides between success and failure, and both forms of IsSuccess rest on that, so a new
 * failure needs an unused negative number. The groups below do not follow number ranges: -17 is
 * about rooms, -18 about accounts. A reason therefore has to be compared with its constant, not
 * with a range.
 */
namespace Hubbub.Shared;

/// <summary>How a request went. What is not negative is a success.</summary>
public sealed class StatusCode(int value)
{
    public const int SUCCESS = 0;
    /// <summary>
    /// Passes IsSuccess like SUCCESS_NOTHING, so a caller that compares with SUCCESS alone would
    /// take either for a failure.
    /// </summary>
    public const int BOUGHT_NPC_ITEM = 1;
    public const int SUCCESS_NOTHING = 2;
    public const int FAILED = -1;

    // Account and names
    public const int LOW_VERSION = -20;
    public const int NAME_TOO_LONG = -21;
    public const int NAME_CONTAINS_BAD_CHARACTER = -22;
    public const int ALREADY_EXIST_NAME = -24;
    public const int PLAYER_BANNMED = -18;
    public const int LOGIN_EXPIRED = -35;
    public const int PLAYER_JOINED_OTHER_SERVER = -34;
    public const int LOW_LEVEL = -16;

    // Requests
    public const int BAD_REQUEST = -13;
    public const int CANNOT_DO_NOW = -26;
    public const int TOO_MANY_REQUESTS = -83;
    public const int DUPLICATED_REQUEST = -96;

    // Money, items and trade
    public const int NOT_ENOUGH_CASH_MONEY = -2;
    public const int NOT_ENOUGH_ITEM = -10;
    public const int BAG_FULL = -11;
    public const int NOT_ENOUGH_GAME_MONEY = -12;
    public const int ALREADY_TRADING = -14;
    public const int ALREADY_COMPLETED_COLLECTION = -19;
    public const int ITEM_HAS_ALREADY_BEEN_SOLD = -27;
    public const int NOT_BUYABLE = -28;
    public const int INVALID_ITEM_DATA = -29;
    public const int ITEM_EXCHANGE_FULL = -30;
    public const int ITEM_EXCHANGE_SETTLE_FIRST = -31;
    public const int NOT_FOUND_ITEM = -32;
    public const int FAILED_EQUIPPED = -33;
    public const int MONETIZATION_DISABLED = -44;
    public const int NOT_ENOUGH_WEAPON_ITEM = -100;
    public const int NOT_ENOUGH_SUMMER_COIN = -111;
    public const int NOT_ENOUGH_HALLOWEEN_COIN = -114;
    public const int NOT_ENOUGH_BLACKDAY_COIN = -115;
    public const int PACAKTE_ONCE_ITEM = -200;
    public const int PACAKTE_DAY_ITEM = -201;
    public const int PACAKTE_WEEK_ITEM = -202;
    public const int PACAKTE_MONTH_ITEM = -203;
    public const int NOT_BUY_PVE_TRAIT = -204;

    // Friends, clans and mail. Two of them say success and count as failures.
    public const int SUCCESS_INVITED_OFFLINE = -3;
    public const int SUCCESS_SENT_OFFLINE = -9;
    public const int NOT_ALLOWED_FOLLOWS = -4;
    public const int NOT_FOUND_USER = -8;
    public const int PARTY_FULL = -15;
    public const int NOT_JOINED_CLAN = -23;
    public const int NOT_EXIST_CLAN = -25;
    public const int CLAN_PRIVATE = -37;
    public const int CANNOT_DESTROY_CLAN_WITH_MEMBERS = -38;
    public const int ALREADY_JOINED_CLAN = -39;
    public const int NOT_EXIST_MAIL = -40;
    public const int NOT_EXIST_CLAN_SUB_MASTER = -41;
    public const int TOO_MANY_PLAERS_IN_CLAN = -42;
    public const int NOT_FOUND_CHAT = -47;
    public const int FOLLOW_FIREND_ROOM_IS_SECRET = -119;

    // Rooms
    public const int NOT_EXIST_ROOM = -6;
    public const int ROOM_PLAYER_BANNED = -17;
    public const int CHANNEL_FULL = -43;
    public const int WRONG_PASSWORD = -46;
    public const int NOT_FOUND_USE_MAP_ROOM = -48;
    public const int USE_MAP_ROOM_FULL = -49;
    public const int NOT_USER_MAP_ROOM_MASTER = -50;
    public const int ROOM_FULL = -51;
    public const int MIN_PLAYERS_TO_START = -80;
    public const int ROOM_PLAYING = -81;
    public const int MY_OTHER_ROOM_PLAYING = -82;
    public const int ROOM_PLAYER_ESACPED = -84;
    public const int UNBALANCED_TEAM = -85;

    /// <summary>
    /// The initializer reads the constructor's parameter; elsewhere in the class the same name
    /// means this property. It has no setter, so a code keeps its number for life. The class does
    /// not redefine equality, so two objects with the same number are unequal under ==; compare
    /// their values instead.
    /// </summary>
    public int value { get; } = value;

    public int Get() => value;

    /// <summary>
    /// Zero counts as success: 0 and 2 give true, -1 gives false. The name of a constant plays no
    /// part, so SUCCESS_INVITED_OFFLINE, -3, gives false.
    /// </summary>
    public static bool IsSuccess(int status) => status >= 0;

    /// <summary>
    /// Unwraps the number and leaves the decision to the int form, so the rule stands in one place.
    /// A null status throws a NullReferenceException instead of counting as a failure.
    /// </summary>
    public static bool IsSuccess(StatusCode status) => IsSuccess(status.value);
}
