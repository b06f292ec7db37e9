/*
 * Holds the records at the root of a user-made game: where it starts, its tree of maps, and the
 * lists of characters, items, skills, monsters and the rest. Maps appear as stubs only, while the
 * blocks and events of a map are in TGameMap. Because other records name list elements by their
 * place, inserting or removing one in the middle changes what the later numbers mean. Teams,
 * player slots and variables tie together by such numbers too, and nothing here checks them.
 */
namespace network;

/// <summary>
/// A user-made game, whole: the content of its project file. Elements of the lists are named by their place, files by the id of their
/// resource.
/// </summary>
[Message]
public sealed partial class TGameProject
{
    [Field(1)]
    public partial string id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string oldStartMapID { get; set; } // an older form of map ids, as in TGameMapStub.oldID

    [Field(4)]
    public partial int startMapTileX { get; set; }

    [Field(5)]
    public partial int startMapTileY { get; set; }

    /// <summary>
    /// Numbered 34 because 6 belongs to creator. A number must be unique within its message, so a
    /// new field takes a free one wherever its line stands.
    /// </summary>
    [Field(34)]
    public partial int startMapTileZ { get; set; }

    [Field(6)]
    public partial string creator { get; set; }

    [Field(7)]
    public partial string titleImageID { get; set; }

    [Field(8)]
    public partial int defaultCharacterID { get; set; }

    [Field(9)]
    public partial int version { get; set; }

    /// <summary>
    /// Walk the children of each stub as well when looking for a map, since a loop over this list
    /// alone sees only the top level.
    /// </summary>
    [Field(10)]
    public partial List<TGameMapStub> maps { get; } // the top of a tree

    [Field(11)]
    public partial List<TGameResource> resources { get; }

    [Field(12)]
    public partial List<TGameCharacter> characters { get; }

    [Field(13)]
    public partial List<TGameItem> items { get; }

    [Field(14)]
    public partial List<TGameTileset> tilesets { get; }

    [Field(15)]
    public partial List<TGameAnimation> animations { get; }

    [Field(16)]
    public partial List<TGameJob> jobs { get; }

    [Field(17)]
    public partial List<TGameSkill> skills { get; }

    [Field(18)]
    public partial List<TGameCommonEvent> commonEvents { get; }

    /// <summary>
    /// The name at one place belongs to the value at the same place in TOnlinePlayerData.variables.
    /// If the entry at place 2 is removed, the name from place 3 moves down and is paired with the
    /// value kept for the removed one.
    /// </summary>
    [Field(19)]
    public partial List<TGameVariable> variables { get; } // names only; the values are the player's, the world's or the field's

    [Field(20)]
    public partial string windowSkinID { get; set; }

    [Field(21)]
    public partial List<TGameMonster> monsters { get; }

    /// <summary>
    /// Null when the project brings no words of its own, so test it before reading one.
    /// </summary>
    [Field(22)]
    public partial TGameStrings? strings { get; set; }

    [Field(23)]
    public partial List<TGameBuff> buffs { get; }

    /// <summary>
    /// Paired by place with TOnlineRoomData.worldVariables, in the same way as variables with the
    /// player's values.
    /// </summary>
    [Field(24)]
    public partial List<TGameVariable> worldVariables { get; }

    /// <summary>
    /// Refers to TGameMapStub.id and not to a place in maps, which could not name a map deeper in
    /// the tree.
    /// </summary>
    [Field(25)]
    public partial int startMapID { get; set; }

    [Field(26)]
    public partial List<TGameLayoutPage> layoutPages { get; }

    [Field(27)]
    public partial string buttonSE { get; set; }

    [Field(28)]
    public partial string damageSE { get; set; }

    [Field(29)]
    public partial string criticalDamageSE { get; set; }

    [Field(30)]
    public partial List<TGameCollection> collection { get; }

    [Field(31)]
    public partial List<TGameVariable> fieldVariables { get; }

    [Field(32)]
    public partial List<TGameAchievement> achievements { get; }

    [Field(33)]
    public partial string buttonSkinID { get; set; }

    [Field(50)]
    public partial int editorVersion { get; set; }

    /// <summary>
    /// Left out, it reads true, so an upright game has to say false.
    /// </summary>
    [Field(51, Default = true)]
    public partial bool landscape { get; set; }

    [Field(52)]
    public partial int dpadType { get; set; } // 0 eight directions, 1 four, 2 for platformers

    [Field(53)]
    public partial float defaultJumpForce { get; set; }

    [Field(54)]
    public partial long maxFatigue { get; set; }

    [Field(55)]
    public partial bool isFatigue { get; set; }

    [Field(56)]
    public partial bool useNewStatSystem { get; set; }

    [Field(57)]
    public partial LString? l_name { get; set; }

    [Field(58)]
    public partial string defaultLanguage { get; set; }

    [Field(59)]
    public partial bool autoRotation { get; set; }

    [Field(60, Default = 1)]
    public partial int gameType { get; set; }

    /// <summary>
    /// Code that runs before that step cannot count on the list being whole.
    /// </summary>
    [Field(61)]
    public partial List<TGameTeam> teams { get; } // completed after loading

    [Field(62)]
    public partial List<TGamePlayerSlot> playerSlots { get; }

    [Field(63)]
    public partial int maxPlayers { get; set; } // slots are numbered from 0 up to this
}

/// <summary>A map of the project, without its content, and the maps below it.</summary>
[Message]
public sealed partial class TGameMapStub
{
    [Field(1)]
    public partial string oldID { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    /// <summary>
    /// The same type again, to any depth. An empty list marks a map with none below it.
    /// </summary>
    [Field(3)]
    public partial List<TGameMapStub> children { get; }

    [Field(4)]
    public partial int id { get; set; }

    /// <summary>
    /// Left out, it reads 1, so a map that says nothing still has one channel.
    /// </summary>
    [Field(5, Default = 1)]
    public partial int channelCount { get; set; }

    [Field(6)]
    public partial int maxPlayers { get; set; }
}

[Message]
public sealed partial class TGameVariable
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(7)]
    public partial LString? l_name { get; set; }
}

[Message]
public sealed partial class TGameTeam
{
    [Field(1)]
    public partial string name { get; set; }

    /// <summary>
    /// Membership is kept here, on the team. TGamePlayerSlot has no field for its team, so finding
    /// the team of a slot means searching these lists.
    /// </summary>
    [Field(2)]
    public partial List<int> playerSlots { get; } // numbers of the slots that belong to the team

    [Field(4)]
    public partial bool randomizeStartLocation { get; set; }

    [Field(5)]
    public partial bool enableAlliedVictory { get; set; }

    /// <summary>
    /// Teams have the values 1, 2, 4, 8 and so on, which lets a mask such as TGameMonster.teamTag
    /// join several. The 32 bits of a uint leave room for 32 teams.
    /// </summary>
    [Field(6)]
    public partial uint teamTag { get; set; } // one bit for each team
}

[Message]
public sealed partial class TGamePlayerSlot
{
    [Field(1)]
    public partial int owner { get; set; }

    /// <summary>
    /// The default has all 32 bits set, which is opaque white in whatever order the four channels
    /// are packed. Without it a slot with no colour would read 0.
    /// </summary>
    [Field(2, Default = 0xFFFFFFFF)]
    public partial uint color { get; set; }

    [Field(3)]
    public partial int startMapID { get; set; }

    [Field(4)]
    public partial int startMapTileX { get; set; }

    [Field(5)]
    public partial int startMapTileY { get; set; }
}
