/*
 * Holds an item's numbers for combat, its sounds, its levels and the lines on its card. Most are
 * plain values that the base constructor fills from the row; the constructor adds bulletItems,
 * idleSounds, addStats and the statDesc texts. Stats by level and grade are looked up with
 * FindAddStats, while the list ids point to other item rows. An optionListID above 0 also makes
 * ResourceItemExtensions show a count instead of rental days, except for avatars.
 */
namespace Hubbub.Game.Data;

// What an item does in a match, and how it gets better.
public sealed partial class ResourceItem
{
    // Weapons and thrown things: times in seconds
    public int attack { get; init; }
    /// <summary>
    /// The initial -1 keeps a row that says nothing apart from one that says 0; shotDelay starts at
    /// 0 and can't tell the two apart.
    /// </summary>
    public float delay { get; init; } = -1;
    public float shotDelay { get; init; }
    public float chargingDelay { get; init; } = -1;
    public float fireRate { get; init; } = 0.01f;
    public float moveDisableTime { get; init; }
    public float activateTime { get; init; } = 1;
    public int range { get; init; } = 1000;
    public int speed { get; init; } = 1000;
    public float distance { get; init; }
    public bool attackSameTeam { get; init; }

    /// <summary>
    /// Held as long, while ResourceItem.Get takes an int, so an entry must be narrowed before it is
    /// looked up.
    /// </summary>
    [RefersTo("Items")]
    public IReadOnlyList<long> bulletItems { get; init; } = [];

    // Whom a blow reaches
    public bool overlapDamage { get; init; }
    public float overlapHeight { get; init; }
    public float overlapSize { get; init; } = 3;
    public float overlapDot { get; init; }
    public float colliderSizeX { get; init; } = 1;
    public float colliderSizeY { get; init; } = 1;
    public float colliderOffsetX { get; init; }
    public float colliderOffsetY { get; init; }

    // What it does to whom it hits
    public float sturnTimer { get; init; } = -1;
    /// <summary>
    /// Has a value even where sturnTimer was left at -1, so the ratio alone does not show that a
    /// row asks for the effect. The dejump and knockback pairs are set up the same way.
    /// </summary>
    public float sturnSpeedRatio { get; init; } = 0.7f;
    public float dejumpTimer { get; init; } = -1;
    public float dejumpRatio { get; init; } = 0.7f;
    public float knockbackTimer { get; init; } = -1;
    public float knockbackRatio { get; init; } = 1000;

    // Names of sounds and animations
    [RefersTo("Sounds")]
    public string sound { get; init; } = "";
    public bool soundRepeat { get; init; }
    public string IdleSound { get; init; } = "";

    [RefersTo("Sounds")]
    public IReadOnlyList<string> idleSounds { get; init; } = [];

    [RefersTo("Sounds")]
    public string chargingSound { get; init; } = "";

    /// <summary>
    /// Names a sound even if the row does not, unlike the other sounds here, which start empty.
    /// </summary>
    [RefersTo("Sounds")]
    public string jumpSound { get; init; } = "jump";
    public string explosionAni { get; init; } = "";
    public string shootAni { get; init; } = "";

    // Levels
    public int initLevel { get; init; }
    public int maxLevel { get; init; }
    public int minWeaponLevel { get; init; }
    public bool upgradable { get; init; }
    public ConditionValue<int> upgradeCount { get; init; } = new(0);
    public ConditionValue<int> upgradeMaterialID { get; init; } = new(0);
    public ConditionValue<int> upgradeMaterialPrice { get; init; } = new(0);

    [RefersTo("Items")]
    public int mergeResultID { get; init; }

    // Other rows that say what its levels and options give
    [RefersTo("Items")]
    public int optionListID { get; init; }

    [RefersTo("Items")]
    public int baseStatListID { get; init; }

    [RefersTo("Items")]
    public int characterLevelOptionListID { get; init; }

    /// <summary>
    /// FindAddStats picks from these by exact match and does not add up lower levels. With entries
    /// for level 1 and level 2, both of grade 3, asking for (2, 3) gives the second alone; a pair
    /// without entries gives an empty list.
    /// </summary>
    public IReadOnlyList<AddStat> addStats { get; init; } = [];

    // The lines of a weapon's card: a text each, and the number in it
    public string statDesc1 { get; init; } = "";
    /// <summary>
    /// Read through ReadText like its neighbours: the string table first, then the row, then the
    /// empty text.
    /// </summary>
    public string statDesc2 { get; init; } = "";
    public string statDesc3 { get; init; } = "";
    public string statDesc4 { get; init; } = "";
    public string statDesc5 { get; init; } = "";
    /// <summary>
    /// Belongs to the statDesc of the same number, so the two must be kept in step.
    /// </summary>
    public ConditionValue<float> statParam1 { get; init; } = new(0);
    public ConditionValue<float> statParam2 { get; init; } = new(0);
    public ConditionValue<float> statParam3 { get; init; } = new(0);
    public ConditionValue<float> statParam4 { get; init; } = new(0);
    public ConditionValue<float> statParam5 { get; init; } = new(0);

    /// <summary>What exactly this level and grade give.</summary>
    public List<AddStat> FindAddStats(int level, int grade) => [.. addStats.Where(stat => stat.level == level && stat.grade == grade)];
}
