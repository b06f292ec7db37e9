namespace network;

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetRankings
{
    [Field(1)]
    public partial int type { get; set; } // the board; 3000 ranks clans

    [Field(2)]
    public partial bool desc { get; set; }

    [Field(3)]
    public partial bool weekly { get; set; }

    [Field(4)]
    public partial bool isClanRankings { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TRanking> rankings { get; } // the best first

        [Field(4)]
        public partial TRanking? myRanking { get; set; } // for a player who is not among them

        [Field(5)]
        public partial int myRank { get; set; }

        [Field(6)]
        public partial int myWeeklyRank { get; set; }
    }
}

[Message]
public sealed partial class TRanking
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial long score { get; set; } // in milliseconds on the board of the story mode

    [Field(3)]
    public partial long id { get; set; }

    [Field(4)]
    public partial int job { get; set; }

    [Field(5)]
    public partial int level { get; set; }

    [Field(6)]
    public partial int rewardDataID { get; set; } // item row of the reward; 0 for none
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class GetStats
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<float> stats { get; }

        [Field(4)]
        public partial List<TItem> equipSlots { get; }

        [Field(5)]
        public partial List<float> customStats { get; }

        [Field(6)]
        public partial TPlayer? player { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetGreatEscapeInfo
{
    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial int clearStage { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetStoryModeInfo
{
    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial int clearEpisode { get; set; }
    }
}
