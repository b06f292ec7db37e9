using System.Collections.Frozen;

namespace Hubbub.LocalServer.Rooms;

/// <summary>What the rooms of a mode are like.</summary>
/// <param name="Maps">Rows of the clients' map table. Rooms take them in turn.</param>
internal sealed record Mode(int ID, int MaxPlayers, params int[] Maps)
{
    private static readonly FrozenDictionary<int, Mode> Known = new Mode[]
    {
        new(RoomMode.ZOMBIE_INFECTION, 16, MapIDs.TOWN_INFECTION, MapIDs.PICNIC, MapIDs.MARKET),
        new(RoomMode.ESCAPE, 16, MapIDs.SCHOOL),
        new(RoomMode.ESCAPE_EASY, 16, MapIDs.SCHOOL_EASY),
        new(RoomMode.TOWN, 30, MapIDs.TOWN),
        new(RoomMode.TEMPLE, 12, MapIDs.TEMPLE),
        new(RoomMode.CLAN_HOME, 20, MapIDs.CLAN_HOME),
        new(RoomMode.NEW_ESCAPE, 16, MapIDs.MARKET_ESCAPE),
        new(RoomMode.NO_RULE, 20, MapIDs.PARK, MapIDs.ROOFTOPS),
        new(RoomMode.SQUIDGAME, 20, MapIDs.FOOTSTEPS),
        new(RoomMode.SQUIDGAME_HARD, 20, MapIDs.FOOTSTEPS_HARD),
        new(RoomMode.JUMP, 20, MapIDs.CLOUDS),
        new(RoomMode.HIDEANDSEEK, 12, MapIDs.MARKET_HIDE_AND_SEEK),
        new(RoomMode.TUTORIAL, 1, MapIDs.LESSON),
        new(RoomMode.CUSTOM, 8, MapIDs.LOT),
    }.ToFrozenDictionary(mode => mode.ID);

    public static Mode? Find(int id) =>
        id switch
        {
            // Stages and stories have a map each. A stage is played alone: it can be paused, and no message tells others of a pause.
            (>= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2) or (>= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2) => new Mode(
                id,
                1,
                id
            ),
            (>= RoomMode.STORY1 and <= RoomMode.STORY3) or (>= RoomMode.STORY1_HARD and <= RoomMode.STORY3_HARD) => new Mode(id, 4, id),
            _ => Known.GetValueOrDefault(id),
        };
}
