namespace network;

[Message]
public sealed partial class BuyCashItem
{
    [Field(1)] public partial int itemID { get; set; }
    [Field(4)] public partial int days { get; set; }
    [Field(6)] public partial bool requestHashID { get; set; }
    [Field(7, Default = 1)] public partial int cnt { get; set; }
    [Field(8)] public partial long roomID { get; set; }
    [Field(9)] public partial int param1 { get; set; }
    [Field(11, Default = -1)] public partial int adUnitID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TItem> addItems { get; }
        [Field(4)] public partial string hashID { get; set; }
    }
}

[Message]
public sealed partial class BuyEventCashItem
{
    [Field(1)] public partial int itemID { get; set; }
    [Field(2, Default = -1)] public partial int days { get; set; }
    [Field(3)] public partial bool requestHashID { get; set; }
    [Field(4, Default = 1)] public partial int cnt { get; set; }
    [Field(5)] public partial int param1 { get; set; }
    [Field(6)] public partial int currenyTypeID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TItem> addItems { get; }
        [Field(4)] public partial string hashID { get; set; }
    }
}

[Message]
public sealed partial class BuyNPCItem
{
    [Field(1)] public partial int itemID { get; set; }
    [Field(2)] public partial int count { get; set; }
    [Field(3)] public partial int index { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class SellNPCItem
{
    [Field(1)] public partial long itemID { get; set; }
    [Field(2)] public partial int count { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
