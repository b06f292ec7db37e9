/*
 * Holds the items of a user-made game and the drops that refer to them. TGameItem keeps trade
 * rules, prices, combat values and traits in one record for every type of item. It has no ID of
 * its own: TGameDropItem finds it by its place in the project, so moving items changes what a drop
 * yields.
 */
namespace network;

[Message]
public sealed partial class TGameItem
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string imageID { get; set; }

    [Field(3)]
    public partial int animationID { get; set; } // by its place in the project

    [Field(4)]
    public partial bool canTrade { get; set; }

    [Field(5)]
    public partial bool canDrop { get; set; }

    [Field(6)]
    public partial bool canSell { get; set; }

    /// <summary>
    /// Unset, this reads 1 and not 0.
    /// </summary>
    [Field(7, Default = 1)]
    public partial int maxCount { get; set; }

    [Field(8)]
    public partial int buyerPrice { get; set; }

    // 0 hat, 1 armour, 2 weapon, 3 shield, 4 shoes, 5 ring, 6 accessory, 7 wing, 8 potion, 9 material, 10 consumable, 11 tile
    [Field(9)]
    public partial int type { get; set; }

    [Field(10)]
    public partial string desc { get; set; }

    [Field(11)]
    public partial string memo { get; set; }

    [Field(12)]
    public partial int damageType { get; set; }

    /// <summary>
    /// Kept as text, so it has to be parsed before it yields a number.
    /// </summary>
    [Field(13)]
    public partial string damageFormula { get; set; }

    [Field(14)]
    public partial bool hasCritical { get; set; }

    [Field(15)]
    public partial List<TGameTrait> oldTraits { get; } // an older form of traits

    /// <summary>
    /// From here to maxMP, each value is a single amount, where TGameJob has a table by level.
    /// </summary>
    [Field(16)]
    public partial int attack { get; set; } // what wearing the item adds

    [Field(17)]
    public partial int defense { get; set; }

    [Field(18)]
    public partial int magicAttack { get; set; }

    [Field(19)]
    public partial int magicDefense { get; set; }

    [Field(20)]
    public partial int agility { get; set; }

    [Field(21)]
    public partial int lucky { get; set; }

    [Field(22)]
    public partial int maxHP { get; set; }

    [Field(23)]
    public partial int maxMP { get; set; }

    [Field(24)]
    public partial string actionName { get; set; } // a sprite action

    [Field(25)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(26)]
    public partial float coolTime { get; set; }

    [Field(27)]
    public partial int sellerPrice { get; set; }

    [Field(28)]
    public partial LString? l_name { get; set; }

    [Field(29)]
    public partial LString? l_desc { get; set; }

    /// <summary>
    /// Unlike canTrade, canDrop and canSell, which start out false, this is true unless set
    /// otherwise.
    /// </summary>
    [Field(30, Default = true)]
    public partial bool canStorage { get; set; }

    [Field(31)]
    public partial string spineImageID { get; set; }
}

/// <summary>What a monster may drop.</summary>
[Message]
public sealed partial class TGameDropItem
{
    [Field(1)]
    public partial int itemDataID { get; set; } // by its place in the project

    [Field(2)]
    public partial int itemLevel { get; set; }

    [Field(3)]
    public partial float percent { get; set; }

    /// <summary>
    /// Forms a range with maxCount and must not exceed it; 2 and 2 leave no spread. Both read 0
    /// when unset, unlike maxCount in TGameItem.
    /// </summary>
    [Field(4)]
    public partial int minCount { get; set; }

    [Field(5)]
    public partial int maxCount { get; set; }
}
