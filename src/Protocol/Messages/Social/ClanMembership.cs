namespace network;

[Message]
public sealed partial class CreateClan
{
    [Field(1)] public partial string name { get; set; }
    [Field(2)] public partial int joinType { get; set; }
    [Field(3)] public partial int clanLogoID { get; set; }
    [Field(4)] public partial string introduction { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial long createdTime { get; set; }
    }
}

[Message]
public sealed partial class JoinClan
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial bool cancel { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class AllowJoinRequest
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial bool allow { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class InviteClan
{
    [Field(1)] public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class GotClanInvite
{
    [Field(1)] public partial long senderID { get; set; }
    [Field(2)] public partial string senderName { get; set; }
    [Field(3)] public partial long clanID { get; set; }
    [Field(4)] public partial string clanName { get; set; }
}

[Message]
public sealed partial class GotClanInviteReply
{
    [Field(1)] public partial long clanID { get; set; }
    [Field(2)] public partial bool result { get; set; }
}

[Message]
public sealed partial class LeaveClan
{
    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class KickClanPlayer
{
    [Field(1)] public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class GiveClan
{
    [Field(1)] public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class SetClanRole
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial int role { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class SetClanJoinType
{
    [Field(1)] public partial int joinType { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ChangeClanDesc
{
    [Field(1)] public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ChangeClanNotice
{
    [Field(1)] public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ChangeClanName
{
    [Field(1)] public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class DestroyClan
{
    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class ClanSay
{
    [Field(1)] public partial int type { get; set; }
    [Field(2)] public partial string text { get; set; }
    [Field(3)] public partial uint color { get; set; }
}
