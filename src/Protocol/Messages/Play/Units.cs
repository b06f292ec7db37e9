namespace network;

/// <summary>
/// Everything that stands in a field: players, monsters, pets, furniture, bombs. A record without clothes, base or buffs leaves the unit
/// those it had.
/// </summary>
[Message]
public sealed partial class TUnit
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial int type { get; set; } // 0 player, 1 event, 2 enemy, 3 pet, 4 furniture, 5 bomb, 6 ward

    [Field(3)]
    public partial int state { get; set; } // bits, as in UnitMove.state

    [Field(4)]
    public partial int dataID { get; set; } // row of the unit table: model, size and tags

    [Field(5)]
    public partial string name { get; set; }

    [Field(6)]
    public partial float posX { get; set; }

    [Field(7)]
    public partial float posY { get; set; } // height

    [Field(15)]
    public partial float posZ { get; set; }

    [Field(8)]
    public partial float dirX { get; set; }

    [Field(16)]
    public partial float dirZ { get; set; }

    [Field(10)]
    public partial int hp { get; set; }

    [Field(11)]
    public partial int maxHP { get; set; }

    [Field(12)]
    public partial int mp { get; set; }

    [Field(13)]
    public partial int maxMP { get; set; }

    [Field(14)]
    public partial uint nameColor { get; set; } // 0xAARRGGBB, or 1 to 15 for a pattern of colours

    [Field(17)]
    public partial int dataNametagID { get; set; } // item rows of the decorations around the name and the chat

    [Field(18)]
    public partial int dataChatBalloonID { get; set; }

    [Field(20)]
    public partial int level { get; set; }

    [Field(21)]
    public partial int enemyTag { get; set; }

    [Field(22)]
    public partial int moveSpeed { get; set; } // in thousandths

    [Field(23)]
    public partial long playerID { get; set; } // the player whose unit this is

    [Field(34)]
    public partial string imageID { get; set; } // the block world shows a name only beside a picture

    [Field(35)]
    public partial uint collisionTag { get; set; }

    [Field(36)]
    public partial bool autoMove { get; set; }

    [Field(37)]
    public partial bool fixDirection { get; set; }

    [Field(38)]
    public partial bool idleAction { get; set; }

    [Field(39)]
    public partial bool walkAction { get; set; }

    [Field(44)]
    public partial TUnitClothes? clothes { get; set; }

    [Field(45)]
    public partial uint teamTag { get; set; } // bits; units that share one are allies, 0 is allied with nobody

    [Field(46)]
    public partial bool dead { get; set; }

    [Field(47)]
    public partial bool enableTouch { get; set; }

    [Field(48)]
    public partial long partyID { get; set; }

    [Field(50)]
    public partial TUnitBase? @base { get; set; }

    [Field(51)]
    public partial TUnitBuffs? buffs { get; set; }

    // seconds of touching it takes to rescue the unit; negative when it cannot be
    [Field(52)]
    public partial float rescueDelay { get; set; }

    [Field(53)]
    public partial int animationState { get; set; } // state parameter of the unit's animations

    [Field(54)]
    public partial long ownerID { get; set; } // the unit that placed or summoned this one

    [Field(55)]
    public partial float decAttackCool { get; set; } // share by which the weapon fires faster

    [Field(56)]
    public partial float decSkillCool { get; set; }

    [Field(57)]
    public partial string freeData { get; set; } // JSON, whose meaning the mode knows
}

/// <summary>What a unit or a player wears, one item a slot.</summary>
[Message]
public sealed partial class TUnitClothes
{
    [Field(1)]
    public partial TItem? hat { get; set; }

    [Field(2)]
    public partial TItem? armor { get; set; }

    [Field(3)]
    public partial TItem? weapon { get; set; }

    [Field(4)]
    public partial TItem? shield { get; set; }

    [Field(5)]
    public partial TItem? shoes { get; set; }

    [Field(6)]
    public partial TItem? ring1 { get; set; }

    [Field(7)]
    public partial TItem? ring2 { get; set; }

    [Field(8)]
    public partial TItem? acc1 { get; set; }

    [Field(9)]
    public partial TItem? acc2 { get; set; }

    [Field(10)]
    public partial TItem? wing { get; set; }

    [Field(11)]
    public partial TItem? face { get; set; }

    [Field(12)]
    public partial TItem? back { get; set; }

    [Field(13)]
    public partial TItem? trail { get; set; }

    [Field(14)]
    public partial TItem? hatSkin { get; set; } // looks that cover the items beneath

    [Field(15)]
    public partial TItem? faceSkin { get; set; }

    [Field(16)]
    public partial TItem? backSkin { get; set; }

    [Field(17)]
    public partial TItem? badgeWeapon { get; set; }

    [Field(18)]
    public partial TItem? badgeHat { get; set; }

    [Field(19)]
    public partial TItem? badgeBack { get; set; }

    [Field(20)]
    public partial TItem? avatar { get; set; } // the costume

    [Field(21)]
    public partial TItem? stone_avatar { get; set; }
}

/// <summary>Physical values of a unit.</summary>
[Message]
public sealed partial class TUnitBase
{
    [Field(1)]
    public partial float mass { get; set; }
}

[Message]
public sealed partial class TUnitBuffs
{
    [Field(1)]
    public partial List<TBuff> buffs { get; }
}

[Message]
public sealed partial class TBuff
{
    [Field(1)]
    public partial int dataID { get; set; }

    [Field(2)]
    public partial uint untilAt { get; set; } // end, on the server's clock in seconds since 1970

    [Field(3)]
    public partial int level { get; set; }
}

/// <summary>Where a unit is and how it moves. The most frequent message of a match: ten times a second for each player.</summary>
[Message]
public sealed partial class UnitMove
{
    [Field(1)]
    public partial long unitID { get; set; } // left out by the sender, whom the server knows

    // bits: 1 running, 2 climbing, 4 shooting, 8 moving up or down, 16 activating, 32 knocked back, 64 aiming a grenade, 128 attacking,
    // 256 seeming to run, 512 charging
    [Field(2)]
    public partial int state { get; set; }

    [Field(3)]
    public partial float posX { get; set; }

    [Field(4)]
    public partial float posY { get; set; }

    [Field(13)]
    public partial float posZ { get; set; }

    [Field(5)]
    public partial double timestamp { get; set; } // when this was so, on the server's clock in seconds since 1970

    // played once with this move: 1 shoot, 2 jump, 3 attack, 5 found a human, 6 in the fog, 7 respawn
    [Field(8)]
    public partial int command { get; set; }

    [Field(9)]
    public partial List<long> args { get; }

    [Field(10)]
    public partial bool fixPosition { get; set; } // placed there, instead of walked

    [Field(11)]
    public partial float velX { get; set; }

    [Field(12)]
    public partial float velY { get; set; }

    [Field(14)]
    public partial float velZ { get; set; }

    [Field(15)]
    public partial float dirX { get; set; } // facing

    [Field(16)]
    public partial float dirZ { get; set; }
}
