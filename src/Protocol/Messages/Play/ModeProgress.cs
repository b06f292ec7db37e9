namespace network;

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class DisplayJumpModeRank
{
    /// <summary>Also comes unasked, when somebody reaches the goal.</summary>
    [Message]
    public sealed partial class Result
    {
        [Field(1)]
        public partial List<long> player_IDs { get; }

        [Field(2)]
        public partial List<long> player_ranks { get; } // of the player at the same place of the other list

        [Field(3)]
        public partial long current_goal_targetID { get; set; } // the unit that has just arrived
    }
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class GetJumpModeCurrentSavePoint
{
    [Message]
    public sealed partial class Result
    {
        [Field(1)]
        public partial string key { get; set; } // "SavePoint_" and its number
    }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class ModeAchievementUpdated
{
    [Field(1)]
    public partial TAchievement? achievement { get; set; }
}

/// <summary>Edge server to client: the only section of the map to show; an empty name shows none.</summary>
[Message]
public sealed partial class SetPVEBlock
{
    [Field(1)]
    public partial string block { get; set; }
}

/// <summary>Edge server to client: the same by place; a negative one shows none.</summary>
[Message]
public sealed partial class SetPVERandomBlock
{
    [Field(1)]
    public partial int block { get; set; }
}
