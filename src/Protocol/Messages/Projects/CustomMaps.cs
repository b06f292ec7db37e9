namespace network;

/// <summary>A map that a player made.</summary>
[Message]
public sealed partial class TCustomMap
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string desc { get; set; }

    [Field(4)]
    public partial string imageURL { get; set; }

    [Field(5)]
    public partial TPlayer? creator { get; set; }

    [Field(6)]
    public partial uint updatedAt { get; set; } // both in seconds since 1970

    [Field(7)]
    public partial uint createdAt { get; set; }

    [Field(8)]
    public partial int likeCount { get; set; }

    [Field(9)]
    public partial int playCount { get; set; }

    [Field(10)]
    public partial int roomCount { get; set; }

    [Field(11)]
    public partial int mode { get; set; } // the mode whose rules it uses

    [Field(12, Default = -1)]
    public partial int duration { get; set; } // of a match, in seconds; -1 for the mode's own
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetCustomMaps
{
    [Field(1)]
    public partial int type { get; set; } // 0 the usual lists, 1 a search

    [Field(2)]
    public partial string keyword { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial List<TCustomMap> bests { get; }

        [Field(3)]
        public partial List<TCustomMap> latests { get; }

        [Field(4)]
        public partial List<TCustomMap> mines { get; }

        [Field(5)]
        public partial List<TCustomMap> searchResults { get; }
    }
}

/// <summary>Client to world server: a new map, or changes to one.</summary>
[Message]
public sealed partial class CreateCustomMap : IMakingRequest
{
    [Field(1)]
    public partial long id { get; set; } // 0 for a new one

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string desc { get; set; }

    [Field(4)]
    public partial int mode { get; set; }

    [Field(5)]
    public partial int size { get; set; } // 64 or 96 cells a side; -1 for the usual

    [Field(6, Default = -1)]
    public partial int duration { get; set; } // of a match, in seconds; -1 for the mode's own

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial long mapID { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class LikeCustomMap
{
    [Field(1)]
    public partial long mapID { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class PublishCustomMap
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial bool delete { get; set; } // takes the map away instead

    [Message, Reply]
    public sealed partial class Result;
}
