/*
 * Describes one skill row: when it can be used, what it does, what it shoots and how it sounds.
 * The constructor fills the properties that need a list, a lazily loaded asset, a conditional
 * value or an element name of their own; the others start at the defaults declared beside them.
 * Links to buffs, items, sounds and other skills are kept as IDs or names, marked with the table
 * they refer to, and not as objects. Get finds a skill by its ID, and GetSkillSound draws one of
 * the sound names.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>Something that a unit can do. Times are in seconds, lengths in blocks.</summary>
public sealed class ResourceSkill : ResourceBase
{
    public enum Type
    {
        ACTIVE,
        PASSIVE,
        UNKNOWN,
    }

    /// <summary>
    /// Property defaults are set first, then the base constructor runs, and this body comes last,
    /// so what it assigns replaces anything set before.
    /// </summary>
    public ResourceSkill(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        stackCount = new ConditionValue<int>(e, "StackCount", 1);
        sprite = e.GetChildAsset<Sprite>("Sprite");
        // Only the ID attribute of each AddBuff is kept; the buffs themselves have to be looked up
        // by it.
        addBuffs = e.ReadChildren("AddBuff", buff => buff.GetAttributeInt("ID"));
        prefab = e.GetChildAsset<Template>("Prefab");
        touchPrefab = e.GetChildAsset<Template>("TouchPrefab");
        // The element is called BallTail, without the Prefab that ends the property's name, so
        // renaming the property must not change this string.
        ballTailPrefab = e.GetChildAsset<Template>("BallTail");
        coolTime = e.GetChildFloat("Cooltime");
        globalCoolTime = e.GetChildFloat("GlobalCooltime");
        randomReplaceSkills = e.ReadChildren("RandomReplaceSkill", skill => new RandomReplaceSkill(skill));
        skillSounds = e.GetChildList("SkillSounds");
    }

    public static ResourceSkill? Get(int id) => ResourceManager.Get().GetSkillByID(id);

    public override string GetCategory() => "Skill";

    /// <summary>
    /// Starts at UNKNOWN explicitly, because the enum's zero value is ACTIVE and would otherwise be
    /// the default.
    /// </summary>
    public Type type { get; init; } = Type.UNKNOWN;
    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;

    // When it can be used
    public float coolTime { get; init; }
    public float globalCoolTime { get; init; }
    /// <summary>
    /// The constructor replaces this value with one whose fallback is also 1, so change both places
    /// together.
    /// </summary>
    public ConditionValue<int> stackCount { get; init; } = new(1);

    [RefersTo("Items")]
    public int bulletItemID { get; init; }

    // What it does
    public ConditionValue<float> time { get; init; } = new(0);

    [RefersTo("Buffs")]
    public IReadOnlyList<int> addBuffs { get; init; } = [];
    public float moveDisableTime { get; init; }
    public int playEmotion { get; init; }
    public int attackAnimationID { get; init; }

    // Other skills that come instead of it or after it
    [RefersTo("Skills")]
    public int replaceSkillID { get; init; }

    [RefersTo("Skills")]
    public int consecutiveSkillID { get; init; }

    public IReadOnlyList<RandomReplaceSkill> randomReplaceSkills { get; init; } = [];

    // What it throws or puts down
    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> touchPrefab { get; init; } = LazyLoad<Template>.None;

    public LazyLoad<Template> ballTailPrefab { get; init; } = LazyLoad<Template>.None;
    public Vector3 force { get; init; }
    public float range { get; init; }
    public Vector3 shotOffset { get; init; }
    public Vector3 targetOffset { get; init; }
    public float shotDelay { get; init; }
    public int dubleShotCount { get; init; }
    public int multiShotCount { get; init; }
    public int obliqueShotCount { get; init; }
    public ConditionValue<int> penerationCount { get; init; } = new(0);

    // How far it helps with the aim; angles in radians
    public float shotCorrection { get; init; }
    public float shotCorrectionMaxDistance { get; init; } = 9999;
    /// <summary>
    /// The defaults are about 1.571 and -1.571 radians, 90 degrees to either side, which makes a
    /// half circle in all.
    /// </summary>
    public float maxTheta { get; init; } = MathF.PI / 2;
    public float minTheta { get; init; } = -MathF.PI / 2;

    public Vector3 knockbackVelocity { get; init; }
    public float knockbackDuration { get; init; }

    // Names of sounds
    [RefersTo("Sounds")]
    public string sound { get; init; } = "";

    [RefersTo("Sounds")]
    public string hitSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string loopSound { get; init; } = "";

    /// <summary>
    /// GetSkillSound draws an index below the count: with three names it is 0, 1 or 2. With an
    /// empty list there is nothing to index, so check the count before calling it.
    /// </summary>
    [RefersTo("Sounds")]
    public IReadOnlyList<string> skillSounds { get; init; } = [];
    public float SoundPitchMax { get; init; }
    public float SoundAddPitch { get; init; }

    /// <summary>One of <see cref="skillSounds"/>, which must not be empty.</summary>
    public string GetSkillSound() => skillSounds[Host.Current.Random.Next(skillSounds.Count)];

    /// <summary>What may come in the skill's place, with a weapon of such a level in the hand.</summary>
    public sealed class RandomReplaceSkill(TXMLElement e)
    {
        [RefersTo("Skills")]
        public int skillID { get; } = e.GetAttributeInt("SkillID");

        [RefersTo("Items")]
        public int weaponID { get; } = e.GetAttributeInt("WeaponID");
        public int weaponMinLevel { get; } = e.GetAttributeInt("WeaponMinLevel");
        /// <summary>
        /// Without this attribute there is no upper end: a WeaponMinLevel of 5 alone describes
        /// level 5 and everything above.
        /// </summary>
        public int weaponMaxLevel { get; } = e.GetAttributeInt("WeaponMaxLevel", int.MaxValue);
        /// <summary>
        /// Left out, it is 1.
        /// </summary>
        public float prob { get; } = e.GetAttributeFloat("Prob", 1);
    }
}
