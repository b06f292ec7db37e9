namespace network;

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class ObjectUpdated
{
    [Field(1)]
    public partial TObject? @object { get; set; }
}

/// <summary>Client to edge server: the player touched an object or is in a zone of the map.</summary>
[Message]
public sealed partial class ObjectTouched
{
    [Field(1)]
    public partial string name { get; set; } // the object's key

    [Field(2)]
    public partial float posX { get; set; }

    [Field(3)]
    public partial float posY { get; set; }

    [Field(4)]
    public partial float posZ { get; set; }

    [Field(5)]
    public partial bool cancel { get; set; } // let go too early

    [Field(6)]
    public partial bool preserve { get; set; } // the zone counts the player as inside until an exit is reported

    [Field(7)]
    public partial bool exit { get; set; }

    [Field(8)]
    public partial float dirX { get; set; }

    [Field(9)]
    public partial float dirY { get; set; }

    [Field(10)]
    public partial float dirZ { get; set; }
}

/// <summary>Client to edge server: a touch that takes a while has begun.</summary>
[Message]
public sealed partial class ObjectTouchStarted
{
    [Field(1)]
    public partial string name { get; set; }
}

/// <summary>Edge server to client: every such touch starts over.</summary>
[Message]
public sealed partial class ObjectTouchBlocked;

/// <summary>Client to edge server: may the player use this object?</summary>
[Message]
public sealed partial class GetObjectState
{
    [Field(1)]
    public partial string name { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)]
        public partial int state { get; set; } // 0 when it may be used

        [Field(2)]
        public partial string message { get; set; } // the reason otherwise
    }
}

/// <summary>Edge server to client, in hide and seek: three disguises to choose from.</summary>
[Message]
public sealed partial class ChangeObject
{
    [Field(1)]
    public partial long change_slot1 { get; set; }

    [Field(2)]
    public partial long change_slot2 { get; set; }

    [Field(3)]
    public partial long change_slot3 { get; set; }

    [Field(4)]
    public partial long playerID { get; set; } // the unit that may choose; -1 takes the offer back
}

/// <summary>Client to edge server: a disguise, or three others.</summary>
[Message]
public sealed partial class SelectObject
{
    [Field(1)]
    public partial int select_slot { get; set; }

    [Field(2)]
    public partial bool re_roll { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)]
        public partial long select_slot1 { get; set; }

        [Field(2)]
        public partial long select_slot2 { get; set; }

        [Field(3)]
        public partial long select_slot3 { get; set; }

        [Field(4)]
        public partial bool re_roll { get; set; } // whether the three are a new offer
    }
}

/// <summary>An object of a field is built, both ways.</summary>
[Message]
public sealed partial class BuildObject
{
    [Field(1)]
    public partial TFIeldObject? @object { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class DropItemAdded
{
    [Field(1)]
    public partial TDropItem? dropItem { get; set; }

    [Field(2)]
    public partial bool erupt { get; set; } // it bursts out of its place
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class DropItemRemoved
{
    [Field(1)]
    public partial long dropItemID { get; set; }
}

/// <summary>Client to edge server. The drop goes with <see cref="DropItemRemoved"/>, not with the reply.</summary>
[Message]
public sealed partial class GetDropItem
{
    [Field(1)]
    public partial long dropItemID { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial TDropItem? dropItem { get; set; }
    }
}
