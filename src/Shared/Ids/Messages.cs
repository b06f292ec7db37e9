namespace Hubbub.Shared;

/// <summary>Who hears a chat message.</summary>
public static class ZimoChatTarget
{
    public const int NEARBY = 0;
    public const int MEGAPHONE = 1;
    public const int WHISPER = 2;
    public const int WHISPER_TO = 3;
    public const int CLAN = 4;
    public const int CLAN_TO = 5;
    public const int PARTY = 6;
}

/// <summary>Who says a line in a room.</summary>
public static class SayType
{
    public const int DEFAULT = 0;
    public const int KILL = 1;
    public const int ROOMSYSTEM = 2;
}

public static class ZimoSendCenterLabelType
{
    public const int SHOW_AQUIRE_ITEM = 0;
    public const int SHOW_LEVEL_UP = 1;
    public const int SHOW_DRUNK = 2;
}

/// <summary>What a tap on a push message opens.</summary>
public static class PushActionID
{
    public const int NONE = 0;
    public const int SHOW_FRIENDS = 1;
    public const int SHOW_FOLLOWERS = 2;
}

/// <summary>Who runs a remote call.</summary>
public static class RPCMode
{
    public const int Server = 0;
    public const int All = 1;
    public const int Others = 2;
}

/// <summary>A member's place in the clan; a higher one may do more.</summary>
public static class ClanRole
{
    public const int NORMAL = 0;
    public const int SUB_MASTER = 900;
    public const int MASTER = 1000;
}
