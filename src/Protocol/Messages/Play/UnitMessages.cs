namespace network;

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class UnitJoined
{
    [Field(1)]
    public partial TUnit? unit { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class UnitLeft
{
    [Field(1)]
    public partial long unitID { get; set; }
}

/// <summary>Edge server to client: the new state of a unit, whole.</summary>
[Message]
public sealed partial class UnitUpdated
{
    [Field(1)]
    public partial TUnit? unit { get; set; }

    [Field(2)]
    public partial bool fixPosition { get; set; } // put the unit where the record says; otherwise its moves decide
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class UnitCommand
{
    [Field(1)]
    public partial TUnit? unit { get; set; }
}

/// <summary>A call on a component of a unit, both ways. Only operations that are marked as callable may run.</summary>
[Message]
public sealed partial class UnitComponentMessage
{
    [Field(1)]
    public partial long unitID { get; set; }

    [Field(2)]
    public partial string componentName { get; set; }

    [Field(3)]
    public partial string funcName { get; set; }

    [Field(4)]
    public partial int rpcMode { get; set; } // how the sender wanted it delivered

    [Field(5)]
    public partial List<TArgument> args { get; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class ResetPosition;

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class ActivateUnit
{
    [Field(1)]
    public partial long targetID { get; set; }

    [Field(2)]
    public partial float posX { get; set; }

    [Field(3)]
    public partial float posY { get; set; }

    [Field(4)]
    public partial float posZ { get; set; }
}

[Message, Reply]
public sealed partial class ActivateUnitResult;

/// <summary>Client to edge server: skip the wait.</summary>
[Message]
public sealed partial class RespawnNow
{
    [Message, Reply]
    public sealed partial class Result;
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class SwitchWeapon
{
    [Field(1)]
    public partial long itemID { get; set; } // 0 puts the weapon away
}

/// <summary>Client to edge server: turn into a zombie, once the gauge is full.</summary>
[Message]
public sealed partial class ZombieTransforms
{
    [Field(1)]
    public partial long id { get; set; } // the player's

    [Message]
    public sealed partial class Result
    {
        [Field(1)]
        public partial bool success { get; set; }

        [Field(2)]
        public partial int zombieGauge { get; set; }

        [Field(3)]
        public partial float duration { get; set; } // in seconds
    }
}

/// <summary>Client to edge server: the player's unit touched another one.</summary>
[Message]
public sealed partial class UnitTouched
{
    [Field(1)]
    public partial long targetID { get; set; }

    [Field(2)]
    public partial float posX { get; set; }

    [Field(3)]
    public partial float posY { get; set; }

    [Field(7)]
    public partial float posZ { get; set; }

    [Field(4)]
    public partial bool click { get; set; } // touched with the pointer, in the block world

    [Field(5)]
    public partial long giveItemID { get; set; }

    [Field(6)]
    public partial int direction { get; set; }
}

[Message]
public sealed partial class UnitTouchedResult : IOutcome
{
    [Field(1)]
    public partial int status { get; set; }
}

/// <summary>Edge server to client: the player died, and may buy a revival.</summary>
[Message]
public sealed partial class ShowUnitDead
{
    [Field(1)]
    public partial bool canRespawn { get; set; }

    [Field(2)]
    public partial bool close { get; set; } // the offer is over

    [Field(3)]
    public partial int cnt { get; set; } // how many revival items it costs
}

/// <summary>Client to edge server: the answer to <see cref="ShowUnitDead"/>.</summary>
[Message]
public sealed partial class SelectUnitDeadReply
{
    [Field(1)]
    public partial bool respawn { get; set; }

    // the receipt of the purchase; empty when an item was used, "FREE" when it costs nothing
    [Field(2)]
    public partial string hashID { get; set; }
}

/// <summary>A line in the field's chat, both ways. The client sends the text alone.</summary>
[Message]
public sealed partial class Say
{
    [Field(1)]
    public partial long playerID { get; set; }

    [Field(2)]
    public partial long unitID { get; set; }

    [Field(3)]
    public partial string name { get; set; }

    [Field(4)]
    public partial string text { get; set; }

    [Field(5)]
    public partial uint color { get; set; }

    [Field(6)]
    public partial bool notInChat { get; set; }

    [Field(7)]
    public partial int chatTarget { get; set; }

    [Field(8)]
    public partial long targetID { get; set; }

    [Field(9)]
    public partial long targetClanID { get; set; }

    [Field(10)]
    public partial string targetName { get; set; } // who was killed

    [Field(11)]
    public partial int type { get; set; } // 0 chat, 1 kill, 2 system
}
