namespace network;

/// <summary>Client to world server: buys an item, a revival or the reward of an advertisement.</summary>
[Message]
public sealed partial class BuyCashItem : IPaidRequest
{
    [Field(1)]
    public partial int itemID { get; set; } // row of the item table

    [Field(4)]
    public partial int days { get; set; } // how long it is rented; 0 for good

    [Field(6)]
    public partial bool requestHashID { get; set; } // asks for a receipt, which pays for a revival

    [Field(7, Default = 1)]
    public partial int cnt { get; set; }

    [Field(8)]
    public partial long roomID { get; set; } // where the revival is bought

    [Field(9)]
    public partial int param1 { get; set; } // 1 pays from the clan's money

    [Field(11, Default = -1)]
    public partial int adUnitID { get; set; } // the advertisement that was watched

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; } // to be shown; the bag changes through CashItemUpdated

        [Field(4)]
        public partial string hashID { get; set; }
    }
}

/// <summary>Client to world server: buys in an event's shop.</summary>
[Message]
public sealed partial class BuyEventCashItem : IPaidRequest
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Field(2, Default = -1)]
    public partial int days { get; set; }

    [Field(3)]
    public partial bool requestHashID { get; set; }

    [Field(4, Default = 1)]
    public partial int cnt { get; set; }

    [Field(5)]
    public partial int param1 { get; set; }

    [Field(6)]
    public partial int currenyTypeID { get; set; } // the event's coin, an item row

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }

        [Field(4)]
        public partial string hashID { get; set; }
    }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class BuyNPCItem
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Field(2)]
    public partial int count { get; set; }

    [Field(3)]
    public partial int index { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class SellNPCItem
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int count { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
