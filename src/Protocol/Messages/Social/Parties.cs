/*
 * Describes a party and the requests to make, find, join and leave one. CreateParty and JoinParty
 * answer with a single TParty that may be null, SearchParty with a list, and LeaveParty with no
 * fields of its own. PartyUpdated carries the same TParty but declares no Result.
 */
namespace network;

/// <summary>A group of players. The client does not use parties.</summary>
[Message]
public sealed partial class TParty
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial int minLevel { get; set; }

    [Field(4)]
    public partial int maxLevel { get; set; }

    /// <summary>
    /// Number 5 is left out; keep the gap so that the later fields keep their numbers.
    /// </summary>
    [Field(6)]
    public partial long masterPlayerID { get; set; }

    [Field(7)]
    public partial List<TPlayer> players { get; }

    [Field(8)]
    public partial int maxPlayers { get; set; }

    [Field(9)]
    public partial string secret { get; set; }

    [Field(10)]
    public partial int mapID { get; set; }
}

[Message]
public sealed partial class CreateParty
{
    /// <summary>
    /// Tells a change to a party from the making of a new one, as both use this message.
    /// </summary>
    [Field(1)]
    public partial bool edit { get; set; }

    [Field(2)]
    public partial TParty? party { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TParty? party { get; set; }
    }
}

[Message]
public sealed partial class SearchParty
{
    [Field(1)]
    public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        /// <summary>
        /// A list despite its singular name; in the other messages, party is one TParty or null.
        /// </summary>
        [Field(3)]
        public partial List<TParty> party { get; }
    }
}

[Message]
public sealed partial class LeaveParty
{
    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class JoinParty
{
    [Field(1)]
    public partial long partyID { get; set; }

    [Field(2)]
    public partial string secret { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TParty? party { get; set; }
    }
}

[Message]
public sealed partial class PartyUpdated
{
    [Field(1)]
    public partial TParty? party { get; set; }
}
