namespace network;

[Message]
public sealed partial class UpgradeItem
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial int type { get; set; }
    [Field(3)] public partial int param1 { get; set; }
    [Field(4)] public partial int param2 { get; set; }
    [Field(5)] public partial List<long> materialIDs { get; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TItem> addItems { get; }
    }
}
