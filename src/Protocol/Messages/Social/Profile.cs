namespace network;

/// <summary>Client to world server: opens a profile.</summary>
[Message]
public sealed partial class GetPlayerInfo
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial string playerName { get; set; }

    [Field(3)]
    public partial bool visit { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TPlayer? player { get; set; } // none when the player no longer exists

        [Field(4)]
        public partial int premiumLevel { get; set; }

        [Field(5)]
        public partial int premiumRate { get; set; } // in hundredths

        [Field(6)]
        public partial long premiumScore { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ChangeIntroduction
{
    [Field(1)]
    public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class BuyChangeName : IPaidRequest
{
    [Field(1)]
    public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class BuyChangeNameColor
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SetPlayerSettings
{
    [Field(1, Default = -1)]
    public partial int allowFollows { get; set; } // 1 allows, 0 refuses, -1 leaves it
}

/// <summary>Server to client: the player's own record. Missing parts stay as they were.</summary>
[Message]
public sealed partial class PlayerUpdated
{
    [Field(1)]
    public partial TPlayer? player { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class AvatarUpdated;

/// <summary>Server to client: what to load again.</summary>
[Message]
public sealed partial class DataChanged
{
    [Field(1)]
    public partial bool friend { get; set; }

    [Field(2)]
    public partial bool friendRemove { get; set; } // a friend was lost, not won
}
