/*
 * Holds the state that outlives a session of a user-made game, in separate records for a player,
 * for a room and for a storage. The player's record joins progress, belongings, running effects
 * and what scripts and events have stored. Names and rules stay in TGameProject, and many entries
 * here mean something only beside it, by number or by place. A change to the order of the
 * project's lists therefore changes what existing data says.
 */
namespace network;

/// <summary>What a user-made game keeps of a player. The client does not read it.</summary>
[Message]
public sealed partial class TOnlinePlayerData
{
    [Field(1)]
    public partial int level { get; set; }

    [Field(2)]
    public partial long gameMoney { get; set; }

    /// <summary>
    /// Pairs in a list and not a dictionary: finding a key means a search, and the type itself does
    /// not stop a key from standing twice.
    /// </summary>
    [Field(3)]
    public partial List<TOnlinePlayerDataStore> dataStore { get; }

    /// <summary>
    /// Nothing ties the length to that of TGameProject.variables, so compare the count before
    /// reading by place.
    /// </summary>
    [Field(4)]
    public partial List<TOnlinePlayerVariable> variables { get; }

    [Field(5)]
    public partial List<TItem> items { get; }

    [Field(6)]
    public partial List<TQuickSlot> quickSlots { get; }

    [Field(7)]
    public partial List<TSkill> skills { get; }

    [Field(8)]
    public partial int job { get; set; }

    [Field(9)]
    public partial int characterID { get; set; }

    [Field(10)]
    public partial long exp { get; set; }

    [Field(11)]
    public partial List<TOnlinePlayerEventData> eventData { get; }

    [Field(12)]
    public partial List<TItem> equipSlots { get; }

    /// <summary>
    /// Forms one position with the three tile values after it. Set all four together, or the player
    /// returns to a tile meant for another map.
    /// </summary>
    [Field(13)]
    public partial int homeMapID { get; set; }

    [Field(14)]
    public partial int homeMapTileX { get; set; }

    [Field(15)]
    public partial int homeMapTileY { get; set; }

    [Field(25)]
    public partial int homeMapTileZ { get; set; }

    /// <summary>
    /// A long, while TGameMonster.maxHP is an int, so copying from here to such a field needs a
    /// check of the range.
    /// </summary>
    [Field(16)]
    public partial long hp { get; set; }

    [Field(17)]
    public partial long mp { get; set; }

    [Field(18)]
    public partial List<TCollection> collections { get; }

    [Field(19)]
    public partial List<TBuff> buffs { get; }

    /// <summary>
    /// Kept apart from itemCoolTimes because a skill and an item can have the same number, each
    /// being counted in its own list.
    /// </summary>
    [Field(20)]
    public partial List<TPlayerCoolTime> skillCoolTimes { get; }

    [Field(21)]
    public partial List<TPlayerCoolTime> itemCoolTimes { get; }

    [Field(22)]
    public partial long fatigue { get; set; }

    [Field(23)]
    public partial uint lastFatigueTime { get; set; }

    [Field(24)]
    public partial List<TOnlinePetData> petData { get; }
}

[Message]
public sealed partial class TOnlinePetData
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial int level { get; set; }

    [Field(3)]
    public partial int jobID { get; set; }

    [Field(4)]
    public partial int characterID { get; set; }

    [Field(5)]
    public partial long exp { get; set; }

    [Field(6)]
    public partial string name { get; set; }
}

/// <summary>A value that scripts keep under a name.</summary>
[Message]
public sealed partial class TOnlinePlayerDataStore
{
    [Field(1)]
    public partial string key { get; set; }

    /// <summary>
    /// Text only, so a script that keeps a number has to convert it both ways.
    /// </summary>
    [Field(2)]
    public partial string value { get; set; }
}

/// <summary>The value of a variable, whose name stands at the same place in the project.</summary>
[Message]
public sealed partial class TOnlinePlayerVariable
{
    /// <summary>
    /// The record carries no name or number, so an entry of 0 must stay in its list to keep the
    /// later ones in place.
    /// </summary>
    [Field(1)]
    public partial long value { get; set; }
}

/// <summary>The switches of one map event.</summary>
[Message]
public sealed partial class TOnlinePlayerEventData
{
    /// <summary>
    /// Events are found by this id, unlike variables, which are found by place.
    /// </summary>
    [Field(1)]
    public partial string id { get; set; }

    [Field(2)]
    public partial List<bool> selfSwitches { get; }
}

[Message]
public sealed partial class TOnlineRoomData
{
    /// <summary>
    /// Belongs to the room and is shared by its players, while TOnlinePlayerData.variables belongs
    /// to one player.
    /// </summary>
    [Field(1)]
    public partial List<TOnlinePlayerVariable> worldVariables { get; }

    [Field(2)]
    public partial List<TOnlinePlayerDataStore> dataStore { get; }
}

[Message]
public sealed partial class TOnlineStorageData
{
    [Field(1)]
    public partial List<TItem> items { get; }
}
