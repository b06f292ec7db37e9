/*
 * Carries clan data between the client and the world server, in a full form, TClan, and a short
 * one for lists, TClanStub. SearchClans and GetMyClans answer with stubs, GetClan and GetClanInfo
 * with one full clan, so the members of a clan found by a search take a second request with its
 * id. The Result types marked Reply number their own fields from 3. ClanDonate declares no Result,
 * and ClanDonateHistory comes from the server as parallel lists.
 */
namespace network;

[Message]
public sealed partial class TClan
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial uint nameColor { get; set; }

    [Field(4)]
    public partial string desc { get; set; }

    /// <summary>
    /// Test for rank &lt; 1 rather than rank == 0, as negative values mean unranked too.
    /// </summary>
    [Field(5)]
    public partial int rank { get; set; } // below 1 for none yet

    /// <summary>
    /// Number 6 is left out here, and 21 to 26 further down. Keep the gaps: with other numbers, a
    /// peer would take a value for a different field.
    /// </summary>
    [Field(7)]
    public partial int level { get; set; }

    /// <summary>
    /// A TPlayer comes in parts, so a part such as clan, which holds the member's role, can be
    /// null. There is no setter; entries are added to the list in place.
    /// </summary>
    [Field(8)]
    public partial List<TPlayer> players { get; }

    /// <summary>
    /// A running total, unlike TPlayerPrivate.exp, which counts within the current level, so
    /// progress can't be worked out the same way for both.
    /// </summary>
    [Field(9)]
    public partial int exp { get; set; } // over all levels

    [Field(10)]
    public partial int maxEXP { get; set; }

    [Field(11)]
    public partial long gameMoney { get; set; }

    [Field(12)]
    public partial uint createdAt { get; set; }

    [Field(13)]
    public partial List<TClanFeature> features { get; }

    [Field(14)]
    public partial string notice { get; set; }

    [Field(15)]
    public partial string imageURL { get; set; }

    [Field(16)]
    public partial long chatID { get; set; }

    [Field(17)]
    public partial int maxPlayers { get; set; }

    /// <summary>
    /// The same three values stand in TClanStub, CreateClan and SetClanJoinType; a new one has to
    /// be handled for all four.
    /// </summary>
    [Field(18)]
    public partial int joinType { get; set; } // 0 at once, 1 by request, 2 private

    [Field(19)]
    public partial string master { get; set; }

    [Field(20)]
    public partial uint updatedAt { get; set; }

    [Field(27)]
    public partial int weekExp { get; set; }

    [Field(28)]
    public partial int todayAttendance { get; set; }

    /// <summary>
    /// Kept apart from gameMoney, and an int where that one is a long.
    /// </summary>
    [Field(29)]
    public partial int clanMoney { get; set; } // from donations
}

/// <summary>A clan as the lists show it.</summary>
[Message]
public sealed partial class TClanStub
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial int rank { get; set; }

    [Field(3)]
    public partial string name { get; set; }

    [Field(4)]
    public partial uint nameColor { get; set; }

    [Field(5)]
    public partial int level { get; set; }

    /// <summary>
    /// A count here, where TClan.players is the list of the members themselves.
    /// </summary>
    [Field(6)]
    public partial int players { get; set; }

    [Field(7)]
    public partial int maxPlayers { get; set; }

    [Field(8)]
    public partial string desc { get; set; }

    [Field(9)]
    public partial int joinType { get; set; } // 0 at once, 1 by request, 2 private

    [Field(10)]
    public partial string masterPlayerName { get; set; }

    [Field(11)]
    public partial bool disallowed { get; set; }

    [Field(12)]
    public partial string imageURL { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TClanFeature
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial int category { get; set; }

    [Field(3)]
    public partial string name { get; set; }

    [Field(4)]
    public partial long nextAvailableAt { get; set; }

    [Field(5)]
    public partial bool enabled { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetClan
{
    /// <summary>
    /// TPlayerPublic.clanID is also 0, for a player outside a clan. Passing that on unchecked asks
    /// for the caller's own clan instead of none.
    /// </summary>
    [Field(1)]
    public partial long clanID { get; set; } // 0 for the player's own

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TClan? clan { get; set; } // none for a player without a clan

        [Field(4)]
        public partial bool pushEnabled { get; set; }

        /// <summary>
        /// An entry's id goes into AllowJoinRequest.playerID, which lets the player in or refuses.
        /// </summary>
        [Field(5)]
        public partial List<TPlayer> joinRequests { get; } // who waits to be let in

        [Field(6)]
        public partial List<TItem> clanItems { get; } // what the clan has in stock
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SearchClans
{
    [Field(1)]
    public partial string keyword { get; set; }

    [Field(2)]
    public partial bool onlyAutoAllow { get; set; }

    [Field(3)]
    public partial int startIndex { get; set; }

    [Field(4)]
    public partial bool orderByRank { get; set; }

    [Field(5)]
    public partial bool includeMyClan { get; set; }

    [Field(6)]
    public partial int orderType { get; set; }

    /// <summary>
    /// A name such as "German", not a code such as "de".
    /// </summary>
    [Field(7)]
    public partial string language { get; set; } // only clans of this language, by its English name

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TClanStub> clans { get; }

        /// <summary>
        /// Separate from clans and nullable, so test it even after asking with includeMyClan.
        /// </summary>
        [Field(4)]
        public partial TClanStub? myClan { get; set; }
    }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class GetMyClans
{
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TClanStub> clans { get; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetClanInfo
{
    [Field(1)]
    public partial long clanID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TClan? clan { get; set; }

        [Field(4)]
        public partial bool hasJoinRequest { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ClanDonate : IPaidRequest
{
    [Field(1)]
    public partial int gameMoney { get; set; }

    [Field(2)]
    public partial int cashMoney { get; set; }
}

/// <summary>Server to client. The lists go together by place; all but the first may be shorter.</summary>
[Message]
public sealed partial class ClanDonateHistory
{
    /// <summary>
    /// The list that sets the number of rows. With three names and two entries in gameMoney, the
    /// third row has no gold amount, so check the count of each other list before reading it at the
    /// same index.
    /// </summary>
    [Field(1)]
    public partial List<string> playerNames { get; }

    [Field(2)]
    public partial List<int> gameMoney { get; }

    [Field(3)]
    public partial List<int> cashMoney { get; }

    [Field(5)]
    public partial List<uint> createdAt { get; } // in seconds since 1970

    [Field(6)]
    public partial int clanMoney { get; set; }
}
