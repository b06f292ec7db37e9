namespace network;

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class StartCraft : IPaidRequest
{
    [Field(1)]
    public partial int itemID { get; set; } // row of the recipe

    [Field(2)]
    public partial int slot { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetCraftReward : IPaidRequest
{
    [Field(1)]
    public partial int slot { get; set; }

    [Field(2)]
    public partial bool buyNow { get; set; } // pays to have it done at once

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }
    }
}

/// <summary>Client to world server: other offers.</summary>
[Message]
public sealed partial class ResetCraftShop
{
    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class BuyCraftShopItem : IPaidRequest
{
    [Field(1)]
    public partial int slot { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class LearnTrait : IPaidRequest
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class EquipTrait
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Field(2)]
    public partial int slot { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class BuyResetTraits
{
    [Field(1)]
    public partial int mode { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class UpgradeTrait
{
    [Field(1)]
    public partial int itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
