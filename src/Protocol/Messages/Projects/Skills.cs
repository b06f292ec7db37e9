/*
 * Describes the skills and buffs of a user-made game: what a skill costs, how damage is worked out
 * and which traits come with it. The records are plain data, and their place in
 * TGameProject.skills and TGameProject.buffs names them, as they have no id. Both carry traits in
 * two forms, the current list of commands and an older list of TGameTrait, so code that reads
 * traits has to know which of them is filled.
 */
namespace network;

[Message]
public sealed partial class TGameSkill
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial int animationID { get; set; }

    /// <summary>
    /// Text, as it names a resource by id, while animationID is a number for an element of a list.
    /// </summary>
    [Field(4)]
    public partial string iconID { get; set; }

    [Field(5)]
    public partial string desc { get; set; }

    [Field(6)]
    public partial string memo { get; set; }

    [Field(7)]
    public partial int consumeHP { get; set; }

    [Field(8)]
    public partial int consumeMP { get; set; }

    [Field(9)]
    public partial int type { get; set; }

    [Field(10)]
    public partial int damageType { get; set; }

    /// <summary>
    /// Not parsed or checked by this record, so a mistake in the formula shows only when it is
    /// evaluated.
    /// </summary>
    [Field(11)]
    public partial string damageFormula { get; set; }

    [Field(12)]
    public partial bool hasCritical { get; set; }

    [Field(15)]
    public partial List<TGameTrait> oldTraits { get; } // an older form of traits

    [Field(16)]
    public partial float coolTime { get; set; }

    [Field(17)]
    public partial string actionName { get; set; }

    /// <summary>
    /// Shares its element type with the commands of map events, so a change to TGameMapEventCommand
    /// reaches skills, buffs and monsters too.
    /// </summary>
    [Field(18)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(19)]
    public partial float criticalPercent { get; set; }

    [Field(20)]
    public partial LString? l_name { get; set; }

    [Field(21)]
    public partial LString? l_desc { get; set; }

    [Field(22)]
    public partial int useType { get; set; }

    [Field(23)]
    public partial int useTarget { get; set; }

    /// <summary>
    /// Read this before sturnTarget and sturnTime, which read 0 when left out and so cannot tell by
    /// themselves whether they apply.
    /// </summary>
    [Field(24)]
    public partial bool sturnEnable { get; set; }

    [Field(25)]
    public partial int sturnTarget { get; set; }

    [Field(26)]
    public partial float sturnTime { get; set; }
}

[Message]
public sealed partial class TGameBuff
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(4)]
    public partial string iconID { get; set; }

    [Field(5)]
    public partial string desc { get; set; }

    [Field(6)]
    public partial string memo { get; set; }

    [Field(7)]
    public partial int type { get; set; }

    [Field(8)]
    public partial int debuffCondition { get; set; }

    /// <summary>
    /// Whole numbers only, while tickTime can hold a fraction.
    /// </summary>
    [Field(9)]
    public partial int debuffTime { get; set; }

    [Field(10)]
    public partial List<TGameTrait> oldTraits { get; } // an older form of traits

    [Field(11)]
    public partial int damageType { get; set; }

    [Field(12)]
    public partial string damageFormula { get; set; }

    [Field(13)]
    public partial bool hasCritical { get; set; }

    [Field(14)]
    public partial List<TGameMapEventCommand> traits { get; }

    /// <summary>
    /// Needed beside showAnimationID, which reads 0 both when it is left out and when it is set to
    /// 0.
    /// </summary>
    [Field(15)]
    public partial bool showAnimation { get; set; }

    [Field(16)]
    public partial int showAnimationID { get; set; }

    [Field(17)]
    public partial float tickTime { get; set; }

    [Field(18)]
    public partial bool isRemoveBuff { get; set; }

    [Field(19)]
    public partial LString? l_name { get; set; }

    [Field(20)]
    public partial LString? l_desc { get; set; }
}

/// <summary>A trait in its older form.</summary>
[Message]
public sealed partial class TGameTrait
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial int stat { get; set; }

    /// <summary>
    /// The type sets no fixed length, so check the count before reading an entry.
    /// </summary>
    [Field(3)]
    public partial List<float> values { get; }
}
