namespace network;

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class CreateClan : IMakingRequest
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial int joinType { get; set; } // 0 at once, 1 by request, 2 private

    [Field(3)]
    public partial int clanLogoID { get; set; }

    [Field(4)]
    public partial string introduction { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial long createdTime { get; set; }
    }
}

/// <summary>Client to world server: asks to be let in.</summary>
[Message]
public sealed partial class JoinClan
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial bool cancel { get; set; } // takes the request back

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server, from the masters.</summary>
[Message]
public sealed partial class AllowJoinRequest
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial bool allow { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class InviteClan
{
    [Field(1)]
    public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Server to client.</summary>
[Message]
public sealed partial class GotClanInvite
{
    [Field(1)]
    public partial long senderID { get; set; }

    [Field(2)]
    public partial string senderName { get; set; }

    [Field(3)]
    public partial long clanID { get; set; }

    [Field(4)]
    public partial string clanName { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GotClanInviteReply
{
    [Field(1)]
    public partial long clanID { get; set; }

    [Field(2)]
    public partial bool result { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class LeaveClan
{
    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server, from the masters.</summary>
[Message]
public sealed partial class KickClanPlayer
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server: another player becomes the master.</summary>
[Message]
public sealed partial class GiveClan
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SetClanRole
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial int role { get; set; } // 900 for a sub-master

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SetClanJoinType
{
    [Field(1)]
    public partial int joinType { get; set; } // 0 at once, 1 by request, 2 private

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ChangeClanDesc
{
    [Field(1)]
    public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ChangeClanNotice
{
    [Field(1)]
    public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ChangeClanName : IPaidRequest
{
    [Field(1)]
    public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class DestroyClan
{
    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class ClanSay
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial string text { get; set; }

    [Field(3)]
    public partial uint color { get; set; }
}
