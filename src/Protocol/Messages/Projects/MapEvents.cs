namespace network;

/// <summary>An object placed in a map, with what it does.</summary>
[Message]
public sealed partial class TGameMapEvent
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial List<TGameMapEventPage> pages { get; }

    [Field(3)]
    public partial string id { get; set; }

    [Field(4)]
    public partial string memo { get; set; }

    [Field(5)]
    public partial int moveStyle { get; set; } // 0 not at all, 1 at random, 2 towards players, 3 along its path

    // 0 enter, 1 at once, 2 touched by a player, 3 by an event, 4 by hand, 5 alongside, 6 with the map
    [Field(6)]
    public partial int startCondition { get; set; }

    [Field(7)]
    public partial string imageID { get; set; }

    [Field(8)]
    public partial bool @static { get; set; }

    [Field(9)]
    public partial bool collision { get; set; }

    [Field(10)]
    public partial bool walkAction { get; set; }

    [Field(11)]
    public partial bool idleAction { get; set; }

    [Field(12)]
    public partial bool fixedDirection { get; set; }

    [Field(13)]
    public partial int moveSpeed { get; set; } // from 0 slowest to 5 fastest

    [Field(14)]
    public partial int moveFrequency { get; set; } // from 0 lowest to 5 highest

    [Field(15)]
    public partial TGameMapEventCommand? customMovePath { get; set; }

    [Field(16)]
    public partial uint imagePartX { get; set; } // the part of the picture to show

    [Field(17)]
    public partial uint imagePartY { get; set; }

    [Field(18)]
    public partial uint imagePartWidth { get; set; }

    [Field(19)]
    public partial uint imagePartHeight { get; set; }

    [Field(20)]
    public partial bool enableTouch { get; set; }

    [Field(21)]
    public partial LString? l_name { get; set; }

    [Field(22)]
    public partial float posX { get; set; } // in cells

    [Field(23)]
    public partial float posY { get; set; }

    [Field(24)]
    public partial float posZ { get; set; }

    [Field(25, Default = 1f)]
    public partial float scaleX { get; set; }

    [Field(26, Default = 1f)]
    public partial float scaleY { get; set; }

    [Field(27, Default = 1f)]
    public partial float scaleZ { get; set; }

    [Field(28)]
    public partial int type { get; set; }

    [Field(29)]
    public partial float rotationX { get; set; } // in degrees

    [Field(30)]
    public partial float rotationY { get; set; }

    [Field(31)]
    public partial float rotationZ { get; set; }
}

/// <summary>Commands of an event, with the conditions under which they apply.</summary>
[Message]
public sealed partial class TGameMapEventPage
{
    // each condition has a switch, a value to expect, and a flag that puts it in force
    [Field(3)]
    public partial int conditionSwitch1ID { get; set; }

    [Field(4)]
    public partial int conditionSwitch2ID { get; set; }

    [Field(5)]
    public partial List<TGameMapEventCommand> commands { get; }

    [Field(12)]
    public partial int conditionSelfSwitchID { get; set; }

    [Field(13)]
    public partial bool conditionSwitch1 { get; set; }

    [Field(14)]
    public partial bool conditionSwitch2 { get; set; }

    [Field(15)]
    public partial bool conditionSelfSwitch { get; set; }

    [Field(16)]
    public partial int conditionSwitch1Value { get; set; }

    [Field(17)]
    public partial int conditionSwitch2Value { get; set; }

    [Field(18)]
    public partial int conditionWorldSwitch1ID { get; set; }

    [Field(19)]
    public partial bool conditionWorldSwitch1 { get; set; }

    [Field(21)]
    public partial int conditionWorldSwitch1Value { get; set; }
}

/// <summary>An event that belongs to no map.</summary>
[Message]
public sealed partial class TGameCommonEvent
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial TGameMapEventPage? page { get; set; }

    // 0 default, 1 at once, 2 level-up, 3 death, 4 by hand, 5 a player joined, 6 trigger
    [Field(4)]
    public partial int startCondition { get; set; }

    [Field(5)]
    public partial int conditionSwitch1ID { get; set; }

    [Field(6)]
    public partial LString? l_name { get; set; }

    [Field(7)]
    public partial List<int> targetPlayerSelector { get; }
}

/// <summary>A step of an event. Traits of items, skills and monsters are commands, too.</summary>
[Message]
public sealed partial class TGameMapEventCommand
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial List<TGameMapEventCommandArgs> args { get; }

    // the sides of a condition, the choices of a selection, the body of a loop
    [Field(5)]
    public partial List<TGameMapEventCommandBranch> branches { get; }

    // whom it concerns: 0 the first player, -1 the current one, -2 all, -3 the own team, -4 the others, -5 to -8 a team
    [Field(6)]
    public partial List<int> targetPlayerSelector { get; }
}

/// <summary>An argument by name. The value is text whatever its type.</summary>
[Message]
public sealed partial class TGameMapEventCommandArgs
{
    [Field(1)]
    public partial string key { get; set; }

    [Field(2)]
    public partial string value { get; set; }
}

[Message]
public sealed partial class TGameMapEventCommandBranch
{
    [Field(1)]
    public partial List<TGameMapEventCommand> children { get; }
}
