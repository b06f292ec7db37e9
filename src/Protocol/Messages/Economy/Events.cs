namespace network;

/// <summary>Client to world server: the notice board, the mailbox and the old events.</summary>
[Message]
public sealed partial class GetNotices
{
    [Field(1)]
    public partial bool inEvent { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TNotice> notices { get; }

        [Field(4)]
        public partial List<TMail> mails { get; }

        [Field(5)]
        public partial ShowEventAttendance? eventAttendance { get; set; } // none while the event does not run

        [Field(6)]
        public partial TEventRecommend? eventRecommend { get; set; }

        [Field(7)]
        public partial ShowEventAttendance? eventAttendance28 { get; set; }
    }
}

[Message]
public sealed partial class TNotice
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string text { get; set; }

    [Field(3)]
    public partial uint createdAt { get; set; } // in seconds since 1970

    [Field(4)]
    public partial string imageURL { get; set; }

    [Field(5)]
    public partial string linkURL { get; set; }
}

/// <summary>How many days of an attendance calendar are done.</summary>
[Message]
public sealed partial class ShowEventAttendance
{
    [Field(1)]
    public partial int dayContinued { get; set; }

    [Field(2)]
    public partial int type { get; set; }
}

[Message]
public sealed partial class TEventRecommend
{
    [Field(1)]
    public partial bool done { get; set; }

    [Field(2)]
    public partial int count { get; set; } // how often the player was recommended
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class EventRecommendPlayer
{
    [Field(1)]
    public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class EventRewardReceive
{
    [Field(1)]
    public partial int eventType { get; set; } // 0 the seven days of attendance, 1 gold for an advertisement

    [Field(2)]
    public partial bool isAd { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }
    }
}

/// <summary>Client to world server: keeps a costume for good.</summary>
[Message]
public sealed partial class GetInfiniteAvatarEventReward
{
    [Field(1)]
    public partial int dataID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
