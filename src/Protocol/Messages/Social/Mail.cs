namespace network;

[Message]
public sealed partial class TMail
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial long senderID { get; set; }

    [Field(3)]
    public partial string senderName { get; set; } // empty for the game's own mails

    [Field(4)]
    public partial string text { get; set; }

    [Field(5)]
    public partial uint createdAt { get; set; } // in seconds since 1970

    [Field(6)]
    public partial TItem? item { get; set; }

    [Field(7)]
    public partial uint untilAt { get; set; } // 0 for ever
}

/// <summary>Not used by the client: mails come with <see cref="GetNotices"/>.</summary>
[Message]
public sealed partial class GetMailbox
{
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TMail> mails { get; }
    }
}

/// <summary>Client to world server: takes what a mail brought.</summary>
[Message]
public sealed partial class ReadMail
{
    [Field(1)]
    public partial long mailID { get; set; } // -1 for all

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TItem> addItems { get; }
    }
}

/// <summary>World server to client.</summary>
[Message]
public sealed partial class GotNewMails;

/// <summary>An entry of a player's guestbook.</summary>
[Message]
public sealed partial class TGuestbook
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial TPlayer? player { get; set; } // the writer

    [Field(3)]
    public partial string text { get; set; }

    [Field(4)]
    public partial uint createdAt { get; set; } // in seconds since 1970

    [Field(5)]
    public partial long parentID { get; set; } // the entry that this one answers

    [Field(6)]
    public partial TGuestbook? reply { get; set; }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetGuestbook
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial long fromID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TGuestbook> guestbooks { get; }
    }
}

/// <summary>
/// Client to world server: a new entry, an answer, or a changed entry. Its writer is the connection's player, whatever it says.
/// </summary>
[Message]
public sealed partial class PostGuestbook : IMakingRequest
{
    [Field(1)]
    public partial TGuestbook? guestbook { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class DeleteGuestbook
{
    [Field(1)]
    public partial long guestbookID { get; set; }

    [Field(2)]
    public partial int orva { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
