namespace network;

/// <summary>How far a player is with an achievement, a mission or a step of an event.</summary>
[Message]
public sealed partial class TAchievement
{
    [Field(1)]
    public partial int id { get; set; } // row of the achievement table

    [Field(2)]
    public partial int state { get; set; } // 0 open, 100 reached, 101 rewarded, -1 withdrawn

    [Field(3)]
    public partial int param1 { get; set; } // progress, or in a report what to add to it

    [Field(4)]
    public partial int param2 { get; set; }

    [Field(5)]
    public partial int completeParam1 { get; set; } // the goal

    [Field(6)]
    public partial int completeParam2 { get; set; }
}

[Message]
public sealed partial class TCollection
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial int state { get; set; }

    [Field(3)]
    public partial int param1 { get; set; }

    [Field(4)]
    public partial int param2 { get; set; }
}

/// <summary>World server to client.</summary>
[Message]
public sealed partial class AchievementUpdated
{
    [Field(1)]
    public partial TAchievement? achievement { get; set; }
}

/// <summary>Client to world server: progress that only the client sees.</summary>
[Message]
public sealed partial class IncreaseAchievement
{
    [Field(1)]
    public partial TAchievement? achievement { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetAchievementReward
{
    [Field(1)]
    public partial int achievementID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }
    }
}

/// <summary>Not used by the client, nor are the two below.</summary>
[Message]
public sealed partial class MarkBadgeRead
{
    [Field(1)]
    public partial bool newMails { get; set; }

    [Field(2)]
    public partial bool newMessages { get; set; }
}

[Message]
public sealed partial class GetCollection
{
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TCollection> collection { get; }
    }
}

[Message]
public sealed partial class CompleteCollection
{
    [Field(1)]
    public partial int collectionID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TCollection? collection { get; set; }
    }
}
