using System.Collections.Frozen;

namespace Hubbub.LocalServer.Rooms;

/// <summary>What the rooms of a mode are like.</summary>
/// <param name="Maps">Rows of the clients' map table. Rooms take them in turn.</param>
internal sealed record Mode(int ID, int MaxPlayers, params int[] Maps)
{
    private static readonly FrozenDictionary<int, Mode> Known = new Mode[]
    {
        new(RoomMode.ZOMBIE_INFECTION, 16, 1, 3),
        new(RoomMode.ESCAPE, 16, 6),
        new(RoomMode.ESCAPE_EASY, 16, 7),
        new(RoomMode.TOWN, 30, 8),
        new(RoomMode.TEMPLE, 12, 9),
        new(RoomMode.CLAN_HOME, 20, 10),
        new(RoomMode.NEW_ESCAPE, 16, 11),
        new(RoomMode.NO_RULE, 20, 12, 13),
        new(RoomMode.SQUIDGAME, 20, 14),
        new(RoomMode.SQUIDGAME_HARD, 20, 15),
        new(RoomMode.JUMP, 20, 16),
        new(RoomMode.HIDEANDSEEK, 12, 20),
        new(RoomMode.TUTORIAL, 1, 10001),
        new(RoomMode.CUSTOM, 8, 10000),
    }.ToFrozenDictionary(mode => mode.ID);

    public static Mode? Find(int id) =>
        id switch
        {
            // Stages in PvE and stories: a map of their own for each
            (>= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2)
            or (>= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2)
            or (>= RoomMode.STORY1 and <= RoomMode.STORY3)
            or (>= RoomMode.STORY1_HARD and <= RoomMode.STORY3_HARD) => new Mode(id, 4, id),
            _ => Known.GetValueOrDefault(id),
        };
}
