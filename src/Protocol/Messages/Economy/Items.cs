namespace network;

[Message]
public sealed partial class TItem
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial int dataID { get; set; }
    [Field(3)] public partial int count { get; set; }
    [Field(4)] public partial int level { get; set; }
    [Field(5)] public partial bool inTrade { get; set; }
    [Field(6)] public partial List<TItemOption> options { get; }
    [Field(7)] public partial int index { get; set; }
    [Field(8)] public partial bool useCloudResource { get; set; }
    [Field(9)] public partial bool locked { get; set; }
    [Field(10)] public partial int exp { get; set; }
    [Field(11)] public partial int grade { get; set; }
    [Field(12)] public partial uint untilAt { get; set; }
    [Field(13)] public partial int days { get; set; }
    [Field(17)] public partial int param1 { get; set; }
    [Field(18)] public partial int param2 { get; set; }
    [Field(19)] public partial int param3 { get; set; }
    [Field(20)] public partial int param4 { get; set; }
    [Field(21)] public partial uint color1 { get; set; }
    [Field(22)] public partial uint color2 { get; set; }
    [Field(23)] public partial uint color3 { get; set; }
    [Field(24)] public partial uint badge_weapon { get; set; }
    [Field(25)] public partial uint badge_hat { get; set; }
    [Field(26)] public partial uint badge_back { get; set; }
    [Field(27)] public partial uint avatar_weapon { get; set; }
    [Field(28)] public partial int stone_statDataId { get; set; }
}

[Message]
public sealed partial class TItemOption
{
    [Field(4)] public partial uint type { get; set; }
    [Field(5)] public partial uint statID { get; set; }
    [Field(6)] public partial float value { get; set; }
}

[Message]
public sealed partial class TSkill
{
    [Field(1)] public partial int dataID { get; set; }
    [Field(2)] public partial int level { get; set; }
    [Field(3, Default = 1)] public partial int initLevel { get; set; }
}

[Message]
public sealed partial class TQuickSlot
{
    [Field(1)] public partial long itemID { get; set; }
    [Field(2)] public partial int skillDataID { get; set; }
}

[Message]
public sealed partial class TCurrency
{
    [Field(1)] public partial int type { get; set; }
    [Field(2)] public partial long amount { get; set; }
}
