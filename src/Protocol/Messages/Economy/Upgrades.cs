namespace network;

/// <summary>
/// Client to world server: everything that changes an owned item. The item itself comes with <see cref="CashItemUpdated"/>.
/// </summary>
[Message]
public sealed partial class UpgradeItem : IPaidRequest
{
    [Field(1)]
    public partial long id { get; set; }

    // 0 level, 1 enhance, 2 option, 3 dye, 4 put a badge on, 5 take it off, 6 merge badges, 7 promote, 8 job, 9 character level
    [Field(2)]
    public partial int type { get; set; }

    [Field(3)]
    public partial int param1 { get; set; }

    [Field(4)]
    public partial int param2 { get; set; } // 1 washes a dye out

    [Field(5)]
    public partial List<long> materialIDs { get; } // the other items it takes

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; } // what a merger or a promotion made
    }
}
