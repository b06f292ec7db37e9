namespace network;

[Message]
public sealed partial class UnitJoined
{
    [Field(1)] public partial TUnit? unit { get; set; }
}

[Message]
public sealed partial class UnitLeft
{
    [Field(1)] public partial long unitID { get; set; }
}

[Message]
public sealed partial class UnitUpdated
{
    [Field(1)] public partial TUnit? unit { get; set; }
    [Field(2)] public partial bool fixPosition { get; set; }
}

[Message]
public sealed partial class UnitCommand
{
    [Field(1)] public partial TUnit? unit { get; set; }
}

[Message]
public sealed partial class UnitComponentMessage
{
    [Field(1)] public partial long unitID { get; set; }
    [Field(2)] public partial string componentName { get; set; }
    [Field(3)] public partial string funcName { get; set; }
    [Field(4)] public partial int rpcMode { get; set; }
    [Field(5)] public partial List<TArgument> args { get; }
}

[Message]
public sealed partial class ResetPosition;

[Message]
public sealed partial class ActivateUnit
{
    [Field(1)] public partial long targetID { get; set; }
    [Field(2)] public partial float posX { get; set; }
    [Field(3)] public partial float posY { get; set; }
    [Field(4)] public partial float posZ { get; set; }
}

[Message, Reply]
public sealed partial class ActivateUnitResult;

[Message]
public sealed partial class RespawnNow
{
    [Message, Reply]
    public sealed partial class Result;
}

[Message]
public sealed partial class SwitchWeapon
{
    [Field(1)] public partial long itemID { get; set; }
}

[Message]
public sealed partial class ZombieTransforms
{
    [Field(1)] public partial long id { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial bool success { get; set; }
        [Field(2)] public partial int zombieGauge { get; set; }
        [Field(3)] public partial float duration { get; set; }
    }
}

[Message]
public sealed partial class UnitTouched
{
    [Field(1)] public partial long targetID { get; set; }
    [Field(2)] public partial float posX { get; set; }
    [Field(3)] public partial float posY { get; set; }
    [Field(4)] public partial bool click { get; set; }
    [Field(5)] public partial long giveItemID { get; set; }
    [Field(6)] public partial int direction { get; set; }
    [Field(7)] public partial float posZ { get; set; }
}

[Message]
public sealed partial class UnitTouchedResult
{
    [Field(1)] public partial int status { get; set; }
}

[Message]
public sealed partial class ShowUnitDead
{
    [Field(1)] public partial bool canRespawn { get; set; }
    [Field(2)] public partial bool close { get; set; }
    [Field(3)] public partial int cnt { get; set; }
}

[Message]
public sealed partial class SelectUnitDeadReply
{
    [Field(1)] public partial bool respawn { get; set; }
    [Field(2)] public partial string hashID { get; set; }
}

[Message]
public sealed partial class Say
{
    [Field(1)] public partial long playerID { get; set; }
    [Field(2)] public partial long unitID { get; set; }
    [Field(3)] public partial string name { get; set; }
    [Field(4)] public partial string text { get; set; }
    [Field(5)] public partial uint color { get; set; }
    [Field(6)] public partial bool notInChat { get; set; }
    [Field(7)] public partial int chatTarget { get; set; }
    [Field(8)] public partial long targetID { get; set; }
    [Field(9)] public partial long targetClanID { get; set; }
    [Field(10)] public partial string targetName { get; set; }
    [Field(11)] public partial int type { get; set; }
}
