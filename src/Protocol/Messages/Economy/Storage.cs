/*
 * Describes the messages of two services as plain data: a storage that items are put into and
 * taken from, and a market where they are offered for a price. On the market, PutExchangeItem
 * answers with a TExchangeItem, and the exchangeItemID in it is what buying, cancelling and
 * receiving the settlement send back. Searching and listing one's own offers return the same type.
 * Members of a Reply result start at Field 3 here, as in the other replies of the protocol.
 */
namespace network;

/// <summary>The client uses neither storages nor the market so far.</summary>
[Message]
public sealed partial class GetStorage
{
    [Field(1)]
    public partial int id { get; set; }

    /// <summary>
    /// Travels with the request only; the reply lists items and no size.
    /// </summary>
    [Field(2)]
    public partial int capacity { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> items { get; }
    }
}

[Message]
public sealed partial class PutStorage
{
    /// <summary>
    /// A long like TItem.id, which names one owned item, and not the int row of the item table.
    /// </summary>
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int storageIndex { get; set; }

    [Field(3)]
    public partial int count { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class TakeStorage
{
    /// <summary>
    /// Taking names the place in the storage, not the item's id as PutStorage does.
    /// </summary>
    [Field(1)]
    public partial int storageIndex { get; set; }

    [Field(2)]
    public partial int bagIndex { get; set; }

    [Field(3)]
    public partial int srcCount { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>An item offered on the market.</summary>
[Message]
public sealed partial class TExchangeItem
{
    /// <summary>
    /// Names the offer and is separate from the id of the item in titem.
    /// </summary>
    [Field(1)]
    public partial long exchangeItemID { get; set; }

    [Field(2)]
    public partial long playerID { get; set; }

    [Field(3)]
    public partial TItem? titem { get; set; }

    /// <summary>
    /// An int ends at 2,147,483,647, while TCurrency.amount is a long and can hold more.
    /// </summary>
    [Field(4)]
    public partial int price { get; set; }

    [Field(5)]
    public partial int settlementAmount { get; set; }

    [Field(6)]
    public partial int state { get; set; }

    [Field(7)]
    public partial uint untilAt { get; set; }

    /// <summary>
    /// Separate from the count inside titem; nothing here keeps the two equal.
    /// </summary>
    [Field(8)]
    public partial int count { get; set; }
}

[Message]
public sealed partial class SearchExchangeItems
{
    /// <summary>
    /// Rows of the item table, as in TItem.dataID; a list, so one search can name several.
    /// </summary>
    [Field(1)]
    public partial List<int> itemDataID { get; }

    [Field(2)]
    public partial int category { get; set; }

    [Field(3)]
    public partial int startIndex { get; set; }

    [Field(4)]
    public partial int gradeMin { get; set; }

    /// <summary>
    /// On the scale of TItem.grade, where 0 is a grade too (normal) and 5 is myth.
    /// </summary>
    [Field(5)]
    public partial int gradeMax { get; set; }

    [Field(6)]
    public partial int levelMin { get; set; }

    [Field(7)]
    public partial int levelMax { get; set; }

    [Field(8)]
    public partial bool orderByDesc { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TExchangeItem> items { get; }
    }
}

[Message]
public sealed partial class BuyExchangeItem
{
    /// <summary>
    /// The offer alone is named, so a request cannot ask for a part of it.
    /// </summary>
    [Field(1)]
    public partial long exchangeItemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class GetMyExchangeItems
{
    [Field(1)]
    public partial int type { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TExchangeItem> items { get; }
    }
}

[Message]
public sealed partial class GetExchangeItemPriceInfo
{
    [Field(1)]
    public partial int itemDataID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial int minPrice { get; set; }

        [Field(4)]
        public partial int maxPrice { get; set; }

        [Field(5)]
        public partial int averagePrice { get; set; }
    }
}

[Message]
public sealed partial class PutExchangeItem
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int count { get; set; }

    [Field(3)]
    public partial int price { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        /// <summary>
        /// Can be null, so check it before using its exchangeItemID.
        /// </summary>
        [Field(3)]
        public partial TExchangeItem? item { get; set; }
    }
}

[Message]
public sealed partial class CancelExchangeItem
{
    [Field(1)]
    public partial long exchangeItemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ReceiveSettlementExchangeItem
{
    [Field(1)]
    public partial long exchangeItemID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
