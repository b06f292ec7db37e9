namespace network;

[Message]
public sealed partial class GetRooms
{
    [Field(1)] public partial bool joinLastRoom { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial List<TRoomStub> rooms { get; }
    }
}

[Message]
public sealed partial class CreateRoom
{
    [Field(1)] public partial string name { get; set; }
    [Field(2)] public partial int mode { get; set; }
    [Field(3)] public partial string secret { get; set; }
    [Field(4)] public partial int levelLimit { get; set; }
    [Field(5)] public partial long customMapID { get; set; }
    [Field(6, Default = true)] public partial bool playMode { get; set; }
}

[Message]
public sealed partial class JoinRoom
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial string worldChannelID { get; set; }
    [Field(3)] public partial string secret { get; set; }
    [Field(4)] public partial long customMapID { get; set; }
    [Field(5)] public partial string name { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial TRoom? room { get; set; }
        [Field(4)] public partial TPlayer? me { get; set; }
        [Field(5)] public partial string gameName { get; set; }
        [Field(6)] public partial string gameDesc { get; set; }
        [Field(7)] public partial List<TScript> runScripts { get; }
    }
}

[Message]
public sealed partial class JoinLastRoom
{
    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class EditRoom
{
    [Field(1)] public partial string name { get; set; }
    [Field(2)] public partial string secret { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class LeaveRoom;

[Message]
public sealed partial class LeaveRoomResult;

[Message]
public sealed partial class StartGame;

[Message]
public sealed partial class ChangeTeam;

[Message]
public sealed partial class TownChangeTeam
{
    [Field(1)] public partial long id { get; set; }
}

[Message]
public sealed partial class RoomPlayerReady;

[Message]
public sealed partial class EndGame
{
    [Field(1)] public partial int winnerTeam { get; set; }
}

[Message]
public sealed partial class RoomUpdated
{
    [Field(1)] public partial TRoom? room { get; set; }
}

[Message]
public sealed partial class PlayerJoined
{
    [Field(1)] public partial TPlayer? player { get; set; }
}

[Message]
public sealed partial class PlayerLeft
{
    [Field(1)] public partial long playerID { get; set; }
}

[Message]
public sealed partial class RoomPlayerUpdated
{
    [Field(1)] public partial TPlayer? player { get; set; }
}

[Message]
public sealed partial class RoomPlayerScoreUpdated
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial int score { get; set; }
}

[Message]
public sealed partial class PlayerEndGame
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial int state { get; set; }
}

[Message]
public sealed partial class GotInvite
{
    [Field(1)] public partial long senderID { get; set; }
    [Field(2)] public partial string senderName { get; set; }
    [Field(3)] public partial int serverID { get; set; }
    [Field(4)] public partial long roomID { get; set; }
    [Field(5)] public partial string roomSecret { get; set; }
    [Field(6)] public partial int roomMode { get; set; }
}

[Message]
public sealed partial class GotInviteReply
{
    [Field(1)] public partial long targetID { get; set; }
    [Field(2)] public partial bool answer { get; set; }
}
