namespace network;

[Message]
public sealed partial class FireGameEvent
{
    [Field(1)] public partial string topic { get; set; }
    [Field(2)] public partial byte[]? args { get; set; }
}

[Message]
public sealed partial class FireRoomEvent
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial int type { get; set; }
    [Field(3)] public partial List<string> args { get; }
}

[Message]
public sealed partial class GotEventCommand
{
    [Field(1)] public partial List<TGameMapEventCommand> commands { get; }
}

[Message(Packet.Type.DoEventComamnd)]
public sealed partial class DoEventCommand
{
    [Field(1)] public partial byte[]? data { get; set; }
}

[Message]
public sealed partial class NPCCommandReply
{
    [Field(1)] public partial int result { get; set; }
    [Field(2)] public partial long questID { get; set; }
    [Field(3)] public partial string text { get; set; }
    [Field(4)] public partial int type { get; set; }
    [Field(5)] public partial long itemID { get; set; }
}
