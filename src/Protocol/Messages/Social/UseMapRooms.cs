/*
 * Carries the state of a user-made game's room and the events around it as plain data, with no
 * logic of its own. TUseMapRoom is the shared record: both the reply to a join and
 * UseMapRoomUpdated hold one whole. The messages without fields say all they have to say by their
 * type.
 */
namespace network;

/// <summary>A room of an older kind of user-made game. The client does not use them.</summary>
[Message]
public sealed partial class TUseMapRoom
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial int state { get; set; }

    [Field(4)]
    public partial string host { get; set; }

    [Field(5)]
    public partial long gameID { get; set; }

    [Field(6)]
    public partial int playerCount { get; set; }

    [Field(7)]
    public partial int maxPlayerCount { get; set; }

    /// <summary>
    /// Has no setter, so the list is filled in place. The two counts above are fields of their own,
    /// not computed from it here.
    /// </summary>
    [Field(8)]
    public partial List<TPlayer> players { get; }

    [Field(9)]
    public partial string gameUniqueID { get; set; }
}

[Message]
public sealed partial class JoinUseMapRoom
{
    [Field(1)]
    public partial string snsID { get; set; }

    [Field(2)]
    public partial string snsName { get; set; }

    [Field(3)]
    public partial TPlayer? player { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        /// <summary>
        /// May be null, so test it before use. Numbering starts at 3, as in the other replies that
        /// have fields.
        /// </summary>
        [Field(3)]
        public partial TUseMapRoom? room { get; set; }

        [Field(4)]
        public partial long myPlayerID { get; set; }
    }
}

[Message]
public sealed partial class SayUseMapRoom
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial string text { get; set; }
}

[Message]
public sealed partial class MoveSlotUseMapRoom
{
    [Field(1)]
    public partial int slot { get; set; }
}

[Message]
public sealed partial class StartUseMapRoom;

[Message]
public sealed partial class UseMapRoomUpdated
{
    [Field(1)]
    public partial TUseMapRoom? room { get; set; }
}

[Message]
public sealed partial class LeaveUseMapRoom
{
    [Field(1)]
    public partial long playerID { get; set; }
}

[Message]
public sealed partial class KickedFromUseMapRoom;
