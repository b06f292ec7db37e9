namespace network;

/// <summary>World server to client. Amounts with a fraction travel in two parts, see <see cref="SplitAmount"/>.</summary>
[Message]
public sealed partial class SuperSoulNotify
{
    [Field(1)]
    public partial long amountHigh { get; set; }

    [Field(2)]
    public partial int amountLow { get; set; }
}

/// <summary>Client to world server: the terms of the exchange.</summary>
[Message]
public sealed partial class GetExchangeSoulProperty
{
    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial long redSoulPoolHigh { get; set; }

        [Field(3)]
        public partial int redSoulPoolLow { get; set; }

        [Field(4)]
        public partial long superSoulPoolHigh { get; set; }

        [Field(5)]
        public partial int superSoulPoolLow { get; set; }

        [Field(6)]
        public partial int exchangeFee { get; set; } // in ten-thousandths

        [Field(7)]
        public partial long remainAmountHigh { get; set; } // what the player may still get today

        [Field(8)]
        public partial int remainAmountLow { get; set; }

        [Field(9)]
        public partial long redSoulOnlyFree { get; set; } // what the player may give
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ExchangeSoul : IPaidRequest
{
    [Field(1)]
    public partial int type { get; set; } // 1 gives red souls, 2 super souls

    [Field(2)]
    public partial long amountHigh { get; set; }

    [Field(3)]
    public partial int amountLow { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }
    }
}

/// <summary>Client to world server: the player's premium tier, and what it brings.</summary>
[Message]
public sealed partial class GetPremiumServiceInfo
{
    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial int premiumLevel { get; set; }

        [Field(3)]
        public partial int premiumRate { get; set; }

        [Field(4)]
        public partial long premiumScore { get; set; }

        [Field(5)]
        public partial long todayBonusReward { get; set; }
    }
}

/// <summary>Client to world server: a line to all players.</summary>
[Message]
public sealed partial class BuyMegaphone : IPaidRequest
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial uint color { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
