namespace network;

/// <summary>An event of a user-made game's scripts, both ways.</summary>
[Message]
public sealed partial class FireGameEvent
{
    [Field(1)]
    public partial string topic { get; set; }

    [Field(2)]
    public partial byte[]? args { get; set; } // an array of plain values in the MS-NRBF format
}

/// <summary>An event of the room, both ways: 1 a weapon was reloaded (its item id, its ammunition), 7 the device vibrates.</summary>
[Message]
public sealed partial class FireRoomEvent
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial int type { get; set; }

    [Field(3)]
    public partial List<string> args { get; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class GotEventCommand
{
    [Field(1)]
    public partial List<TGameMapEventCommand> commands { get; }
}

/// <summary>Not used by the client.</summary>
[Message(Packet.Type.DoEventComamnd)]
public sealed partial class DoEventCommand
{
    [Field(1)]
    public partial byte[]? data { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class NPCCommandReply
{
    [Field(1)]
    public partial int result { get; set; }

    [Field(2)]
    public partial long questID { get; set; }

    [Field(3)]
    public partial string text { get; set; }

    [Field(4)]
    public partial int type { get; set; }

    [Field(5)]
    public partial long itemID { get; set; }
}
