namespace network;

/// <summary>A running field. Negative fog values leave the map's own.</summary>
[Message]
public sealed partial class TField
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial int dataID { get; set; } // row of the map table

    [Field(4)]
    public partial int flags { get; set; }

    [Field(5)]
    public partial uint tone { get; set; }

    [Field(6)]
    public partial string bgmID { get; set; }

    [Field(7)]
    public partial string bgsID { get; set; }

    [Field(8)]
    public partial int weather { get; set; }

    [Field(9)]
    public partial string fogID { get; set; }

    [Field(10)]
    public partial string panoramaID { get; set; }

    [Field(11)]
    public partial int fogSpeedX { get; set; }

    [Field(12)]
    public partial int fogSpeedY { get; set; }

    [Field(13)]
    public partial int fogTransparency { get; set; }

    [Field(14)]
    public partial int fogBlendMode { get; set; }

    [Field(15)]
    public partial uint ambientLight { get; set; }

    [Field(16)]
    public partial bool hideName { get; set; }

    [Field(17, Default = 1f)]
    public partial float bgmVolume { get; set; }

    [Field(18, Default = 1f)]
    public partial float bgsVolume { get; set; }

    [Field(19)]
    public partial int channelID { get; set; }

    [Field(21)]
    public partial bool enableEdit { get; set; } // players may build

    [Field(22, Default = -1f)]
    public partial float humanFog { get; set; } // distances at which the fog closes, by what the player is

    [Field(23, Default = -1f)]
    public partial float zombieFog { get; set; }

    [Field(24, Default = -1f)]
    public partial float forcedFog { get; set; } // for everybody, when above 0

    [Field(25, Default = -1f)]
    public partial float fogColorRed { get; set; } // from 0 to 1

    [Field(26, Default = -1f)]
    public partial float fogColorGreen { get; set; }

    [Field(27, Default = -1f)]
    public partial float fogColorBlue { get; set; }

    [Field(28)]
    public partial List<TFIeldObject> objects { get; }

    [Field(29)]
    public partial uint objectCounter { get; set; }
}

/// <summary>An object that a player built in a field.</summary>
[Message]
public sealed partial class TFIeldObject
{
    [Field(1)]
    public partial uint id { get; set; } // 0 until the server has given one

    [Field(2)]
    public partial uint dataID { get; set; } // item row of the model

    [Field(3)]
    public partial float posX { get; set; }

    [Field(4)]
    public partial float posY { get; set; }

    [Field(5)]
    public partial float posZ { get; set; }

    [Field(6, Default = 1f)]
    public partial float scaleX { get; set; }

    [Field(7, Default = 1f)]
    public partial float scaleY { get; set; }

    [Field(8, Default = 1f)]
    public partial float scaleZ { get; set; }

    [Field(9)]
    public partial float rotX { get; set; } // degrees from 0 to 360

    [Field(10)]
    public partial float rotY { get; set; }

    [Field(11)]
    public partial float rotZ { get; set; }

    [Field(12)]
    public partial uint createdAt { get; set; }

    [Field(13)]
    public partial int param1 { get; set; }

    [Field(14)]
    public partial int param2 { get; set; }
}

/// <summary>The variables of a field, by their number.</summary>
[Message]
public sealed partial class TFieldVariables
{
    [Field(1)]
    public partial List<long> values { get; }
}

/// <summary>The state of a map object.</summary>
[Message]
public sealed partial class TObject
{
    [Field(1)]
    public partial int instanceID { get; set; }

    [Field(2)]
    public partial int param1 { get; set; }

    [Field(3)]
    public partial int param2 { get; set; }
}

/// <summary>An item that lies in a field.</summary>
[Message]
public sealed partial class TDropItem
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial float posX { get; set; }

    [Field(3)]
    public partial float posY { get; set; }

    [Field(6)]
    public partial float posZ { get; set; }

    [Field(4)]
    public partial TItem? item { get; set; }

    [Field(5)]
    public partial long dropUnitID { get; set; } // who dropped it
}

/// <summary>A value with its type. Only the fields of that type count.</summary>
[Message]
public sealed partial class TArgument
{
    [Field(1)]
    public partial ArgumentType type { get; set; }

    [Field(2)]
    public partial int intval { get; set; }

    [Field(3)]
    public partial float floatval { get; set; }

    [Field(4)]
    public partial string stringval { get; set; }

    [Field(5)]
    public partial float vector3_x { get; set; }

    [Field(6)]
    public partial float vector3_y { get; set; }

    [Field(7)]
    public partial float vector3_z { get; set; }

    [Field(8)]
    public partial float quaternion_x { get; set; }

    [Field(9)]
    public partial float quaternion_y { get; set; }

    [Field(10)]
    public partial float quaternion_z { get; set; }

    [Field(11)]
    public partial float quaternion_w { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TEventCommand
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string text { get; set; }

    [Field(4)]
    public partial List<TItem> items { get; }

    [Field(5)]
    public partial List<string> selections { get; }

    [Field(7)]
    public partial bool shopSellable { get; set; }

    [Field(8)]
    public partial int bagID { get; set; }

    [Field(9)]
    public partial int npcDataID { get; set; }

    [Field(10)]
    public partial List<TGameMapEventCommandArgs> args { get; }
}

/// <summary>Edge server to client: all that a player entering a field needs.</summary>
[Message]
public sealed partial class WelcomeField
{
    [Field(1)]
    public partial TField? field { get; set; }

    [Field(2)]
    public partial TUnit? me { get; set; } // the player's own unit, which may stand among the others, too

    [Field(3)]
    public partial List<TUnit> units { get; }

    [Field(4)]
    public partial List<TDropItem> dropItems { get; }

    [Field(5)]
    public partial byte[]? mapData { get; set; } // a compressed TGameMap

    [Field(6)]
    public partial List<TObject> objects { get; }

    [Field(7)]
    public partial byte[]? variablesData { get; set; } // a compressed TFieldVariables

    [Field(8)]
    public partial int terrainSeed { get; set; } // lets all players see the same random doors
}

/// <summary>Client to edge server: the map stands.</summary>
[Message]
public sealed partial class FieldReady;

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class FieldUpdated
{
    [Field(1)]
    public partial TField? field { get; set; }
}

/// <summary>A variable has a new value, both ways.</summary>
[Message]
public sealed partial class FieldVariableUpdated
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial long value { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class TimerUpdated
{
    [Field(1)]
    public partial float timer { get; set; } // seconds left; negative when no timer runs
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class VariableUpdated
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial long value { get; set; }
}

/// <summary>Which fields of a <see cref="TArgument"/> carry its value.</summary>
public enum ArgumentType
{
    Integer = 0,
    Float = 1,
    String = 2,
    Vector3 = 3,
    Quaternion = 4,
}
