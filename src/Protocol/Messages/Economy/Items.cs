namespace network;

/// <summary>
/// An item that somebody owns, wears, wins or is offered. Counters of the server, such as craft slots and daily limits, lie in the bag as
/// items, too.
/// </summary>
[Message]
public sealed partial class TItem
{
    [Field(1)]
    public partial long id { get; set; } // names the owned item in every request; 0 for one that is only shown

    [Field(2)]
    public partial int dataID { get; set; } // row of the item table; negative for currencies

    [Field(3)]
    public partial int count { get; set; }

    [Field(4)]
    public partial int level { get; set; }

    [Field(5)]
    public partial bool inTrade { get; set; }

    [Field(6)]
    public partial List<TItemOption> options { get; } // the first unlocked comes first

    [Field(7)]
    public partial int index { get; set; }

    [Field(8)]
    public partial bool useCloudResource { get; set; }

    [Field(9)]
    public partial bool locked { get; set; } // never offered for sale or as material

    [Field(10)]
    public partial int exp { get; set; } // towards the next level

    [Field(11)]
    public partial int grade { get; set; } // 0 normal, 1 rare, 2 epic, 3 unique, 4 legendary, 5 myth

    [Field(12)]
    public partial uint untilAt { get; set; } // end of its life in seconds since 1970; 0 for ever

    [Field(13)]
    public partial int days { get; set; } // how long one that has not started yet will last; negative for ever

    [Field(17)]
    public partial int param1 { get; set; } // for each kind of item something else

    [Field(18)]
    public partial int param2 { get; set; }

    [Field(19)]
    public partial int param3 { get; set; }

    [Field(20)]
    public partial int param4 { get; set; }

    [Field(21)]
    public partial uint color1 { get; set; } // dyes as 0xAARRGGBB; 0 for the item's own colour

    [Field(22)]
    public partial uint color2 { get; set; }

    [Field(23)]
    public partial uint color3 { get; set; }

    [Field(24)]
    public partial uint badge_weapon { get; set; } // owned badges on a costume, by id

    [Field(25)]
    public partial uint badge_hat { get; set; }

    [Field(26)]
    public partial uint badge_back { get; set; }

    [Field(27)]
    public partial uint avatar_weapon { get; set; } // skill row of a costume's job

    [Field(28)]
    public partial int stone_statDataId { get; set; } // the stats drawn for a stone
}

/// <summary>A stat that an item adds.</summary>
[Message]
public sealed partial class TItemOption
{
    [Field(4)]
    public partial uint type { get; set; } // 0 a value, 1 a percentage

    [Field(5)]
    public partial uint statID { get; set; }

    [Field(6)]
    public partial float value { get; set; }
}

[Message]
public sealed partial class TSkill
{
    [Field(1)]
    public partial int dataID { get; set; }

    [Field(2)]
    public partial int level { get; set; }

    [Field(3, Default = 1)]
    public partial int initLevel { get; set; }
}

/// <summary>An item or a skill on a quick slot.</summary>
[Message]
public sealed partial class TQuickSlot
{
    [Field(1)]
    public partial long itemID { get; set; }

    [Field(2)]
    public partial int skillDataID { get; set; }
}

/// <summary>What a player has of a currency.</summary>
[Message]
public sealed partial class TCurrency
{
    [Field(1)]
    public partial int type { get; set; } // 1 red souls, 2 to 4 summons, 5 story points

    [Field(2)]
    public partial long amount { get; set; }
}
