namespace network;

/// <summary>Client to edge server, every few seconds in the lobby.</summary>
[Message]
public sealed partial class GetRooms
{
    [Field(1)]
    public partial bool joinLastRoom { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TRoomStub> rooms { get; }
    }
}

/// <summary>Client to edge server. The new room comes as a <see cref="JoinRoom.Result"/>.</summary>
[Message]
public sealed partial class CreateRoom
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial int mode { get; set; }

    [Field(3)]
    public partial string secret { get; set; }

    [Field(4)]
    public partial int levelLimit { get; set; } // 1 for none

    [Field(5)]
    public partial long customMapID { get; set; }

    [Field(6, Default = true)]
    public partial bool playMode { get; set; } // false to edit the map
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class JoinRoom
{
    [Field(1)]
    public partial long id { get; set; } // a room, or a mode minus 5000 for any room of that mode

    [Field(2)]
    public partial string worldChannelID { get; set; }

    [Field(3)]
    public partial string secret { get; set; }

    [Field(4)]
    public partial long customMapID { get; set; } // for any room of a player-made map

    [Field(5)]
    public partial string name { get; set; }

    /// <summary>Also follows <see cref="CreateRoom"/> and <see cref="JoinLastRoom"/>.</summary>
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TRoom? room { get; set; }

        [Field(4)]
        public partial TPlayer? me { get; set; } // the player as the room knows it

        [Field(5)]
        public partial string gameName { get; set; } // of a user-made game, with its scripts

        [Field(6)]
        public partial string gameDesc { get; set; }

        [Field(7)]
        public partial List<TScript> runScripts { get; }
    }
}

/// <summary>Client to edge server: back into the room that the connection was lost in.</summary>
[Message]
public sealed partial class JoinLastRoom
{
    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to edge server, from the room's master.</summary>
[Message]
public sealed partial class EditRoom
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string secret { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class LeaveRoom;

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class LeaveRoomResult;

/// <summary>Client to edge server, from the room's master.</summary>
[Message]
public sealed partial class StartGame;

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class ChangeTeam;

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class TownChangeTeam
{
    [Field(1)]
    public partial long id { get; set; } // the player's
}

/// <summary>Client to edge server: the player has seen the result.</summary>
[Message]
public sealed partial class RoomPlayerReady;

/// <summary>Client to edge server: gives a PvE match up.</summary>
[Message]
public sealed partial class EndGame
{
    [Field(1)]
    public partial int winnerTeam { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class RoomUpdated
{
    [Field(1)]
    public partial TRoom? room { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class PlayerJoined
{
    [Field(1)]
    public partial TPlayer? player { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class PlayerLeft
{
    [Field(1)]
    public partial long playerID { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class RoomPlayerUpdated
{
    [Field(1)]
    public partial TPlayer? player { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class RoomPlayerScoreUpdated
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial int score { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class PlayerEndGame
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial int state { get; set; }
}

/// <summary>Server to client: an invitation into a room.</summary>
[Message]
public sealed partial class GotInvite
{
    [Field(1)]
    public partial long senderID { get; set; }

    [Field(2)]
    public partial string senderName { get; set; }

    [Field(3)]
    public partial int serverID { get; set; }

    [Field(4)]
    public partial long roomID { get; set; }

    [Field(5)]
    public partial string roomSecret { get; set; }

    [Field(6)]
    public partial int roomMode { get; set; }
}

/// <summary>Client to world server: declines it. Who accepts joins the room instead.</summary>
[Message]
public sealed partial class GotInviteReply
{
    [Field(1)]
    public partial long targetID { get; set; }

    [Field(2)]
    public partial bool answer { get; set; }
}
