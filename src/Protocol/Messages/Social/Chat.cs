namespace network;

[Message]
public sealed partial class TChat
{
    [Field(1, Always = true)] public partial long id { get; set; }
    [Field(2, Always = true)] public partial Type type { get; set; }
    [Field(3, Always = true)] public partial long lastMessageID { get; set; }
    [Field(4)] public partial string? lastMessage { get; set; }
    [Field(5, Always = true)] public partial long updatedAt { get; set; }
    [Field(6)] public partial long senderID { get; set; }
    [Field(7)] public partial string senderName { get; set; }
    [Field(8)] public partial long targetID { get; set; }
    [Field(9)] public partial string targetName { get; set; }
    [Field(10)] public partial long clanID { get; set; }
    [Field(11)] public partial string name { get; set; }
    [Field(12)] public partial long readID { get; set; }
    [Field(13)] public partial long edgeServerID { get; set; }
    [Field(14)] public partial long roomID { get; set; }

    public enum Type
    {
        Direct = 0,
        Clan = 1,
        Group = 2,
        Edge = 3,
        Room = 4,
    }
}

[Message]
public sealed partial class TChatMessage
{
    [Field(1, Always = true)] public partial long id { get; set; }
    [Field(2, Always = true)] public partial long senderID { get; set; }
    [Field(3)] public partial string? senderName { get; set; }
    [Field(4)] public partial string? text { get; set; }
    [Field(5, Always = true)] public partial long createdAt { get; set; }
}

[Message]
public sealed partial class ListChat
{
    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)] public partial int status { get; set; }
        [Field(2)] public partial List<TChat> chats { get; }
    }
}

[Message]
public sealed partial class JoinChat
{
    [Field(1)] public partial long chatID { get; set; }
    [Field(2)] public partial long clanID { get; set; }
    [Field(3)] public partial long targetID { get; set; }
    [Field(4)] public partial long edgeServerID { get; set; }
    [Field(5)] public partial long roomID { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)] public partial int status { get; set; }
        [Field(2)] public partial string message { get; set; }
        [Field(3)] public partial List<TChatMessage> messages { get; }
        [Field(4)] public partial TChat? chat { get; set; }
        [Field(5)] public partial long targetID { get; set; }
        [Field(6)] public partial int targetStatus { get; set; }
    }
}

[Message]
public sealed partial class LeaveChat
{
    [Field(1)] public partial bool leaveChats { get; set; }
    [Field(2)] public partial bool leaveEdgeServerChat { get; set; }
    [Field(3)] public partial bool leaveRoomChat { get; set; }
}

[Message]
public sealed partial class WriteChat
{
    [Field(1, Always = true)] public partial long chatID { get; set; }
    [Field(2)] public partial TChatMessage? message { get; set; }
    [Field(3)] public partial string text { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)] public partial int status { get; set; }
        [Field(2, Always = true)] public partial long targetID { get; set; }
        [Field(3, Always = true)] public partial int targetStatus { get; set; }
        [Field(4)] public partial string? message { get; set; }
    }
}

[Message]
public sealed partial class CloseChat
{
    [Field(1, Always = true)] public partial long chatID { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)] public partial int status { get; set; }
    }
}

[Message]
public sealed partial class SayMegaphone
{
    [Field(1)] public partial string text { get; set; }
    [Field(2)] public partial uint color { get; set; }
}
