/*
 * Supplies fixed rooms and maps built in memory through two small factory methods, and loads the
 * resource tables on request. The lists themselves don't depend on Prepare.
 */
namespace Hubbub.Game.Lobby;

/// <summary>What the popups of the lobby show while somebody builds them, without a server and without a lobby.</summary>
internal static class LobbySamples
{
    /// <summary>
    /// Each read builds the list anew. The entries cover the cases a row has to draw: full rooms
    /// (16 of 16, 30 of 30), passwords, level limits, and names of several scripts and lengths.
    /// </summary>
    public static IReadOnlyList<TRoomStub> Rooms =>
        [
            Room("Melons at eight", RoomMode.ZOMBIE_INFECTION, 11, 16),
            Room("비둘기 출입 금지", RoomMode.HIDEANDSEEK, 7, 12, hasSecret: true),
            Room("Last one is soup", RoomMode.ESCAPE_EASY, 16, 16),
            Room("だれでもどうぞ", RoomMode.JUMP, 4, 20, levelLimit: 5),
            Room("Fountain side", RoomMode.TOWN, 23, 30),
            Room("Bring snacks", RoomMode.PVE_01_1, 2, 4, hasSecret: true, levelLimit: 12),
            Room("Quiet please", RoomMode.STORY1, 1, 4),
            Room("Bakery side", RoomMode.TOWN, 30, 30),
            Room("No running in the kitchen", RoomMode.SQUIDGAME, 9, 20),
        ];

    /// <summary>
    /// The last number is the count of rooms, and two maps have 0, so the empty case shows too.
    /// </summary>
    public static IReadOnlyList<TCustomMap> Maps =>
        [
            Map(1, "Grandma's Attic", "Mind the third step. It is not there.", RoomMode.ESCAPE_EASY, 412, 3180, 3),
            Map(2, "Cheese Castle", "Everything is cheese. Even the moat.", RoomMode.ZOMBIE_INFECTION, 268, 1902, 1),
            Map(3, "두부 마을", "네모난 집, 네모난 사람들.", RoomMode.NO_RULE, 97, 640, 0),
            Map(4, "ねこの迷路", "ねこは出口を知っています。", RoomMode.ESCAPE_EASY, 31, 205, 0),
        ];

    /// <summary>Reads the tables, unless the game has done so.</summary>
    public static void Prepare()
    {
        // Repeated calls cost little, as Reload runs only while loaded is false.
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
    }

    /// <summary>
    /// Left out, the optional values give a room without a password and with level limit 1.
    /// </summary>
    private static TRoomStub Room(string name, int mode, int players, int maxPlayers, bool hasSecret = false, int levelLimit = 1) =>
        new()
        {
            name = name,
            mode = mode,
            players = players,
            maxPlayers = maxPlayers,
            hasSecret = hasSecret,
            levelLimit = levelLimit,
        };

    /// <summary>
    /// Likes, plays and rooms are all plain ints, so a swapped pair still compiles: 412, 3180, 3
    /// means 412 likes, 3180 plays and 3 rooms.
    /// </summary>
    private static TCustomMap Map(long id, string name, string desc, int mode, int likes, int plays, int rooms) =>
        new()
        {
            id = id,
            name = name,
            desc = desc,
            mode = mode,
            likeCount = likes,
            playCount = plays,
            roomCount = rooms,
        };
}
