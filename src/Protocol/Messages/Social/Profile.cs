namespace network;

[Message]
public sealed partial class GetPlayerInfo
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial string playerName { get; set; }
    [Field(3)] public partial bool visit { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial TPlayer? player { get; set; }
        [Field(4)] public partial int premiumLevel { get; set; }
        [Field(5)] public partial int premiumRate { get; set; }
        [Field(6)] public partial long premiumScore { get; set; }
    }
}

[Message]
public sealed partial class ChangeIntroduction
{
    [Field(1)] public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class BuyChangeName
{
    [Field(1)] public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class BuyChangeNameColor
{
    [Field(1)] public partial int itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class SetPlayerSettings
{
    [Field(1, Default = -1)] public partial int allowFollows { get; set; }
}

[Message]
public sealed partial class PlayerUpdated
{
    [Field(1)] public partial TPlayer? player { get; set; }
}

[Message]
public sealed partial class AvatarUpdated;

[Message]
public sealed partial class DataChanged
{
    [Field(1)] public partial bool friend { get; set; }
    [Field(2)] public partial bool friendRemove { get; set; }
}
