/*
 * Carries a trade between two players as plain data, with no logic of its own. TTrade holds both
 * sides in pairs of sender and receiver members, and TradeRefresh and TradeDestroy each carry a
 * whole one, while TradePutItem carries a single item. TradeRequest and TradeRequestReply have a
 * reply without members of its own; the other messages declare none.
 */
namespace network;

/// <summary>A trade between two players. The client does not trade so far.</summary>
[Message]
public sealed partial class TTrade
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial long senderID { get; set; }

    [Field(3)]
    public partial long receiverID { get; set; }

    [Field(4)]
    public partial string senderName { get; set; }

    [Field(5)]
    public partial string receiverName { get; set; }

    [Field(6)]
    public partial uint senderNameColor { get; set; }

    [Field(7)]
    public partial uint receiverNameColor { get; set; }

    /// <summary>
    /// Has no setter: items are added to the list that is there, and no other list can be assigned.
    /// </summary>
    [Field(8)]
    public partial List<TItem> senderItems { get; }

    [Field(9)]
    public partial List<TItem> receiverItems { get; }

    [Field(10)]
    public partial bool senderDone { get; set; }

    [Field(11)]
    public partial bool receiverDone { get; set; }
}

[Message]
public sealed partial class TradeRequest
{
    [Field(1)]
    public partial long senderID { get; set; }

    [Field(2)]
    public partial string senderName { get; set; }

    [Field(3)]
    public partial long targetID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class TradeRequestReply
{
    [Field(1)]
    public partial bool allow { get; set; }

    [Field(2)]
    public partial long targetID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class TradeDestroy
{
    [Field(1)]
    public partial TTrade? trade { get; set; }
}

[Message]
public sealed partial class TradeRefresh
{
    [Field(1)]
    public partial long senderID { get; set; }

    /// <summary>
    /// Can be null, so check it before reading either side.
    /// </summary>
    [Field(2)]
    public partial TTrade? trade { get; set; }
}

[Message]
public sealed partial class TradePutItem
{
    [Field(1)]
    public partial long senderID { get; set; }

    [Field(2)]
    public partial int idx { get; set; }

    [Field(3)]
    public partial TItem? item { get; set; }
}

[Message]
public sealed partial class TradeCommand
{
    [Field(1)]
    public partial int command { get; set; }

    /// <summary>
    /// Only text fits here, so a number has to be written as a string and parsed again.
    /// </summary>
    [Field(2)]
    public partial List<string> args { get; }
}
