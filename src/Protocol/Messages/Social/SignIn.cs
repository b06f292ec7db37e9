namespace network;

/// <summary>A server to play on, offered at sign-in.</summary>
[Message]
public sealed partial class TEdgeServer
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string host { get; set; } // address and port; without an address it is the world server's

    [Field(4)]
    public partial float popularity { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TEdge
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string host { get; set; }

    [Field(3)]
    public partial int port { get; set; }

    [Field(4)]
    public partial string name { get; set; }

    [Field(5)]
    public partial int latency { get; set; }
}

/// <summary>
/// Client to world server, each time the connection comes up. The account id opens the account: it never goes into a log.
/// </summary>
[Message]
public sealed partial class Login
{
    [Field(1)]
    public partial string snsID { get; set; }

    [Field(2)]
    public partial string snsName { get; set; }

    [Field(3)]
    public partial int clientVersion { get; set; } // a.b.c as a * 1000² + b * 1000 + c

    [Field(4)]
    public partial string deviceID { get; set; }

    [Field(5)]
    public partial string deviceOS { get; set; }

    [Field(7)]
    public partial string gameID { get; set; }

    [Field(8)]
    public partial string gameType { get; set; }

    [Field(9)]
    public partial string language { get; set; } // its English name

    [Field(11)]
    public partial string appsFlyerID { get; set; }

    [Field(12)]
    public partial int clientVersion2 { get; set; }

    [Field(13)]
    public partial int market { get; set; } // the store of this build: 1 Google, 2 Apple, 3 One Store

    [Field(14)]
    public partial int loginType { get; set; } // 0 Google, 1 Facebook, 2 Game Center, 3 guest, 4 Apple, 5 wallet

    [Field(15)]
    public partial string deviceOSDetail { get; set; }

    [Field(16)]
    public partial string deviceModel { get; set; }

    [Field(17)]
    public partial string countryCode { get; set; }

    [Field(18)]
    public partial string snsLegacyID { get; set; } // a second id of the same account
}

/// <summary>World server to client. May also come compressed in <see cref="Packet.data"/>.</summary>
[Message, Reply]
public sealed partial class LoginResult
{
    [Field(3)]
    public partial TPlayer? player { get; set; }

    [Field(4)]
    public partial bool badgeNewMails { get; set; }

    [Field(5)]
    public partial string snsID { get; set; } // the account id to keep from now on

    [Field(6)]
    public partial bool didSignup { get; set; } // false until the player has chosen a name

    [Field(7)]
    public partial List<TEdgeServer> edgeServers { get; }

    [Field(8)]
    public partial bool hasNewMessages { get; set; }

    [Field(9)]
    public partial bool hasNewFriends { get; set; }

    [Field(10)]
    public partial List<TAchievement> achievements { get; }

    [Field(11)]
    public partial bool enableFlatBuffer { get; set; } // whether moves travel in one of the two compact forms

    [Field(12)]
    public partial bool enableFlatBuffer2 { get; set; }

    [Field(13)]
    public partial List<TCurrency> currencies { get; }

    [Field(14)]
    public partial bool ignoreHideSoulExchange { get; set; }
}

/// <summary>Client to world server: creates the player of a new account.</summary>
[Message]
public sealed partial class Signup
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string language { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TPlayer? player { get; set; }
    }
}

/// <summary>Client to world server: suggests a free name.</summary>
[Message]
public sealed partial class RecommendName
{
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial string name { get; set; }
    }
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class LoginEdge
{
    [Field(1)]
    public partial long roomID { get; set; }

    [Field(2)]
    public partial string roomSecret { get; set; }

    [Field(3)]
    public partial string snsID { get; set; }

    [Field(4)]
    public partial string snsName { get; set; }

    [Field(5)]
    public partial int clientVersion { get; set; }

    [Field(6)]
    public partial string deviceID { get; set; }

    [Field(7)]
    public partial string deviceOS { get; set; }

    [Field(8)]
    public partial string language { get; set; }

    /// <summary>Completes the sign-in.</summary>
    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial long roomID { get; set; }

        [Field(4)]
        public partial TRoom? room { get; set; }

        [Field(5)]
        public partial TRoomConfig? config { get; set; }

        [Field(6)]
        public partial int serverID { get; set; }

        [Field(7)]
        public partial string serverName { get; set; }
    }
}

/// <summary>Client to world server: links another account to the player.</summary>
[Message]
public sealed partial class ConnectSocial
{
    [Field(1)]
    public partial string snsID { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server: deletes the player's account.</summary>
[Message]
public sealed partial class RemoveRegistration
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial string nickname { get; set; } // typed in by the player as a confirmation

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }
    }
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class SetWalletAddress
{
    [Field(1)]
    public partial string address { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to world server.</summary>
[Message]
public sealed partial class UpdatePushToken
{
    [Field(1)]
    public partial string pushToken { get; set; }
}

/// <summary>Client to world server: the scene that has just started.</summary>
[Message]
public sealed partial class TrackScene
{
    [Field(1)]
    public partial string name { get; set; }
}

/// <summary>Server to client: a text for a dialog.</summary>
[Message]
public sealed partial class Alert
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial string text { get; set; }

    [Field(3)]
    public partial List<string> args { get; }
}

/// <summary>Server to client: the player is signed out.</summary>
[Message]
public sealed partial class Disconnected
{
    [Field(1)]
    public partial int reason { get; set; } // 1 when the account signed in elsewhere
}
