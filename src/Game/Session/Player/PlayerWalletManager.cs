namespace Hubbub.Game.Session;

/// <summary>
/// How much the player has of each currency. Some amounts stand in the player's record, coins of events are items of the bag, and the
/// server lists the others.
/// </summary>
public sealed class PlayerWalletManager(MyPlayer myPlayer, LoginResult lr) : IDisposable
{
    private const int TraitPointItem = -3;

    private readonly List<TCurrency> _currencies = lr.currencies;

    public long gold => myPlayer.@private.gameMoney;
    public long blueSoul => 0;
    public long redSoul => GetAmount(CurrencyType.RED_SOUL);
    public long traitPoint => myPlayer.@private.traitMoney;

    /// <summary>0 until the server has said it.</summary>
    public decimal superSoul { get; set; }

    public long GetAmount(CurrencyType currencyType) =>
        currencyType switch
        {
            CurrencyType.CHRISTMAS_COIN => Coins(ItemIDs.CHRISTMAS_COIN),
            CurrencyType.BLACKDAY_COIN => Coins(ItemIDs.BLACKDAY_COIN),
            CurrencyType.HALLOWEEN_COIN => Coins(ItemIDs.HALLOWEEN_COIN),
            CurrencyType.SUMMER_COIN => Coins(ItemIDs.SUMMER_COIN),
            CurrencyType.TRAIT_POINT => traitPoint,
            CurrencyType.BLUE_SOUL => blueSoul,
            CurrencyType.GOLD => gold,
            _ => _currencies.Find(currency => currency.type == (int)currencyType)?.amount ?? 0,
        };

    /// <summary>The balance that a price or a reward speaks of by an item's id.</summary>
    public long GetAmountByItemID(int itemDataID) =>
        itemDataID switch
        {
            ItemIDs.CHRISTMAS_COIN => GetAmount(CurrencyType.CHRISTMAS_COIN),
            ItemIDs.BLACKDAY_COIN => GetAmount(CurrencyType.BLACKDAY_COIN),
            ItemIDs.HALLOWEEN_COIN => GetAmount(CurrencyType.HALLOWEEN_COIN),
            ItemIDs.SUMMER_COIN => GetAmount(CurrencyType.SUMMER_COIN),
            TraitPointItem => traitPoint,
            ItemIDs.RUBY => blueSoul,
            ItemIDs.COIN => gold,
            _ when ResourceItem.Get(itemDataID) is { type: ResourceItem.Type.CURRENCY, currencyType: > 0 and var type } => GetAmount(type),
            _ => 0,
        };

    public void UpdateCurrency(TCurrency currency)
    {
        _currencies.RemoveAll(other => other.type == currency.type);
        _currencies.Add(currency);
        GameManager.Get().DispatchEvent(GameEventType.CURRENCY_UPDATED, currency.type);
        if (currency.type == (int)CurrencyType.RED_SOUL)
            myPlayer.UpdatePremiumTier();
    }

    public void UpdateSuperSoul(long amountHigh, int amountLow)
    {
        superSoul = Utility.HighLowToDecimal(amountHigh, amountLow);
        GameManager.Get().DispatchEvent(GameEventType.SUPER_SOUL_UPDATED);
    }

    public void Dispose() => _currencies.Clear();

    private int Coins(int itemDataID) => myPlayer.GetItemCountByDataID(itemDataID, checkUntilAt: false, checkCount: false);
}
