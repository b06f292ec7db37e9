namespace network;

/// <summary>The room that a player is in. Each update replaces the whole record.</summary>
[Message]
public sealed partial class TRoom
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string secret { get; set; } // its password, empty for an open room

    [Field(3)]
    public partial string name { get; set; }

    // 0 idle, 1 about to start, 2 playing, 1000 ending, 1001 ended, 2000 finding a match, 2001 found one, -1 destroyed
    [Field(4)]
    public partial int state { get; set; }

    [Field(5)]
    public partial float stateTimer { get; set; } // seconds left in that state

    [Field(6)]
    public partial int maxPlayers { get; set; }

    [Field(7)]
    public partial int mode { get; set; } // 10000 for a player-made map

    [Field(8)]
    public partial List<TPlayer> players { get; }

    [Field(9)]
    public partial long masterPlayerID { get; set; } // may start the game and edit the room

    [Field(10)]
    public partial float timer { get; set; }

    [Field(11)]
    public partial long gameID { get; set; }

    [Field(12)]
    public partial bool showScoreboard { get; set; }

    [Field(13)]
    public partial List<int> teamScoers { get; }

    [Field(14)]
    public partial string scoreText { get; set; }

    [Field(15)]
    public partial int overrideMode { get; set; } // the mode whose rules the client follows

    [Field(16)]
    public partial string scoreText2 { get; set; }

    [Field(17)]
    public partial int mapID { get; set; } // row of the map table

    [Field(18)]
    public partial List<TRoomObjective> objectives { get; }

    [Field(19)]
    public partial int winnerTeam { get; set; } // 1 humans, 2 zombies

    [Field(21, Default = 1f)]
    public partial float bonusRatio { get; set; } // multiplies the rewards

    [Field(22)]
    public partial List<int> teams { get; } // 1 or 2 for the player at the same place of players

    [Field(23)]
    public partial int completeTime { get; set; } // in seconds

    [Field(24)]
    public partial int levelLimit { get; set; } // below 2 for none

    [Field(25)]
    public partial int objectiveParam1 { get; set; } // keys found, as bits, or brazier levels, as digits in base 6

    [Field(26)]
    public partial int objectiveParam2 { get; set; } // parts found

    [Field(27)]
    public partial int objectiveParam3 { get; set; }

    [Field(28)]
    public partial long customMapID { get; set; }

    [Field(29)]
    public partial string customMapName { get; set; }

    [Field(30, Default = true)]
    public partial bool playMode { get; set; } // false while the map is being edited

    [Field(31)]
    public partial int customMapMode { get; set; } // the mode whose rules the map uses

    // start of the mode in seconds since 1970; keeps moving scenery in step for all
    [Field(32)]
    public partial double mode_createAt { get; set; }
}

/// <summary>A room as the lists show it.</summary>
[Message]
public sealed partial class TRoomStub
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial bool hasSecret { get; set; }

    [Field(4)]
    public partial int players { get; set; }

    [Field(5)]
    public partial int maxPlayers { get; set; }

    [Field(6)]
    public partial int mode { get; set; }

    [Field(7)]
    public partial bool isVIP { get; set; }

    [Field(8)]
    public partial int mapID { get; set; }

    [Field(9)]
    public partial int state { get; set; }

    [Field(10)]
    public partial int levelLimit { get; set; } // below 2 for none

    [Field(11)]
    public partial long customMapID { get; set; }

    [Field(12)]
    public partial string customMapName { get; set; }

    [Field(13)]
    public partial int customMapMode { get; set; }

    [Field(14)]
    public partial int customMapLikeCount { get; set; }

    [Field(15)]
    public partial int customMapPlayCount { get; set; }

    [Field(16)]
    public partial string customMapDesc { get; set; }

    [Field(17)]
    public partial string customMapImageUrl { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TRoomConfig
{
    [Field(1)]
    public partial bool showOnlyLeave { get; set; }

    [Field(2)]
    public partial bool teamMode { get; set; }

    [Field(10)]
    public partial int gameTime { get; set; }

    [Field(11)]
    public partial int maxPlayers { get; set; }

    [Field(12)]
    public partial uint allowWeapons { get; set; }

    [Field(13)]
    public partial int fixedHP { get; set; }

    [Field(14)]
    public partial int overrideMode { get; set; }
}

/// <summary>A line of the list of objectives.</summary>
[Message]
public sealed partial class TRoomObjective
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial bool completed { get; set; }
}

/// <summary>A script of a user-made game.</summary>
[Message]
public sealed partial class TScript
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial byte[]? data { get; set; } // its text, compressed and perhaps scrambled like project files
}
