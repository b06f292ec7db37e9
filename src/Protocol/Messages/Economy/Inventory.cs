namespace network;

/// <summary>World server to client: an owned item is new or has changed. Comes before the reply that it belongs to.</summary>
[Message]
public sealed partial class CashItemUpdated
{
    [Field(1)]
    public partial TItem? titem { get; set; }
}

/// <summary>World server to client.</summary>
[Message]
public sealed partial class CurrencyNotify
{
    [Field(1)]
    public partial TCurrency? currency { get; set; }
}

/// <summary>Server to client: items to celebrate.</summary>
[Message]
public sealed partial class ShowGotItems
{
    [Field(1)]
    public partial List<TItem> addItems { get; }

    [Field(2)]
    public partial bool playGreat { get; set; }
}

/// <summary>Client to world server: wears, takes off or uses an item.</summary>
[Message]
public sealed partial class UseCashItem : IPaidRequest
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int param1 { get; set; } // 1 for the slot that covers another

    [Field(3)]
    public partial int param2 { get; set; } // 1 takes it off

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class LockCashItem
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial bool locked { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SellItem
{
    [Field(1)]
    public partial List<long> materialIDs { get; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }
    }
}

/// <summary>Client to world server: so many were used up.</summary>
[Message]
public sealed partial class SyncUseItemCount
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2, Default = 1)]
    public partial int count { get; set; }
}

/// <summary>Client to world server: two places of the bag change.</summary>
[Message]
public sealed partial class SwapPrivateItem
{
    [Field(1)]
    public partial int srcIndex { get; set; }

    [Field(2)]
    public partial int destIndex { get; set; }
}

/// <summary>Client to edge server: uses an item of the room's bag.</summary>
[Message]
public sealed partial class UseGameItem
{
    [Field(1)]
    public partial long id { get; set; }
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class DropBagItem
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int count { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }
    }
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class SwapGameItem
{
    [Field(1)]
    public partial int srcIndex { get; set; }

    [Field(2)]
    public partial int destIndex { get; set; }
}

/// <summary>Not used by the client, nor is what follows.</summary>
[Message]
public sealed partial class ItemsUpdated
{
    [Field(1)]
    public partial List<TItem> items { get; }
}

[Message]
public sealed partial class SkillsUpdated
{
    [Field(1)]
    public partial List<TSkill> skills { get; }
}

[Message]
public sealed partial class SetQuickSlot
{
    [Field(1)]
    public partial int index { get; set; }

    [Field(2)]
    public partial TQuickSlot? quickSlot { get; set; }
}

[Message]
public sealed partial class BagItemUpdated
{
    [Field(1)]
    public partial TItem? item { get; set; }
}

[Message]
public sealed partial class SkillUpdated
{
    [Field(1)]
    public partial TSkill? skill { get; set; }
}

[Message]
public sealed partial class UseGameCashMoney
{
    [Field(1)]
    public partial string itemID { get; set; }

    [Field(2)]
    public partial int amount { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ItemUpdated
{
    [Field(1)]
    public partial TItem? item { get; set; }
}

[Message]
public sealed partial class DecomposeCashItem
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial int count { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> items { get; }
    }
}

/// <summary>A box of dropped items.</summary>
[Message]
public sealed partial class TDropItemBag
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial List<TItem> items { get; }
}
