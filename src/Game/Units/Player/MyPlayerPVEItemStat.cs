namespace Hubbub.Game.Units;

/// <summary>
/// What the player's equipment adds in PvE, a sum for each <see cref="ZimoStatType"/>. The server knows the real values; these are for
/// sheets and for the pace of the player's own unit.
/// </summary>
public sealed class MyPlayerPVEItemStat
{
    private static readonly (Tag Character, int ItemID)[] Levels =
    [
        (Tag.DOROTHY, ItemIDs.CHARACTER_LEVEL_OPTION_DOROTHY),
        (Tag.ELIOT, ItemIDs.CHARACTER_LEVEL_OPTION_ELIOT),
        (Tag.ELLE, ItemIDs.CHARACTER_LEVEL_OPTION_ELLE),
        (Tag.RALPH, ItemIDs.CHARACTER_LEVEL_OPTION_RALPH),
        (Tag.CHARLOTTE, ItemIDs.CHARACTER_LEVEL_OPTION_CHARLOTTE),
    ];

    /// <summary>What the enchantment makes better.</summary>
    private static readonly ZimoStatType[] Enchanted =
    [
        ZimoStatType.ADD_ATTACK_PERCENT,
        ZimoStatType.ADD_HP_PERCENT,
        ZimoStatType.ADD_MOVE_SPEED_PERCENT,
        ZimoStatType.DEC_ATTACK_COOL_PERCENT,
        ZimoStatType.DAMAGE_REDUCTION,
        ZimoStatType.EVASION,
        ZimoStatType.ADD_CRIT_AMOUNT_PERCENT,
        ZimoStatType.CRIT_PROB_PERCENT,
        ZimoStatType.DEC_SKILL_COOL_PERCENT,
        ZimoStatType.ADD_SKILL_DAMAGE_PERCENT,
    ];

    private readonly Dictionary<ZimoStatType, float> _stats = [];

    public IReadOnlyDictionary<ZimoStatType, float> stats => _stats;

    public float GetStats(ZimoStatType statType) => _stats.GetValueOrDefault(statType);

    public float GetAttackCoolPercent() => GetStats(ZimoStatType.DEC_ATTACK_COOL_PERCENT) - GetStats(ZimoStatType.ADD_ATTACK_COOL_PERCENT);

    public float GetDECSkillCoolDown() => GetStats(ZimoStatType.DEC_SKILL_COOL_PERCENT);

    public void Init() => ApplyPvEItemStat();

    /// <summary>Adds everything up anew, from what the player wears and owns now.</summary>
    public void ApplyPvEItemStat()
    {
        _stats.Clear();
        var clothes = MyPlayer.Get()?.tplayer.clothes;
        if (clothes?.stone_avatar is { } stone && stone.GetData() is { } stoneRow)
            AddGear(stone.stone_statDataId, stone.level, stoneRow.grade);
        if (clothes?.armor is { } armor && armor.GetData() is { } armorRow)
            AddGear(armorRow.baseStatListID, armor.level, armorRow.grade);
        if (clothes?.avatar?.GetData() is { } avatar)
            AddCharacter(avatar.parentID == 0 ? avatar : ResourceItem.Get(avatar.parentID));
        foreach (var worn in (ReadOnlySpan<TItem?>)[clothes?.hat, clothes?.face, clothes?.back, clothes?.avatar])
            AddOptionListItem(worn);

        var enchantment = GetTraitValue(ItemIDs.PVE_ENCHANT);
        foreach (var stat in Enchanted)
            AddStats(stat, enchantment);
    }

    /// <summary>What an improvement that the player owns is worth at its level; 0 without it.</summary>
    public static float GetTraitValue(int itemDataID) =>
        Owned(itemDataID) is { } item && item.GetData() is { } row ? Utility.GetSafe(row.addStats, item.level - 1)?.value ?? 0 : 0;

    public void AddStats(ZimoStatType statType, float value) => _stats[statType] = GetStats(statType) + value;

    /// <summary>Adds what a list of stats has for exactly that level and grade.</summary>
    public void AddBaseStatItem(int baseStatDataId, int level, int grade)
    {
        if (baseStatDataId == 0 || ResourceItem.Get(baseStatDataId) is not { } list)
            return;
        foreach (var stat in list.FindAddStats(level, grade))
            AddStats(stat.stat, stat.value);
    }

    /// <summary>Adds what a character's level has unlocked. Some of that counts only while the character is worn.</summary>
    public void AddCharacterOption(TItem? tItem, int equipCharacterOptionListId)
    {
        if (tItem?.GetData() is not { } row)
            return;
        foreach (var stat in row.addStats)
            if (tItem.level >= stat.level && (!stat.check || equipCharacterOptionListId == row.id))
                AddStats(stat.stat, stat.value);
    }

    public void AddOptionListItem(TItem? tItem)
    {
        foreach (var option in tItem?.options ?? [])
            AddStats((ZimoStatType)option.statID, option.value);
    }

    private static TItem? Owned(int itemID) => MyPlayer.Get()?.GetItemByDataID(itemID, checkUntilAt: false, checkCount: false);

    private void AddGear(int statListID, int level, int grade)
    {
        AddBaseStatItem(statListID, 0, 0);
        AddBaseStatItem(statListID, level, grade);
    }

    /// <summary>A character grows with its own item, and gains a little from those of the others.</summary>
    private void AddCharacter(ResourceItem? character)
    {
        if (character == null)
            return;
        var own = Levels.FirstOrDefault(level => character.ContainsTag(level.Character)).ItemID;
        AddBaseStatItem(character.baseStatListID, Owned(own)?.level ?? 1, 0);
        foreach (var (_, itemID) in Levels)
            AddCharacterOption(Owned(itemID), character.characterLevelOptionListID);
    }
}
