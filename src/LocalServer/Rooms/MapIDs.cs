namespace Hubbub.LocalServer.Rooms;

/// <summary>The rows of the map table that the server chooses from. Stages and stories have the id of their mode.</summary>
internal static class MapIDs
{
    public const int TOWN_INFECTION = 1;
    public const int MARKET = 2;
    public const int PICNIC = 3;
    public const int SCHOOL = 6;
    public const int SCHOOL_EASY = 7;
    public const int TOWN = 8;
    public const int TEMPLE = 9;
    public const int CLAN_HOME = 10;
    public const int MARKET_ESCAPE = 11;
    public const int PARK = 12;
    public const int ROOFTOPS = 13;
    public const int FOOTSTEPS = 14;
    public const int FOOTSTEPS_HARD = 15;
    public const int CLOUDS = 16;
    public const int MARKET_HIDE_AND_SEEK = 20;
    public const int LOT = 10000;
    public const int LESSON = 10001;
}
