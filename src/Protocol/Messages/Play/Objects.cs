namespace network;

[Message]
public sealed partial class ObjectUpdated
{
    [Field(1)] public partial TObject? @object { get; set; }
}

[Message]
public sealed partial class ObjectTouched
{
    [Field(1)] public partial string name { get; set; }
    [Field(2)] public partial float posX { get; set; }
    [Field(3)] public partial float posY { get; set; }
    [Field(4)] public partial float posZ { get; set; }
    [Field(5)] public partial bool cancel { get; set; }
    [Field(6)] public partial bool preserve { get; set; }
    [Field(7)] public partial bool exit { get; set; }
    [Field(8)] public partial float dirX { get; set; }
    [Field(9)] public partial float dirY { get; set; }
    [Field(10)] public partial float dirZ { get; set; }
}

[Message]
public sealed partial class ObjectTouchStarted
{
    [Field(1)] public partial string name { get; set; }
}

[Message]
public sealed partial class ObjectTouchBlocked;

[Message]
public sealed partial class GetObjectState
{
    [Field(1)] public partial string name { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1, Always = true)] public partial int state { get; set; }
        [Field(2)] public partial string message { get; set; }
    }
}

[Message]
public sealed partial class ChangeObject
{
    [Field(1)] public partial long change_slot1 { get; set; }
    [Field(2)] public partial long change_slot2 { get; set; }
    [Field(3)] public partial long change_slot3 { get; set; }
    [Field(4)] public partial long playerID { get; set; }
}

[Message]
public sealed partial class SelectObject
{
    [Field(1)] public partial int select_slot { get; set; }
    [Field(2)] public partial bool re_roll { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial long select_slot1 { get; set; }
        [Field(2)] public partial long select_slot2 { get; set; }
        [Field(3)] public partial long select_slot3 { get; set; }
        [Field(4)] public partial bool re_roll { get; set; }
    }
}

[Message]
public sealed partial class BuildObject
{
    [Field(1)] public partial TFIeldObject? @object { get; set; }
}

[Message]
public sealed partial class DropItemAdded
{
    [Field(1)] public partial TDropItem? dropItem { get; set; }
    [Field(2)] public partial bool erupt { get; set; }
}

[Message]
public sealed partial class DropItemRemoved
{
    [Field(1)] public partial long dropItemID { get; set; }
}

[Message]
public sealed partial class GetDropItem
{
    [Field(1)] public partial long dropItemID { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial int status { get; set; }
        [Field(2)] public partial TDropItem? dropItem { get; set; }
    }
}
