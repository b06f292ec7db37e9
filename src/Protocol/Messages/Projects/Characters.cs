/*
 * Holds project data for jobs and characters. TGameJob describes growth, with a separate table for
 * each value and maxLevel as the cap, while TGameCharacter holds single values that do not vary by
 * level. Both express special effects as traits, a list of event commands.
 */
namespace network;

/// <summary>What a character becomes better at. The tables have an entry for each level.</summary>
[Message]
public sealed partial class TGameJob
{
    [Field(2)]
    public partial string name { get; set; }

    /// <summary>
    /// The tables from here to luckies run in parallel, so they must be lengthened together. With
    /// 50 entries and maxLevel left at 99, a lookup for level 60 runs past the end.
    /// </summary>
    [Field(3)]
    public partial List<int> exps { get; }

    [Field(4)]
    public partial List<int> maxHPs { get; }

    [Field(5)]
    public partial List<int> maxMPs { get; }

    [Field(6)]
    public partial List<int> attacks { get; }

    [Field(7)]
    public partial List<int> defenses { get; }

    [Field(8)]
    public partial List<int> magicAttacks { get; }

    [Field(9)]
    public partial List<int> magicDefenses { get; }

    [Field(10)]
    public partial List<int> agilities { get; }

    [Field(11)]
    public partial List<int> luckies { get; }

    [Field(12)]
    public partial List<TSkill> learnSkills { get; }

    [Field(13)]
    public partial List<TGameTrait> oldTraits { get; }

    [Field(14)]
    public partial string memo { get; set; }

    [Field(15)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(16, Default = 99)]
    public partial int maxLevel { get; set; }

    [Field(17)]
    public partial LString? l_name { get; set; }
}

[Message]
public sealed partial class TGameCharacter
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string imageID { get; set; }

    [Field(4)]
    public partial string memo { get; set; }

    /// <summary>
    /// The scale differs between records: TUnit counts in thousandths, TGameMapEvent in steps from
    /// 0 to 5.
    /// </summary>
    [Field(5)]
    public partial int moveSpeed { get; set; }

    [Field(6)]
    public partial bool collision { get; set; }

    [Field(7)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(8)]
    public partial float jumpForce { get; set; }

    [Field(9)]
    public partial LString? l_name { get; set; }
}
