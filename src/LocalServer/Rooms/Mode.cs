namespace Hubbub.LocalServer.Rooms;

/// <summary>What the rooms of a mode are like.</summary>
internal sealed record Mode(int ID, int MaxPlayers)
{
    /// <summary>Rows of the map table. Rooms take them in turn, but those that players create have the first.</summary>
    public IReadOnlyList<int> Maps { get; init; } = Tuning.Numbers($"Mode_{ID}_Maps");

    /// <summary>Bots fill a room only so far: a fight with more is a heap in which no blow can be aimed.</summary>
    public int Crowd =>
        ID switch
        {
            RoomMode.JUMP => 6, // they leave the start one by one, and more would stand in the player's view for long
            RoomMode.TEMPLE => 8,
            RoomMode.NO_RULE => 10, // five duels
            RoomMode.ESCAPE or RoomMode.ESCAPE_EASY or RoomMode.NEW_ESCAPE => 12,
            RoomMode.TOWN => MaxPlayers / 2, // it never closes, so half of it is left to players
            _ => MaxPlayers,
        };

    /// <summary>
    /// As which mode clients show its fights and its result. A brawl is the same on a player's map, and there they count what happens in
    /// one.
    /// </summary>
    public int ShownAs => ID == RoomMode.NO_RULE ? RoomMode.CUSTOM : ID;

    public static Mode? Find(int id) => MaxPlayersIn(id) is { } players ? new Mode(id, players) : null;

    private static int? MaxPlayersIn(int mode) =>
        mode switch
        {
            RoomMode.TOWN => 30,
            RoomMode.CLAN_HOME or RoomMode.NO_RULE or RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP => 20,
            RoomMode.ZOMBIE_INFECTION or RoomMode.ESCAPE or RoomMode.ESCAPE_EASY or RoomMode.NEW_ESCAPE => 16,
            RoomMode.TEMPLE or RoomMode.HIDEANDSEEK => 12,
            RoomMode.CUSTOM => 8,
            (>= RoomMode.STORY1 and <= RoomMode.STORY3) or (>= RoomMode.STORY1_HARD and <= RoomMode.STORY3_HARD) => 4,
            // A stage is played alone: it can be paused, and no message tells others of a pause.
            (>= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2) or (>= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2) => 1,
            RoomMode.TUTORIAL => 1,
            _ => null,
        };
}
