namespace network;

[Message]
public sealed partial class DisplayJumpModeRank
{
    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial List<long> player_IDs { get; }
        [Field(2)] public partial List<long> player_ranks { get; }
        [Field(3)] public partial long current_goal_targetID { get; set; }
    }
}

[Message]
public sealed partial class GetJumpModeCurrentSavePoint
{
    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial string key { get; set; }
    }
}

[Message]
public sealed partial class ModeAchievementUpdated
{
    [Field(1)] public partial TAchievement? achievement { get; set; }
}

[Message]
public sealed partial class SetPVEBlock
{
    [Field(1)] public partial string block { get; set; }
}

[Message]
public sealed partial class SetPVERandomBlock
{
    [Field(1)] public partial int block { get; set; }
}
