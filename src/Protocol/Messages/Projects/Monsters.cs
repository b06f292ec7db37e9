/*
 * Describes one kind of monster in a user-made game: its stats, what it drops, how it moves and
 * how it strikes. It holds data and computes nothing. A project keeps these records in
 * TGameProject.monsters, and with no id among the fields it is the place in that list that names a
 * monster.
 */
namespace network;

[Message]
public sealed partial class TGameMonster
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string imageID { get; set; }

    [Field(4)]
    public partial List<TGameDropItem> dropItems { get; }

    /// <summary>
    /// Lower end of a range whose upper end is dropMaxGameMoney. The record does not check that the
    /// two are in order.
    /// </summary>
    [Field(5)]
    public partial long dropMinGameMoney { get; set; }

    [Field(6)]
    public partial long dropMaxGameMoney { get; set; }

    [Field(7)]
    public partial long dropEXP { get; set; }

    [Field(8)]
    public partial string memo { get; set; }

    [Field(9)]
    public partial int maxHP { get; set; }

    [Field(10)]
    public partial int maxMP { get; set; }

    [Field(11)]
    public partial int attack { get; set; }

    [Field(12)]
    public partial int defense { get; set; }

    [Field(13)]
    public partial int magicAttack { get; set; }

    [Field(14)]
    public partial int magicDefense { get; set; }

    [Field(15)]
    public partial int agility { get; set; }

    [Field(17)]
    public partial int lucky { get; set; }

    [Field(18)]
    public partial int minLevel { get; set; }

    [Field(19)]
    public partial int maxLevel { get; set; }

    /// <summary>
    /// A value left out reads 0, which is neither of the two kinds named here.
    /// </summary>
    [Field(20)]
    public partial int attackType { get; set; } // 1 attacks first, 2 strikes back

    [Field(21)]
    public partial int moveSpeed { get; set; }

    [Field(22)]
    public partial int respawnTime { get; set; }

    [Field(23)]
    public partial int moveStyle { get; set; }

    [Field(24)]
    public partial bool collision { get; set; }

    [Field(25)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(26)]
    public partial float attackTime { get; set; }

    /// <summary>
    /// A mask can hold several teams at once: 5 is 4 + 1, the bits of two teams.
    /// </summary>
    [Field(27)]
    public partial uint teamTag { get; set; } // bits, as in TGameTeam.teamTag

    [Field(28)]
    public partial long consumeFatigue { get; set; }

    /// <summary>
    /// Left out, it reads 32 and not 0.
    /// </summary>
    [Field(29, Default = 32)]
    public partial int attackRange { get; set; }

    [Field(31)]
    public partial int attackOffsetX { get; set; }

    [Field(32)]
    public partial int attackOffsetY { get; set; }

    /// <summary>
    /// Left out, it reads true, so a monster that passes through the map has to say false.
    /// </summary>
    [Field(33, Default = true)]
    public partial bool collisionWithMap { get; set; }

    [Field(34)]
    public partial LString? l_name { get; set; }

    [Field(35)]
    public partial bool isDirectGiveItem { get; set; }
}
