namespace network;

/// <summary>Client to world server: asks a player, or accepts one who asked.</summary>
[Message]
public sealed partial class AddFriend
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class GetFriends
{
    [Field(1)]
    public partial bool clearUnread { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TPlayer> friends { get; }

        [Field(4)]
        public partial List<TPlayer> followers { get; } // who asked this player

        [Field(5)]
        public partial List<TPlayer> followings { get; } // whom this player asked

        [Field(6)]
        public partial bool allowFollowing { get; set; }

        [Field(7)]
        public partial int friendshipPoints { get; set; }

        [Field(8)]
        public partial int remainingCounts { get; set; }

        [Field(9)]
        public partial List<long> unread { get; } // players whose entry is marked as unread

        [Field(10)]
        public partial List<TPlayer> clanMembers { get; }
    }
}

/// <summary>Client to world server: ends a friendship, refuses a request or takes one back.</summary>
[Message]
public sealed partial class RemoveFriend
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to the world server first, which knows the friend's server, then to that edge server.</summary>
[Message]
public sealed partial class FollowFriend
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial int serverID { get; set; } // from the world server

        [Field(4)]
        public partial string roomName { get; set; } // from the edge server, when it needs the password

        [Field(5)]
        public partial long roomID { get; set; }
    }
}

/// <summary>Client to world server: invites a player into the own room.</summary>
[Message]
public sealed partial class InviteFriend
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial string playerName { get; set; }

    [Field(3)]
    public partial long gameID { get; set; }

    [Field(4)]
    public partial long roomID { get; set; }

    [Field(5)]
    public partial string roomSecret { get; set; }

    [Field(6)]
    public partial int serverID { get; set; }

    [Field(7)]
    public partial int roomMode { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SearchPlayer
{
    [Field(1)]
    public partial string keyword { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TPlayer> players { get; }
    }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class MessageFriend
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ClearUnreadFriend
{
    [Field(1)]
    public partial bool allClear { get; set; }

    [Field(2)]
    public partial long targetID { get; set; } // -1 for all

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }
    }
}

/// <summary>Client to world server: thumbs up after a match.</summary>
[Message]
public sealed partial class RatePlayerFame
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial bool up { get; set; }

    [Field(3, Default = true)]
    public partial bool inGame { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class ReportPlayer
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial int reason { get; set; } // place in the dialog's list

    [Field(3)]
    public partial string text { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
