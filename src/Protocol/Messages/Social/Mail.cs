namespace network;

[Message]
public sealed partial class TMail
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial long senderID { get; set; }
    [Field(3)] public partial string senderName { get; set; }
    [Field(4)] public partial string text { get; set; }
    [Field(5)] public partial uint createdAt { get; set; }
    [Field(6)] public partial TItem? item { get; set; }
    [Field(7)] public partial uint untilAt { get; set; }
}

[Message]
public sealed partial class GetMailbox
{
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TMail> mails { get; }
    }
}

[Message]
public sealed partial class ReadMail
{
    [Field(1)] public partial long mailID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TItem> addItems { get; }
    }
}

[Message]
public sealed partial class GotNewMails;

[Message]
public sealed partial class TGuestbook
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial TPlayer? player { get; set; }
    [Field(3)] public partial string text { get; set; }
    [Field(4)] public partial uint createdAt { get; set; }
    [Field(5)] public partial long parentID { get; set; }
    [Field(6)] public partial TGuestbook? reply { get; set; }
}

[Message]
public sealed partial class GetGuestbook
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial long fromID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TGuestbook> guestbooks { get; }
    }
}

[Message]
public sealed partial class PostGuestbook
{
    [Field(1)] public partial TGuestbook? guestbook { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class DeleteGuestbook
{
    [Field(1)] public partial long guestbookID { get; set; }
    [Field(2)] public partial int orva { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
