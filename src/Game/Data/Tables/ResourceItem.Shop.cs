namespace Hubbub.Game.Data;

/// <summary>In which time a player may buy an item only so often.</summary>
public enum Limite
{
    None = -1,
    Account,
    Day,
    Week,
    Month,
}

/// <summary>The ribbon on a shop card.</summary>
public enum tagtype
{
    None = -1,
    Limited,
    Free,
    Special,
}

// What an item costs and where it is sold. A price of -1 means that this currency does not buy it.
public sealed partial class ResourceItem
{
    public bool buyable { get; init; }
    public int price { get; init; } = -1;
    public int cashPrice { get; init; } = -1;
    public int clanPointPrice { get; init; } = -1;
    public int eventPrice { get; init; }
    public int traitPrice { get; init; } = -1;
    public int traitEXPPrice { get; init; } = -1;
    public CurrencyType currencyType { get; init; } = CurrencyType.NONE;
    public int discount { get; init; }

    /// <summary>What each further step costs.</summary>
    public ConditionValue<int> stepCashPrice { get; init; } = new(0);

    /// <summary>What it costs to have work done at once.</summary>
    public int cashPricePer5Min { get; init; } = 3;

    /// <summary>Everything that it can be had for, for how many days.</summary>
    public IReadOnlyList<PriceList> priceList { get; init; } = [];

    // Its place in the shop
    public bool visible { get; init; } = true;
    public bool initVisible { get; init; } = true;
    public int minClientVersion { get; init; }
    public int minLevel { get; init; }
    public int shopTab { get; init; } = -1;
    public int shopOrder { get; init; }
    public int eventOrder { get; init; }
    public bool tagnew { get; init; }
    public tagtype tagtype { get; init; } = tagtype.Limited;
    public Limite limite { get; init; } = Limite.None;
    public int eventInfiniteAvatarDays { get; init; }

    public string priceText => PriceText(price, cashPrice, clanPointPrice);
    public string EventPriceText => eventPrice < 1 ? LocalizerUtility.L("Free") : LocalizerUtility.L("SummerCoin_F", eventPrice);

    private static string PriceText(int gold, int rubies, int clanPoints)
    {
        if (gold >= 1)
            return LocalizerUtility.L("GameMoney_F", gold);
        if (rubies >= 1)
            return LocalizerUtility.L("CashMoney_F", rubies);
        return clanPoints >= 1 ? LocalizerUtility.L("ClanPointMoney_F", clanPoints) : LocalizerUtility.L("Free");
    }
}
