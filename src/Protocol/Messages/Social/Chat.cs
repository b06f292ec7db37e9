namespace network;

/// <summary>A chat that players write in. Peers rely on its first fields being there.</summary>
[Message]
public sealed partial class TChat
{
    [Field(1, Always = true)]
    public partial long id { get; set; }

    [Field(2, Always = true)]
    public partial Type type { get; set; }

    [Field(3, Always = true)]
    public partial long lastMessageID { get; set; }

    [Field(4)]
    public partial string? lastMessage { get; set; }

    [Field(5, Always = true)]
    public partial long updatedAt { get; set; } // in seconds since 1970

    [Field(6)]
    public partial long senderID { get; set; } // a direct chat's two players

    [Field(7)]
    public partial string senderName { get; set; }

    [Field(8)]
    public partial long targetID { get; set; }

    [Field(9)]
    public partial string targetName { get; set; }

    [Field(10)]
    public partial long clanID { get; set; }

    [Field(11)]
    public partial string name { get; set; }

    [Field(12)]
    public partial long readID { get; set; } // the newest line that the player has read

    [Field(13)]
    public partial long edgeServerID { get; set; }

    [Field(14)]
    public partial long roomID { get; set; }

    /// <summary>Whose chat it is.</summary>
    public enum Type
    {
        Direct = 0,
        Clan = 1,
        Group = 2,
        Edge = 3,
        Room = 4,
    }
}

/// <summary>A line of a chat.</summary>
[Message]
public sealed partial class TChatMessage
{
    [Field(1, Always = true)]
    public partial long id { get; set; }

    [Field(2, Always = true)]
    public partial long senderID { get; set; } // 0 for the system

    [Field(3)]
    public partial string? senderName { get; set; }

    [Field(4)]
    public partial string? text { get; set; }

    [Field(5, Always = true)]
    public partial long createdAt { get; set; } // in seconds since 1970
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ListChat
{
    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1, Always = true)]
        public partial int status { get; set; }

        [Field(2)]
        public partial List<TChat> chats { get; }
    }
}

/// <summary>Client to world server: names the chat in one of five ways.</summary>
[Message]
public sealed partial class JoinChat
{
    [Field(1)]
    public partial long chatID { get; set; }

    [Field(2)]
    public partial long clanID { get; set; }

    [Field(3)]
    public partial long targetID { get; set; }

    [Field(4)]
    public partial long edgeServerID { get; set; }

    [Field(5)]
    public partial long roomID { get; set; }

    [Message]
    public sealed partial class Result : IReply
    {
        [Field(1, Always = true)]
        public partial int status { get; set; }

        [Field(2)]
        public partial string message { get; set; }

        [Field(3)]
        public partial List<TChatMessage> messages { get; }

        [Field(4)]
        public partial TChat? chat { get; set; }

        [Field(5)]
        public partial long targetID { get; set; } // the other player of a direct chat

        [Field(6)]
        public partial int targetStatus { get; set; } // -3 when that player must be a friend first
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class LeaveChat
{
    [Field(1)]
    public partial bool leaveChats { get; set; }

    [Field(2)]
    public partial bool leaveEdgeServerChat { get; set; }

    [Field(3)]
    public partial bool leaveRoomChat { get; set; }
}

/// <summary>The client sends a text; the server sends the new line to all, the writer included.</summary>
[Message]
public sealed partial class WriteChat
{
    [Field(1, Always = true)]
    public partial long chatID { get; set; }

    [Field(2)]
    public partial TChatMessage? message { get; set; }

    [Field(3)]
    public partial string text { get; set; }

    [Message]
    public sealed partial class Result : IReply
    {
        [Field(1, Always = true)]
        public partial int status { get; set; }

        [Field(2, Always = true)]
        public partial long targetID { get; set; }

        [Field(3, Always = true)]
        public partial int targetStatus { get; set; }

        [Field(4)]
        public partial string? message { get; set; }

        string IReply.message
        {
            get => message ?? "";
            set => message = value;
        }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class CloseChat
{
    [Field(1, Always = true)]
    public partial long chatID { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1, Always = true)]
        public partial int status { get; set; }
    }
}

/// <summary>Server to client: a line that all players see.</summary>
[Message]
public sealed partial class SayMegaphone
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial uint color { get; set; }
}
